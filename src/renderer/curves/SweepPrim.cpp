/*
 * Intersects, lights and tessellates a solid made by moving flat outlines along z, with an
 * optional scaling by z. Rays are brought into local space and tried against the two caps, then
 * the walls; the index stored with a hit leads NormalAt back to the place. Polygons come from a
 * separate set that depends on the outlines and the step count only, so new heights leave it
 * valid. Changes must be followed by Prepare, and after SetCone by UpdateBounds too, before
 * IsPrepared agrees.
 */
#include "renderer/curves/SweepPrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RayRoots.h"

#include <algorithm>

namespace vextral {

SweepPrim::SweepPrim() : Prim(kShapeFlags)
{
    v_steps = 1;
    UpdateBounds();
}

SweepPrim::SweepPrim(int kind, std::span<const RtVector> points) : SweepPrim()
{
    AddContour(kind, points);
}

void SweepPrim::AddContour(int kind, std::span<const RtVector> points)
{
    m_area.Add(kind, points);
    // IsPrepared and Tesselate compare only the step count, so polygons of the old outlines would
    // pass for current ones.
    m_polygons.reset();
    UpdateBounds();
}

void SweepPrim::SetContour(int kind, std::span<const RtVector> points)
{
    m_area = {};
    AddContour(kind, points);
}

void SweepPrim::SetExtrusion(double bottom, double top)
{
    // Keeps m_bottomZ <= m_topZ for any order of numbers: (3, 1) is stored as 1 and 3.
    std::tie(m_bottomZ, m_topZ) = std::minmax({bottom, top});
    UpdateBounds();
}

void SweepPrim::SetCone(bool cone)
{
    m_cone = cone;
    m_boundsAreStale = true;
}

bool SweepPrim::IsEmpty() const
{
    // The negated comparison also catches NaN. Equal heights are not empty, but leave a flat
    // sheet.
    return !m_area.IsFinite() || !(m_bottomZ <= m_topZ) || !std::isfinite(m_topZ - m_bottomZ);
}

bool SweepPrim::IsPrepared(Purpose purpose) const
{
    const bool isDrawable = m_polygons && m_polygons->steps == ClampSteps(u_steps);
    return !m_boundsAreStale && m_area.IsPrepared() && (purpose == Purpose::Rays || isDrawable || IsEmpty());
}

void SweepPrim::Prepare(Purpose purpose)
{
    if (!m_area.IsPrepared())
        m_area.Prepare();
    if (purpose == Purpose::Polygons && !IsEmpty())
        m_polygons = std::make_shared<const SweepPolygons>(m_area, ClampSteps(u_steps));
}

RtVector SweepPrim::Lift(const Point2& point, double z) const
{
    // In a cone the point (2, 1) at height 3 goes to (6, 3, 3), at height 0 to the tip, and below
    // that to the opposite side.
    return m_cone ? RtVector{point.x * z, point.y * z, z} : RtVector{point.x, point.y, z};
}

void SweepPrim::UpdateBounds()
{
    const BoundingBox& extent = m_area.Extent();
    const Point2 lower{extent.corner.x, extent.corner.y}, upper{extent.Upper().x, extent.Upper().y};
    // Both heights need both corners, since a negative z swaps them: x from -1 to 2 in a cone from
    // z -1 to 3 gives 1, -2, -3 and 6, thus -3 to 6.
    const RtVector corners[] = {Lift(lower, m_bottomZ), Lift(upper, m_bottomZ), Lift(lower, m_topZ),
                                Lift(upper, m_topZ)};
    const BoundingBox none = BoundingBox::Between({kFarAway, kFarAway, m_bottomZ}, {-kFarAway, -kFarAway, m_topZ});
    SetLocalBounds(IsEmpty() ? none : BoundingBox::Around(corners));
    m_boundsAreStale = false;
}

bool SweepPrim::Inside(const RtVector& point) const
{
    const RtVector p = ToLocalPoint(point);
    if (IsEmpty() || p.z < m_bottomZ || p.z > m_topZ || (m_cone && p.z == 0))
        return false;
    // Undoes Lift: in a cone (6, 3, 3) becomes (2, 1). Height 0 was turned away above, as it
    // cannot be divided by.
    return m_area.Contains(Point2{p.x, p.y} * (m_cone ? 1 / p.z : 1));
}

bool SweepPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    if (IsEmpty())
        return false;
    const LocalRay local = ToLocalRay(search);
    const bool onCap = IntersectCaps(local, hit);
    // A cap settles it only when any hit will do. Otherwise a wall may be nearer, and onCap keeps
    // the answer true if none is.
    return (onCap && AnyHitAnswers(search.query)) || IntersectWalls(local, hit) || onCap;
}

