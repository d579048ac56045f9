#include "povray/export/ExportRun.h"

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "materials/CTextureDoc.h"
#include "materials/text/ValueText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/PluginObject.h"
#include "model/objects/UserObject.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/meshes/Mesh.h"
#include "model/walks/WalkTree.h"
#include "povray/export/NumberRange.h"
#include "povray/export/ProtectedTexture.h"

namespace zelto {

ExportRun::ExportRun(const CZeltoDoc& document, std::string sceneFileName, std::string_view oldInclude)
    : document(document), sceneFileName(std::move(sceneFileName)), m_materials(AsTextureDoc(document.GetMaterials()))
{
    // Materials choose first: their identifiers also stand in text that the user has protected or included.
    if (m_materials) {
        m_materialNames = m_materials->GetMaterialNames();
        m_materialItems = m_materials->IndexMaterials();
    }
    m_protectedMaterials = FindProtectedMaterials(oldInclude);
    for (const auto& [name, material] : m_protectedMaterials)
        m_identifiers.Reserve(name, material.identifier);
    for (const std::string& name : m_materialNames)
        m_identifiers.OfMaterial(name);
    WalkTree(document, [this](const Object& object) {
        for (const std::string& name : object.GetMaterialNames())
            NoteMaterial(name);
        if (const auto* user = dynamic_cast<const UserObject*>(&object))
            NoteNamesInInclude(*user);
        else if (const auto* plugin = dynamic_cast<const PluginObject*>(&object))
            plugin->ResetExportState();
        else if (const auto* csg = dynamic_cast<const CSG*>(&object); csg && csg->GetOperation() != CsgOperation::Union)
            NoteOperands(*csg);
    });
    for (const std::string& name : m_materialNames)
        m_unknownMaterials.erase(name);
}

void ExportRun::NoteMaterial(const std::string& name)
{
    m_identifiers.OfMaterial(name);
    m_unknownMaterials.insert(name);
}

/// The include file goes on using a material's name after the scene has renamed or deleted it.
void ExportRun::NoteNamesInInclude(const UserObject& object)
{
    m_identifiers.KeepFree(object.GetDefinitionName());
    std::string name;
    bool defined = false;
    for (int index = 0; object.GetMaterialName(index, name, &defined); ++index) {
        if (!defined)
            NoteMaterial(name);
    }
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

bool ExportRun::IsCutDown(const Object& object) const
{
    return leavesOutPatches && Shows(object, [](const Object& shown) { return shown.GetType() == ObjectType::Patch; });
}

const std::string& ExportRun::IdentifierOf(const Object& object)
{
    const std::string& identifier = m_identifiers.OfObject(object);
    return IsCutDown(object) ? m_identifiers.OfPart(identifier, "_Solid") : identifier;
}

std::string ExportRun::LabelOf(const Object& object)
{
    return MakePOVIdentifier(object.GetName());
}

bool ExportRun::MustDeclare(const Object& object)
{
    return object.GetParent() || object.GetRefCount() > 0;
}

MeshInclude& ExportRun::AddMeshInclude(std::string_view logTag)
{
    return m_meshIncludes.emplace_back(MeshInclude{MakeMeshIncludeName(), logTag});
}

/// The scene's name with the extension "in1" to "in9", "i10" to "i99", "100" and so on.
std::string ExportRun::MakeMeshIncludeName() const
{
    const size_t number = m_meshIncludes.size() + 1;
    const char* letters = number < 10 ? "in" : number < 100 ? "i" : "";
    return SetExtension(sceneFileName, letters + std::to_string(number));
}

const MeshData& ExportRun::RenderMeshOf(const Mesh& mesh)
{
    std::shared_ptr<const WireMesh>& made = m_renderMeshes[&mesh];
    if (!made)
        made = mesh.MakeRenderMesh();
    return made->GetData();
}

bool ExportRun::IsMesh2Material(const std::string& name) const
{
    const auto material = m_materialItems.find(name);
    return material != m_materialItems.end() && CTextureDoc::IsMesh2Material(*material->second);
}

std::string ExportRun::MaterialText(const std::string& name)
{
    const auto material = m_materialItems.find(name);
    return material == m_materialItems.end() ? std::string() : WriteMaterial(*material->second);
}

std::string ExportRun::MediaText(const std::string& name)
{
    if (m_materials) {
        for (const CTreeItem* media : m_materials->GetModel().CollectItemsOfKind(NodeKind::Media))
            if (GetItemNode(*media).GetName() == name)
                return WriteMaterial(*media);
    }
    return {};
}

std::string ExportRun::WriteMaterial(const CTreeItem& item)
{
    std::string text = CTextureDoc::WriteMaterialPOV(item, MakeExportContext());
    if (HoldsOverlongNumber(text))
        NoteOutOfRange(fmt::format("The material '{}'", GetItemNode(item).GetName()));
    return text;
}

ExportContext ExportRun::MakeExportContext()
{
    const auto makeIdentifier = [this](const CTexData& node) {
        return node.IsMaterial() ? IdentifierOfMaterial(node.GetName()) : IdentifierOfNode(node.GetName());
    };
    const auto resolveFile = [this](int kind, const std::string& name) { return ResolveFile(kind, name); };
    return {makeIdentifier, resolveFile};
}

const std::string& ExportRun::IdentifierOfTexture(const std::string& name)
{
    const std::string& identifier = IdentifierOfMaterial(name);
    return IsMesh2Material(name) ? identifier : m_identifiers.OfPart(identifier, "_Texture");
}

std::string ExportRun::TextureText(const std::string& name)
{
    if (const auto own = m_protectedMaterials.find(CommentText(name)); own != m_protectedMaterials.end())
        if (const auto text = DeclareTextureOf(own->second.text, own->second.identifier, IdentifierOfTexture(name)))
            return *text;
    const auto material = m_materialItems.find(name);
    if (material == m_materialItems.end())
        return fmt::format("#declare {} = texture {{ }}\n", IdentifierOfTexture(name));
    std::string text = ExportTextureOfMaterial(*material->second, IdentifierOfTexture(name), MakeExportContext());
    std::erase(text, '\r');
    return text;
}

const std::string& ExportRun::ResolveFile(int kind, const std::string& name)
{
    const auto [entry, isNew] = m_paths.try_emplace({kind, name});
    if (isNew)
        entry->second = document.GetContext().files.ResolveFile(kind, name);
    return entry->second;
}

void ExportRun::ProgressStep()
{
    document.GetContext().user.GetProgress().Step();
}

void ExportRun::WriteChecked(const Object& owner, const std::function<void()>& write)
{
    const size_t start = out.GetText().size();
    write();
    CheckNumbers(owner, std::string_view(out.GetText()).substr(start));
}

bool ExportRun::CheckNumbers(const Object& owner, std::string_view text)
{
    if (!HoldsNumberOutOfRange(text))
        return true;
    NoteOutOfRange(fmt::format("The object '{}'", owner.GetName()));
    return false;
}

void ExportRun::NoteOutOfRange(const std::string& owner)
{
    if (m_outOfRange.empty())
        m_outOfRange = owner;
}

} // namespace zelto
