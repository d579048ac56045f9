#pragma once

#include "model/ObjectType.h"
#include "model/walks/TreeVisitor.h"

namespace zelto {

/// Counts the objects of one type.
class TypeCountVisitor : public TreeVisitor {
public:
    explicit TypeCountVisitor(ObjectType type) : m_type(type) {}
    int GetCount() const { return m_count; }
    /// The root or something inside it has that type.
    static bool Contains(Object& root, ObjectType type);

private:
    bool Enter(Object& object) override;

    ObjectType m_type;
    int m_count = 0;
};

/// Counts the objects by what they are.
class SceneStatisticsVisitor : public TreeVisitor {
public:
    /// With the CSG objects.
    int GetGroupCount() const { return m_groups; }
    int GetLightCount() const { return m_lights; }
    /// Everything but groups, CSG objects, lights and bounds.
    int GetPrimitiveCount() const { return m_primitives; }
    int GetObjectCount() const { return m_objects; }

private:
    bool Enter(Object& object) override;

    int m_groups = 0;
    int m_lights = 0;
    int m_primitives = 0;
    int m_objects = 0;
};

} // namespace zelto
