#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/RtColor.h"
#include "renderer/vextral2.h"

#include <array>
#include <optional>

namespace vextral {

class Viewpoint;

/// How far behind a surface a line still shows, unless hidden lines are being removed.
constexpr double kUsualLineBias = 1e-6f;

/// The projected ends of what the picture shows of a line; none when that is nothing.
std::optional<std::array<SurfaceVertex, 2>> ClipLine(const ViewProjection& projection, const RtVector& from,
                                                     const RtVector& to);

/// Draws lines over a view's picture: reports their pixels where the depth buffer does not hide them. The depth buffer
/// stays as it is.
class LinePainter {
public:
    struct End {
        int column, row;
        double depth;
    };

    LinePainter(Viewpoint& view, PixelCallback pixel, void* userData, double bias)
        : m_view(view), m_pixel(pixel), m_userData(userData), m_bias(bias)
    {
    }

    /// The pixel of a place in the picture.
    End EndAt(double x, double y, double depth) const;

    /// With both ends.
    void DrawDepthTestedLine(const End& from, const End& to, const RtColor& color) const;

private:
    Viewpoint& m_view;
    PixelCallback m_pixel;
    void* m_userData;
    double m_bias;
};

} // namespace vextral
