#pragma once

#include "geometry/outlines/PlanePoint.h"

namespace vextral {

using Point2 = zelto::PlanePoint;

/// 1 when a, b, c turn counter-clockwise, -1 when clockwise, 0 when they lie on one line. Rounding plays no part.
int Turn(const Point2& a, const Point2& b, const Point2& c);

} // namespace vextral
