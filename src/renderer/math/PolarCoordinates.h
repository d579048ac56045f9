#pragma once

#include "renderer/math/RtVector.h"

namespace vextral {

// The pole is the y axis. Spherical: (longitude, latitude, radius). Cylindrical: (longitude, y, radius).

RtVector CartesianToSpherical(const RtVector& point);

// ---- Called by no program so far.

RtVector SphericalToCartesian(const RtVector& spherical);
RtVector CylindricalToCartesian(const RtVector& cylindrical);
RtVector CartesianToCylindrical(const RtVector& point);

} // namespace vextral
