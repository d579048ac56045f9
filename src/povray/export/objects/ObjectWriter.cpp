#include "povray/export/objects/ObjectWriter.h"

#include "foundation/text/Text.h"
#include "model/objects/PluginObject.h"
#include "model/objects/TrueType.h"
#include "model/objects/UserObject.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/objects/patches/Patch.h"
#include "model/objects/primitives/HeightField.h"
#include "model/objects/sweeps/Sweep.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/LightWriter.h"
#include "povray/export/objects/MeshWriter.h"
#include "povray/export/objects/ModifierWriter.h"
#include "povray/export/objects/ShapeWriter.h"
#include "povray/export/objects/SweepWriter.h"
#include "povray/export/objects/TextWriter.h"
#include "povray/export/objects/UserObjectWriter.h"

#include <algorithm>

namespace zelto {

namespace {

/// Its statement may begin with an "#include", so it writes its own "#declare" whenever `ExportRun::MustDeclare` says
/// so.
bool OpensItsOwnDeclaration(const Object& object)
{
    constexpr ObjectType kTypes[] = {ObjectType::TriangleMesh, ObjectType::TranslationalSweep,
                                     ObjectType::RotationalSweep, ObjectType::TaperingSweep, ObjectType::UserObject};
    return std::ranges::count(kTypes, object.GetType()) > 0;
}

/// Such an object declares itself when it has a parent.
bool IsWrittenAhead(const Object& object)
{
    constexpr ObjectType kTypes[] = {ObjectType::HeightField, ObjectType::Blob, ObjectType::Mesh, ObjectType::Patch,
                                     ObjectType::PluginObject};
    return object.AsGroup() || OpensItsOwnDeclaration(object) || std::ranges::count(kTypes, object.GetType()) > 0;
}

/// A set operation needs all its members, exported or not.
bool TakesPart(const Group& group, const Object& member)
{
    return member.IsExported() || group.GetType() == ObjectType::CSG;
}

CsgOperation OperationOf(const Group& group)
{
    const auto* csg = dynamic_cast<const CSG*>(&group);
    return csg ? csg->GetOperation() : CsgOperation::Union;
}

} // namespace

int CountPrimitives(const Object& object)
{
    if (const auto* mesh = dynamic_cast<const Mesh*>(&object))
        return CountMeshSteps(*mesh);
    if (const auto* triangles = dynamic_cast<const TriangleMesh*>(&object))
        return CountMeshSteps(*triangles);
    if (const auto* sweep = dynamic_cast<const Sweep*>(&object))
        return CountSweepSteps(*sweep);
    if (const auto* patch = dynamic_cast<const Patch*>(&object))
        return static_cast<int>(patch->GetSubPatches().size());
    if (!object.AsGroup())
        return object.Supports(Capability::Primitives);
    int sum = 0;
    for (const auto& member : object.AsGroup()->GetChildList())
        sum += CountPrimitives(*member);
    return sum;
}

/// POV-Ray has nothing to be given for it, so it is neither written nor named.
bool ObjectWriter::IsVoid(const Object& object)
{
    if (const Group* group = object.AsGroup())
        return IsGroupVoid(*group);
    if (const ObjectRef* reference = object.AsReference())
        return !reference->GetTarget() || IsVoid(*reference->GetTarget());
    if (const auto* mesh = dynamic_cast<const Mesh*>(&object))
        return !HasTriangleToWrite(m_run, *mesh);
    if (const auto* triangles = dynamic_cast<const TriangleMesh*>(&object))
        return !HasTriangleToWrite(*triangles);
    if (object.GetType() == ObjectType::Patch && m_run.leavesOutPatches)
        return true;
    if (dynamic_cast<const Sweep*>(&object) || object.GetType() == ObjectType::Patch)
        return object.GetCurrentWire().IsEmpty();
    if (const auto* text = dynamic_cast<const TrueType*>(&object))
        return HasUnusableFont(*text);
    if (const auto* user = dynamic_cast<const UserObject*>(&object))
        return !FindObstacle(*user).empty();
    if (const auto* plugin = dynamic_cast<const PluginObject*>(&object))
        return !plugin->CanWritePov();
    const auto* field = dynamic_cast<const HeightField*>(&object);
    return field && field->GetImageFile().empty();
}

bool ObjectWriter::IsGroupVoid(const Group& group)
{
    const auto isVoid = [this](const auto& member) { return IsVoid(*member); };
    const auto& members = group.GetChildList();
    if (m_run.leavesOutPatches && OperationOf(group) == CsgOperation::Difference && !members.empty())
        return isVoid(members.front());
    if (m_run.leavesOutPatches && OperationOf(group) == CsgOperation::Intersection)
        return std::ranges::any_of(members, isVoid);
    return std::ranges::all_of(members, isVoid);
}

void ObjectWriter::ForEachMember(const Group& group, const std::function<void(Object&)>& function)
{
    const bool before = m_run.leavesOutPatches;
    for (const auto& member : group.GetChildList()) {
        if (OperationOf(group) == CsgOperation::Difference && member != group.GetChildList().front())
            m_run.leavesOutPatches = true;
        function(*member);
    }
    m_run.leavesOutPatches = before;
}

void ObjectWriter::WritePovDeclare(Object& object)
{
    if (!m_searched[m_run.leavesOutPatches].insert(&object).second)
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
    ForEachMember(group, [&](Object& member) {
        WritePovDeclare(member);
        if (group.GetRefCount() > 0)
            WriteAhead(group, member);
    });
}

void ObjectWriter::DeclareItself(Object& object)
{
    PovText& out = m_run.out;
    if (object.AsLight()) {
        LightWriter(m_run).WritePovLight(object); // one that its group left out
    } else if (IsWrittenAhead(object)) {
        if (!object.GetParent() && !OpensItsOwnDeclaration(object))
            out.Plain("#declare {} = ", m_run.IdentifierOf(object));
        WritePov(object);
    } else {
        out.Plain("#declare {} = object {{\n", m_run.IdentifierOf(object));
        out.Indent();
        WritePov(object);
        out.Outdent();
        out.Plain("}}\n");
    }
    m_run.SetDeclared(object);
}

void ObjectWriter::WritePov(Object& object)
{
    if (object.AsLight() && !(object.GetParent() && m_run.IsDeclared(object)))
        return;
    if (m_run.IsDeclared(object)) {
        m_run.out.PovPrintf("object {{ {} }}\n", m_run.IdentifierOf(object));
        return;
    }
    if (IsVoid(object)) {
        if (object.GetType() == ObjectType::TriangleMesh)
            m_run.out.Plain("// Trianglemesh {}: triangles not loaded.\n", CommentText(object.GetName()));
        else if (const auto* user = dynamic_cast<const UserObject*>(&object))
            m_run.out.Plain("// Error: {}\n", FindObstacle(*user));
        else if (object.GetType() == ObjectType::PluginObject)
            m_run.out.Plain("// Error: The plugin of '{}' writes no POV-Ray text!\n", ExportRun::LabelOf(object));
        return;
    }

    if (const Group* group = object.AsGroup()) {
        WriteGroup(*group);
    } else {
        m_run.WriteChecked(object, [&] { WriteShape(m_run, object); });
    }
}

void ObjectWriter::WriteAhead(const Group& group, Object& member)
{
    if (m_run.IsDeclared(member))
        return;
    if (member.AsLight() && member.IsExported()) {
        LightWriter(m_run).WritePovLight(member); // in a group that is only shown through references
    } else if (TakesPart(group, member) && IsWrittenAhead(member) && !IsVoid(member)) {
        WritePov(member);
        m_run.SetDeclared(member);
    }
}

void ObjectWriter::WriteGroup(const Group& group)
{
    ForEachMember(group, [&](Object& member) { WriteAhead(group, member); });

    PovText& out = m_run.out;
    const std::string keyword = ToLower(GetOperationName(OperationOf(group)));
    if (group.GetParent())
        out.Plain("#declare {} = {} {{\n", m_run.IdentifierOf(group), keyword);
    else
        out.Plain("{} {{ // {}\n", keyword, ExportRun::LabelOf(group));
    out.Indent();
    ForEachMember(group, [&](Object& member) {
        if (TakesPart(group, member))
            WritePov(member);
    });
    m_run.WriteChecked(group, [&] { WritePovModifiers(m_run, group); });
    out.Outdent();
    out.Plain("}}\n");
}

} // namespace zelto
