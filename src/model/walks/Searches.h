#pragma once

// Walks that find. Hand one to `Object::Accept` or `CZeltoDoc::AcceptObjects`; it enters groups by itself.

#include "model/walks/TreeVisitor.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace zelto {

class CZeltoDoc;

/// The object after or before one in tree order.
class NeighbourObjectVisitor : public TreeVisitor {
public:
    enum class Direction { Next, Previous };
    using Condition = std::function<bool(const Object&)>;

    /// Without an object, the next is the first of all and the previous the last.
    /// With a condition, those that it doesn't hold for are passed over.
    NeighbourObjectVisitor(const Object* object, Direction direction, Condition condition = {});
    /// Null at the ends.
    Object* GetResult() const;

private:
    bool Enter(Object& object) override;

    const Object* m_object;
    Direction m_direction;
    Condition m_condition;
    bool m_passed;
    Object* m_result = nullptr;
};

/// In tree order, going round at the ends; null in a scene without objects. Without an object they give the first and
/// the last of the top level.
Object* FindNext(CZeltoDoc& document, const Object* object, const NeighbourObjectVisitor::Condition& condition = {});
Object* FindPrevious(CZeltoDoc& document, const Object* object);

/// An infinite plane shows in the object, so that no box holds it. One that only cuts the rest of a CSG object does not
/// count.
bool IsEndless(const Object& object);

/// The references outside an object whose target is the object or lies inside it.
class ReferenceFinderVisitor : public TreeVisitor {
public:
    /// Without `collect` it stops after the first.
    ReferenceFinderVisitor(const Object& object, bool collect) : m_object(object), m_collect(collect) {}
    int GetCount() const { return static_cast<int>(m_references.size()); }
    const std::vector<ObjectRef*>& GetReferences() const { return m_references; }

private:
    bool Enter(Object& object) override;

    const Object& m_object;
    bool m_collect;
    std::vector<ObjectRef*> m_references;
};

/// The materials in use, and who uses a given one.
class TextureUseVisitor : public TreeVisitor {
public:
    explicit TextureUseVisitor(std::string material = {}) : m_material(std::move(material)) {}
    const std::set<std::string>& GetMaterialNames() const { return m_names; }
    /// The objects that name the given one themselves, in tree order.
    const std::vector<Object*>& GetUsers() const { return m_users; }

private:
    bool Enter(Object& object) override;

    std::string m_material;
    std::set<std::string> m_names;
    std::vector<Object*> m_users;
};

} // namespace zelto
