#pragma once

#include "renderer/draw/SurfacePolygon.h"

#include <functional>

namespace vextral {

/// A caller's number of steps, brought to 1 ... kMaxTrigSteps.
int ClampSteps(int steps);

/// The unit square of a surface's parameters, cut into cells.
struct SurfaceGrid {
    int u_steps;
    int v_steps;
    bool pole_at_start = false; ///< all of v = 0 is one point: the first row has triangles
    bool pole_at_end = false;   ///< the same for v = 1
    bool reversed = false;      ///< the polygons wind the other way
};

/// Sends the cells (u, v), (u, v + dv), (u + du, v + dv), (u + du, v), column by column. The steps are clamped, and
/// the last one ends at exactly 1. True when the target asked to stop.
bool ScanGrid(PolygonTarget& target, const Prim& prim, const SurfaceGrid& grid,
              const std::function<SurfaceVertex(double u, double v)>& evaluate);

} // namespace vextral
