/*
 * Builds eye rays for places in the picture and traces them. A place becomes an offset on a plane
 * in front of the eye, which tilts the ray in a perspective view and shifts its origin in a
 * parallel one. With an open lens the ray is jittered several times, and the colors are averaged
 * while the smallest depth is kept. The lens numbers come from the context's generator, so the
 * number of draws per sample must agree with what LensDrawsPerSample promises.
 */
#include "renderer/trace/ImagePlane.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Trace.h"

#include <algorithm>

namespace vextral {
namespace {

RtColor TraceEyeRay(RayContext& context, const Ray& ray, HitRecord* shown)
{
    ++context.counters.rays;
    ++context.counters.eye;
    return Trace(context, ray, 0, 1, 1, shown);
}

double DistanceOf(const HitRecord& hit)
{
    return hit.prim ? hit.t : kFarAway;
}

} // namespace

// With aspect 2, half height 1 and 400 by 200 pixels, the left edge is -2, the top is 1, and the
// steps are 0.01 to the right and -0.01 downward.
ImagePlane::ImagePlane(const Viewpoint& view)
    : m_view(view), m_left(-view.aspect * view.HalfHeight()), m_top(view.HalfHeight()),
      m_columnStep(-2 * m_left / view.width), m_rowStep(-2 * m_top / view.height)
{
}

bool ImagePlane::HasLens() const
{
    return m_view.IsPerspective() && m_view.aperture != 0;
}

// Each level halves the extra samples, but one ray is left at least: 16 blur samples give 17 rays
// at level 0 and 5 at level 2.
int64_t ImagePlane::LensSamples(int level) const
{
    return int64_t(m_view.blur_samples >> level) + 1;
}

Ray ImagePlane::RayThrough(double column, double row) const
{
    const RtVector offset = m_view.Right() * (m_left + column * m_columnStep) + m_view.up * (m_top + row * m_rowStep);
    if (m_view.IsPerspective())
        return {m_view.location, (m_view.Direction() + offset).Normalized()};
    return {m_view.location + offset, m_view.Direction()};
}

// Moves the origin within a square on the lens and aims again at the point `focal_distance` along
// the original ray. All jittered rays meet there, so things at that distance stay sharp. Takes
// exactly two random numbers.
Ray ImagePlane::JitterLensRay(const Ray& ray, Random& random) const
{
    RtVector offset = m_view.Right() * (m_view.aperture * random.NextSigned());
    offset += m_view.up * (m_view.aperture * random.NextSigned());
    return {ray.origin + offset, (ray.direction * m_view.focal_distance - offset).Normalized()};
}

EyeSample ImagePlane::TracePrimaryRay(RayContext& context, double column, double row, int level) const
{
    const Ray ray = RayThrough(column, row);
    EyeSample sample;
    sample.color = TraceEyeRay(context, HasLens() ? JitterLensRay(ray, context.lens_random) : ray, &sample.hit);
    sample.depth = DistanceOf(sample.hit);
    if (HasLens()) {
        const int64_t count = LensSamples(level);
        // Starts at 1 because the first lens ray is already in the sample, along with the only hit
        // that is kept.
        for (int64_t i = 1; i < count; ++i) {
            HitRecord hit;
            sample.color += TraceEyeRay(context, JitterLensRay(ray, context.lens_random), &hit);
            sample.depth = std::min(sample.depth, DistanceOf(hit));
        }
        sample.color = sample.color * (1 / float(count));
    }
    return sample;
}

RtColor ImagePlane::TraceColor(RayContext& context, double column, double row, int level) const
{
    if (HasLens())
        return TracePrimaryRay(context, column, row, level).color;
    return TraceEyeRay(context, RayThrough(column, row), nullptr);
}

} // namespace vextral
