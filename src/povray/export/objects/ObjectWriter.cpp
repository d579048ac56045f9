#include "povray/export/objects/ObjectWriter.h"

#include "foundation/text/Text.h"
#include "model/objects/groups/ObjectRef.h"
#include "povray/export/objects/LightWriter.h"
#include "povray/export/objects/ModifierWriter.h"
#include "povray/export/objects/SetOperation.h"
#include "povray/export/objects/ShapeWriter.h"

#include <algorithm>

namespace zelto {

namespace {

Shape::Opens WhoOpens(Object& object)
{
    return object.AsGroup() ? Shape::Opens::Itself : ShapeOf(object).opens;
}

/// Calls the function for each member and the form in which it takes part.
void ForEachMember(const Group& group, ObjectForm form, const std::function<void(Object&, ObjectForm)>& function)
{
    for (const auto& member : group.GetChildList()) {
        function(*member, form);
        if (OperationOf(group) == CsgOperation::Difference)
            form = ObjectForm::WithoutPatches; // all others are taken away from the first
    }
}

} // namespace

int CountPrimitives(Object& object)
{
    const Group* group = object.AsGroup();
    if (!group)
        return ShapeOf(object).countSteps();
    int sum = 0;
    for (const auto& member : group->GetChildList())
        sum += CountPrimitives(*member);
    return sum;
}

bool ObjectWriter::IsVoid(Object& object, ObjectForm form)
{
    if (const Group* group = object.AsGroup())
        return IsGroupVoid(*group, form);
    if (const ObjectRef* reference = object.AsReference())
        return !reference->GetTarget() || IsVoid(*reference->GetTarget(), form);
    return ShapeOf(object, form).isVoid(m_run);
}

bool ObjectWriter::IsGroupVoid(const Group& group, ObjectForm form)
{
    const auto isVoid = [&](const auto& member) { return IsVoid(*member, form); };
    const auto& members = group.GetChildList();
    const CsgOperation operation = OperationOf(group);
    if (operation == CsgOperation::Intersection && form == ObjectForm::WithoutPatches)
        return members.empty() || std::ranges::any_of(members, isVoid);
    // POV-Ray would show the other members in place of the first.
    if (operation == CsgOperation::Intersection || operation == CsgOperation::Difference)
        return members.empty() || isVoid(members.front());
    return std::ranges::all_of(members, isVoid);
}

/// Names the causes.
void ObjectWriter::ExplainVoid(Object& object, ObjectForm form)
{
    const Group* group = object.AsGroup();
    if (!group)
        return m_run.out.Append(ShapeOf(object).explainVoid());
    ForEachMember(*group, form, [&](Object& member, ObjectForm memberForm) {
        if (TakesPart(*group, member) && IsVoid(member, memberForm))
            ExplainVoid(member, memberForm);
    });
}

void ObjectWriter::WritePovDeclare(Object& object, ObjectForm form)
{
    if (!m_searched[static_cast<int>(form)].insert(&object).second)
        return;
    if (const Group* group = object.AsGroup())
        DeclareMembers(*group, form);
    else if (const ObjectRef* reference = object.AsReference(); reference && reference->GetTarget())
        WritePovDeclare(*reference->GetTarget(), form);
    if (m_run.IsReferredTo(object) && !m_run.IsDeclared(object, form) && !IsVoid(object, form))
        DeclareItself(object, form);
}

void ObjectWriter::DeclareMembers(const Group& group, ObjectForm form)
{
    ForEachMember(group, form, [&](Object& member, ObjectForm memberForm) {
        WritePovDeclare(member, memberForm);
        if (m_run.IsReferredTo(group))
            WriteAhead(group, member, memberForm, m_margins.GetMargins());
    });
}

void ObjectWriter::DeclareItself(Object& object, ObjectForm form)
{
    PovText& out = m_run.out;
    const Shape::Opens opens = WhoOpens(object);
    if (object.AsLight()) {
        LightWriter(m_run).WritePovLight(object); // one that its group left out
    } else if (opens != Shape::Opens::Nobody) {
        if (!object.GetParent() && opens != Shape::Opens::AfterFiles)
            out.Plain("#declare {} = ", m_run.IdentifierOf(object, form));
        WritePov(object, form);
    } else {
        out.Plain("#declare {} = object {{\n", m_run.IdentifierOf(object, form));
        out.Indent();
        WritePov(object, form);
        out.Outdent();
        out.Plain("}}\n");
    }
    m_run.SetDeclared(object, form);
}

void ObjectWriter::WritePov(Object& object, ObjectForm form)
{
    if (object.AsLight() && !(object.GetParent() && m_run.IsDeclared(object)))
        return;
    if (IsVoid(object, form))
        ExplainVoid(object, form);
    else if (m_run.IsDeclared(object, form))
        m_run.out.PovPrintf("object {{ {} }}\n", m_run.IdentifierOf(object, form));
    else if (const Group* group = object.AsGroup())
        WriteGroup(*group, form, m_margins.GetMargins(),
                   group->GetParent() ? m_run.IdentifierOf(*group, form) : std::string());
    else
        m_run.WriteChecked(object, [&] { ShapeOf(object, form).write(m_run); });
}

void ObjectWriter::WriteAhead(const Group& group, Object& member, ObjectForm form, const MemberMargins& margins)
{
    if (const FittedGroup* fitted = margins.FittedFor(member); fitted && !IsVoid(member, form)) {
        const ObjectRef* reference = member.AsReference();
        return DeclareFitted(reference ? *reference->GetTarget() : member, form, *fitted);
    }
    if (m_run.IsDeclared(member, form))
        return;
    if (member.AsLight() && member.IsExported()) {
        LightWriter(m_run).WritePovLight(member); // in a group that is only shown through references
    } else if (TakesPart(group, member) && WhoOpens(member) != Shape::Opens::Nobody && !IsVoid(member, form)) {
        WritePov(member, form);
        m_run.SetDeclared(member, form);
    }
}

/// The references that lead to the group are declared as well: there may be a long chain, and many ask for it.
void ObjectWriter::DeclareFitted(const Object& object, ObjectForm form, const FittedGroup& fitted)
{
    const std::string name = NameOf(object, form, fitted);
    if (!m_fitted.insert(name).second)
        return;
    if (const Group* group = object.AsGroup())
        return WriteGroup(*group, form, fitted.margins, name);
    const ObjectRef& reference = *object.AsReference();
    DeclareFitted(*reference.GetTarget(), form, fitted);
    m_run.out.Plain("#declare {} = ", name);
    WriteReference(m_run, reference, NameOf(*reference.GetTarget(), form, fitted));
}

/// `declaredAs` is empty for the group's own statement.
void ObjectWriter::WriteGroup(const Group& group, ObjectForm form, const MemberMargins& margins,
                              const std::string& declaredAs)
{
    ForEachMember(group, form, [&](Object& member, ObjectForm its) { WriteAhead(group, member, its, margins); });

    PovText& out = m_run.out;
    const std::string keyword = ToLower(GetOperationName(OperationOf(group)));
    if (declaredAs.empty())
        out.Plain("{} {{ // {}\n", keyword, ExportRun::LabelOf(group));
    else
        out.Plain("#declare {} = {} {{\n", declaredAs, keyword);
    out.Indent();
    ForEachMember(group, form, [&](Object& member, ObjectForm its) {
        if (TakesPart(group, member))
            WriteMember(member, its, margins);
    });
    m_run.WriteChecked(group, [&] { WritePovModifiers(m_run, group); });
    out.Outdent();
    out.Plain("}}\n");
}

void ObjectWriter::WriteMember(Object& member, ObjectForm form, const MemberMargins& margins)
{
    const std::string& margin = margins.TransformOf(member);
    if (margin.empty() || IsVoid(member, form))
        return WriteFitted(member, form, margins.FittedFor(member));
    PovText& out = m_run.out;
    out.PovPrintf("object {{\n");
    out.Indent();
    WriteFitted(member, form, margins.FittedFor(member));
    out.PovPrintf("{} // so that no faces coincide\n", margin);
    out.Outdent();
    out.PovPrintf("}}\n");
}

void ObjectWriter::WriteFitted(Object& object, ObjectForm form, const FittedGroup* fitted)
{
    if (!fitted || IsVoid(object, form))
        return WritePov(object, form);
    if (const ObjectRef* reference = object.AsReference())
        return WriteReference(m_run, *reference, NameOf(*reference->GetTarget(), form, *fitted));
    m_run.out.PovPrintf("object {{ {} }}\n", NameOf(object, form, *fitted));
}

const std::string& ObjectWriter::NameOf(const Object& object, ObjectForm form, const FittedGroup& fitted)
{
    return m_run.identifiers.OfPart(m_run.IdentifierOf(object, form), fmt::format("_Fit{}", fitted.number));
}

} // namespace zelto
