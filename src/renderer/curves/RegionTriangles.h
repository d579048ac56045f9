#pragma once

#include "geometry/outlines/OutlineRegion.h"
#include "renderer/math/IndexTriple.h"
#include "renderer/math/Point2.h"

#include <span>
#include <vector>

namespace vextral {

/// A region of the plane, cut into triangles.
struct RegionTriangles {
    /// A point of the border, or one at which the bridge to a hole ends.
    struct Point {
        Point2 place;
        int corner;   ///< The given one that lies there; else -1.
        int side;     ///< The given side on which it lies: the number of the corner from which that starts.
        double share; ///< How far along.
    };
    /// A straight piece of the border. The region lies to its left.
    struct Piece {
        int from, to; ///< Points.
        int side;
        double start, end; ///< Shares of that side. The piece may run against it.
    };

    std::vector<Point> points;
    std::vector<IndexTriple> triangles; ///< counter-clockwise
    std::vector<Piece> border;
};

/// Triangles that share all corners with the border. Left out are holes that are farther from their outline than
/// anything can be seen.
RegionTriangles TriangulateRegion(std::span<const zelto::PlaneOutline> outlines, zelto::RegionRule rule);

} // namespace vextral