bool SweepPrim::IntersectCaps(const LocalRay& ray, HitRecord& hit) const
{
    const auto offer = [&](Cap cap) {
        const double z = cap == kTop ? m_topZ : m_bottomZ;
        const auto t = ray.PlaneCrossing({0, 0, z}, {0, 0, 1});
        // This cap is a single point, and 1 / z below would divide by zero.
        if (!t || (m_cone && z == 0))
            return false;
        const RtVector p = ray.PointAt(*t);
        return m_area.Contains(Point2{p.x, p.y} * (m_cone ? 1 / z : 1)) && RecordHit(ray, *t, hit, {.index = cap});
    };
    // The cap that the ray reaches first is offered first; once it is recorded, the farther one is
    // not needed.
    return ray.direction.z > 0 ? offer(kBottom) || offer(kTop) : offer(kTop) || offer(kBottom);
}

bool SweepPrim::IntersectWalls(const LocalRay& ray, HitRecord& hit) const
{
    // Each point of an outline stands for a line of the wall. The ray meets those that lie in one plane with it.
    const RtVector &o = ray.origin, &d = ray.direction;
    // The plane holds the ray and either the cone's tip or the direction of z. A ray from (0, 2,
    // 0) along x gives (0, -1, 2) for a prism, so side is 2 - y and vanishes at y = 2.
    const RtVector plane = m_cone ? o.Cross(d) : RtVector{d.y, -d.x, o.y * d.x - o.x * d.y};
    const auto side = [&](const Point2& p) { return plane.x * p.x + plane.y * p.y + plane.z; };
    // Solves for the t at which the ray is on the wall line of p. If the ray runs along that line,
    // 0 / 0 gives NaN, which isAhead refuses.
    const auto distanceTo = [&](const Point2& p) {
        const Point2 closing = Point2{d.x, d.y} - p * (m_cone ? d.z : 0);
        return (p * (m_cone ? o.z : 1) - Point2{o.x, o.y}).Dot(closing) / closing.Dot(closing);
    };

    // Compares side at the middle of the box with the most it can change towards a corner. If it
    // is larger, the whole box lies on one side of the plane.
    const auto misses = [&](const BoundingBox& box) {
        const RtVector half = box.size * 0.5, middle = box.corner + half;
        return std::fabs(side({middle.x, middle.y})) > std::fabs(plane.x) * half.x + std::fabs(plane.y) * half.y;
    };

    bool stored = false;
    for (const SweepOutline& outline : m_area.Outlines()) {
        if (misses(outline.box))
            continue;
        for (const OutlineSegment& wall : outline.Walls()) {
            const double first = side(wall.start), last = side(wall.end);
            const double middle = wall.curved ? side(wall.control) : (first + last) / 2;
            // A curve stays within the triangle of its three points, so equal signs rule out a
            // crossing.
            if ((first > 0 && middle > 0 && last > 0) || (first < 0 && middle < 0 && last < 0))
                continue;
            // The middle argument is half the linear factor. A straight wall with sides 1 and -3
            // has middle -1, so 1 - 4s = 0 and s = 0.25. Its first factor is a plain 0, free of
            // rounding.
            for (const double s : QuadraticRoots(wall.curved ? first - 2 * middle + last : 0, middle - first, first)) {
                // Works because Walls hands out references into segments.
                const size_t number = size_t(&wall - outline.segments.data());
                const double t = distanceTo(wall.At(s)), z = o.z + t * d.z;
                // A crossing exactly at tmin counts on a straight wall, but not on a curved one.
                const bool isAhead = t > ray.tmin || (t == ray.tmin && !wall.curved);
                // Where outlines cross, it takes long to tell the side.
                const auto isHidden = [&] { return hit.t >= 0 && ray.DistanceInWorld(t) > hit.t; };
                // The small margin around 0 and 1 keeps rays from slipping between adjoining
                // walls. The costly SolidSideOf comes last, and where it gives 0 nothing is
                // recorded.
                if (s >= -1e-12 && s <= 1 + 1e-12 && isAhead && t <= ray.tmax && z >= m_bottomZ && z <= m_topZ &&
                    !isHidden() && m_area.SolidSideOf(outline, number, s) != 0)
                    stored |= RecordHit(ray, t, hit, {.index = int(outline.first_wall + number), .u = s});
            }
        }
    }
    return stored;
}

