#include "renderer/curves/SweepPrim.h"

#include "renderer/curves/Contour.h"
#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/RayRoots.h"

#include <algorithm>

namespace vextral {
namespace {

bool RunsCounterClockwise(std::span<const OutlineSegment> loop)
{
    double area = 0;
    for (const auto& [start, control, end, curved] : loop)
        area += (start - loop[0].start).Cross(end - start) + (control - start).Cross(end - start) * 2 / 3;
    return area >= 0;
}

bool AnyTouch(std::span<const OutlineSegment> corners, std::span<const OutlineSegment> outline)
{
    return std::ranges::any_of(corners, [&](const OutlineSegment& side) { return Touches(outline, side.start); });
}

} // namespace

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
    if (points.size() > 2) {
        Loop added{WalkOutline(kind, points, OutlineEnd::Sweep), 0, false};
        added.segments.push_back(OutlineSegment::Straight(added.segments.back().end, added.segments[0].start));
        added.first_wall = m_loops.empty() ? 0 : m_loops.back().first_wall + m_loops.back().Walls().size();
        added.solid_on_left = RunsCounterClockwise(added.segments);
        Loop& loop = m_loops.emplace_back(std::move(added));
        for (Loop& other : std::span(m_loops).first(m_loops.size() - 1)) {
            loop.solid_on_left ^= IsNested(loop.segments, other.segments).value_or(false);
            other.solid_on_left ^= IsNested(other.segments, loop.segments).value_or(false);
            m_outlinesTouch |= AnyTouch(loop.segments, other.segments) || AnyTouch(other.segments, loop.segments);
        }
    }
    for (const RtVector& point : points) {
        m_finite = m_finite && std::isfinite(point.x) && std::isfinite(point.y);
        m_extent = UniteBoxes(m_extent, {{point.x, point.y, 0}, {}});
    }
    UpdateBounds();
}

void SweepPrim::SetContour(int kind, std::span<const RtVector> points)
{
    m_loops.clear();
    m_extent = BoundingBox::Nowhere();
    m_finite = true;
    m_outlinesTouch = false;
    AddContour(kind, points);
}

void SweepPrim::SetExtrusion(double bottom, double top)
{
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
    return !m_finite || m_extent.IsEmpty() || !(m_bottomZ <= m_topZ) || !std::isfinite(m_topZ - m_bottomZ);
}

RtVector SweepPrim::Lift(const Point2& point, double z) const
{
    return m_cone ? RtVector{point.x * z, point.y * z, z} : RtVector{point.x, point.y, z};
}

void SweepPrim::UpdateBounds()
{
    const Point2 lower{m_extent.corner.x, m_extent.corner.y}, upper{m_extent.Upper().x, m_extent.Upper().y};
    const RtVector corners[] = {Lift(lower, m_bottomZ), Lift(upper, m_bottomZ), Lift(lower, m_topZ),
                                Lift(upper, m_topZ)};
    const BoundingBox none = BoundingBox::Between({kFarAway, kFarAway, m_bottomZ}, {-kFarAway, -kFarAway, m_topZ});
    SetLocalBounds(IsEmpty() ? none : BoundingBox::Around(corners));
    m_boundsAreStale = false;
}

bool SweepPrim::Contains(const Point2& point) const
{
    if (!m_extent.Contains({point.x, point.y, 0}))
        return false;
    bool inside = false;
    for (const Loop& loop : m_loops)
        inside ^= Encloses(loop.segments, point);
    return inside;
}

bool SweepPrim::Inside(const RtVector& point) const
{
    const RtVector p = ToLocalPoint(point);
    if (IsEmpty() || p.z < m_bottomZ || p.z > m_topZ || (m_cone && p.z == 0))
        return false;
    return Contains(Point2{p.x, p.y} * (m_cone ? 1 / p.z : 1));
}

bool SweepPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    if (IsEmpty())
        return false;
    const LocalRay local = ToLocalRay(search);
    const bool onCap = IntersectCaps(local, hit);
    return (onCap && AnyHitAnswers(search.query)) || IntersectWalls(local, hit) || onCap;
}

