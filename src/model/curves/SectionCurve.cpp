#include "model/curves/SectionCurve.h"

#include <algorithm>

namespace zelto {

namespace {

CurvePiece Line(const Vector3& from, const Vector3& to)
{
    return {{}, {}, to - from, from, to, true};
}

CurvePiece Parabola(const Vector3& from, const Vector3& control, const Vector3& to)
{
    return {{}, from - control * 2.0 + to, (control - from) * 2.0, from, to, false};
}

SectionCurve MakeGlyphCurve(std::span<const SweepNode> nodes, bool closed)
{
    const size_t count = nodes.size();
    const size_t start = closed ? (std::ranges::find_if(nodes, &SweepNode::IsOnCurve) - nodes.begin()) % count : 0;
    const size_t last = closed ? count : count - 1;
    const auto node = [&](size_t step) { return nodes[(start + step) % count]; };
    const auto isOnCurve = [&](size_t step) { return step == last || node(step).IsOnCurve(); };

    SectionCurve curve;
    Vector3 from = node(0).GetPosition();
    for (size_t step = 1; step <= last; ++step) {
        const Vector3 point = node(step).GetPosition(), next = node(step + 1).GetPosition();
        if (isOnCurve(step))
            curve.push_back(Line(from, point));
        else
            curve.push_back(Parabola(from, point, isOnCurve(step + 1) ? next : (point + next) / 2.0));
        from = curve.back().end;
    }
    return curve;
}

} // namespace

CurvePiece GetSegmentCoefficients(std::span<const SweepNode> nodes, SplineType type, size_t first)
{
    const auto at = [&](size_t step) { return nodes[(first + step) % nodes.size()].GetPosition(); };
    const Vector3 p0 = at(0), p1 = at(1), p2 = at(2), p3 = at(3);
    const Vector3 tangent = (p2 - p0) * 0.5;
    switch (type) {
    case SplineType::Quadratic: return {{}, (p0 + p2) * 0.5 - p1, tangent, p1, p2, false};
    case SplineType::Cubic:
        return {(p3 - p0) * 0.5 + (p1 - p2) * 1.5, p0 - p1 * 2.5 + p2 * 2.0 - p3 * 0.5, tangent, p1, p2, false};
    default: return Line(p0, p1);
    }
}

int CountNeededNodes(SplineType type, bool closed)
{
    if (closed || type == SplineType::Quadratic)
        return 3;
    return type == SplineType::Cubic ? 4 : 2;
}

SectionCurve MakeSectionCurve(std::span<const SweepNode> nodes, SplineType type, bool closed)
{
    const size_t count = nodes.size(), needed = CountNeededNodes(type, closed);
    if (type < SplineType::Linear || type > SplineType::Glyph || count < needed)
        return {};
    if (type == SplineType::Glyph)
        return MakeGlyphCurve(nodes, closed);

    const size_t first = closed && type != SplineType::Linear ? count - 1 : 0;
    SectionCurve curve(closed ? count : count + 1 - needed);
    for (size_t i = 0; i < curve.size(); ++i)
        curve[i] = GetSegmentCoefficients(nodes, type, first + i);
    return curve;
}

} // namespace zelto
