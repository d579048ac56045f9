#pragma once

#include "renderer/math/RtColor.h"
#include "renderer/math/RtVector.h"
#include "renderer/vextral2.h"

#include <optional>

namespace vextral {

class Viewpoint;

/// The record of a pixel of a point or a line.
PixelRecord OverlayRecord(const RtColor& color, double depth);

/// Draws single points over a rendered view: reports their pixels where the depth buffer does not hide them.
/// The depth buffer stays as it is.
class PointPainter {
public:
    static constexpr double kLargestSize = 8;

    PointPainter(Viewpoint& view, PixelCallback pixel, void* userData)
        : m_view(view), m_pixel(pixel), m_userData(userData)
    {
    }

    void DrawPoint(const RtVector& point, const RtColor& color) const;

    /// A smooth dot, up to size 8. How much of a pixel it covers scales the fourth component of the color.
    void DrawFatPoint(const RtVector& point, double size, const RtColor& color) const;

private:
    /// Pixel x, pixel y and depth; none behind the eye or far off the picture.
    std::optional<RtVector> Project(const RtVector& point) const;
    void Plot(int column, int row, double depth, const RtColor& color) const;

    Viewpoint& m_view;
    PixelCallback m_pixel;
    void* m_userData;
};

} // namespace vextral
