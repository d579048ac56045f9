#pragma once

#include "renderer/math/RtVector.h"

#include <optional>
#include <span>

namespace vextral {

/// Whether (u, v) lies inside the polygon, as it is seen on two of its axes.
bool PointInPolygon2D(double u, double v, std::span<const RtVector> vertices, int uAxis, int vAxis);

/// The points p with normal . p + d = 0.
struct Plane {
    RtVector normal;
    double d;
};

struct Line {
    RtVector point;
    RtVector direction; ///< of unit length
};

// ---- Called by no program so far.

bool PointInIndexedPolygon2D(double u, double v, std::span<const int> indices, std::span<const RtVector> vertices,
                             int uAxis, int vAxis);
/// The roots of x s^2 + y s + z from `lo` to `hi`; returns their number. Roots that nearly coincide count as one.
int QuadraticInInterval(const RtVector& coefficients, double* roots, double lo, double hi);
/// None for parallel planes.
std::optional<Line> PlaneIntersectionLine(const Plane& first, const Plane& second);
/// The t with r = p + t (q - p), averaged over the axes on which p and q differ; 0 when there are none.
double SegmentParameter(const RtVector& p, const RtVector& q, const RtVector& r);

} // namespace vextral
