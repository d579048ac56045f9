#pragma once

#include "renderer/math/RtVector.h"

namespace vextral {

class Prim;

/// What a shape wants to know again when it is asked for the normal or the coordinates of its hit.
struct HitDetail {
    int index = 0; ///< of the triangle, cap, segment or cell
    double u = 0, v = 0;
};

/// The nearest hit along a ray. While the search runs, only `t`, `prim`, `local_point` and `detail` are kept up; the
/// rest is worked out once, for the winner.
struct HitRecord {
    double t = -1; ///< negative while there is no hit
    const Prim* prim = nullptr;
    RtVector local_point;
    HitDetail detail;
    RtVector world_point;
    RtVector normal; ///< in world space, of any length
    RtVector uv;
};

} // namespace vextral
