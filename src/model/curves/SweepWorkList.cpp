#include "model/curves/SweepWorkList.h"

#include "foundation/log/TraceScope.h"

#include <algorithm>

namespace zelto {

SweepWorkList::SweepWorkList(const SectionCurve& curve, SplineType type, int steps)
{
    const bool hasCorners = type == SplineType::Linear || type == SplineType::Glyph;
    SectionCurve pieces = curve;
    if (type == SplineType::Glyph)
        std::erase_if(pieces, [](const CurvePiece& piece) { return piece.IsEmpty(); });

    for (size_t i = 0; i < pieces.size(); ++i) {
        const CurvePiece& before = pieces[(i + pieces.size() - 1) % pieces.size()];
        for (int step = 0; step < steps; ++step) {
            const double t = static_cast<double>(step) / steps;
            const Vector3 normal = RightNormal(pieces[i].TangentAt(t));
            m_points.push_back(
                {pieces[i].PointAt(t), step == 0 && hasCorners ? RightNormal(before.TangentAt(1.0)) : normal, normal});
        }
    }
    RemoveDuplicates();
}

void SweepWorkList::RemoveDuplicates()
{
    const TraceScope trace(1, "Eliminate duplicates");
    m_points.erase(std::ranges::unique(m_points, {}, &SweepPoint::point).begin(), m_points.end());
    if (m_points.size() > 1 && m_points.back().point == m_points.front().point)
        m_points.pop_back();
}

double SweepWorkList::GetOrientation() const
{
    return OrientationOf(ListPlaces());
}

Vector3 SweepWorkList::GetBevelPoint(int index, double width) const
{
    const Vector3& point = (*this)[index].point;
    const Vector3 before = RightNormal(point - (*this)[index - 1].point);
    const Vector3 behind = RightNormal((*this)[index + 1].point - point);
    const double sine = std::sin((kPi - AngleBetween(before, behind)) / 2.0);
    return point + (before + behind).Normalized() * (NearlyEqual(sine, 0.0) ? width : width / sine);
}

OutlineFill SweepWorkList::MakeCap() const
{
    return FillOutline(ListPlaces());
}

std::vector<Vector3> SweepWorkList::ListPlaces() const
{
    std::vector<Vector3> points(m_points.size());
    std::ranges::transform(m_points, points.begin(), &SweepPoint::point);
    return points;
}

} // namespace zelto
