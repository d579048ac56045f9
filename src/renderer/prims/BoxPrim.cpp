#include "renderer/prims/BoxPrim.h"

namespace vextral {

BoxPrim::BoxPrim(const RtVector& lower, const RtVector& upper) : Prim(kShapeFlags), m_lower(lower), m_upper(upper)
{
    u_steps = v_steps = 1;
    UpdateBounds();
}

bool BoxPrim::Intersect(RayContext&, const Ray& ray, double tmin, double tmax, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(ray, tmin, tmax);
    double enter = local.tmin, leave = local.tmax;
    if (!RayBoxClip(local, m_lower, m_upper, enter, leave))
        return false;
    // An end that was not moved lies inside the box, not on a face.
    return (enter > local.tmin && RecordHit(local, enter, hit)) || (leave < local.tmax && RecordHit(local, leave, hit));
}

RtVector BoxPrim::FaceNormal(const RtVector& point) const
{
    for (int axis = 0; axis < 3; ++axis) {
        const bool onUpper = std::fabs(point[axis] - m_upper[axis]) < EPSILON;
        if (onUpper || std::fabs(point[axis] - m_lower[axis]) < EPSILON) {
            RtVector normal;
            normal[axis] = onUpper ? 1 : -1;
            return normal;
        }
    }
    return {0, 1, 0};
}

bool BoxPrim::Inside(const RtVector& point) const
{
    const RtVector p = ToLocalPoint(point);
    return p.x >= m_lower.x && p.x <= m_upper.x && p.y >= m_lower.y && p.y <= m_upper.y && p.z >= m_lower.z &&
           p.z <= m_upper.z;
}

void BoxPrim::UpdateBounds()
{
    const RtVector margin{EPSILON, EPSILON, EPSILON};
    SetLocalBounds({m_lower - margin, m_upper - m_lower + margin});
}

} // namespace vextral
