#pragma once

#include "renderer/meshes/MeshArrays.h"

namespace vextral {

/// Whether the mesh is valid and no triangle names a vertex twice.
bool CanSubdivide(const MeshArrays& control);

/// One step of Loop's subdivision: each triangle becomes four, each edge gets a vertex, and the old vertices, which
/// keep their indices, move towards their neighbours.
MeshArrays Subdivide(const MeshArrays& control);

} // namespace vextral
