#pragma once

#include "povray/export/ExportRun.h"
#include "povray/export/objects/MemberMargins.h"

#include <functional>
#include <unordered_set>

namespace zelto {

class Group;

/// Writes trees of objects so that every name is declared before it is used.
///
/// Simple members stand in the statement of their group; the others are declared ahead of it and placed by name.
class ObjectWriter {
public:
    explicit ObjectWriter(ExportRun& run) : m_run(run), m_margins(run) {}

    /// Declares whatever in the object is referenced, and the targets of the references in it.
    void WritePovDeclare(Object& object, ObjectForm form = ObjectForm::Whole);
    /// The object's statement, or its name when it is declared. The lights must have been written before.
    void WritePov(Object& object, ObjectForm form = ObjectForm::Whole);

private:
    bool IsVoid(Object& object, ObjectForm form);
    bool IsGroupVoid(const Group& group, ObjectForm form);
    void ExplainVoid(Object& object, ObjectForm form);
    void DeclareMembers(const Group& group, ObjectForm form);
    void DeclareItself(Object& object, ObjectForm form);
    void WriteAhead(const Group& group, Object& member, ObjectForm form, const MemberMargins& margins);
    void DeclareFitted(const Object& object, ObjectForm form, const FittedGroup& fitted);
    void WriteGroup(const Group& group, ObjectForm form, const MemberMargins& margins, const std::string& declaredAs);
    void WriteMember(Object& member, ObjectForm form, const MemberMargins& margins);
    void WriteFitted(Object& object, ObjectForm form, const FittedGroup* fitted);
    const std::string& NameOf(const Object& object, ObjectForm form, const FittedGroup& fitted);

    ExportRun& m_run;
    SceneMargins m_margins;
    std::unordered_set<std::string> m_fitted;        ///< The names that are declared.
    std::unordered_set<const Object*> m_searched[2]; ///< By `WritePovDeclare`, for each form.
};

/// The number of progress steps that writing the object makes.
int CountPrimitives(Object& object);

} // namespace zelto
