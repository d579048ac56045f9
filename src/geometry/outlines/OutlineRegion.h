#pragma once

#include "geometry/outlines/PlanePoint.h"

#include <span>
#include <vector>

namespace zelto {

/// A closed outline of straight sides, the last of which leads back to the first corner.
struct PlaneOutline {
    std::vector<PlanePoint> corners;
    int weight = 1;
};

/// What belongs to a region.
enum class RegionRule {
    OddCount,    ///< What an odd number of outlines encloses.
    PositiveSum, ///< Where the weights of the enclosing outlines add up to more than 0.
};

/// A straight piece of a region's border, which leads to the start of the next one. The region lies to its left.
struct BorderPiece {
    PlanePoint from;
    int corner;   ///< The given corner that it leaves; -1 where sides were cut. Counted through all outlines.
    int side;     ///< The given side on which it lies: the number of the corner from which that starts.
    double start; ///< The shares of that side between which it lies. It may run against the side.
    double end;
};

/// A connected part of a region: first the line around it, counter-clockwise, then those around its holes.
using RegionPart = std::vector<std::vector<BorderPiece>>;

/// Finds what outlines enclose, however they cross, touch or repeat each other or themselves. The border crosses
/// nothing; it may touch itself in a corner. Each outline encloses what it surrounds an odd number of times. What comes
/// closer together than about a millionth of the coordinates counts as touching: numbers that people type have six
/// digits. All coordinates must be finite. Where outlines whose boxes meet cross more than 150,000 times, or have
/// 10,000 sides that all lie side by side, the region may be wrong in places.
std::vector<RegionPart> FindRegion(std::span<const PlaneOutline> outlines, RegionRule rule);

} // namespace zelto
