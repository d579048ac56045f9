/*
 * Meets rays with a flat triangle by way of vectors computed once in the constructor. Intersect
 * turns the point on the plane into the weights of P1 and P2 and leaves them in the hit, where
 * NormalAt reads them to blend the corner normals.
 */
#include "renderer/prims/TriPrim.h"

namespace vextral {

TriPrim::TriPrim(std::span<const RtVector> vertices, std::span<const RtVector> normals)
    : Prim(kShapeFlags), m_vertices{vertices[0], vertices[1], vertices[2]}
{
    u_steps = v_steps = 2;
    const RtVector first = vertices[1] - vertices[0], second = vertices[2] - vertices[0], face = first.Cross(second);
    for (size_t i = 0; i < 3; ++i)
        m_normals[i] = normals.empty() ? face : normals[i];
    // The bound grows with the squared sides, as the area does, so a tiny but well-shaped triangle
    // is no sliver.
    if (const double area = face.Length(); area > 1e-12 * (first.Dot(first) + second.Dot(second))) {
        const RtVector unit = face * (1 / area);
        // For P0 = (0, 0, 0), P1 = (2, 0, 0), P2 = (0, 4, 0) these are (0.5, 0, 0), (0, 0.25, 0)
        // and z, so (1, 1, 0) gets the weights 0.5 and 0.25.
        m_reciprocal = {second.Cross(unit) * (1 / area), unit.Cross(first) * (1 / area), unit};
    }
    UpdateBounds();
}

void TriPrim::UpdateBounds()
{
    const BoundingBox box = BoundingBox::Around(m_vertices);
    // The cube gives thickness to the box of a triangle that lies square to an axis.
    SetLocalBounds(box.IsEmpty() ? box : UniteBoxes(box, BoundingBox::Cube(m_vertices[0], EPSILON)));
}

bool TriPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay local = ToLocalRay(search);
    const auto t = local.PlaneCrossing(m_vertices[0], m_reciprocal[2]);
    if (!t || *t == local.tmax)
        return false;
    const RtVector offset = local.PointAt(*t) - m_vertices[0];
    const double beta = offset.Dot(m_reciprocal[0]), gamma = offset.Dot(m_reciprocal[1]);
    return beta >= -EPSILON && gamma >= -EPSILON && beta + gamma <= 1 + EPSILON &&
           RecordHit(local, *t, hit, {.u = beta, .v = gamma});
}

RtVector TriPrim::NormalAt(const HitRecord& hit) const
{
    const double beta = hit.detail.u, gamma = hit.detail.v;
    return ToWorldNormal(m_normals[0] * (1 - beta - gamma) + m_normals[1] * beta + m_normals[2] * gamma);
}

bool TriPrim::Tesselate(PolygonTarget& target, int) const
{
    SurfacePolygon polygon;
    polygon.n = 3;
    for (int i = 0; i < 3; ++i)
        polygon.v[i] = MakeVertex(m_vertices[i], m_normals[i], m_vertices[i].x, m_vertices[i].y);
    return !Bounds().IsEmpty() && target.ScanPolygon(this, polygon);
}

} // namespace vextral
