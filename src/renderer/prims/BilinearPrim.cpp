/*
 * Meets rays with a curved patch between four corners and samples it for drawing. Intersect solves
 * for u, then v and the distance, and stores u and v in the hit; NormalAt reads them back, so it
 * needs a hit recorded here. Drawing uses the same PointAt and PatchNormal, so both show one
 * surface.
 */
#include "renderer/prims/BilinearPrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/Point2.h"
#include "renderer/math/RayRoots.h"

namespace vextral {
namespace {

/// Takes in what rounding has pushed over an edge.
bool IsInUnitRange(double x)
{
    return x >= -1e-12 && x <= 1 + 1e-12;
}

} // namespace

BilinearPrim::BilinearPrim(std::span<const RtVector> corners)
    : Prim(kShapeFlags), m_corners{corners[0], corners[1], corners[2], corners[3]}
{
    u_steps = v_steps = 4;
    UpdateBounds();
    m_valid = BilinearSetup();
}

bool BilinearPrim::BilinearSetup() const
{
    const BoundingBox box = CornerBox();
    // The normal grows with the square of the patch's size, and so does the limit: at ten times
    // the size both are a hundred times larger.
    const auto spans = [&](double u, double v) { return PatchNormal(u, v).Length() > 1e-12 * box.size.Dot(box.size); };
    return !box.IsEmpty() && (spans(0, 0) || spans(0, 1) || spans(1, 0) || spans(1, 1));
}

RtVector BilinearPrim::PointAt(double u, double v) const
{
    const auto& [p0, p1, p2, p3] = m_corners;
    return (p0 * (1 - u) + p1 * u) * (1 - v) + (p2 * (1 - u) + p3 * u) * v;
}

RtVector BilinearPrim::PatchNormal(double u, double v) const
{
    const auto& [p0, p1, p2, p3] = m_corners;
    const RtVector normal = ((p2 - p0) * (1 - u) + (p3 - p1) * u).Cross((p1 - p0) * (1 - v) + (p3 - p2) * v);
    // With P0 = P1 the derivative by u vanishes along v = 0, but the diagonals still give the
    // normal of the remaining triangle.
    return normal == RtVector{} ? (p2 - p1).Cross(p3 - p0) : normal; // where two corners coincide
}

bool BilinearPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    if (!m_valid)
        return false;
    // Seen along the ray, the patch is a family of lines, one for each u. Find those that pass through the ray.
    const LocalRay ray = ToLocalRay(search);
    const RtVector& d = ray.direction;
    // Testing the larger component keeps this vector across the ray from being zero.
    const RtVector right = std::fabs(d.x) > std::fabs(d.z) ? RtVector{-d.y, d.x, 0} : RtVector{0, -d.z, d.y};
    const RtVector up = d.Cross(right);
    const auto seen = [&](const RtVector& v) { return Point2{v.Dot(right), v.Dot(up)}; };
    const auto& [p0, p1, p2, p3] = m_corners;
    const Point2 start = seen(p0 - ray.origin), a = seen(p1 - p0), b = seen(p2 - p0), c = seen((p3 - p1) - (p2 - p0));

    bool stored = false;
    // The ray is now the origin, so start + a u + v (b + c u) = 0 is wanted. Crossing with b + c u
    // removes v and leaves a quadratic in u, whose middle coefficient is passed halved. For a
    // parallelogram c is zero and the equation linear.
    for (const double u : QuadraticRoots(a.Cross(c), (start.Cross(c) + a.Cross(b)) / 2, start.Cross(b))) {
        const Point2 line = b + c * u;
        // A line that has shrunk to a point is a root for every ray.
        if (!IsInUnitRange(u) || !(line.Dot(line) > 1e-20 * (b.Dot(b) + c.Dot(c))))
            continue;
        const double v = -(start + a * u).Dot(line) / line.Dot(line), t = (PointAt(u, v) - ray.origin).Dot(d);
        // Both roots are offered, as a ray can cross the patch twice.
        if (IsInUnitRange(v) && t >= ray.tmin && t <= ray.tmax)
            stored |= RecordHit(ray, t, hit, {.u = u, .v = v});
    }
    return stored;
}

RtVector BilinearPrim::NormalAt(const HitRecord& hit) const
{
    return ToWorldNormal(PatchNormal(hit.detail.u, hit.detail.v));
}

SurfaceVertex BilinearPrim::EvaluatePoint(double u, double v) const
{
    return MakeVertex(PointAt(u, v), PatchNormal(u, v), u, v);
}

bool BilinearPrim::Tesselate(PolygonTarget& target, int) const
{
    return m_valid &&
           ScanGrid(target, *this, {u_steps, v_steps}, [this](double u, double v) { return EvaluatePoint(u, v); });
}

} // namespace vextral
