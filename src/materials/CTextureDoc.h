#pragma once

#include "foundation/SceneMaterials.h"
#include "imaging/color/ColorSpaces.h"
#include "materials/CTextureModel.h"
#include "materials/MaterialExport.h"
#include "materials/library/MaterialPictures.h"
#include "materials/undo/CForeman.h"

namespace zelto {

/// The materials of a scene or of a library file, with their undo history.
class CTextureDoc final : public SceneMaterials {
public:
    /// A scene's materials, which count as loaded.
    CTextureDoc() = default;
    /// A library that is not yet read, named without its extension.
    explicit CTextureDoc(std::string_view libraryPath);

    bool IsLibrary() const { return m_isLibrary; }
    /// Of the library; for a scene that of its file, or while it has none the folder of scenes.
    const std::string& GetPath() const { return m_path; }
    /// The name becomes that of the file, with its extension.
    void SetPath(std::string_view path);
    const std::string& GetName() const { return m_name; }
    bool IsLoaded() const { return m_loaded; }
    void SetLoaded(bool loaded) { m_loaded = loaded; }

    CTextureModel& GetModel() { return m_model; }
    const CTextureModel& GetModel() const { return m_model; }
    CForeman& GetForeman() { return m_foreman; }

    /// Those that are not empty, in tree order.
    std::vector<std::string> GetNodeNamesOfKind(NodeKind kind) const;
    std::vector<std::string> GetMaterialNames() const { return GetNodeNamesOfKind(NodeKind::Material); }
    std::vector<std::string> GetMediaNames() const { return GetNodeNamesOfKind(NodeKind::Media); }
    std::vector<const CTreeItem*> GetMaterialItems() const { return m_model.CollectItemsOfKind(NodeKind::Material); }
    MaterialPictures& GetPictures() const { return *m_pictures; }
    bool ItemExists(std::string_view name) const { return m_model.FindItemByName(name) != nullptr; }
    bool HasMaterial(std::string_view name) const { return m_model.FindMaterial(name) != nullptr; }
    auto IndexMaterials() const { return m_model.IndexMaterials(); }
    /// Such a material declares a texture, not a material.
    bool IsMesh2Material(std::string_view name) const;
    static bool IsMesh2Material(const CTreeItem& material);
    /// The #declare statements of the item of that name, with lines that end in LF; empty when there is none.
    std::string WriteMaterialPOV(std::string_view name, const ExportContext& context = {}) const;
    static std::string WriteMaterialPOV(const CTreeItem& item, const ExportContext& context = {});
    /// The paths of the pictures of all image maps below the item (null: in the whole tree), in tree order.
    std::vector<std::string> GetImageMaps(const CTreeItem* item, const FileResolver& resolve) const;

    /// Makes the item current; nothing happens when it is not in the model.
    void SelectItem(const CTreeItem& item, bool expand);
    /// Empties the model and the history.
    void ClearMaterials();

    bool ReadMaterials(Stream& stream) override;
    bool SaveMaterials(Stream& stream) const override;
    bool WriteUsedMaterials(Stream& stream, const std::set<std::string>& names) const override;
    /// Every node whose name is taken gets a new one. Leaves `other` empty.
    RenameList MergeMaterials(SceneMaterials& other, const MaterialMergeRules& rules) override;
    void CollectMaterialFiles(std::string_view name, ResourceTable& files) const override;
    std::vector<WireShape> CollectMaterialPoints(std::string_view name, const GlobalState& state) const override;
    std::optional<MaterialPicture> GetPicture(std::string_view name) const override;
    std::optional<std::string> GetMaterialOfItem(std::string_view itemName) const override;
    bool IsNameUsed(std::string_view name) const override { return m_model.IsNameUsed(name); }
    /// In a random light color; not undoable, but a modification.
    void AddSimpleMaterial(std::string_view name) override;
    /// Undoable in the materials' own history.
    bool DeleteUnusedMaterials(const std::set<std::string>& namesInUse) override;
    bool IsModified() const override { return m_foreman.IsModified(); }
    void SetSaved() override { m_foreman.SetSaved(); }

    // ---- Called by no program so far.

    std::string GetExtension() const;
    int GetMaterialCount() const { return int(GetMaterialItems().size()); }
    /// Its `GetDisplayColor`; none for an unknown name.
    std::optional<RgbftColor> GetMaterialColor(std::string_view name) const;
    /// Removes the first item of that name, whoever uses it. Undoable.
    void RemoveMaterial(std::string_view name);

private:
    bool m_isLibrary = false;
    bool m_loaded = true;
    std::string m_path;
    std::string m_name;
    CTextureModel m_model;
    CForeman m_foreman;
    std::shared_ptr<MaterialPictures> m_pictures = std::make_shared<MaterialPictures>(*this);
};

/// For `SceneContext::makeMaterials`.
std::unique_ptr<SceneMaterials> MakeSceneMaterials();

/// The materials of a document; null when it has none.
CTextureDoc* AsTextureDoc(SceneMaterials* materials);
const CTextureDoc* AsTextureDoc(const SceneMaterials* materials);

} // namespace zelto
