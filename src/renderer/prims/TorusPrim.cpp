/*
 * Meets rays with a ring, and gives its normals, surface coordinates and grid vertices, in a
 * canonical space where the ring lies about the origin in the plane z = 0. Local points and rays
 * enter that space through m_canonical, and points and normals return through its inverse.
 * Intersect lets ClipToRing cut the ray to a short stretch before it solves a quartic along it.
 * Both radii are set through SetRadii, which also renews the bounds.
 */
#include "renderer/prims/TorusPrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RayRoots.h"
#include "renderer/math/TrigTables.h"

#include <algorithm>

namespace vextral {

TorusPrim::TorusPrim(const RtVector& center, const RtVector& axis, double majorRadius, double minorRadius)
    : Prim(kShapeFlags),
      m_canonical(Transform::Align(-center, axis.Length() < EPSILON ? RtVector{0, 0, 1} : axis.Normalized(), 1, 1))
{
    u_steps = 16;
    SetRadii(majorRadius, minorRadius);
}

void TorusPrim::SetRadii(double majorRadius, double minorRadius)
{
    m_majorRadius = std::fabs(majorRadius);
    m_minorRadius = std::fabs(minorRadius);
    UpdateBounds();
}

void TorusPrim::UpdateBounds()
{
    // Radii 1 and 0.5 give a canonical box of 3 by 3 by 1, since only the tube reaches out along
    // z.
    const RtVector half{m_majorRadius + m_minorRadius, m_majorRadius + m_minorRadius, m_minorRadius};
    SetLocalBounds(InverseTransformBoundingBox({-half, half * 2}, m_canonical));
}

bool TorusPrim::ClipToRing(const Ray& ray, double& enter, double& leave) const
{
    const auto& [o, d] = ray;
    // With a margin, so that no root lies on an end.
    const double tube = m_minorRadius * 1.001, outer = m_majorRadius + tube, hole = m_majorRadius - tube;
    if (!RaySphereClip(ray, outer, enter, leave))
        return false;
    if (d.z != 0) {
        const double through = -o.z / d.z, halfSlab = tube / std::fabs(d.z);
        enter = std::max(enter, through - halfSlab);
        leave = std::min(leave, through + halfSlab);
    } else if (std::fabs(o.z) > tube) {
        return false;
    }
    // A cylinder is convex, so a stretch with both ends in the hole stays in it and misses the
    // tube. Radii 1 and 0.5 leave a hole of radius 1 - 0.5005 = 0.4995. Where the tube closes the
    // hole this is not positive, and without the first test its square would still pass for a
    // hole.
    const auto isInHole = [&](const RtVector& p) { return hole > 0 && p.x * p.x + p.y * p.y < hole * hole; };
    return enter < leave && !(isInHole(ray.PointAt(enter)) && isInHole(ray.PointAt(leave)));
}

bool TorusPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    // The direction is not brought to unit length again, so t means the same point on the local
    // and the canonical ray.
    const Ray ray{m_canonical.TransformPoint(local.origin), m_canonical.TransformVector(local.direction)};
    double enter = local.tmin, leave = local.tmax;
    if (!ClipToRing(ray, enter, leave))
        return false;

    // (p . p - R^2 - r^2)^2 - 4 R^2 (r^2 - z^2) along the stretch.
    const RtVector from = ray.PointAt(enter), span = ray.direction * (leave - enter);
    const double major2 = m_majorRadius * m_majorRadius, minor2 = m_minorRadius * m_minorRadius;
    // The unknown runs from 0 to 1 over the stretch. The constant is -4 R^2 r^2, and the two
    // squares supply the rest.
    UnitQuartic quartic{{0, 0, 0, 0, -4 * major2 * minor2}};
    quartic.AddSquare(1, span.Dot(span), 2 * from.Dot(span), from.Dot(from) - major2 - minor2);
    quartic.AddSquare(4 * major2, 0, span.z, from.z);
    return quartic.OfferRoots(solver, [&](double root) {
        const double t = enter + root * (leave - enter);
        // The stretch may begin at tmin or end at tmax, and a root exactly there does not count.
        return t > local.tmin && t < local.tmax && RecordHit(local, t, hit);
    });
}

RtVector TorusPrim::NormalAt(const HitRecord& hit) const
{
    const RtVector p = m_canonical.TransformPoint(hit.local_point);
    const double major2 = m_majorRadius * m_majorRadius, a = p.Dot(p) - major2 - m_minorRadius * m_minorRadius;
    // A quarter of the polynomial's gradient. With radii 1 and 0.5, a is -1 at (0.5, 0, 0), so the
    // normal (-0.5, 0, 0) points out of the tube into the hole.
    return ToWorldNormal(m_canonical.InverseTransformNormal({a * p.x, a * p.y, (a + 2 * major2) * p.z}));
}

RtVector TorusPrim::UvAt(const HitRecord& hit) const
{
    const RtVector p = m_canonical.TransformPoint(hit.local_point);
    const double beyondRing = std::sqrt(p.x * p.x + p.y * p.y) - m_majorRadius;
    return {1 - (std::atan2(p.y, p.x) + kPi) / (2 * kPi), (std::atan2(p.z, beyondRing) + kPi) / (2 * kPi), 0};
}

bool TorusPrim::Inside(const RtVector& point) const
{
    const RtVector p = m_canonical.TransformPoint(ToLocalPoint(point));
    const double major2 = m_majorRadius * m_majorRadius, minor2 = m_minorRadius * m_minorRadius;
    const double a = p.Dot(p) - major2 - minor2;
    // The small bound, scaled with the radii, lets points on the surface count as inside despite
    // rounding.
    return a * a - 4 * major2 * (minor2 - p.z * p.z) < 1e-9 * major2 * minor2;
}

SurfaceVertex TorusPrim::EvaluatePoint(double u, double v) const
{
    const CirclePoint around = OnUnitCircle(1 - u), tube = OnUnitCircle(v - 0.5);
    const RtVector outwards{around.cos * tube.cos, around.sin * tube.cos, tube.sin};
    const RtVector point = RtVector{around.cos, around.sin, 0} * m_majorRadius + outwards * m_minorRadius;
    const RtVector normal = outwards * (m_minorRadius * (m_majorRadius + m_minorRadius * tube.cos));
    return MakeVertex(m_canonical.InverseTransformPoint(point), m_canonical.InverseTransformNormal(normal), u, v);
}

bool TorusPrim::Tesselate(PolygonTarget& target, int) const
{
    return !Bounds().IsEmpty() &&
           ScanGrid(target, *this, {u_steps, v_steps}, [this](double u, double v) { return EvaluatePoint(u, v); });
}

double TorusPrim::Reach(const RtVector& direction) const
{
    const RtVector d = m_canonical.TransformNormal(direction);
    // The farthest point along a direction is the centre's share, plus that of the ring's circle,
    // plus the tube's radius.
    return m_canonical.Inverse().Row(3).Dot(direction) + m_majorRadius * std::hypot(d.x, d.y) +
           m_minorRadius * d.Length();
}

} // namespace vextral
