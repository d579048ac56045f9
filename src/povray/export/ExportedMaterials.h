#pragma once

#include "povray/export/MaterialInclude.h"
#include "povray/export/PovIdentifiers.h"

#include <map>
#include <set>
#include <unordered_map>
#include <vector>

namespace zelto {

class CTextureDoc;
class CTreeItem;
class CZeltoDoc;
class ExportFiles;
class NumberCheck;
struct ExportContext;
class UserObject;

/// The materials of one export: what they are called, and their text.
class ExportedMaterials {
public:
    /// The materials that `oldInclude` protects keep the identifiers which it declares for them.
    ExportedMaterials(const CZeltoDoc& document, std::string_view oldInclude, PovIdentifiers& identifiers,
                      ExportFiles& files, NumberCheck& numbers);

    /// All of the document's, in the editor's order.
    const std::vector<std::string>& GetNames() const { return m_names; }
    const CTreeItem* GetItem(const std::string& name) const { return m_items.at(name); }
    /// Those that objects name and the document lacks.
    const std::set<std::string>& GetUnknownNames() const { return m_unknownNames; }

    const std::string& IdentifierOf(const std::string& name) { return m_identifiers.OfMaterial(name); }
    /// Of a named node inside a material, which never takes that of a material.
    const std::string& IdentifierOfNode(const std::string& name) { return m_identifiers.OfNode(name); }
    /// What may stand for the material inside "texture { }"; an ordinary one needs `TextureText` ahead of it.
    const std::string& IdentifierOfTexture(const std::string& name);
    /// Such a material declares a texture.
    bool IsMesh2(const std::string& name) const;
    /// Light may pass through it: one of direct code or of a picture counts as clear, since it tells no color.
    bool IsClear(const std::string& name) const;

    /// The declarations of a material, or of a named media; empty when there is none of that name.
    std::string Text(const std::string& name);
    std::string MediaText(const std::string& name);
    /// Declares an ordinary material once more, as a texture: from the user's text, where that is protected.
    std::string TextureText(const std::string& name);

private:
    void NoteName(const std::string& name);
    void NoteNamesInInclude(const UserObject& object);
    ExportContext MakeContext();
    std::string Write(const CTreeItem& item);

    PovIdentifiers& m_identifiers;
    ExportFiles& m_files;
    NumberCheck& m_numbers;
    const CTextureDoc* m_materials;
    std::vector<std::string> m_names;
    std::unordered_map<std::string, const CTreeItem*> m_items;
    std::map<std::string, ProtectedMaterial> m_protected;
    std::set<std::string> m_unknownNames;
};

} // namespace zelto
