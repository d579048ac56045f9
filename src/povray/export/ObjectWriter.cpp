#include "povray/export/ObjectWriter.h"

#include "foundation/Text.h"
#include "model/objects/CSG.h"
#include "model/objects/HeightField.h"
#include "model/objects/ObjectRef.h"
#include "povray/export/ExportRun.h"
#include "povray/export/LightWriter.h"
#include "povray/export/ModifierWriter.h"
#include "povray/export/ShapeWriter.h"

#include <algorithm>

namespace zelto {

namespace {

/// Such an object declares itself when it has a parent.
bool IsWrittenAhead(const Object& object)
{
    return object.AsGroup() || object.GetType() == ObjectType::HeightField || object.GetType() == ObjectType::Blob;
}

/// POV-Ray has nothing to be given for it, so it is neither written nor named.
bool IsVoid(const Object& object)
{
    if (const Group* group = object.AsGroup())
        return std::ranges::all_of(group->GetChildList(), [](const auto& member) { return IsVoid(*member); });
    if (const ObjectRef* reference = object.AsReference())
        return !reference->GetTarget() || IsVoid(*reference->GetTarget());
    const auto* field = dynamic_cast<const HeightField*>(&object);
    return field && field->GetImageFile().empty();
}

/// A set operation needs all its members, exported or not.
bool TakesPart(const Group& group, const Object& member)
{
    return member.IsExported() || group.GetType() == ObjectType::CSG;
}

std::string KeywordOf(const Group& group)
{
    const auto* csg = dynamic_cast<const CSG*>(&group);
    return ToLower(GetOperationName(csg ? csg->GetOperation() : CsgOperation::Union));
}

} // namespace

void ObjectWriter::WritePovDeclare(Object& object)
{
    if (!m_searched.insert(&object).second)
        return;
    if (const Group* group = object.AsGroup())
        DeclareMembers(*group);
    else if (const ObjectRef* reference = object.AsReference(); reference && reference->GetTarget())
        WritePovDeclare(*reference->GetTarget());
    if (object.GetRefCount() > 0 && !m_run.IsDeclared(object) && !IsVoid(object))
        DeclareItself(object);
}

void ObjectWriter::DeclareMembers(const Group& group)
{
    for (const auto& member : group.GetChildList()) {
        WritePovDeclare(*member);
        if (group.GetRefCount() > 0)
            WriteAhead(group, *member);
    }
}

void ObjectWriter::DeclareItself(Object& object)
{
    PovText& out = m_run.out;
    if (object.AsLight()) {
        LightWriter(m_run).WritePovLight(object); // one that its group left out
    } else if (IsWrittenAhead(object)) {
        if (!object.GetParent())
            out.Plain("#declare {} = ", m_run.IdentifierOf(object));
        WritePov(object);
    } else {
        out.Plain("#declare {} = object {{\n", m_run.IdentifierOf(object));
        out.Indent();
        WritePov(object);
        out.Outdent();
        out.Plain("}}\n");
    }
}

void ObjectWriter::WritePov(Object& object)
{
    if (object.AsLight() && !(object.GetParent() && m_run.IsDeclared(object)))
        return;
    if (m_run.IsDeclared(object)) {
        m_run.out.PovPrintf("object {{ {} }}\n", m_run.IdentifierOf(object));
        return;
    }
    if (IsVoid(object))
        return;

    if (const Group* group = object.AsGroup()) {
        WriteGroup(*group);
    } else {
        ShapeWriter shapes(m_run);
        object.Accept(shapes);
    }
    m_run.SetDeclared(object);
}

void ObjectWriter::WriteAhead(const Group& group, Object& member)
{
    if (m_run.IsDeclared(member))
        return;
    if (member.AsLight() && member.IsExported())
        LightWriter(m_run).WritePovLight(member); // in a group that is only shown through references
    else if (TakesPart(group, member) && IsWrittenAhead(member))
        WritePov(member);
}

void ObjectWriter::WriteGroup(const Group& group)
{
    for (const auto& member : group.GetChildList())
        WriteAhead(group, *member);

    PovText& out = m_run.out;
    if (group.GetParent())
        out.Plain("#declare {} = {} {{\n", m_run.IdentifierOf(group), KeywordOf(group));
    else
        out.Plain("{} {{ // {}\n", KeywordOf(group), ExportRun::LabelOf(group));
    out.Indent();
    for (const auto& member : group.GetChildList()) {
        if (TakesPart(group, *member))
            WritePov(*member);
    }
    WritePovModifiers(m_run, group);
    out.Outdent();
    out.Plain("}}\n");
}

} // namespace zelto
