#pragma once

#include "renderer/meshes/MeshArrays.h"

#include <functional>

namespace vextral {

/// A parametric surface at one place.
struct SurfaceSample {
    RtVector point;
    RtVector normal; ///< of any length
    RtVector uv;
};

/// Patches that are each cut into the same cells, of two triangles each.
struct MeshGrid {
    size_t patches;
    int u_steps; ///< as the caller gave them
    int v_steps;
    bool reversed; ///< the triangles turn from v to u
};

/// `evaluate` gets s and t from exactly 0 to exactly 1. Patches share no vertices.
MeshArrays GridMesh(const MeshGrid& grid,
                    const std::function<SurfaceSample(size_t patch, double s, double t)>& evaluate);

} // namespace vextral
