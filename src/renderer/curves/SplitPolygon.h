#pragma once

#include "renderer/math/IndexTriple.h"
#include "renderer/math/Point2.h"
#include "renderer/math/RtVector.h"

#include <span>
#include <vector>

namespace vextral {

/// The two coordinates that are kept when a flat figure is projected.
struct ProjectionAxes {
    int first = 0, second = 1;

    /// Drops the axis of the normal's largest component; among equal ones the earliest.
    static ProjectionAxes Along(const RtVector& normal);

    Point2 Project(const RtVector& point) const { return {point[first], point[second]}; }
};

/// Cuts a polygon of n vertices into n - 2 triangles that run the way it does. The outline may touch itself, as it does
/// along the bridge to a hole, but not cross itself. A triangle has no area only where the outline encloses none.
std::vector<IndexTriple> SplitPolygon(std::vector<Point2> outline);
std::vector<IndexTriple> SplitPolygon(std::span<const RtVector> vertices, ProjectionAxes axes);

} // namespace vextral
