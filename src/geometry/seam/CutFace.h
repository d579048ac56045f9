#pragma once

#include <array>
#include <cstddef>

namespace zelto {

/// A cut triangle of an operand, as the result shows it.
struct FaceOrigin {
    int operand; ///< 0 or 1.
    int face;
    bool isTurned; ///< Inside out.
};

/// A piece that goes into the result.
struct CutFace {
    FaceOrigin origin;
    std::array<int, 3> nodes; ///< Counter-clockwise, seen from outside of the result.
    /// By corner: the triangle whose normal, uv and so on the corner has.
    std::array<FaceOrigin, 3> vertexOrigins;
    size_t tag;
};

} // namespace zelto
