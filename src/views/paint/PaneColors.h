#pragma once

#include "foundation/Colors.h"

#include <array>

namespace zelto {

struct GlobalState;

/// The entries of the color scheme that the panes use, looked up once a frame.
struct PaneColors {
    explicit PaneColors(const GlobalState& state);
    bool operator==(const PaneColors&) const = default;

    Color background, labels, gridMajor, gridMinor, gridAxis, gridLabels, renderRegion;
    std::array<Color, 3> axes;
    Color object, texture, bound, light, ikChain, camera, cameraSelected, selected, highlighted;
    Color blobPositive, blobPositiveSelected, blobNegative, blobNegativeSelected;
};

} // namespace zelto
