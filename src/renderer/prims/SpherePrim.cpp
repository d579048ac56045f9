#include "renderer/prims/SpherePrim.h"

#include "renderer/draw/SurfaceGrid.h"
#include "renderer/math/TrigTables.h"

#include <algorithm>

namespace vextral {
namespace {

RtVector SphereUV(const RtVector& point, const RtVector& center)
{
    RtVector n = point - center;
    if (n.Normalize() == 0)
        return {};
    return {1 - (std::atan2(n.z, n.x) + kPi) / (2 * kPi), std::asin(std::clamp(n.y, -1.0, 1.0)) / kPi + 0.5, 0};
}

} // namespace

SpherePrim::SpherePrim(const RtVector& center, double radius) : Prim(kShapeFlags), m_center(center), m_radius(radius)
{
    u_steps = 16;
    UpdateBounds();
}

void SpherePrim::SetRadius(double radius)
{
    m_radius = radius;
    UpdateBounds();
}

void SpherePrim::SetCenter(const RtVector& center)
{
    m_center = center;
    UpdateBounds();
}

bool SpherePrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const Ray ray = AtWorldPace(search.ray);
    const RtVector toCenter = m_center - ray.origin;
    const double closest = toCenter.Dot(ray.direction), squaredPace = ray.direction.Dot(ray.direction);
    const double discriminant = closest * closest - squaredPace * (toCenter.Dot(toCenter) - m_radius * m_radius);
    if (discriminant < 0)
        return false;
    const double halfChord = std::sqrt(discriminant);
    const auto offer = [&](double t) {
        return t > search.tmin && t < search.tmax && RecordWorldHit(search.ray, t, hit);
    };
    return offer((closest - halfChord) / squaredPace) || offer((closest + halfChord) / squaredPace);
}

RtVector SpherePrim::NormalAt(const HitRecord& hit) const
{
    return ToWorldNormal(hit.local_point - m_center);
}

RtVector SpherePrim::UvAt(const HitRecord& hit) const
{
    return SphereUV(hit.local_point, m_center);
}

bool SpherePrim::Inside(const RtVector& point) const
{
    const RtVector offset = ToLocalPoint(point) - m_center;
    return offset.Dot(offset) <= m_radius * m_radius;
}

SurfaceVertex SpherePrim::EvaluatePoint(double u, double v) const
{
    const CirclePoint around = OnUnitCircle(1 - u), up = OnUnitCircle(v / 2 - 0.25);
    const RtVector normal{around.cos * up.cos, up.sin, around.sin * up.cos};
    return MakeVertex(m_center + normal * std::fabs(m_radius), normal, u, v);
}

SurfaceVertex SpherePrim::GridVertex(int columns, int i, int rows, int j) const
{
    const double ring = j == 0 || j == rows ? 0 : CosHalfTable(rows, j);
    const RtVector normal{CosTable(columns, i % columns) * ring, SinHalfTable(rows, j),
                          SinTable(columns, i % columns) * ring};
    return MakeVertex(m_center + normal * std::fabs(m_radius), normal, i / (columns + 1.0), j / (rows + 1.0));
}

bool SpherePrim::Tesselate(PolygonTarget& target, int) const
{
    const int columns = ClampSteps(u_steps), rows = ClampSteps(v_steps);
    std::vector<SurfaceVertex> left(rows + 1), right(rows + 1);
    const auto fillRight = [&](int column) {
        for (int row = 0; row <= rows; ++row) {
            right[row] = GridVertex(columns, column, rows, row);
            right[row].shared_index = column * (rows + 1) + row;
        }
    };
    SurfacePolygon polygon;
    const auto send = [&](std::initializer_list<const SurfaceVertex*> corners) {
        polygon.n = 0;
        for (const SurfaceVertex* corner : corners)
            polygon.v[polygon.n++] = *corner;
        return target.ScanPolygon(this, polygon);
    };
    fillRight(0);
    for (int column = 0; column < columns; ++column) {
        left.swap(right);
        fillRight(column + 1);
        if (send({&left[0], &left[1], &right[1]}))
            return true;
        for (int row = 1; row < rows - 1; ++row)
            if (send({&right[row], &left[row], &left[row + 1], &right[row + 1]}))
                return true;
        if (send({&right[rows - 1], &left[rows - 1], &left[rows]}))
            return true;
    }
    return false;
}

double SpherePrim::Reach(const RtVector& direction) const
{
    return m_center.Dot(direction) + std::fabs(m_radius) * direction.Length();
}

} // namespace vextral
