#pragma once

#include <functional>
#include <unordered_set>

namespace zelto {

class ExportRun;
class Group;
class Object;

/// Writes trees of objects so that every name is declared before it is used.
///
/// Simple members stand in the statement of their group; the others are declared ahead of it and placed by name.
class ObjectWriter {
public:
    explicit ObjectWriter(ExportRun& run) : m_run(run) {}

    /// Declares whatever in the object is referenced, and the targets of the references in it.
    void WritePovDeclare(Object& object);
    /// The object's statement, or its name when it is declared. The lights must have been written before.
    void WritePov(Object& object);

private:
    bool IsVoid(const Object& object);
    bool IsGroupVoid(const Group& group);
    /// Patches are left out of what a difference takes away.
    void ForEachMember(const Group& group, const std::function<void(Object&)>& function);
    void DeclareMembers(const Group& group);
    void DeclareItself(Object& object);
    void WriteAhead(const Group& group, Object& member);
    void WriteGroup(const Group& group);

    ExportRun& m_run;
    std::unordered_set<const Object*> m_searched[2]; // by WritePovDeclare, with patches and without
};

/// The number of progress steps that writing the object makes.
int CountPrimitives(const Object& object);

} // namespace zelto
