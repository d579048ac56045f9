/*
 * Meets rays with a box by clipping the ray's range against it, and draws the box as six polygons.
 * A hit does not say which face it lies on; FaceNormal finds that again from the point in object
 * space. Tesselate reads the corners from a table, while EvaluatePoint folds a flat cross up into
 * the unit cube and stretches it to size.
 */
#include "renderer/prims/BoxPrim.h"

namespace vextral {
namespace {

/// Bits 1, 2 and 4 of a corner choose the upper side in x, y and z.
constexpr struct {
    RtVector normal;
    // In order around the face, so that successive edges crossed give the normal: corners 1, 3 and
    // 7 step along y, then z, and y cross z is +x.
    int corners[4];
} kFaces[] = {
    {{1, 0, 0}, {1, 3, 7, 5}},  {{-1, 0, 0}, {0, 4, 6, 2}}, {{0, 1, 0}, {2, 6, 7, 3}},
    {{0, -1, 0}, {0, 1, 5, 4}}, {{0, 0, 1}, {4, 5, 7, 6}},  {{0, 0, -1}, {0, 2, 3, 1}},
};

/// The point of the unit cube and its normal.
std::pair<RtVector, RtVector> FoldUp(double u, double v)
{
    if (u > 0 && u <= 1 && v >= -1 && v <= 2) {
        if (v > 1)
            return {{u, 1, v - 1}, {0, 1, 0}};
        if (v > 0)
            return {{u, v, 0}, {0, 0, -1}};
        return {{u, 0, -v}, {0, -1, 0}};
    }
    // Off the cross, or for a NaN, the result is the lower corner with a normal along y. The
    // negated test is what catches the NaN.
    if (!(u >= -1 && u <= 3 && v >= 0 && v <= 1))
        return {{}, {0, 1, 0}};
    if (u <= 0)
        return {{0, v, -u}, {-1, 0, 0}};
    if (u <= 2)
        return {{1, v, u - 1}, {1, 0, 0}};
    return {{3 - u, v, 1}, {0, 0, 1}};
}

} // namespace

BoxPrim::BoxPrim(const RtVector& lower, const RtVector& upper) : Prim(kShapeFlags), m_lower(lower), m_upper(upper)
{
    u_steps = v_steps = 1;
    UpdateBounds();
}

bool BoxPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    // For a ray that starts inside, enter stays at tmin and the far face is offered. Otherwise the
    // far face is tried just when the near one was not recorded.
    double enter = search.tmin, leave = search.tmax;
    if (!RayBoxClip(AtWorldPace(search.ray), m_lower, m_upper, enter, leave))
        return false;
    // An end that was not moved lies inside the box, not on a face.
    return (enter > search.tmin && RecordWorldHit(search.ray, enter, hit)) ||
           (leave < search.tmax && RecordWorldHit(search.ray, leave, hit));
}

RtVector BoxPrim::FaceNormal(const RtVector& point) const
{
    // Shrinks with a small box, so that opposite faces are not confused.
    const double tolerance = std::min(1.0, (m_upper - m_lower).Length()) * EPSILON;
    for (int axis = 0; axis < 3; ++axis) {
        const double toUpper = std::fabs(point[axis] - m_upper[axis]), toLower = std::fabs(point[axis] - m_lower[axis]);
        if (std::min(toUpper, toLower) <= tolerance) {
            RtVector normal;
            normal[axis] = toUpper <= toLower ? 1 : -1;
            return normal;
        }
    }
    return {0, 1, 0};
}

bool BoxPrim::Inside(const RtVector& point) const
{
    return IsBetween(ToLocalPoint(point), m_lower, m_upper);
}

SurfaceVertex BoxPrim::EvaluatePoint(double u, double v) const
{
    const auto [share, normal] = FoldUp(u, v);
    const RtVector size = m_upper - m_lower;
    // Stretching along the axes leaves the face normals as they are.
    return MakeVertex(m_lower + RtVector{share.x * size.x, share.y * size.y, share.z * size.z}, normal, u, v);
}

bool BoxPrim::Tesselate(PolygonTarget& target, int) const
{
    if (BoundingBox::Between(m_lower, m_upper).IsEmpty())
        return false;
    SurfacePolygon polygon;
    for (const auto& face : kFaces) {
        // One polygon serves all six faces, so its count must start afresh. A true result from the
        // target ends the walk and is passed on.
        polygon.n = 0;
        for (const int corner : face.corners) {
            const RtVector point{(corner & 1 ? m_upper : m_lower).x, (corner & 2 ? m_upper : m_lower).y,
                                 (corner & 4 ? m_upper : m_lower).z};
            polygon.v[polygon.n++] = MakeVertex(point, face.normal, point.x, point.y);
        }
        if (target.ScanPolygon(this, polygon))
            return true;
    }
    return false;
}

void BoxPrim::UpdateBounds()
{
    const RtVector margin{EPSILON, EPSILON, EPSILON};
    SetLocalBounds({m_lower - margin, m_upper - m_lower + margin});
}

} // namespace vextral
