#pragma once

#include "renderer/curves/SweepArea.h"

#include <array>

namespace vextral {

/// The outlines of a sweep as straight lines, cut where they cross, and the area between them as triangles. They share
/// all corners, so that the solid is watertight.
struct SweepPolygons {
    /// With so many lines for each curve.
    SweepPolygons(const SweepArea& area, int steps);

    struct Corner {
        Point2 place, outwards; ///< Where, and the wall's normal there, of any length.
    };
    /// The solid lies to the left.
    struct Wall {
        Corner from, to;
    };

    int steps;
    std::vector<Wall> walls;
    std::vector<std::array<Point2, 3>> triangles; ///< counter-clockwise
};

} // namespace vextral
