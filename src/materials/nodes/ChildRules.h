#pragma once

// Which children a node takes, and in which order they stand.

#include "materials/NodeKind.h"

#include <limits>
#include <span>
#include <vector>

namespace zelto {

class CTreeItem;

using KindList = std::span<const NodeKind>;

namespace kinds {

using enum NodeKind;

/// What a material wears.
inline constexpr NodeKind kTextures[] = {StandardTexture,          TexturemapNoisePattern, Materialmap,
                                         LayeredTexture,           BlockPatternTexture,    DirectCode,
                                         TexturemapPigmentPattern, TexturemapImagePattern};
/// Those of them that an entry of a texture map takes.
inline constexpr NodeKind kEntryTextures[] = {StandardTexture,       TexturemapNoisePattern, Materialmap,
                                              LayeredTexture,        BlockPatternTexture,    TexturemapPigmentPattern,
                                              TexturemapImagePattern};
/// Those that a block pattern takes.
inline constexpr KindList kBlockTextures = KindList(kTextures).first(5);
inline constexpr NodeKind kPigmentBodies[] = {
    SolidColor, BlockPatternSolidColor,   BlockPatternPigment,    ColormapNoisePattern,   PigmentmapNoisePattern,
    Imagemap,   PigmentmapPigmentPattern, ColormapPigmentPattern, PigmentmapImagePattern, ColormapImagePattern};
inline constexpr NodeKind kNormalTypes[] = {NormalNoisePattern,      BlockPatternNormal,
                                            NormalmapNoisePattern,   Bumpmap,
                                            NormalmapPigmentPattern, NormalmapImagePattern};
inline constexpr NodeKind kDensityTypes[] = {DensityNoisePattern, ColormapNoisePattern, BlockPatternDensity,
                                             DensitymapNoisePattern};
/// These act in the order in which they stand.
inline constexpr NodeKind kDistortions[] = {Warp, Trafo};

} // namespace kinds

bool IsAmong(NodeKind kind, KindList kinds);
int CountChildrenAmong(const CTreeItem& item, KindList kinds);

/// A place among the children of a node, for up to `limit` of them.
struct ChildSlot {
    static constexpr int kAnyNumber = std::numeric_limits<int>::max();

    ChildSlot(NodeKind kind, int limit = 1) : kinds{kind}, limit(limit) {}
    ChildSlot(KindList kinds, int limit = 1) : kinds(kinds.begin(), kinds.end()), limit(limit) {}

    std::vector<NodeKind> kinds;
    int limit;
};

/// The slots in the order in which their children stand, and are offered.
using ChildRules = std::vector<ChildSlot>;

// A map entry shares these with the node whose place it takes.
ChildRules PigmentRules();
ChildRules NormalRules();
ChildRules DensityRules();
/// The rules of a patterned texture: `content`, then what stirs and moves the pattern, and a comment.
ChildRules WithTextureModifiers(ChildRules content);

} // namespace zelto
