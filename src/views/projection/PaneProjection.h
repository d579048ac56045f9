#pragma once

#include "foundation/IntRect.h"
#include "foundation/Maths.h"
#include "views/projection/WorldWindow.h"

#include <QPoint>
#include <QRectF>

#include <optional>

namespace zelto {

class Camera;

/// Where a camera stands and what it sees, at one moment.
struct CameraPose {
    static CameraPose Of(const Camera& camera);

    Vector3 eye{0.0, -10.0, 0.0};
    Vector3 target;
    Vector3 forward{0.0, 1.0, 0.0}; ///< the three axes have unit length and include the roll
    Vector3 right{1.0, 0.0, 0.0};
    Vector3 up{0.0, 0.0, 1.0};
    double angle = 54.4; ///< across the picture's width, in degrees
    double aspectRatio = 4.0 / 3.0;

    bool operator==(const CameraPose&) const = default;
};

/// How a pane maps between the world and its pixels: a plain value that needs no window.
/// Pixels are logical ones, counted from the top left corner.
struct PaneProjection {
    ViewType type = ViewType::Top;
    int width = 400; ///< width and height are at least 1
    int height = 300;
    WorldWindow window = {};               ///< of the flat views
    std::optional<CameraPose> camera = {}; ///< of the perspective view; flat views take their head light from it
    double nearClipping = -1000.0;
    double farClipping = 1000.0;

    bool IsPerspective() const { return type == ViewType::Perspective; }
    bool ShowsWorldFlat() const { return type != ViewType::Perspective && type != ViewType::UV; }
    /// World units per pixel, the same in both directions; flat views.
    double GetPixelSize() const;
    /// Width by height of the viewport, which runs from the first pixel to the last.
    double GetViewportRatio() const;

    /// The world point under a pixel, 0 along the line of sight; the origin in the perspective view.
    Vector3 ScreenToWorld(QPointF point) const;
    /// The change of the window's *origin* that keeps a world point under a moving cursor; 0 in the perspective view.
    Vector3 ScreenDeltaToWorld(QPointF delta) const;
    /// The pixel of a world point, also far outside the pane; none behind the eye, without a camera, or where the
    /// numbers end.
    std::optional<QPointF> Project(const Vector3& point) const;
    /// The same, but in the perspective view none unless it lies more than 2 pixels inside the pane.
    std::optional<QPointF> WorldToScreenF(const Vector3& point) const;
    std::optional<QPoint> WorldToScreen(const Vector3& point) const;

    /// From the eye through a pixel, of length 1 along `forward`; needs a camera.
    Vector3 GetRayDirection(QPointF point) const;
    /// The part of the pane that the camera's picture covers; all of it without a camera.
    QRectF GetPictureRect() const;
    /// The same in whole pixels of the viewport.
    IntRect GetCameraPictureExtent() const;

    /// World to eye coordinates (x right, y up, looking along -z), and those to OpenGL's clip coordinates.
    Matrix4 GetViewMatrix() const;
    Matrix4 GetProjectionMatrix() const;
    Matrix4 GetWorldToClip() const;

    /// These change `window` and do nothing in the perspective view.
    void Pan(QPointF delta);
    /// As a drag of that many pixels: downwards zooms in, about the pane's centre.
    void Zoom(int dy);
    /// Shows the whole box in the middle of the pane, unless it has no extent along both of the pane's axes.
    void FitWindow(const Vector3& min, const Vector3& max);
    void ZoomToRectangle(const IntRect& rectangle);
    /// Also takes the new size; the point in the middle stays there.
    void ResizeAboutCentre(QSize size);

    bool operator==(const PaneProjection&) const = default;

    // ---- Called by no program so far.

    /// Where the ray through a pixel meets the horizontal plane at that height, in front of the eye.
    std::optional<Vector3> RayToPlaneZ(double z, QPointF point) const;
};

/// The factor on a window's size or a camera's angle for a zoom drag of that many pixels.
double ZoomFactor(int dy);

} // namespace zelto
