#pragma once

#include "renderer/math/RtVector.h"

namespace vextral {

class Prim;

/// The nearest hit along a ray. While the search runs, only `t`, `prim` and `local_point` are kept up; the rest is
/// worked out once, for the winner.
struct HitRecord {
    double t = -1; ///< negative while there is no hit
    const Prim* prim = nullptr;
    RtVector local_point;
    RtVector world_point;
    RtVector normal; ///< in world space, of any length
    RtVector uv;
};

} // namespace vextral
