#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/RtColor.h"
#include "renderer/vextral2.h"

#include <array>
#include <optional>

namespace vextral {

class DrawnPolygon;
class Viewpoint;

/// The projected ends of what the picture shows of a line; none when that is nothing.
std::optional<std::array<SurfaceVertex, 2>> ClipLine(const ViewProjection& projection, const RtVector& from,
                                                     const RtVector& to);

/// Draws lines over a view's picture: reports their pixels where the depth buffer does not hide them. The depth buffer
/// stays as it is.
class LinePainter {
public:
    struct End {
        RtVector point; ///< x and y in pixels, z as an even depth
        int column, row;
    };

    LinePainter(Viewpoint& view, PixelCallback pixel, void* userData)
        : m_view(view), m_pixel(pixel), m_userData(userData)
    {
    }

    /// The pixel of a place in the picture.
    End EndAt(double x, double y, double depth) const;

    /// With both ends. The edge of a polygon also shows where the polygon does just beside it.
    void DrawDepthTestedLine(const End& from, const End& to, const RtColor& color,
                             const DrawnPolygon* polygon = nullptr) const;

private:
    Viewpoint& m_view;
    PixelCallback m_pixel;
    void* m_userData;
};

} // namespace vextral
