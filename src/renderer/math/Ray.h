/*
 * Evaluates a ray at t, counted in lengths of its direction.
 */
#pragma once

#include "renderer/math/RtVector.h"

namespace vextral {

struct Ray {
    RtVector origin;
    RtVector direction;

    RtVector PointAt(double t) const { return origin + direction * t; }
};

} // namespace vextral
