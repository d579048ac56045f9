#include "renderer/prims/SpherePrim.h"

#include <algorithm>

namespace vextral {
namespace {

RtVector SphereUV(const RtVector& point, const RtVector& center)
{
    RtVector n = point - center;
    if (n.Normalize() < EPSILON)
        return {};
    return {1 - (std::atan2(n.z, n.x) + kPi) / (2 * kPi), std::asin(std::clamp(n.y, -1.0, 1.0)) / kPi + 0.5, 0};
}

} // namespace

SpherePrim::SpherePrim(const RtVector& center, double radius) : Prim(kShapeFlags), m_center(center), m_radius(radius)
{
    u_steps = 16;
    UpdateBounds();
}

void SpherePrim::SetRadius(double radius)
{
    m_radius = radius;
    UpdateBounds();
}

bool SpherePrim::Intersect(RayContext&, const Ray& ray, double tmin, double tmax, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(ray, tmin, tmax);
    const RtVector toCenter = m_center - local.origin;
    const double closest = toCenter.Dot(local.direction);
    const double discriminant = closest * closest - toCenter.Dot(toCenter) + m_radius * m_radius;
    if (discriminant < 0)
        return false;
    const double halfChord = std::sqrt(discriminant);
    const auto offer = [&](double t) { return t > local.tmin && t < local.tmax && RecordHit(local, t, hit); };
    return offer(closest - halfChord) || offer(closest + halfChord);
}

RtVector SpherePrim::NormalAt(const HitRecord& hit) const
{
    return ToWorldNormal(hit.local_point - m_center);
}

RtVector SpherePrim::UvAt(const HitRecord& hit) const
{
    return SphereUV(hit.local_point, m_center);
}

bool SpherePrim::Inside(const RtVector& point) const
{
    const RtVector offset = ToLocalPoint(point) - m_center;
    return offset.Dot(offset) <= m_radius * m_radius;
}

} // namespace vextral
