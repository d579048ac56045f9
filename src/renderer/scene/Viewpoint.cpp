/*
 * Turns the public camera settings into a frame of unit vectors, a projection to pixels and an
 * empty depth buffer. SetupView clears what the last render left, updates the frame and then fills
 * the picture if the settings allow one. The order matters, because MakeProjection reads the frame
 * that UpdateFrame stores. SetupCollecting takes the same path up to the frame and stops there.
 */
#include "renderer/scene/Viewpoint.h"

#include "renderer/draw/PolygonSetup.h"
#include "renderer/draw/PolygonShader.h"
#include "renderer/draw/ScanBuffers.h"
#include "renderer/math/Transform.h"

namespace vextral {
namespace {

constexpr int kMaxSide = 1 << 16;
// Two sides of the greatest length would give 2^32 pixels, so the area has its own limit: 65536 x
// 4096 just fits.
constexpr int64_t kMaxPixels = 1 << 28;

// MakeProjection divides by these factors, hence no zero. A negative one passes.
bool IsUsableFactor(double value)
{
    return value != 0 && std::isfinite(value);
}

/// The unit vector to the right of someone who looks along `direction`.
RtVector RightOf(const RtVector& direction, const RtVector& up)
{
    RtVector right = up.Cross(direction);
    // Set against the length of `up`, this tests the sine of the angle between the two, however
    // long `up` is. For a zero `up` both sides are 0 and the strict comparison fails.
    if (right.Normalize() > EPSILON * up.Length())
        return right;
    // Looking along the up vector, or without one: x serves, or y when the view leans towards x.
    const RtVector axis = std::fabs(direction.x) > EPSILON ? RtVector{0, 1, 0} : RtVector{1, 0, 0};
    return (axis - direction * direction.Dot(axis)).Normalized();
}

} // namespace

Viewpoint::Viewpoint()
{
    UpdateFrame();
}

Viewpoint::~Viewpoint() = default;

bool Viewpoint::SetupView(const RenderSettings& sceneSettings, RenderMode renderMode, int renderFlags)
{
    settings = sceneSettings;
    mode = renderMode;
    flags = renderFlags;
    counters = {};
    point_random = Random();
    setup.reset();
    picture = {};
    UpdateFrame();
    if (!DescribesPicture()) {
        zbuffer = {};
        return false;
    }
    zbuffer.Reset(width, height);
    picture = {MakeProjection(), location, Direction(),           IsPerspective(), aspect > 0,
               hither,           yon,      aspect * HalfHeight(), HalfHeight(),    KeepsDistances()};
    return true;
}

void Viewpoint::SetupCollecting()
{
    counters = {};
    setup.reset();
    UpdateFrame();
}

bool Viewpoint::KeepsDistances() const
{
    const int ignored = mode == RenderMode::ScanLine ? RENDER_DEPTH_ONLY : 0;
    return IsPerspective() && (mode == RenderMode::RayTrace || ShadingFor(flags & ~ignored) == Shading::Phong);
}

bool Viewpoint::DescribesPicture() const
{
    // The product is taken in 64 bits because two permitted sides can overflow an int.
    return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide &&
           int64_t(width) * height <= kMaxPixels && IsUsableFactor(HalfHeight()) && IsUsableFactor(aspect);
}

void Viewpoint::UpdateFrame()
{
    const RtVector sight = interest == location ? RtVector{0, 0, 1} : interest - location;
    // Set before the early return, since a caller may have changed the public field while the
    // frame stayed the same.
    focal_distance = sight.Length();
    // An unchanged frame is left alone: working it out from its own result could move it by a last bit.
    if (sight == m_frame.sight && up == m_frame.up)
        return;
    const RtVector direction = sight.Normalized();
    const RtVector right = RightOf(direction, up);
    // The corrected vector replaces the caller's and is also kept in the frame, so the next call
    // finds them equal and returns early.
    up = direction.Cross(right).Normalized();
    m_frame = {sight, direction, right, up};
}

ViewProjection Viewpoint::MakeProjection() const
{
    // Pixels per unit of the image plane. With 256 x 256 pixels, an aspect of 1 and a half height
    // of 1, both scales are 128, and a point at y = 1 lands on row -128 + 128 = 0.
    const double sy = height * 0.5 / HalfHeight();
    const double sx = width * sy / (height * aspect);
    RtMatrix matrix = BasisMatrix(m_frame.right, m_frame.up, m_frame.direction, location);
    if (IsPerspective())
        matrix = matrix * Transform::MakePerspective().Matrix();
    matrix = matrix * Transform::MakeScale({sx, -sy, 1}).Matrix() *
             Transform::MakeTranslation({width * 0.5, height * 0.5, 0}).Matrix();
    return {matrix, width, height};
}

} // namespace vextral
