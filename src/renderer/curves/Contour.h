#pragma once

#include "renderer/curves/SplitPolygon.h"
#include "renderer/nurbs/TessVertex.h"

namespace vextral {

/// A flat outline of straight edges, whose last point is joined to its first: a trim curve, or the rim of a cap.
struct Contour {
    Contour() = default;
    /// With the axes that suit its plane.
    explicit Contour(std::span<const RtVector> corners);

    /// Chooses the axes after the plane of the first three points that span one; x and y when none do.
    void ComputeAxes();

    std::vector<TessVertex> points; ///< the coordinates are their `uvw`
    ProjectionAxes axes;
    bool closed = false; ///< its ends have met, so nothing more is joined to it
};

/// Joins the open contours whose ends are no more than `tolerance` apart on any axis. Those whose own ends meet stay.
void JoinContours(std::vector<Contour>& contours, double tolerance);

struct TriangulatedRegion {
    /// The contours' points as they were, and others where contours cross or the bridges to holes end, which are not
    /// evaluated.
    std::vector<TessVertex> vertices;
    std::vector<IndexTriple> triangles; ///< counter-clockwise
};

/// Triangulates what lies inside an odd number of the contours. Left out are those with fewer than three different
/// points or with one that is not finite or beyond 1e30, and holes that are too far from their outline.
TriangulatedRegion PrepareContours(std::vector<Contour> contours);

} // namespace vextral
