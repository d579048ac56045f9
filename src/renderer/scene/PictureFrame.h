#pragma once

#include "renderer/draw/SurfacePolygon.h"

namespace vextral {

/// How a view saw the world when it was last set up for a picture. Polygons go by this, whatever is set afterwards.
struct PictureFrame {
    ViewProjection projection; ///< of size 0 while there is no picture
    RtVector eye;
    bool is_perspective = true;
    /// The projection's handedness flag: pixel rows count downwards, unless a negative aspect mirrors once more.
    bool is_flipped = true;
    double hither = 0, yon = 0;

    bool Exists() const { return projection.width > 0; }
};

} // namespace vextral
