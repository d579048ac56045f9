#pragma once

#include "renderer/draw/ScreenPolygon.h"

#include <optional>

namespace vextral {

class Viewpoint;

/// A polygon in a view's picture, to ask the depth buffer which pixels show it. The corners are not copied.
class DrawnPolygon {
public:
    DrawnPolygon(Viewpoint& view, ScreenPolygon corners);

    /// Whether the polygon covers this pixel, and nothing hides it there. Others in its plane do not hide it.
    bool Shows(int column, int row) const;

private:
    std::optional<double> DepthAt(int column, int row) const;

    Viewpoint& m_view;
    const ScreenPolygon m_corners;
    double m_nearest = HUGE_VAL, m_farthest = 0; ///< the depths of its corners
    double m_slope = 0;                          ///< by how much its even depth changes from pixel to pixel
};

} // namespace vextral
