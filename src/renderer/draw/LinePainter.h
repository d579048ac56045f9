#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/RtColor.h"
#include "renderer/vextral2.h"

#include <array>
#include <optional>
#include <span>

namespace vextral {

class Viewpoint;

/// How far behind a surface a line still shows: the sum of both.
struct LineBias {
    double fixed = 0;
    double per_depth = 0; ///< of the line's own depth
};

/// Unless hidden lines are being removed.
constexpr LineBias kUsualLineBias{.fixed = 1e-6f};

/// The projected ends of what the picture shows of a line; none when that is nothing.
std::optional<std::array<SurfaceVertex, 2>> ClipLine(const ViewProjection& projection, const RtVector& from,
                                                     const RtVector& to);

/// How the depth of a line's surface runs beside the line. Told in what runs evenly across the picture: the inverse
/// depth in perspective, else the depth itself.
struct DepthSlope {
    double per_column = 0, per_row = 0;
    double lowest = -HUGE_VAL, highest = HUGE_VAL; ///< that the surface has anywhere
};

/// Draws lines over a view's picture: reports their pixels where the depth buffer does not hide them. The depth buffer
/// stays as it is.
class LinePainter {
public:
    struct End {
        double x, y; ///< in pixels
        double depth;
        int column, row;
    };

    LinePainter(Viewpoint& view, PixelCallback pixel, void* userData, const LineBias& bias)
        : m_view(view), m_pixel(pixel), m_userData(userData), m_bias(bias)
    {
    }

    /// The pixel of a place in the picture.
    End EndAt(double x, double y, double depth) const;

    /// The slope of the polygon between these corners.
    DepthSlope SlopeOf(std::span<const End> corners) const;
    /// With both ends. Each pixel is tested at its middle, as surfaces are, and so a little beside the line.
    void DrawDepthTestedLine(const End& from, const End& to, const RtColor& color, const DepthSlope& slope = {}) const;

private:
    /// The depth as it runs evenly across the picture, and back.
    double Even(double depth) const;

    Viewpoint& m_view;
    PixelCallback m_pixel;
    void* m_userData;
    LineBias m_bias;
};

} // namespace vextral
