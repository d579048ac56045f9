/*
 * Handles cylinders and cones alike by mapping them to one canonical frame, where the radius grows
 * linearly from m_baseRadius at z = 0 to 1 at z = 1. SetRadii builds that frame and then calls
 * UpdateBounds, which joins it with the current transform into m_fromWorld. Intersect and Inside
 * go straight from world space to the frame, so m_fromWorld must be renewed whenever either part
 * changes. Normals and drawn vertices pass through object space instead.
 */
#include "renderer/prims/ConePrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RayRoots.h"
#include "renderer/math/TrigTables.h"

#include <algorithm>

namespace vextral {
namespace {

RtVector ConeUV(const RtVector& point, double smallEndZ)
{
    // Adding 0.0 turns a negative zero into a positive one, so a point on the axis gets angle 0
    // and not pi. u falls as the angle rises: a quarter turn gives 0.75, a quarter turn back 0.25.
    const double angle = std::atan2(point.y + 0.0, point.x + 0.0);
    return {angle < 0 ? -angle / (2 * kPi) : 1 - angle / (2 * kPi), 1 - (point.z - smallEndZ) / (1 - smallEndZ), 0};
}

} // namespace

ConePrim::ConePrim(const RtVector& first, double firstRadius, const RtVector& second, double secondRadius)
    : Prim(kShapeFlags), m_ends{first, second}
{
    v_steps = 1;
    SetRadii(firstRadius, secondRadius);
}

void ConePrim::SetRadii(double first, double second)
{
    const double radii[] = {std::fabs(first), std::fabs(second)};
    // The axis runs from the smaller end to the larger. For radii 1 and 0 swapped is true, so the
    // second end becomes z = 0 with base radius 0. m_ends itself keeps its order, which later
    // calls rely on.
    const bool swapped = radii[1] < radii[0];
    const double smaller = radii[swapped], larger = radii[!swapped];
    RtVector axis = m_ends[!swapped] - m_ends[swapped];
    const double length = axis.Normalize();
    m_empty = !std::isfinite(length + smaller + larger) ||
              length <= EPSILON * EPSILON * (m_ends[0].Length() + m_ends[1].Length()) || larger == 0;
    if (!m_empty) {
        // Nearly equal radii become exactly 1, the value by which SmallEndZ knows a cylinder and
        // avoids a zero divisor in EvaluatePoint.
        m_baseRadius = larger - smaller < EPSILON * larger ? 1 : smaller / larger;
        m_canonical = Transform::Align(-m_ends[swapped], axis, larger, length);
    }
    UpdateBounds();
}

void ConePrim::UpdateBounds()
{
    m_fromWorld = CurrentTransform() ? CurrentTransform()->Inverse() * m_canonical.Matrix() : m_canonical.Matrix();
    SetLocalBounds(m_empty ? BoundingBox::Nowhere()
                           : InverseTransformBoundingBox({{-1, -1, 0}, {2, 2, 1}}, m_canonical));
}

bool ConePrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    // The direction is not normalized, so t means the same here as along the world ray.
    const Ray ray{m_fromWorld.MapPoint(search.ray.origin), m_fromWorld.MapVector(search.ray.direction)};
    const RtVector &o = ray.origin, &d = ray.direction;
    // Seen along the axis, the line passes at distance |moment| / |(d.x, d.y)|. From (2, 0) along
    // (0, 1) the moment is 2, and 4 > 1 is a miss. A ray parallel to the axis gives 0 > 0 and goes
    // on to the ends.
    const double moment = o.x * d.y - o.y * d.x;
    if (m_empty || moment * moment > d.x * d.x + d.y * d.y) // passes the widest circle
        return false;

    const auto offer = [&](double t, Face face) { return RecordWorldHit(search.ray, t, hit, {.index = face}); };
    bool stored = false;
    for (const double t : RayConeRoots(ray, m_baseRadius, 0, 1 - m_baseRadius, 1)) {
        const double z = o.z + t * d.z;
        const bool isAhead = (t > search.tmin) | ((t == search.tmin) & (m_baseRadius < 1));
        // The z test cuts the endless surface to length and drops the mirrored half of a double
        // cone, which lies below z = 0. Once a root is recorded, no later one is offered.
        stored = stored || ((isAhead & (t < search.tmax) & (z >= 0) & (z <= 1)) && offer(t, kSide));
    }
    if (end_caps != 1 || d.z == 0)
        return stored;
    // Both ends are tried even after a hit on the side, since an end may be nearer.
    for (const Face cap : {kBottom, kTop}) {
        const double z = cap == kTop, radius = RadiusAt(z), t = (z - o.z) / d.z;
        const RtVector p = ray.PointAt(t);
        if ((t > search.tmin) & (t < search.tmax) & (p.x * p.x + p.y * p.y <= radius * radius))
            stored |= offer(t, cap);
    }
    return stored;
}

