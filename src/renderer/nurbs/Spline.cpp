/*
 * Evaluates a curve either through its ChordCurve or as a B-spline, weighted or not, and keeps its
 * domain, its mate and its sampled points together. A change of the domain empties the polyline,
 * so the next tesselation samples the curve anew.
 */
#include "renderer/nurbs/Spline.h"

#include "renderer/nurbs/NURBPrim.h"

namespace vextral {

Spline::Spline(int kind, const std::vector<ControlPoint>& points)
    : m_points(points), m_chords(std::in_place, kind, Positions(points))
{
}

// The later initializers read the members, since the parameters have been moved from by then.
Spline::Spline(KnotVector knots, std::vector<ControlPoint> points)
    : m_points(std::move(points)), m_knots(std::move(knots)), m_rational(IsRational(m_points)),
      m_start(m_knots->Start()), m_end(m_knots->End())
{
}

Spline::~Spline()
{
    // Takes back the count held on the mate, which would otherwise go on reporting itself as
    // mated.
    SetMate(nullptr);
}

RtVector Spline::Evaluate(double t, RtVector* tangent) const
{
    if (m_chords) {
        if (tangent)
            *tangent = {1, 0, 0};
        return m_chords->Evaluate(t);
    }
    WeightedSum value, slope;
    for (const BasisValue& basis : m_knots->Basis(t)) {
        value.Add(m_points[basis.index], basis.value);
        slope.Add(m_points[basis.index], basis.slope);
    }
    // A weight sum of 0 cannot be divided by, so the plain sums are used then too.
    const bool divides = m_rational && value.weight != 0;
    if (tangent)
        *tangent = divides ? value.QuotientSlope(slope) : slope.sum;
    return divides ? value.Quotient() : value.sum;
}

std::vector<double> Spline::Joints() const
{
    std::vector<double> joints{m_start};
    // Strictly rising values drop repeated knots: a domain from 0.2 to 0.8 with knots 0, 0, 0.5,
    // 0.5, 1 gives 0.2, 0.5, 0.8.
    for (const double t : m_chords ? m_chords->PointParameters(m_start) : m_knots->Knots())
        if (t > joints.back() && t <= m_end)
            joints.push_back(t);
    if (joints.back() < m_end)
        joints.push_back(m_end);
    return joints;
}

void Spline::SetDomain(double start, double end)
{
    m_start = start;
    m_end = end;
    polyline.clear();
}

void Spline::LimitDomain(double low, double high)
{
    SetDomain(std::max(m_start, low), std::min(m_end, high));
}

void Spline::SetMate(Spline* mate)
{
    // The old mate's count must go down before the link to it is overwritten.
    if (m_mate)
        --m_mate->m_timesMate;
    m_mate = mate;
    if (mate)
        ++mate->m_timesMate;
}

NURBPrim* Spline::Surface() const
{
    return m_surface.Get();
}

void Spline::SetSurface(NURBPrim* surface)
{
    m_surface = surface;
}

} // namespace vextral
