#pragma once

#include "foundation/Maths.h"

#include <array>
#include <span>
#include <vector>

namespace zelto {

/// Triangles that cover the inside of an outline.
struct OutlineFill {
    /// Those of the outline; where it crosses itself, more follow.
    std::vector<Vector3> points;
    std::vector<std::array<int, 3>> triangles;
};

/// 1 for a closed outline in the plane z = 0 that mostly runs counter-clockwise, else -1.
double OrientationOf(std::span<const Vector3> outline);

/// Inside is what the outline winds round an odd number of times, as for POV-Ray's prism. All triangles run as
/// `OrientationOf` says. A scribble with thousands of crossings is filled only in part.
OutlineFill FillOutline(std::span<const Vector3> outline);

} // namespace zelto
