/*
 * Meets rays with a plane and keeps crossings whose distance from the centre lies between the two
 * radii; drawing sweeps the same ring as a grid.
 */
#include "renderer/prims/DiscPrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/TrigTables.h"

namespace vextral {

// m_planeOffset is computed from the normalized m_normal, so it must stay declared after it.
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

bool DiscPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    const auto t = local.PlaneCrossing(m_center, m_normal);
    if (!t)
        return false;
    const RtVector offset = local.PointAt(*t) - m_center;
    const double squared = offset.Dot(offset);
    // Squares make the sign of a radius irrelevant, and both edges belong to the ring. An inner
    // radius of 0 leaves no hole.
    return squared <= m_outerRadius * m_outerRadius && squared >= m_innerRadius * m_innerRadius &&
           RecordHit(local, *t, hit);
}

SurfaceVertex DiscPrim::EvaluatePoint(double u, double v) const
{
    const RtVector& n = m_normal;
    // Either choice is perpendicular to n and not zero for a unit normal. For n = (0, 1, 0) it is
    // (0, 0, -1), and the second axis becomes (1, 0, 0).
    const RtVector first = (n.x != 0 ? RtVector{n.y, -n.x, 0} : RtVector{0, n.z, -n.y}).Normalized();
    const CirclePoint around = OnUnitCircle(1 - u);
    const RtVector outwards = first * around.cos + first.Cross(n).Normalized() * around.sin;
    return MakeVertex(m_center + outwards * (m_innerRadius + (m_outerRadius - m_innerRadius) * v), n, u, v);
}

bool DiscPrim::Tesselate(PolygonTarget& target, int) const
{
    return std::fabs(m_innerRadius) <= std::fabs(m_outerRadius) &&
           ScanGrid(target, *this, {.u_steps = u_steps, .v_steps = v_steps, .pole_at_start = m_innerRadius == 0},
                    [this](double u, double v) { return EvaluatePoint(u, v); });
}

double DiscPrim::Reach(const RtVector& direction) const
{
    // With a unit normal, the cross product's length is the part of the direction that lies in the
    // disc's plane, so a direction along the normal adds nothing for the radius.
    return m_center.Dot(direction) + std::fabs(m_outerRadius) * m_normal.Cross(direction).Length();
}

} // namespace vextral
