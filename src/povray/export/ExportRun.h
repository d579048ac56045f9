#pragma once

#include "povray/export/PovIdentifiers.h"
#include "povray/export/PovText.h"

#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace zelto {

class CTextureDoc;
class CTreeItem;
class CZeltoDoc;

/// What the writers of one export share: the text of the scene file, the identifiers, and what is declared so far.
class ExportRun {
public:
    explicit ExportRun(const CZeltoDoc& document);

    const CZeltoDoc& document;
    PovText out;

    /// What the object is declared as.
    const std::string& IdentifierOf(const Object& object) { return m_identifiers.OfObject(object); }
    /// What it is called in a comment.
    static std::string LabelOf(const Object& object);
    bool IsDeclared(const Object& object) const { return m_declared.contains(&object); }
    void SetDeclared(const Object& object) { m_declared.insert(&object); }

    /// All of the document's, in the editor's order.
    const std::vector<std::string>& GetMaterialNames() const { return m_materialNames; }
    /// Those that objects name and the document lacks.
    const std::set<std::string>& GetUnknownMaterials() const { return m_unknownMaterials; }
    const std::string& IdentifierOfMaterial(const std::string& name) { return m_identifiers.OfMaterial(name); }
    /// Such a material declares a texture.
    bool IsMesh2Material(const std::string& name) const;
    /// The declarations of a material or a named node; empty when there is none of that name.
    std::string MaterialText(const std::string& name);

    /// The path of a file, looked up once: the user may have to be asked.
    const std::string& ResolveFile(int kind, const std::string& name);
    /// One more primitive or light is written.
    void ProgressStep();

private:
    const CTextureDoc* m_materials;
    std::vector<std::string> m_materialNames;
    std::set<std::string> m_unknownMaterials;
    std::unordered_map<std::string, const CTreeItem*> m_materialItems;
    std::map<std::pair<int, std::string>, std::string> m_paths;
    PovIdentifiers m_identifiers;
    std::unordered_set<const Object*> m_declared;
};

} // namespace zelto
