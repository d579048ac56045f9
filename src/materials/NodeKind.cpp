/*
 * Answers two questions about a node kind from fixed tables: its name for debugging output, and
 * whether it is one of the declarable kinds. The first table is indexed by the number of the kind,
 * so its order matters, while the second is searched and may stand in any order. Neither function
 * keeps state, and both accept a number that is no kind.
 */
#include "materials/NodeKind.h"

#include <algorithm>
#include <iterator>

namespace zelto {

std::string_view GetKindName(NodeKind kind)
{
    // The place in the list is the number of the kind: Pigment is 6, so "tdPigment" is the seventh
    // name. A new kind needs its name at the matching place, or the names after it shift.
    static constexpr std::string_view kNames[] = {
        "tdFirst / tdRoot",
        "tdStandardTexture",
        "tdTexturemapNoisePattern",
        "tdMaterialmap",
        "tdLayeredTexture",
        "tdBlockPatternTexture",
        "tdPigment",
        "tdSolidColor",
        "tdBlockPatternSolidColor",
        "tdBlockPatternPigment",
        "tdBlockPatternNormal",
        "tdColormapNoisePattern",
        "tdPigmentmapNoisePattern",
        "tdNormalmapNoisePattern",
        "tdNormalNoisePattern",
        "tdImagemap",
        "tdBumpmap",
        "tdNormalBumpSize",
        "tdNormal",
        "tdFinish",
        "tdAmbientColor",
        "tdReflectionColor",
        "tdHalo",
        "tdWarp",
        "tdTrafo",
        "tdNoiseModifiers",
        "tdBitmapModifiers",
        "tdQuickColor",
        "tdMapEntry",
        "tdSlopemap",
        "tdComment",
        "tdThumbnail",
        "tdVextralDef",
        "tdMaterial",
        "tdInterior",
        "tdMedia",
        "tdDensity",
        "tdDensityNoisePattern",
        "tdBlockPatternDensity",
        "tdDensitymapNoisePattern",
        "tdAbsorptionColor",
        "tdEmissionColor",
        "tdScatteringColor",
        "tdDirectCode",
        "tdColormapImagePattern",
        "tdPigmentmapImagePattern",
        "tdNormalmapImagePattern",
        "tdTexturemapImagePattern",
        "tdColormapPigmentPattern",
        "tdPigmentmapPigmentPattern",
        "tdNormalmapPigmentPattern",
        "tdTexturemapPigmentPattern",
        "tdFadeColor",
    };
    // None is -1, which as a size_t becomes the largest value and so fails the same test as a
    // number past FadeColor, 52.
    return size_t(kind) < std::size(kNames) ? kNames[size_t(kind)] : std::string_view();
}

bool IsDeclarableKind(NodeKind kind)
{
    using enum NodeKind;
    // Related kinds can differ here: BlockPatternTexture is in the list, BlockPatternPigment is
    // not. A kind left out, such as Material or None, answers false.
    static constexpr NodeKind kDeclarable[] = {StandardTexture,
                                               TexturemapNoisePattern,
                                               Materialmap,
                                               LayeredTexture,
                                               BlockPatternTexture,
                                               Pigment,
                                               Normal,
                                               Finish,
                                               Slopemap,
                                               Interior,
                                               Media,
                                               Density,
                                               TexturemapImagePattern,
                                               TexturemapPigmentPattern};
    return std::ranges::count(kDeclarable, kind) > 0;
}

} // namespace zelto
