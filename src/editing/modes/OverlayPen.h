#pragma once

#include "foundation/Colors.h"
#include "foundation/Maths.h"

#include <span>

namespace zelto {

/// Draws an edit mode's lines and handles over the scene, unlit. Make one inside `DrawOverlay`; it leaves OpenGL as
/// it found it.
class OverlayPen {
public:
    static constexpr double kUnmarkedSize = 3.0;
    static constexpr double kMarkedSize = 4.0;

    /// `frame` takes the points into the world. With `depthTest` the scene hides what lies behind it.
    explicit OverlayPen(const Matrix4& frame, bool depthTest = false);
    OverlayPen(const OverlayPen&) = delete;
    ~OverlayPen();

    /// From now on the surface that something lies on does not cover it.
    void PullForward() const;

    /// Two points for each line. Widths and sizes are pixels.
    void DrawLines(std::span<const Vector3> ends, Color color, double width = 1.0, int alpha = 255) const;
    void DrawTriangles(std::span<const Vector3> corners, Color color, int alpha) const;
    void DrawPoints(std::span<const Vector3> points, Color color, double size, int alpha = 255) const;
    /// The same, a little larger and with a dark rim: they show on lines and on lit faces alike.
    void DrawHandles(std::span<const Vector3> points, Color color, double size) const;

private:
    void Draw(unsigned primitive, std::span<const Vector3> points, Color color, int alpha) const;

    double m_pixelRatio;
};

} // namespace zelto
