#include "povray/export/ExportedMaterials.h"

#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/text/ValueText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/UserObject.h"
#include "model/walks/WalkTree.h"
#include "povray/export/ExportFiles.h"
#include "povray/export/NumberRange.h"
#include "povray/export/ProtectedTexture.h"

#include <fmt/format.h>

namespace zelto {

ExportedMaterials::ExportedMaterials(const CZeltoDoc& document, std::string_view oldInclude,
                                     PovIdentifiers& identifiers, ExportFiles& files, NumberCheck& numbers)
    : m_identifiers(identifiers), m_files(files), m_numbers(numbers),
      m_materials(AsTextureDoc(document.GetMaterials())), m_protected(FindProtectedMaterials(oldInclude))
{
    if (m_materials) {
        m_names = m_materials->GetMaterialNames();
        m_items = m_materials->IndexMaterials();
    }
    for (const auto& [name, material] : m_protected)
        m_identifiers.Reserve(name, material.identifier);
    for (const std::string& name : m_names)
        m_identifiers.OfMaterial(name);
    WalkTree(document, [this](const Object& object) {
        for (const std::string& name : object.GetMaterialNames())
            NoteName(name);
        if (const auto* user = dynamic_cast<const UserObject*>(&object))
            NoteNamesInInclude(*user);
    });
    for (const std::string& name : m_names)
        m_unknownNames.erase(name);
}

void ExportedMaterials::NoteName(const std::string& name)
{
    m_identifiers.OfMaterial(name);
    m_unknownNames.insert(name);
}

/// The include file goes on using a material's name after the scene has renamed or deleted it.
void ExportedMaterials::NoteNamesInInclude(const UserObject& object)
{
    m_identifiers.KeepFree(object.GetDefinitionName());
    std::string name;
    bool defined = false;
    for (int index = 0; object.GetMaterialName(index, name, &defined); ++index) {
        if (!defined)
            NoteName(name);
    }
}

const std::string& ExportedMaterials::IdentifierOfTexture(const std::string& name)
{
    const std::string& identifier = IdentifierOf(name);
    return IsMesh2(name) ? identifier : m_identifiers.OfPart(identifier, "_Texture");
}

bool ExportedMaterials::IsMesh2(const std::string& name) const
{
    const auto material = m_items.find(name);
    return material != m_items.end() && CTextureDoc::IsMesh2Material(*material->second);
}

bool ExportedMaterials::IsClear(const std::string& name) const
{
    const auto material = m_items.find(name);
    if (material == m_items.end())
        return false;
    const auto color = GetDisplayColor(*material->second);
    return !color || color->filter + color->transmit > 0;
}

std::string ExportedMaterials::Text(const std::string& name)
{
    const auto material = m_items.find(name);
    return material == m_items.end() ? std::string() : Write(*material->second);
}

std::string ExportedMaterials::MediaText(const std::string& name)
{
    if (m_materials) {
        for (const CTreeItem* media : m_materials->GetModel().CollectItemsOfKind(NodeKind::Media))
            if (GetItemNode(*media).GetName() == name)
                return Write(*media);
    }
    return {};
}

std::string ExportedMaterials::TextureText(const std::string& name)
{
    if (const auto own = m_protected.find(CommentText(name)); own != m_protected.end())
        if (const auto text = DeclareTextureOf(own->second.text, own->second.identifier, IdentifierOfTexture(name)))
            return *text;
    const auto material = m_items.find(name);
    if (material == m_items.end())
        return fmt::format("#declare {} = texture {{ }}\n", IdentifierOfTexture(name));
    std::string text = ExportTextureOfMaterial(*material->second, IdentifierOfTexture(name), MakeContext());
    std::erase(text, '\r');
    return text;
}

ExportContext ExportedMaterials::MakeContext()
{
    const auto makeIdentifier = [this](const CTexData& node) {
        return node.IsMaterial() ? IdentifierOf(node.GetName()) : IdentifierOfNode(node.GetName());
    };
    const auto resolveFile = [this](int kind, const std::string& name) { return m_files.Resolve(kind, name); };
    return {makeIdentifier, resolveFile};
}

std::string ExportedMaterials::Write(const CTreeItem& item)
{
    std::string text = CTextureDoc::WriteMaterialPOV(item, MakeContext());
    if (HoldsOverlongNumber(text))
        m_numbers.NoteOutOfRange(fmt::format("The material '{}'", GetItemNode(item).GetName()));
    return text;
}

} // namespace zelto