RtVector SweepPrim::WallNormal(const Point2& place, const Point2& outwards, double z) const
{
    // The z part makes the normal upright to the line from the tip: place (1, 0) facing (1, 0)
    // gives (1, 0, -1). Below the tip the place is mirrored, so the normal turns round.
    const RtVector normal{outwards.x, outwards.y, m_cone ? -outwards.Dot(place) : 0};
    return m_cone && z < 0 ? -normal : normal;
}

RtVector SweepPrim::NormalAt(const HitRecord& hit) const
{
    const int index = hit.detail.index;
    if (index < 0)
        return ToWorldNormal({0, 0, index == kTop ? 1.0 : -1.0});
    const std::span<const SweepOutline> outlines = m_area.Outlines();
    // Finds the last outline that starts at or before the index. With first walls 0, 4 and 9,
    // index 6 belongs to the second outline, as its wall 2.
    const SweepOutline& outline =
        *(std::ranges::upper_bound(outlines, size_t(index), {}, &SweepOutline::first_wall) - 1);
    const size_t number = size_t(index) - outline.first_wall;
    const OutlineSegment& wall = outline.segments[number];
    // The sign makes the tangent run with the solid on its left, so that a turn to the right
    // points outwards.
    const Point2 tangent = wall.Tangent(hit.detail.u) * m_area.SolidSideOf(outline, number, hit.detail.u);
    return ToWorldNormal(WallNormal(wall.At(hit.detail.u), {tangent.y, -tangent.x}, hit.local_point.z));
}

bool SweepPrim::Tesselate(PolygonTarget& target, int) const
{
    if (IsEmpty())
        return false;
    // Rays may have been the last thing that it was prepared for.
    const bool areReady = m_polygons && m_polygons->steps == ClampSteps(u_steps);
    // Polygons built here serve this call only, since a const method cannot keep them. Prepare
    // avoids building them each time.
    const auto polygons = areReady ? m_polygons : std::make_shared<const SweepPolygons>(m_area, ClampSteps(u_steps));
    return std::ranges::any_of(polygons->walls, [&](const auto& wall) { return ScanWall(target, wall); }) ||
           std::ranges::any_of(polygons->triangles, [&](const std::array<Point2, 3>& corners) {
               // At height 0 a cone has only its tip.
               return ((!m_cone || m_bottomZ != 0) && ScanCap(target, kBottom, corners)) ||
                      ((!m_cone || m_topZ != 0) && ScanCap(target, kTop, corners));
           });
}

bool SweepPrim::ScanWall(PolygonTarget& target, const SweepPolygons::Wall& wall) const
{
    const auto scan = [&](double bottom, double top) {
        const auto vertex = [&](const SweepPolygons::Corner& corner, double z) {
            const RtVector point = Lift(corner.place, z);
            // WallNormal uses only the sign of the height. The sum has the sign of the whole
            // piece, even for vertices at the tip, where z is 0.
            return MakeVertex(point, WallNormal(corner.place, corner.outwards, bottom + top), point.x, point.x);
        };
        return target.ScanPolygon(
            this,
            {4, {vertex(wall.from, bottom), vertex(wall.to, bottom), vertex(wall.to, top), vertex(wall.from, top)}});
    };
    // Beyond its tip a cone goes on the other way round.
    const bool isDouble = m_cone && m_bottomZ < 0 && m_topZ > 0;
    return isDouble ? scan(m_bottomZ, 0) || scan(0, m_topZ) : scan(m_bottomZ, m_topZ);
}

bool SweepPrim::ScanCap(PolygonTarget& target, Cap cap, std::array<Point2, 3> corners) const
{
    // The bottom is seen from below, so its corners must run the other way round. A negative z in
    // a cone needs no further change: it is half a turn.
    if (cap == kBottom)
        std::ranges::reverse(corners);
    SurfacePolygon polygon;
    for (const Point2& corner : corners)
        polygon.v[polygon.n++] = MakeVertex(Lift(corner, cap == kTop ? m_topZ : m_bottomZ),
                                            {0, 0, cap == kTop ? 1.0 : -1.0}, corner.x, corner.y);
    return target.ScanPolygon(this, polygon);
}

} // namespace vextral
