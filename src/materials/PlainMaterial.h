#pragma once

#include "imaging/color/ColorSpaces.h"
#include "materials/nodes/NodeValues.h"
#include "materials/tree/CTreeItem.h"

#include <optional>

namespace zelto {

/// The look of a material of one color, such as `{.color = {1, 0.8, 0.2}, .finish = {.phong = 0.9}}`.
struct PlainLook {
    RgbftColor color{1, 1, 1};
    FinishValues finish{};
    /// For glass and the like; its color needs filter or transmit as well.
    std::optional<InteriorValues> interior{};
};

/// A light gloss: the finish of materials that nobody has given one.
inline constexpr FinishValues kSimpleFinish{.ambient = 0.2, .specular = 0.4, .roughness = 0.01};

/// A material of one texture with a solid color and a finish, ready for `CTreeModel::AddTopItem`.
TreeItemPtr MakePlainMaterial(std::string_view name, const PlainLook& look);

/// The one color that stands for an item in lists: its pigment's, with layers laid over one another and patterns
/// averaged. None when it has no colors, as with a picture or direct code.
std::optional<RgbftColor> GetDisplayColor(const CTreeItem& item);

} // namespace zelto
