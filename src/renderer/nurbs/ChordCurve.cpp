#include "renderer/nurbs/ChordCurve.h"

#include "renderer/vextral2.h"

#include <algorithm>

namespace vextral {

ChordCurve::ChordCurve(int kind, std::vector<RtVector> points)
    : m_form(FormOf(kind)), m_closed(kind == SPLINE_CLOSED_CATMULL_ROM || kind == SPLINE_CLOSED_POLYLINE),
      m_isSingleChord(points.size() == 2 && kind < SPLINE_CUBIC), m_points(std::move(points))
{
    const size_t count = m_points.size();
    if (count < 2)
        return;
    double reach = 0;
    for (size_t i = 0; i < (m_closed ? count : count - 1); ++i)
        m_reach.push_back(reach += (m_points[(i + 1) % count] - m_points[i]).Length());
    if (m_form == Form::Cubic)
        SolveTangents();
}

ChordCurve::Form ChordCurve::FormOf(int kind)
{
    if (kind == SPLINE_CATMULL_ROM || kind == SPLINE_CLOSED_CATMULL_ROM)
        return Form::CatmullRom;
    return kind == SPLINE_POLYLINE || kind == SPLINE_CLOSED_POLYLINE ? Form::Straight : Form::Cubic;
}

RtVector ChordCurve::Evaluate(double t) const
{
    if (m_points.empty())
        return {};
    if (m_closed)
        t -= std::floor(t);
    if (m_points.size() == 1 || !(t > 0))
        return m_points.front();
    if (t >= 1)
        return m_closed ? m_points.front() : m_points.back();
    if (m_isSingleChord)
        return m_points[0] * (1 - t) + m_points[1] * t;

    const double arc = t * m_reach.back();
    if (!(arc > 0))
        return m_points.front();
    const size_t segment = size_t(std::ranges::lower_bound(m_reach, arc) - m_reach.begin());
    if (segment == m_reach.size())
        return m_points.back();
    const double s = 1 - (m_reach[segment] - arc) / Chord(segment);
    switch (m_form) {
    case Form::CatmullRom: return CatmullRom(segment, s);
    case Form::Cubic: return Hermite(segment, s);
    case Form::Straight: break;
    }
    return m_points[segment] + (m_points[(segment + 1) % m_points.size()] - m_points[segment]) * s;
}

std::vector<double> ChordCurve::PointParameters(double from) const
{
    std::vector<double> parameters{0};
    if (m_reach.empty() || !(m_reach.back() > 0))
        return parameters;
    const double firstLap = m_closed ? std::floor(from) : 0;
    parameters[0] = firstLap;
    for (int lap = 0; lap < (m_closed ? 2 : 1); ++lap)
        for (const double reach : m_reach)
            parameters.push_back(firstLap + lap + reach / m_reach.back());
    return parameters;
}

/// The tangents that make the second derivative continuous; at the ends they follow the chords. The system is
/// tridiagonal, and solved by elimination and back substitution.
void ChordCurve::SolveTangents()
{
    const size_t last = m_points.size() - 1;
    const auto step = [&](size_t i) { return m_points[i + 1] - m_points[i]; };
    const auto direction = [&](size_t i) { return Chord(i) > 0 ? step(i) * (1 / Chord(i)) : RtVector{}; };
    std::vector<double> coupling(last); // of each tangent with the next, once the one before is eliminated
    m_tangents.resize(last + 1);
    m_tangents[0] = direction(0);
    m_tangents[last] = direction(last - 1);
    for (size_t i = 1; i < last; ++i) {
        const double before = Chord(i - 1), after = Chord(i);
        const double factor = before == 0 || after == 0 ? 1 : 3 / (before * after);
        const RtVector right = (step(i) * (before * before) + step(i - 1) * (after * after)) * factor;
        const double diagonal = 2 * (before + after) - after * coupling[i - 1];
        const double pivot = diagonal == 0 ? 1 : diagonal;
        m_tangents[i] = (right - m_tangents[i - 1] * after) * (1 / pivot);
        coupling[i] = before / pivot;
    }
    for (size_t i = last - 1; i > 0; --i)
        m_tangents[i] -= m_tangents[i + 1] * coupling[i];
}

RtVector ChordCurve::CatmullRom(size_t segment, double s) const
{
    const size_t count = m_points.size();
    const RtVector &b = m_points[segment], &c = m_points[(segment + 1) % count];
    const RtVector a = m_closed || segment > 0 ? m_points[(segment + count - 1) % count] : b * 2 - c;
    const RtVector d = m_closed || segment + 2 < count ? m_points[(segment + 2) % count] : c * 2 - b;
    const double s2 = s * s, s3 = s2 * s;
    return (a * (-s3 + 2 * s2 - s) + b * (3 * s3 - 5 * s2 + 2) + c * (-3 * s3 + 4 * s2 + s) + d * (s3 - s2)) * 0.5;
}

RtVector ChordCurve::Hermite(size_t segment, double s) const
{
    const double s2 = s * s, s3 = s2 * s;
    return m_points[segment] * (2 * s3 - 3 * s2 + 1) + m_points[segment + 1] * (3 * s2 - 2 * s3) +
           (m_tangents[segment] * (s3 - 2 * s2 + s) + m_tangents[segment + 1] * (s3 - s2)) * Chord(segment);
}

} // namespace vextral
