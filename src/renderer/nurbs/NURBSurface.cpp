#include "renderer/nurbs/NURBSurface.h"

#include "renderer/vextral2.h"

#include <algorithm>

namespace vextral {
namespace {

/// A second place along an edge that is a pole.
double NearStart(const KnotVector& knots)
{
    return knots.Start() + 0.05 * (knots.End() - knots.Start());
}

} // namespace

NURBSurface::NURBSurface(KnotVector u, KnotVector v, std::vector<ControlPoint> points)
    : m_u(std::move(u)), m_v(std::move(v))
{
    SetPoints(std::move(points));
}

void NURBSurface::SetPoints(std::vector<ControlPoint> points)
{
    m_controlBox = BoundingBox::Around(Positions(points));
    m_rational = IsRational(points);
    m_points = std::move(points);
}

RtVector NURBSurface::Clamp(double u, double v) const
{
    return {std::fmin(std::fmax(u, m_u.Start()), m_u.End()), std::fmin(std::fmax(v, m_v.Start()), m_v.End()), 0};
}

SurfaceSample NURBSurface::Evaluate(double u, double v, int hints) const
{
    const RtVector uv = Clamp(u, v);
    // Two tangents that leave a pole span its plane.
    if (const bool atStart = uv.y == m_v.Start() && (hints & NURB_POLE_V_START);
        atStart || (uv.y == m_v.End() && (hints & NURB_POLE_V_END))) {
        const Derivatives first = Differentiate(m_u.Start(), uv.y), second = Differentiate(NearStart(m_u), uv.y);
        return {second.point, first.along_v.Cross(second.along_v) * (atStart ? 1 : -1), uv};
    }
    if (const bool atEnd = uv.x == m_u.End() && (hints & NURB_POLE_U_END);
        atEnd || (uv.x == m_u.Start() && (hints & NURB_POLE_U_START))) {
        const Derivatives first = Differentiate(uv.x, m_v.Start()), second = Differentiate(uv.x, NearStart(m_v));
        return {second.point, first.along_u.Cross(second.along_u) * (atEnd ? 1 : -1), uv};
    }
    const Derivatives here = Differentiate(uv.x, uv.y);
    return {here.point, here.along_v.Cross(here.along_u), uv};
}

RtVector NURBSurface::NetNormal(int uIndex, int vIndex) const
{
    const ControlPoint *row = &m_points[size_t(uIndex) * m_v.Count() + vIndex], *nextRow = row + m_v.Count();
    return (nextRow[1].point - row[0].point).Cross(nextRow[0].point - row[1].point);
}

NURBSurface::Derivatives NURBSurface::Differentiate(double u, double v) const
{
    const std::vector<BasisValue> columns = m_v.Basis(v);
    WeightedSum value, alongU, alongV;
    for (const BasisValue& row : m_u.Basis(u)) {
        for (const BasisValue& column : columns) {
            const ControlPoint& control = m_points[size_t(row.index) * m_v.Count() + column.index];
            value.Add(control, row.value * column.value);
            alongU.Add(control, row.slope * column.value);
            alongV.Add(control, row.value * column.slope);
        }
    }
    if (!m_rational)
        return {value.sum, alongU.sum, alongV.sum};
    return {value.Quotient(), value.QuotientSlope(alongU), value.QuotientSlope(alongV)};
}

} // namespace vextral
