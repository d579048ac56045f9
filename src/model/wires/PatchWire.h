#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

struct PatchNet;

/// The faces of `MakePatchMesh`.
int64_t CountPatchFaces(const PatchNet& net, int steps);
/// Each sub-patch as a grid of so many cells each way, or of fewer where that would give more faces than `maxFaces`,
/// with texture coordinates and a face to either side.
MeshData MakePatchMesh(const PatchNet& net, int steps, int64_t maxFaces);

} // namespace zelto
