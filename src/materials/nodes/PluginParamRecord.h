#pragma once

#include "imaging/color/ColorSpaces.h"
#include "materials/nodes/NodeValues.h"

#include <array>

namespace zelto {

struct ColorMap;

/// Why `ParamsToColorMap` refused a color map.
enum class ParamError {
    None = 0,
    TooFewEntries = -80,
    TooManyEntries = -81,
    FirstNotAtZero = -82,
    LastNotAtOne = -83,
    PositionOutOfRange = -84,
    PositionsNotAscending = -85,
};

/// The values of a node as a plugin reads and changes them. A node uses only the members of its kind.
struct PluginParamRecord {
    /// The first version that knows the extended reflection of a finish, and the parameters of the fractal, crackle,
    /// facets and slope patterns.
    static constexpr int kExtendedVersion = 104;
    static constexpr int kMaxColorMapEntries = 25;

    struct ColorMapEntry {
        double position = 0;
        RgbftColor color;
    };

    /// In hundredths, set by the plugin.
    int version = kExtendedVersion;
    ParamError error = ParamError::None;
    /// The node's kind; one more from `NodeKind::DirectCode` on.
    int kind = 0;
    int childCount = 0;

    bool mesh2 = false;
    RgbftColor color;
    FinishValues finish;
    InteriorValues interior;
    MediaValues media;
    HaloValues halo;
    PatternValues pattern;
    BlockValues block;
    /// Its filters and transmits are those that `PaletteSlots` can hold.
    BitmapValues picture;
    MapEntryValues mapEntry;
    BumpSizeValues bumpSize;
    SlopemapValues slopemap;
    NoiseModifierValues noiseModifiers;
    WarpValues warp;
    TrafoValues trafo;
    /// Of a comment, of direct code, and of a definition for Vextral.
    std::string text;

    int colorMapCount = 0;
    std::array<ColorMapEntry, kMaxColorMapEntries> colorMap;
};

/// An amount for each color of a palette, or `kNoPaletteEntry`.
using PaletteSlots = std::array<double, 256>;
inline constexpr double kNoPaletteEntry = -100;

/// Of two entries for one color the later counts; one outside the palette is left out.
PaletteSlots ToPaletteSlots(const std::vector<BitmapIndexValue>& entries);
std::vector<BitmapIndexValue> FromPaletteSlots(const PaletteSlots& amounts);

/// Gives the map's full count, and as many entries as fit.
void ColorMapToParams(const ColorMap& map, PluginParamRecord& record);
/// Sets the record's error for a map that is not valid. Bad positions inside it leave `map` black to white, the
/// other errors leave it as it was.
void ParamsToColorMap(ColorMap& map, PluginParamRecord& record);

} // namespace zelto