bool SweepPrim::IntersectCaps(const LocalRay& ray, HitRecord& hit) const
{
    const auto offer = [&](Cap cap) {
        const double z = cap == kTop ? m_topZ : m_bottomZ;
        const auto t = ray.PlaneCrossing({0, 0, z}, {0, 0, 1});
        if (!t || (m_cone && z == 0))
            return false;
        const RtVector p = ray.PointAt(*t);
        return Contains(Point2{p.x, p.y} * (m_cone ? 1 / z : 1)) && RecordHit(ray, *t, hit, {.index = cap});
    };
    return ray.direction.z > 0 ? offer(kBottom) || offer(kTop) : offer(kTop) || offer(kBottom);
}

bool SweepPrim::IntersectWalls(const LocalRay& ray, HitRecord& hit) const
{
    // Each point of an outline stands for a line of the wall. The ray meets those that lie in one plane with it.
    const RtVector &o = ray.origin, &d = ray.direction;
    const RtVector plane = m_cone ? o.Cross(d) : RtVector{d.y, -d.x, o.y * d.x - o.x * d.y};
    const auto side = [&](const Point2& p) { return plane.x * p.x + plane.y * p.y + plane.z; };
    const auto distanceTo = [&](const Point2& p) {
        const Point2 closing = Point2{d.x, d.y} - p * (m_cone ? d.z : 0);
        return (p * (m_cone ? o.z : 1) - Point2{o.x, o.y}).Dot(closing) / closing.Dot(closing);
    };

    bool stored = false;
    for (const Loop& loop : m_loops) {
        for (const OutlineSegment& wall : loop.Walls()) {
            const double first = side(wall.start), last = side(wall.end);
            const double middle = wall.curved ? side(wall.control) : (first + last) / 2;
            if ((first > 0 && middle > 0 && last > 0) || (first < 0 && middle < 0 && last < 0))
                continue;
            for (const double s : QuadraticRoots(wall.curved ? first - 2 * middle + last : 0, middle - first, first)) {
                const double t = distanceTo(wall.At(s)), z = o.z + t * d.z;
                const bool isAhead = t > ray.tmin || (t == ray.tmin && !wall.curved);
                if (s >= -1e-12 && s <= 1 + 1e-12 && isAhead && t <= ray.tmax && z >= m_bottomZ && z <= m_topZ &&
                    IsBorder(wall, s)) {
                    const auto index = int(loop.first_wall + size_t(&wall - loop.segments.data()));
                    stored |= RecordHit(ray, t, hit, {.index = index, .u = s});
                }
            }
        }
    }
    return stored;
}

bool SweepPrim::IsBorder(const OutlineSegment& wall, double s) const
{
    if (!m_outlinesTouch)
        return true;
    const Point2 place = wall.At(s), tangent = wall.Tangent(s);
    const Point2 across = Point2{tangent.y, -tangent.x} * (4 * TouchDistance() / tangent.Length());
    return Contains(place + across) != Contains(place - across);
}

RtVector SweepPrim::WallNormal(const Loop& loop, const OutlineSegment& wall, double s, double z) const
{
    const Point2 tangent = wall.Tangent(s), right{tangent.y, -tangent.x};
    const RtVector normal{right.x, right.y, m_cone ? -right.Dot(wall.At(s)) : 0};
    return loop.solid_on_left != (m_cone && z < 0) ? normal : -normal;
}

RtVector SweepPrim::NormalAt(const HitRecord& hit) const
{
    const int index = hit.detail.index;
    if (index < 0)
        return ToWorldNormal({0, 0, index == kTop ? 1.0 : -1.0});
    const Loop& loop = *(std::ranges::upper_bound(m_loops, size_t(index), {}, &Loop::first_wall) - 1);
    return ToWorldNormal(WallNormal(loop, loop.segments[index - loop.first_wall], hit.detail.u, hit.local_point.z));
}

int SweepPrim::StepsOf(const OutlineSegment& wall) const
{
    return wall.curved ? ClampSteps(u_steps) : 1;
}

