#pragma once

#include "foundation/SceneMaterials.h"
#include "imaging/Colors.h"
#include "materials/CTextureModel.h"
#include "materials/MaterialExport.h"
#include "materials/undo/CForeman.h"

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
    /// Such a material declares a texture, not a material.
    bool IsMesh2Material(std::string_view name) const;
    /// The colour that stands for a material in panes and lists. It searches: keep the answer while painting.
    std::optional<RgbftColor> GetMaterialColor(std::string_view name) const;
    /// The #declare statements of the item of that name, with lines that end in LF; empty when there is none.
    std::string WriteMaterialPOV(std::string_view name, const IdentifierMaker& makeIdentifier = {}) const;

    // OVERRIDES

private:
    CTextureModel m_model;
    CForeman m_foreman;
};

/// For `SceneContext::makeMaterials`.
std::unique_ptr<SceneMaterials> MakeSceneMaterials();

/// The materials of a document; null when it has none.
CTextureDoc* AsTextureDoc(SceneMaterials* materials);
const CTextureDoc* AsTextureDoc(const SceneMaterials* materials);

} // namespace zelto
