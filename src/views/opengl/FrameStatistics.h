#pragma once

namespace zelto {

/// What one frame drew and what it cost.
struct FrameStatistics {
    int paintedTriangles = 0;
    int paintedQuads = 0;
    int drawCalls = 0;         ///< for wires; each comes with one change of buffers and state
    int uploadedWires = 0;     ///< shapes of meshes that were sent to OpenGL
    int uploadedInstances = 0; ///< placements and colors that were
};

} // namespace zelto
