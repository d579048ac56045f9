/*
 * Builds the ordered child slots for pigments, normals, densities and patterned textures, and
 * counts an item's direct children by kind.
 */
#include "materials/nodes/ChildRules.h"

#include "materials/tree/CTreeItem.h"

#include <algorithm>

namespace zelto {

using enum NodeKind;

bool IsAmong(NodeKind kind, KindList kinds)
{
    return std::ranges::find(kinds, kind) != kinds.end();
}

int CountChildrenAmong(const CTreeItem& item, KindList kinds)
{
    return int(
        std::ranges::count_if(item.GetChildren(), [&](const auto& child) { return IsAmong(child->GetKind(), kinds); }));
}

ChildRules PigmentRules()
{
    // The whole list of bodies shares one slot with the default limit of 1, so a second body of
    // whatever kind is over the limit.
    return {{kinds::kPigmentBodies}, QuickColor, NoiseModifiers, {kinds::kDistortions, ChildSlot::kAnyNumber}};
}

ChildRules NormalRules()
{
    return {{kinds::kNormalTypes}, NormalBumpSize, NoiseModifiers, {kinds::kDistortions, ChildSlot::kAnyNumber}};
}

ChildRules DensityRules()
{
    return {{kinds::kDensityTypes}, NoiseModifiers, {kinds::kDistortions, ChildSlot::kAnyNumber}};
}

ChildRules WithTextureModifiers(ChildRules content)
{
    content.insert(content.end(), {NoiseModifiers, {kinds::kDistortions, ChildSlot::kAnyNumber}, Comment});
    return content;
}

} // namespace zelto
