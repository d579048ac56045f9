#pragma once

#include "geometry/outlines/PlanePoint.h"

namespace vextral {

using Point2 = zelto::PlanePoint;

/// 1 when a, b, c turn counter-clockwise, -1 when clockwise, 0 when they lie on one line. Rounding plays no part.
int Turn(const Point2& a, const Point2& b, const Point2& c);

/// Whether the way from a corner to `point` starts to the left of the outline that comes from `before` and goes on to
/// `after`, or on it.
bool StartsToTheLeft(const Point2& before, const Point2& corner, const Point2& after, const Point2& point);

} // namespace vextral
