#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

/// An outline for display, such as the figure of an image mapping.
struct WireShape {
    std::vector<Vector3> points;
    std::vector<WireEdge> edges;
};

} // namespace zelto
