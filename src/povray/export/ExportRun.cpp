#include "povray/export/ExportRun.h"

#include "foundation/UserInterface.h"
#include "model/CZeltoDoc.h"
#include "model/objects/PluginObject.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/meshes/Mesh.h"
#include "model/walks/WalkTree.h"

namespace zelto {

namespace {

/// An object that shows no patch has only one form.
ObjectForm OwnForm(const Object& object, ObjectForm form)
{
    const auto isPatch = [](const Object& shown) { return shown.GetType() == ObjectType::Patch; };
    return form == ObjectForm::WithoutPatches && Shows(object, isPatch) ? form : ObjectForm::Whole;
}

} // namespace

// Materials choose their identifiers first: these also stand in text that the user has protected or included.
ExportRun::ExportRun(const CZeltoDoc& document, std::string sceneFileName, std::string_view oldInclude)
    : document(document), files(document.GetContext().files, std::move(sceneFileName)),
      materials(document, oldInclude, identifiers, files, numbers)
{
    WalkTree(document, [this](const Object& object) {
        if (const auto* plugin = dynamic_cast<const PluginObject*>(&object))
            plugin->ResetExportState();
        else if (const auto* csg = dynamic_cast<const CSG*>(&object); csg && csg->GetOperation() != CsgOperation::Union)
            NoteOperands(*csg);
        else if (const ObjectRef* reference = object.AsReference())
            m_references[reference->GetTarget()].push_back(reference);
    });
}

void ExportRun::NoteOperands(const Object& object)
{
    if (!m_operands.insert(&object).second)
        return;
    if (const Group* group = object.AsGroup()) {
        for (const auto& member : group->GetChildList())
            NoteOperands(*member);
    } else if (const ObjectRef* reference = object.AsReference(); reference && reference->GetTarget()) {
        NoteOperands(*reference->GetTarget());
    }
}

void ExportRun::ProgressStep()
{
    document.GetContext().user.GetProgress().Step();
}

void ExportRun::WriteChecked(const Object& owner, const std::function<void()>& write)
{
    const size_t start = out.GetText().size();
    write();
    numbers.Check(owner.GetName(), std::string_view(out.GetText()).substr(start));
}

const std::string& ExportRun::IdentifierOf(const Object& object, ObjectForm form)
{
    const std::string& identifier = identifiers.OfObject(object);
    return OwnForm(object, form) == ObjectForm::Whole ? identifier : identifiers.OfPart(identifier, "_Solid");
}

const std::string& ExportRun::RawIdentifierOf(const Object& object)
{
    return identifiers.OfPart(IdentifierOf(object), "_Raw");
}

std::string ExportRun::LabelOf(const Object& object)
{
    return MakePOVIdentifier(object.GetName());
}

const std::vector<const ObjectRef*>& ExportRun::GetReferencesTo(const Object& object) const
{
    static const std::vector<const ObjectRef*> none;
    const auto found = m_references.find(&object);
    return found == m_references.end() ? none : found->second;
}

bool ExportRun::MustDeclare(const Object& object) const
{
    return object.GetParent() || IsReferredTo(object);
}

bool ExportRun::IsDeclared(const Object& object, ObjectForm form) const
{
    return m_declared[static_cast<int>(OwnForm(object, form))].contains(&object);
}

void ExportRun::SetDeclared(const Object& object, ObjectForm form)
{
    m_declared[static_cast<int>(OwnForm(object, form))].insert(&object);
}

const MeshData& ExportRun::RenderMeshOf(const Mesh& mesh)
{
    std::shared_ptr<const WireMesh>& made = m_renderMeshes[&mesh];
    if (!made)
        made = mesh.MakeRenderMesh();
    return made->GetData();
}

} // namespace zelto