RtVector ConePrim::NormalAt(const HitRecord& hit) const
{
    RtVector normal{0, 0, hit.detail.index == kTop ? 1.0 : -1.0};
    if (hit.detail.index == kSide) {
        const RtVector p = m_canonical.TransformPoint(hit.local_point);
        // The gradient of x² + y² - radius². On a full cone (0.5, 0, 0.5) gives (0.5, 0, -0.5),
        // leaning towards the tip. At the tip itself it would vanish, so the normal stays along
        // -z.
        if (const double radius = std::sqrt(p.x * p.x + p.y * p.y); radius > 0)
            normal = {p.x, p.y, (m_baseRadius - 1) * radius};
    }
    return ToWorldNormal(m_canonical.InverseTransformNormal(normal));
}

RtVector ConePrim::UvAt(const HitRecord& hit) const
{
    return ConeUV(hit.local_point, SmallEndZ());
}

bool ConePrim::Inside(const RtVector& point) const
{
    const RtVector p = m_fromWorld.MapPoint(point);
    const double radius = RadiusAt(p.z);
    return !m_empty && ((p.z >= 0) & (p.z <= 1) & (p.x * p.x + p.y * p.y <= radius * radius));
}

SurfaceVertex ConePrim::VertexAt(const RtVector& point, const RtVector& normal, double u, double v) const
{
    return MakeVertex(m_canonical.InverseTransformPoint(point), m_canonical.InverseTransformNormal(normal), u, v);
}

SurfaceVertex ConePrim::SideVertex(double u, double z) const
{
    const CirclePoint around = OnUnitCircle(1 - u);
    const double radius = RadiusAt(z);
    const RtVector point{around.cos * radius, around.sin * radius, z};
    const RtVector normal{point.x, point.y, (m_baseRadius - 1) * radius};
    // On a cone v equals the radius: with base radius 0.5 the side runs from v = 0.5 to 1.
    // EvaluatePoint undoes this mapping.
    return VertexAt(point, radius > EPSILON ? normal : RtVector{0, 0, -1}, u, SmallEndZ() + (1 - SmallEndZ()) * z);
}

SurfaceVertex ConePrim::CapVertex(Face cap, double u, double v) const
{
    const bool isTop = cap == kTop;
    // u runs opposite ways on the two ends, which gives both the same winding when seen from
    // outside.
    const CirclePoint around = OnUnitCircle(isTop ? u : 1 - u);
    const double radius = RadiusAt(isTop) * v;
    return VertexAt({around.cos * radius, around.sin * radius, double(isTop)}, {0, 0, isTop ? 1.0 : -1.0}, u, v);
}

SurfaceVertex ConePrim::EvaluatePoint(double u, double v) const
{
    return SideVertex(u, (v - SmallEndZ()) / (1 - SmallEndZ()));
}

bool ConePrim::Tesselate(PolygonTarget& target, int) const
{
    if (m_empty)
        return false;
    if (ScanGrid(target, *this, {u_steps, v_steps}, [this](double u, double z) { return SideVertex(u, z); }))
        return true;
    const auto scanCap = [&](Face cap) {
        return ScanGrid(target, *this, {.u_steps = u_steps, .v_steps = v_steps, .pole_at_start = true},
                        [&](double u, double v) { return CapVertex(cap, u, v); });
    };
    // The smaller end of a full cone is a point and needs no polygons.
    return end_caps != 0 && ((m_baseRadius > 0 && scanCap(kBottom)) || scanCap(kTop));
}

double ConePrim::Reach(const RtVector& direction) const
{
    const RtVector d = m_canonical.TransformNormal(direction);
    const double across = std::hypot(d.x, d.y);
    // The farthest point lies on the rim of one end, so the larger of the two rims decides,
    // counted from the frame's origin in object space.
    return m_canonical.Inverse().Row(3).Dot(direction) + std::max(m_baseRadius * across, across + d.z);
}

} // namespace vextral
