#pragma once

#include "renderer/math/RtVector.h"

namespace vextral {

/// A point of a surface's parameter plane, and what the surface is like there.
struct TessVertex {
    RtVector uvw{}; ///< identifies the vertex
    RtVector position{};
    RtVector normal{};
    bool evaluated = false; ///< position and normal are filled
};

/// Whether no coordinate of their `uvw` differs by more than `tolerance`.
inline bool AreClose(const TessVertex& a, const TessVertex& b, double tolerance)
{
    const RtVector gap = a.uvw - b.uvw;
    return std::fabs(gap.x) <= tolerance && std::fabs(gap.y) <= tolerance && std::fabs(gap.z) <= tolerance;
}

} // namespace vextral
