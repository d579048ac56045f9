#include "renderer/prims/PolygonPrim.h"

#include "renderer/math/GeometricTests.h"

namespace vextral {
namespace {

RtVector PlaneNormal(std::span<const RtVector> vertices)
{
    RtVector edge;
    for (const RtVector& vertex : vertices) {
        const RtVector offset = vertex - vertices[0], normal = edge.Cross(offset);
        if (edge == RtVector{})
            edge = offset;
        else if (normal.Length() > 1e-9 * edge.Length() * offset.Length())
            return normal.Normalized();
    }
    return {};
}

} // namespace

PolygonPrim::PolygonPrim(std::vector<RtVector> vertices)
    : Prim(kShapeFlags), m_vertices(std::make_shared<const std::vector<RtVector>>(std::move(vertices))),
      m_localBounds(BoundingBox::Around(*m_vertices))
{
    u_steps = v_steps = 2;
    if (!m_localBounds.IsEmpty()) {
        m_localBounds = UniteBoxes(m_localBounds, BoundingBox::Cube(m_vertices->front(), 5e-6));
        m_normal = PlaneNormal(*m_vertices);
        m_axes = ProjectionAxes::Along(m_normal);
    }
    UpdateBounds();
}

void PolygonPrim::UpdateBounds()
{
    SetLocalBounds(m_localBounds);
}

bool PolygonPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    const auto t = local.PlaneCrossing(m_vertices->front(), m_normal);
    if (!t)
        return false;
    const Point2 point = m_axes.Project(local.PointAt(*t));
    return PointInPolygon2D(point.x, point.y, *m_vertices, m_axes.first, m_axes.second) && RecordHit(local, *t, hit);
}

bool PolygonPrim::Tesselate(PolygonTarget& target, int) const
{
    if (m_normal == RtVector{})
        return false;
    const std::vector<RtVector>& vertices = *m_vertices;
    SurfacePolygon polygon;
    polygon.n = 3;
    for (const IndexTriple& triangle : SplitPolygon(vertices, m_axes)) {
        const RtVector &a = vertices[triangle[0]], &b = vertices[triangle[1]], &c = vertices[triangle[2]];
        const bool windsAgainst = (b - a).Cross(c - a).Dot(m_normal) < 0;
        const RtVector corners[] = {a, windsAgainst ? c : b, windsAgainst ? b : c};
        for (int i = 0; i < 3; ++i)
            polygon.v[i] = MakeVertex(corners[i], m_normal, corners[i].x, corners[i].y);
        if (target.ScanPolygon(this, polygon))
            return true;
    }
    return false;
}

} // namespace vextral
