#pragma once

#include "foundation/SceneMaterials.h"
#include "imaging/Colors.h"
#include "materials/CTextureModel.h"
#include "materials/MaterialExport.h"
#include "materials/undo/CForeman.h"

#include <unordered_map>

namespace zelto {

/// The materials of a scene with their undo history.
class CTextureDoc final : public SceneMaterials {
public:
    CTextureModel& GetModel() { return m_model; }
    const CTextureModel& GetModel() const { return m_model; }
    CForeman& GetForeman() { return m_foreman; }

    /// In tree order.
    std::vector<std::string> GetMaterialNames() const;
    /// The names of the media nodes that have one.
    std::vector<std::string> GetMediaNames() const;
    bool HasMaterial(std::string_view name) const { return m_model.FindMaterial(name) != nullptr; }
    /// For whoever looks up many: a search by name walks the tree. Good until the tree changes.
    std::unordered_map<std::string, const CTreeItem*> IndexMaterials() const;
    /// Such a material declares a texture, not a material.
    bool IsMesh2Material(std::string_view name) const;
    static bool IsMesh2Material(const CTreeItem& material);
    /// Its `GetDisplayColor`; none for an unknown name.
    std::optional<RgbftColor> GetMaterialColor(std::string_view name) const;
    /// The #declare statements of the item of that name, with lines that end in LF; empty when there is none.
    std::string WriteMaterialPOV(std::string_view name, const ExportContext& context = {}) const;
    static std::string WriteMaterialPOV(const CTreeItem& item, const ExportContext& context = {});
    /// The paths of the pictures of all image maps below the item (null: in the whole tree), in tree order.
    std::vector<std::string> GetImageMaps(const CTreeItem* item, const FileResolver& resolve) const;

    bool ReadMaterials(Stream& stream) override;
    bool SaveMaterials(Stream& stream) const override;
    bool WriteUsedMaterials(Stream& stream, const std::set<std::string>& names) const override;
    /// Every node whose name is taken gets a new one. Leaves `other` empty.
    RenameList MergeMaterials(SceneMaterials& other, const MaterialMergeRules& rules) override;
    void CollectMaterialFiles(std::string_view name, ResourceTable& files) const override;
    std::vector<WireShape> CollectMaterialPoints(std::string_view name, const GlobalState& state) const override;
    std::vector<std::string> GetImageMapNames(std::string_view name) const override;
    std::optional<std::string> GetMaterialOfItem(std::string_view itemName) const override;
    bool IsNameUsed(std::string_view name) const override { return m_model.IsNameUsed(name); }
    /// In a random light colour; not undoable.
    void AddSimpleMaterial(std::string_view name) override;
    /// Undoable in the materials' own history.
    void DeleteUnusedMaterials(const std::set<std::string>& namesInUse) override;
    bool IsModified() const override { return m_foreman.IsModified(); }
    void SetSaved() override { m_foreman.SetSaved(); }

private:
    bool UsesExisting(const CTreeItem& item, const MaterialMergeRules& rules) const;

    CTextureModel m_model;
    CForeman m_foreman;
};

/// For `SceneContext::makeMaterials`.
std::unique_ptr<SceneMaterials> MakeSceneMaterials();

/// The materials of a document; null when it has none.
CTextureDoc* AsTextureDoc(SceneMaterials* materials);
const CTextureDoc* AsTextureDoc(const SceneMaterials* materials);

} // namespace zelto