bool SweepPrim::Tesselate(PolygonTarget& target, int) const
{
    if (IsEmpty())
        return false;
    std::vector<Contour> rims(m_loops.size());
    for (size_t i = 0; i < rims.size(); ++i) {
        const auto add = [&](const Point2& p) {
            if (rims[i].points.empty() || rims[i].points.back().uvw != RtVector{p.x, p.y, 0})
                rims[i].points.push_back({.uvw = {p.x, p.y, 0}, .evaluated = true});
        };
        add(m_loops[i].segments[0].start);
        for (const OutlineSegment& wall : m_loops[i].Walls())
            for (int step = 1; step <= StepsOf(wall); ++step)
                add(wall.At(double(step) / StepsOf(wall)));
        if (m_loops[i].segments.back().Tangent(0).Length() < 1e-5 * m_extent.size.Length())
            rims[i].points.pop_back();
    }
    const TriangulatedRegion caps = PrepareContours(std::move(rims));
    const auto cornerAt = [&](int index) { return ProjectionAxes().Project(caps.vertices[index].uvw); };

    // Where the bridge to a hole or another outline ends on a rim, the wall gets an edge too: the solid stays
    // watertight.
    std::vector<Point2> joints;
    for (int i = 0; i < int(caps.vertices.size()); ++i)
        if (m_outlinesTouch || !caps.vertices[i].evaluated)
            joints.push_back(cornerAt(i));
    for (const Loop& loop : m_loops)
        for (const OutlineSegment& wall : loop.Walls())
            for (int step = 0, steps = StepsOf(wall); step < steps; ++step)
                if (ScanWall(target, loop, wall, double(step) / steps, double(step + 1) / steps, joints))
                    return true;

    return std::ranges::any_of(caps.triangles, [&](const IndexTriple& triangle) {
        const std::array corners{cornerAt(triangle[0]), cornerAt(triangle[1]), cornerAt(triangle[2])};
        if (Turn(corners[0], corners[1], corners[2]) == 0)
            return false;
        // At height 0 a cone has only its tip.
        return ((!m_cone || m_bottomZ != 0) && ScanCap(target, kBottom, corners)) ||
               ((!m_cone || m_topZ != 0) && ScanCap(target, kTop, corners));
    });
}

bool SweepPrim::ScanWall(PolygonTarget& target, const Loop& loop, const OutlineSegment& wall, double from, double to,
                         std::span<const Point2> joints) const
{
    const Point2 start = wall.At(from), along = wall.At(to) - start;
    const auto vertex = [&](const Point2& p, double share, double z) {
        const RtVector point = Lift(p, z);
        return MakeVertex(point, WallNormal(loop, wall, std::lerp(from, to, share), m_bottomZ + m_topZ), point.x,
                          point.x);
    };
    Point2 left = start;
    for (double done = 0; done < 1;) {
        Point2 right = wall.At(to);
        double next = 1;
        for (const Point2& joint : joints) {
            const double share = along.Dot(joint - start) / along.Dot(along);
            if (share > done && share < next &&
                std::fabs(along.Cross(joint - start)) <= TouchDistance() * along.Length()) {
                next = share;
                right = joint;
            }
        }
        SurfacePolygon polygon{4,
                               {vertex(left, done, m_bottomZ), vertex(right, next, m_bottomZ),
                                vertex(right, next, m_topZ), vertex(left, done, m_topZ)}};
        if (!loop.solid_on_left)
            std::swap(polygon.v[1], polygon.v[3]);
        if (IsBorder(wall, std::lerp(from, to, (done + next) / 2)) && target.ScanPolygon(this, polygon))
            return true;
        left = right;
        done = next;
    }
    return false;
}

bool SweepPrim::ScanCap(PolygonTarget& target, Cap cap, std::array<Point2, 3> corners) const
{
    if (cap == kBottom)
        std::ranges::reverse(corners);
    SurfacePolygon polygon;
    for (const Point2& corner : corners)
        polygon.v[polygon.n++] = MakeVertex(Lift(corner, cap == kTop ? m_topZ : m_bottomZ),
                                            {0, 0, cap == kTop ? 1.0 : -1.0}, corner.x, corner.y);
    return target.ScanPolygon(this, polygon);
}

} // namespace vextral
