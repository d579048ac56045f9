#pragma once

#include "renderer/meshes/MeshArrays.h"

namespace vextral {

/// One step of Loop's subdivision: each triangle becomes four, each edge gets a vertex, and the old vertices, which
/// keep their indices, move towards their neighbours. No triangle may name a vertex twice.
MeshArrays Subdivide(const MeshArrays& control);

} // namespace vextral
