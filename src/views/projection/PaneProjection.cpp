/*
 * Maps between world and pixels for flat and perspective panes, and builds the matching OpenGL
 * matrices. Flat views rest on the window's origin and on one pixel size, taken from its
 * horizontal extent; the perspective view rests on the camera pose and the half extents at
 * distance 1. Pixel mapping and matrices use the same quantities, so a change to one side has to
 * be made on the other too. The functions that move the window set its origin and size together,
 * so that the intended point stays in the middle.
 */
#include "views/projection/PaneProjection.h"

#include "model/objects/Camera.h"

#include <algorithm>
#include <cmath>

namespace zelto {
namespace {

constexpr double kAngleWithoutCamera = 54.4;
// Zoom tests these limits before it scales, so a single step can still go past them, by a factor
// of 4 at most.
constexpr double kSmallestWindow = 1e-8;
constexpr double kLargestWindow = 1e12;

double TanOfHalf(double degrees)
{
    return std::tan(degrees * DegToRad / 2.0);
}

/// Half the pane's width and height at distance 1: the whole picture fits.
QSizeF HalfExtents(const PaneProjection& pane)
{
    const double ratio = pane.GetViewportRatio();
    // The angle spans the picture's width. With an angle of 90 degrees and an aspect ratio of 2, a
    // pane of ratio 4 gets half extents 2 by 0.5, leaving room at the sides; a pane of ratio 1
    // gets 1 by 1, leaving room above and below. Without a camera the angle spans the pane's
    // height.
    const double halfHeight = pane.camera ? TanOfHalf(pane.camera->angle) / std::min(ratio, pane.camera->aspectRatio)
                                          : TanOfHalf(kAngleWithoutCamera);
    return {halfHeight * ratio, halfHeight};
}

// Points are row vectors, so the axes stand in the columns and the last row moves the eye to the
// origin. This is only right for perpendicular axes of unit length.
Matrix4 LookAlong(const Vector3& eye, const Vector3& right, const Vector3& up, const Vector3& back)
{
    Matrix4 view;
    int column = 0;
    for (const Vector3& axis : {right, up, back}) {
        view[0][column] = axis.x;
        view[1][column] = axis.y;
        view[2][column] = axis.z;
        view[3][column] = -DotProduct(eye, axis);
        ++column;
    }
    return view;
}

/// Nothing for a place beyond all numbers.
std::optional<QPointF> FinitePixel(QPointF pixel)
{
    return std::isfinite(pixel.x()) && std::isfinite(pixel.y()) ? std::optional(pixel) : std::nullopt;
}

/// Shows that width in world units, with a world point in the middle of the pane.
void Show(PaneProjection& pane, const Vector3& centre, Vector3 size, double width)
{
    const WindowAxes axes = GetWindowAxes(pane.type);
    size.*axes.horizontal = std::min(width, kLargestWindow);
    size.*axes.vertical = 0.0;
    pane.window.SetWindowSize(size, pane.type);
    // Read after the new size is set, because the origin must be offset in the new scale: a centre
    // at x = 50 with 400 pixels of 0.1 puts the left edge at 50 - 20 = 30.
    const double pixel = pane.GetPixelSize();
    pane.window.origin.*axes.horizontal = axes.horizontalSign * centre.*axes.horizontal - pixel * pane.width / 2.0;
    pane.window.origin.*axes.vertical = -(centre.*axes.vertical) - pixel * pane.height / 2.0;
}

} // namespace

CameraPose CameraPose::Of(const Camera& camera)
{
    CameraPose pose;
    camera.GetEyeAndTarget(pose.eye, pose.target);
    camera.GetAxes(pose.forward, pose.right, pose.up);
    pose.angle = camera.GetAngle();
    // A camera without a positive ratio keeps the default of 4:3, so later divisions by it are
    // sound.
    if (camera.GetAspectRatio() > 0.0)
        pose.aspectRatio = camera.GetAspectRatio();
    return pose;
}

double PaneProjection::GetPixelSize() const
{
    return window.size.*GetWindowAxes(type).horizontal / width;
}

double PaneProjection::GetViewportRatio() const
{
    // From the first pixel to the last there is one step less than there are pixels: 400 by 300
    // gives 399 / 299. The lower bound of 1 keeps a pane of one pixel from dividing by 0.
    return double(std::max(width - 1, 1)) / std::max(height - 1, 1);
}

Vector3 PaneProjection::ScreenToWorld(QPointF point) const
{
    Vector3 world;
    if (IsPerspective())
        return world;
    const WindowAxes axes = GetWindowAxes(type);
    const double pixel = GetPixelSize();
    world.*axes.horizontal = axes.horizontalSign * (point.x() * pixel + window.origin.*axes.horizontal);
    world.*axes.vertical = -(point.y() * pixel + window.origin.*axes.vertical);
    return world;
}

Vector3 PaneProjection::ScreenDeltaToWorld(QPointF delta) const
{
    Vector3 change;
    if (IsPerspective())
        return change;
    // No horizontal sign here, unlike in ScreenToWorld: the result is added to the window's
    // origin, which already runs in screen direction. 10 pixels to the right at 0.5 units each
    // move the origin by -5.
    const WindowAxes axes = GetWindowAxes(type);
    change.*axes.horizontal = -delta.x() * GetPixelSize();
    change.*axes.vertical = -delta.y() * GetPixelSize();
    return change;
}

std::optional<QPointF> PaneProjection::Project(const Vector3& point) const
{
    if (!IsPerspective()) {
        const WindowAxes axes = GetWindowAxes(type);
        return FinitePixel(QPointF(axes.horizontalSign * point.*axes.horizontal - window.origin.*axes.horizontal,
                                   -(point.*axes.vertical) - window.origin.*axes.vertical) *
                           (1.0 / GetPixelSize()));
    }
    if (!camera)
        return std::nullopt;
    const Vector3 offset = point - camera->eye;
    const double depth = DotProduct(offset, camera->forward);
    // Depth is measured along the forward axis, not as distance from the eye. The small bound also
    // rules out a division by almost 0 below.
    if (depth <= 1e-6)
        return std::nullopt;
    const QSizeF half = HalfExtents(*this);
    return FinitePixel({width / 2.0 * (1.0 + DotProduct(offset, camera->right) / (depth * half.width())),
                        height / 2.0 * (1.0 - DotProduct(offset, camera->up) / (depth * half.height()))});
}

std::optional<QPointF> PaneProjection::WorldToScreenF(const Vector3& point) const
{
    constexpr double kMargin = 2.0;

    const std::optional<QPointF> pixel = Project(point);
    if (!pixel || !IsPerspective())
        return pixel;
    const bool inside =
        pixel->x() > kMargin && pixel->x() < width - kMargin && pixel->y() > kMargin && pixel->y() < height - kMargin;
    return inside ? pixel : std::nullopt;
}

std::optional<QPoint> PaneProjection::WorldToScreen(const Vector3& point) const
{
    const std::optional<QPointF> pixel = WorldToScreenF(point);
    if (!pixel)
        return std::nullopt;
    // Clamped first, since converting a double beyond the range of int is undefined. The fraction
    // is cut off towards 0.
    const auto whole = [](double value) { return int(std::clamp(value, -1e9, 1e9)); };
    return QPoint(whole(pixel->x()), whole(pixel->y()));
}

Vector3 PaneProjection::GetRayDirection(QPointF point) const
{
    // The inverse of the perspective part of Project. The middle of the pane gives the forward
    // axis itself, and the ray times a depth gives the point at that depth.
    const QSizeF half = HalfExtents(*this);
    return camera->forward + camera->right * (half.width() * (2.0 * point.x() / width - 1.0)) +
           camera->up * (half.height() * (1.0 - 2.0 * point.y() / height));
}

std::optional<Vector3> PaneProjection::RayToPlaneZ(double z, QPointF point) const
{
    if (!camera)
        return std::nullopt;
    const Vector3 ray = GetRayDirection(point);
    if (std::abs(ray.z) < 1e-12)
        return std::nullopt;
    // The distance counts in lengths of the ray: from an eye at height 10, a ray with z = -0.5
    // meets height 0 at 20. A value of 0 or less lies at or behind the eye.
    const double distance = (z - camera->eye.z) / ray.z;
    if (distance <= 0.0)
        return std::nullopt;
    return camera->eye + ray * distance;
}

QRectF PaneProjection::GetPictureRect() const
{
    // Above 1 the picture is wider than the pane and loses height, below 1 it loses width. An
    // aspect ratio of 2 in a viewport of ratio 1 covers the full width and half the height.
    const double excess = camera ? camera->aspectRatio / GetViewportRatio() : 1.0;
    const QSizeF size(width * std::min(excess, 1.0), height / std::max(excess, 1.0));
    return {QPointF(width - size.width(), height - size.height()) / 2.0, size};
}

IntRect PaneProjection::GetCameraPictureExtent() const
{
    const auto margin = [](int viewport, double share) {
        // The tiny addition keeps a share that rounding left just below 1 from costing a pixel. A
        // viewport of 399 with a share of 0.5 gives size 199 and margin 100, so the picture runs
        // from 100 to 299. A size of 0 falls back to the whole viewport.
        const int size = int(viewport * share + 1e-9);
        return size == 0 ? 0 : (viewport - size) / 2;
    };
    const int viewportWidth = std::max(width - 1, 1);
    const int viewportHeight = std::max(height - 1, 1);
    const QRectF picture = GetPictureRect();
    const int x = margin(viewportWidth, picture.width() / width);
    const int y = margin(viewportHeight, picture.height() / height);
    return {x, y, viewportWidth - x, viewportHeight - y};
}

Matrix4 PaneProjection::GetViewMatrix() const
{
    switch (type) {
    // Flat views have their eye at the world's origin, so depths count from there and may be
    // negative. In this view the depth of a point is its y.
    case ViewType::Front: return LookAlong({}, {1.0, 0.0, 0.0}, {0.0, 0.0, 1.0}, {0.0, -1.0, 0.0});
    case ViewType::Side: return LookAlong({}, {0.0, -1.0, 0.0}, {0.0, 0.0, 1.0}, {-1.0, 0.0, 0.0});
    case ViewType::Perspective:
        return camera ? LookAlong(camera->eye, camera->right, camera->up, -camera->forward) : Matrix4();
    default: return {};
    }
}

Matrix4 PaneProjection::GetProjectionMatrix() const
{
    Matrix4 matrix;
    if (IsPerspective()) {
        // The defaults of the struct suit flat views only; a near plane at or below 0 cannot be
        // used for perspective, so fixed planes replace such a pair.
        const bool usable = nearClipping > 0.0 && farClipping > nearClipping;
        const double nearest = usable ? nearClipping : 1.0;
        const double farthest = usable ? farClipping : 2000.0;
        const QSizeF half = HalfExtents(*this);
        matrix[0][0] = 1.0 / half.width();
        matrix[1][1] = 1.0 / half.height();
        matrix[2][2] = (farthest + nearest) / (nearest - farthest);
        matrix[2][3] = -1.0;
        matrix[3][2] = 2.0 * farthest * nearest / (nearest - farthest);
        matrix[3][3] = 0.0;
        return matrix;
    }
    const WindowAxes axes = GetWindowAxes(type);
    const double depth = farClipping != nearClipping ? farClipping - nearClipping : 1.0;
    matrix[0][0] = 2.0 / (GetPixelSize() * width);
    matrix[1][1] = 2.0 / (GetPixelSize() * height);
    matrix[2][2] = -2.0 / depth;
    // Sends the window's left edge to -1 and, in the next line, its top edge to 1. With origin 30
    // and 40 units shown, the scale is 0.05 and the shift -2.5, so 30 becomes -1 and 70 becomes 1.
    matrix[3][0] = -1.0 - window.origin.*axes.horizontal * matrix[0][0];
    matrix[3][1] = 1.0 + window.origin.*axes.vertical * matrix[1][1];
    matrix[3][2] = -(farClipping + nearClipping) / depth;
    return matrix;
}

Matrix4 PaneProjection::GetWorldToClip() const
{
    return GetViewMatrix() * GetProjectionMatrix();
}

void PaneProjection::Pan(QPointF delta)
{
    window.origin += ScreenDeltaToWorld(delta);
}

void PaneProjection::Zoom(int dy)
{
    const WindowAxes axes = GetWindowAxes(type);
    const double factor = ZoomFactor(dy);
    const double shown = window.size.*axes.horizontal;
    // Each limit blocks only the direction that leads further out, so a window beyond it can still
    // be zoomed back.
    if (IsPerspective() || (factor <= 1.0 ? shown < kSmallestWindow : shown > kLargestWindow))
        return;
    // Half of the lost extent goes to each side: 40 units from 30 with factor 0.5 become 20 units
    // from 40, still centred on 50.
    const double shift = GetPixelSize() * (1.0 - factor) / 2.0;
    window.origin.*axes.horizontal += shift * width;
    window.origin.*axes.vertical += shift * height;
    window.size *= factor;
}

void PaneProjection::FitWindow(const Vector3& min, const Vector3& max)
{
    const WindowAxes axes = GetWindowAxes(type);
    const Vector3 size(std::abs(max.x - min.x), std::abs(max.y - min.y), std::abs(max.z - min.z));
    const double across = size.*axes.horizontal;
    const double upright = size.*axes.vertical;
    if (IsPerspective() || !(across > kSmallestWindow || upright > kSmallestWindow))
        return;
    // A pane wider than 4:3 needs more width than that rule gives, or the box loses its top and bottom.
    const double shape = std::max(4.0 / 3.0, double(width) / height);
    // A box of 10 across and 30 upright in a pane of 400 by 300 gets max(10, 40) = 40 units of
    // width, which shows 30 units of height.
    Show(*this, (min + max) / 2.0, window.size, std::max(across, upright * shape));
}

void PaneProjection::ZoomToRectangle(const IntRect& rectangle)
{
    const QRectF area(QPointF(rectangle.left, rectangle.top), QPointF(rectangle.right, rectangle.bottom));
    if (IsPerspective() || area.isNull())
        return;
    // The rectangle's height is turned into the width that shows it: 100 by 150 pixels in a pane
    // of 400 by 300 need 200 pixels, not 100.
    const double pixels = std::max(area.width(), area.height() * width / height);
    Show(*this, ScreenToWorld(area.center()), window.size, std::max(pixels * GetPixelSize(), 1e-9));
}

void PaneProjection::ResizeAboutCentre(QSize size)
{
    const double shownBefore = GetPixelSize() * height;
    width = size.width();
    height = size.height();
    if (!IsPerspective())
        window.origin.*GetWindowAxes(type).vertical += (shownBefore - GetPixelSize() * height) / 2.0;
}

double ZoomFactor(int dy)
{
    // The clamp keeps the factor between 0.25 and 4. Upward drags use the reciprocal, so 30 pixels
    // down (0.5) and 30 up (2) cancel out.
    const double factor = 1.0 - std::abs(std::clamp(dy, -45, 45)) / 60.0;
    return dy < 0 ? 1.0 / factor : factor;
}

} // namespace zelto
