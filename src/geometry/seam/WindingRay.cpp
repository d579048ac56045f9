#include "geometry/seam/WindingRay.h"

namespace zelto {

bool WindingRay::StartsInside(const DoublePoint& point)
{
    constexpr float kRounding = 1e-6f;
    const CsgPoint start = ToSingle(point);
    const float room = kRounding * (1 + std::abs(start[0]) + std::abs(start[1]) + std::abs(start[2]));
    m_candidates.clear();
    m_solid.GetTree().Query(
        {{start[0] - room, start[1] - room, start[2] - room}, {start[0] + room, start[1] + room, RangeBox::kBeyondAll}},
        m_candidates);
    int turns = 0;
    for (const int triangle : m_candidates)
        turns += CountTurns(triangle, point);
    return turns % 2 != 0;
}

/// 1 or -1 when the triangle lies above the point, by the side that it shows to it; otherwise 0.
int WindingRay::CountTurns(int triangle, const DoublePoint& point) const
{
    const FacetPoints corners = m_solid.PointsOf(triangle);
    int turns = 0;
    for (int corner = 0; corner < 3; ++corner) {
        const CsgPoint &from = corners[corner], &to = corners[(corner + 1) % 3];
        const bool startsBelow = from[1] <= point[1], endsBelow = to[1] <= point[1];
        if (startsBelow == endsBelow)
            continue;
        // Always from the lower end, so that both triangles at a side agree about a point next to it.
        const DoublePoint low = ToDouble(startsBelow ? from : to), high = ToDouble(startsBelow ? to : from);
        if ((high[0] - low[0]) * (point[1] - low[1]) > (point[0] - low[0]) * (high[1] - low[1]))
            turns += startsBelow ? 1 : -1;
    }
    if (turns == 0)
        return 0;
    const DoublePoint origin = ToDouble(corners[0]);
    const DoublePoint normal = Cross(ToDouble(corners[1]) - origin, ToDouble(corners[2]) - origin);
    const bool isAbove = Dot(normal, point - origin) * normal[2] < 0;
    return isAbove ? turns : 0;
}

} // namespace zelto
