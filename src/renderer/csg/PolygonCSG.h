#pragma once

#include "renderer/csg/PrimTesselation.h"

namespace vextral {

/// The surface of the solid that a CSG operation makes of two closed ones. A union keeps its inner faces.
PrimTesselation PolygonCSG(int operation, const PrimTesselation& first, const PrimTesselation& second);

} // namespace vextral
