#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

struct PatchNet;

/// Each sub-patch as a grid of so many cells each way, with texture coordinates and a face to either side.
MeshData MakePatchMesh(const PatchNet& net, int steps);

} // namespace zelto
