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

} // namespace vextral
