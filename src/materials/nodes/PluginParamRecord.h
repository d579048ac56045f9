#pragma once

#include "imaging/Colors.h"
#include "materials/nodes/NodeValues.h"

#include <array>

namespace zelto {

struct ColorMap;

/// Why `ParamsToColorMap` refused a colour map.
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
    /// The first version that knows the extended reflection of a finish.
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
    int colorMapCount = 0;
    std::array<ColorMapEntry, kMaxColorMapEntries> colorMap;
};

/// Gives the map's full count, and as many entries as fit.
void ColorMapToParams(const ColorMap& map, PluginParamRecord& record);
/// Sets the record's error for a map that is not valid. Bad positions inside it leave `map` black to white, the
/// other errors leave it as it was.
void ParamsToColorMap(ColorMap& map, PluginParamRecord& record);

} // namespace zelto
