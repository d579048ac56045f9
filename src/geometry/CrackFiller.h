#pragma once

#include "geometry/CsgWatch.h"
#include "geometry/TriangleList.h"

namespace zelto {

/// A triangle between others, whose vertices it shares.
struct CrackFace {
    CornerIndices corners;
    int neighbour; ///< One of the others.
};

/// What closes a surface side by side again where a cut has left cracks in it. Nothing when too much is missing.
std::vector<CrackFace> FillCracks(std::span<const CsgPoint> positions, std::span<const CornerIndices> triangles,
                                  CsgWatch* watch = nullptr);

} // namespace zelto
