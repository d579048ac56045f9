#include "povray/export/ExportRun.h"

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "model/walks/WalkTree.h"

namespace zelto {

ExportRun::ExportRun(const CZeltoDoc& document) : document(document), m_materials(AsTextureDoc(document.GetMaterials()))
{
    // Materials choose first: their identifiers also stand in text that the user has protected or included.
    if (m_materials) {
        m_materialNames = m_materials->GetMaterialNames();
        m_materialItems = m_materials->IndexMaterials();
    }
    for (const std::string& name : m_materialNames)
        m_identifiers.OfMaterial(name);
    WalkTree(document, [this](const Object& object) {
        if (!object.GetTextureLink())
            return;
        m_identifiers.OfMaterial(object.GetOwnTextureName());
        m_unknownMaterials.insert(object.GetOwnTextureName());
    });
    for (const std::string& name : m_materialNames)
        m_unknownMaterials.erase(name);
}

std::string ExportRun::LabelOf(const Object& object)
{
    return MakePOVIdentifier(object.GetName());
}

bool ExportRun::IsMesh2Material(const std::string& name) const
{
    const auto material = m_materialItems.find(name);
    return material != m_materialItems.end() && CTextureDoc::IsMesh2Material(*material->second);
}

std::string ExportRun::MaterialText(const std::string& name)
{
    const IdentifierMaker makeIdentifier = [this](const std::string& node) { return IdentifierOfMaterial(node); };
    if (const auto material = m_materialItems.find(name); material != m_materialItems.end())
        return CTextureDoc::WriteMaterialPOV(*material->second, makeIdentifier);
    return m_materials ? m_materials->WriteMaterialPOV(name, makeIdentifier) : std::string();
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

} // namespace zelto
