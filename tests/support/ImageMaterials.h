#pragma once

#include "model/CZeltoDoc.h"

namespace zelto::test {

/// Each material is the image map of its own name.
struct ImageMaterials : SceneMaterials {
    MaterialPicture picture; ///< but for its name

    std::optional<MaterialPicture> GetPicture(std::string_view name) const override
    {
        return MaterialPicture{std::string(name), picture.placement, picture.once};
    }

    void CollectMaterialFiles(std::string_view, ResourceTable&) const override {}
    bool ReadMaterials(Stream&) override { return false; }
    bool SaveMaterials(Stream&) const override { return false; }
    bool WriteUsedMaterials(Stream&, const std::set<std::string>&) const override { return false; }
    RenameList MergeMaterials(SceneMaterials&, const MaterialMergeRules&) override { return {}; }
    std::vector<WireShape> CollectMaterialPoints(std::string_view, const GlobalState&) const override { return {}; }
    std::optional<std::string> GetMaterialOfItem(std::string_view) const override { return {}; }
    bool IsNameUsed(std::string_view) const override { return true; }
    void AddSimpleMaterial(std::string_view) override {}
    bool DeleteUnusedMaterials(const std::set<std::string>&) override { return false; }
    bool IsModified() const override { return false; }
    void SetSaved() override {}
};

} // namespace zelto::test
