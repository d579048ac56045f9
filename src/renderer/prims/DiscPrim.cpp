#include "renderer/prims/DiscPrim.h"

namespace vextral {

DiscPrim::DiscPrim(const RtVector& center, const RtVector& normal, double innerRadius, double outerRadius)
    : Prim(kShapeFlags), m_center(center), m_normal(normal.Normalized()), m_planeOffset(center.Dot(m_normal))
{
    u_steps = 16;
    v_steps = 1;
    SetRadii(innerRadius, outerRadius);
}

void DiscPrim::SetRadii(double innerRadius, double outerRadius)
{
    m_innerRadius = innerRadius;
    m_outerRadius = outerRadius;
    UpdateBounds();
}

bool DiscPrim::Intersect(RayContext&, const Ray& ray, double tmin, double tmax, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(ray, tmin, tmax);
    const double approach = local.direction.Dot(m_normal);
    if (std::fabs(approach) < EPSILON)
        return false;
    const double t = (m_planeOffset - local.origin.Dot(m_normal)) / approach;
    if (t < local.tmin || t > local.tmax)
        return false;
    const RtVector offset = local.PointAt(t) - m_center;
    const double squared = offset.Dot(offset);
    return squared <= m_outerRadius * m_outerRadius && squared >= m_innerRadius * m_innerRadius &&
           RecordHit(local, t, hit);
}

} // namespace vextral
