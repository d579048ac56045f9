#pragma once

#include <string_view>

namespace zelto {

/// What a node of a material is. Files hold these numbers.
enum class NodeKind {
    None = -1,
    Root = 0,
    StandardTexture = 1,
    TexturemapNoisePattern = 2,
    Materialmap = 3,
    LayeredTexture = 4,
    BlockPatternTexture = 5,
    Pigment = 6,
    SolidColor = 7,
    BlockPatternSolidColor = 8,
    BlockPatternPigment = 9,
    BlockPatternNormal = 10,
    ColormapNoisePattern = 11,
    PigmentmapNoisePattern = 12,
    NormalmapNoisePattern = 13,
    NormalNoisePattern = 14,
    Imagemap = 15,
    Bumpmap = 16,
    NormalBumpSize = 17,
    Normal = 18,
    Finish = 19,
    AmbientColor = 20,
    ReflectionColor = 21,
    Halo = 22,
    Warp = 23,
    Trafo = 24,
    NoiseModifiers = 25,
    BitmapModifiers = 26,
    QuickColor = 27,
    MapEntry = 28,
    Slopemap = 29,
    Comment = 30,
    Thumbnail = 31,
    VextralDef = 32,
    Material = 33,
    Interior = 34,
    Media = 35,
    Density = 36,
    DensityNoisePattern = 37,
    BlockPatternDensity = 38,
    DensitymapNoisePattern = 39,
    AbsorptionColor = 40,
    EmissionColor = 41,
    ScatteringColor = 42,
    DirectCode = 43,
    ColormapImagePattern = 44,
    PigmentmapImagePattern = 45,
    NormalmapImagePattern = 46,
    TexturemapImagePattern = 47,
    ColormapPigmentPattern = 48,
    PigmentmapPigmentPattern = 49,
    NormalmapPigmentPattern = 50,
    TexturemapPigmentPattern = 51,
    FadeColor = 52,
};

inline constexpr int kNodeKindCount = int(NodeKind::FadeColor) + 1;

// ---- Called by no program so far.

/// The name of the kind in debugging output; empty for a number that is no kind.
std::string_view GetKindName(NodeKind kind);

} // namespace zelto
