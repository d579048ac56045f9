#pragma once

// The curve through the nodes of a sweep. Wires, exported triangles and extents all read it, so they cannot differ.

#include "model/objects/sweeps/SweepNode.h"

#include <span>
#include <vector>

namespace zelto {

/// a t³ + b t² + c t + d for t from 0 to 1, in the plane z = 0.
struct CurvePiece {
    Vector3 a, b, c, d;
    Vector3 end; ///< Exactly where the next piece starts.
    bool straight = false;

    Vector3 PointAt(double t) const { return t >= 1.0 ? end : ((a * t + b) * t + c) * t + d; }
    Vector3 TangentAt(double t) const { return (a * (3.0 * t) + b * 2.0) * t + c; }
    /// A straight piece without length.
    bool IsEmpty() const { return straight && d == end; }
};

using SectionCurve = std::vector<CurvePiece>;

/// A closed curve has a piece for each node, and starts at the first node; a Glyph one at the first on-curve node.
/// The outer nodes of an open Quadratic or Cubic curve only shape its ends.
/// Empty for an unknown type, and with too few nodes.
SectionCurve MakeSectionCurve(std::span<const SweepNode> nodes, SplineType type, bool closed);

/// The piece that the four nodes from `first` on define; the list wraps. Not for Glyph.
CurvePiece GetSegmentCoefficients(std::span<const SweepNode> nodes, SplineType type, size_t first);

/// The fewest nodes of which a curve can be made.
int CountNeededNodes(SplineType type, bool closed);

/// The unit vector to the right of a direction: outwards on a counter-clockwise section.
inline Vector3 RightNormal(const Vector3& direction)
{
    return Vector3(direction.y, -direction.x, 0.0).Normalized();
}

} // namespace zelto
