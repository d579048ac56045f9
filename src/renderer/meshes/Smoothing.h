#pragma once

#include "renderer/meshes/MeshArrays.h"

namespace vextral {

/// The same triangles with a normal at every vertex. Vertices of equal position and uv are welded where their normals
/// differ by less than the crease angle; a mesh without normals starts from those of its faces.
MeshArrays Smoothed(const MeshArrays& mesh, double creaseRadians);

} // namespace vextral
