/*
 * Works out planes, contacts between triangles and the hits of a ray. FindContact takes the
 * distances of each triangle's corners from the other's plane, stops early when they share a side,
 * and otherwise compares the stretches that the two triangles cover on the line common to both
 * planes. UpwardRay needs Start before Meet: Start sets the origin and forgets old hits, and Meet
 * then adds a hit or merges it with a known one, so that the parity can be read at the end.
 */
#include "geometry/CsgFacet.h"

namespace zelto {

namespace {

// Heights less than about 0.0003 apart, the root of this, count as one hit.
constexpr float kSameHitSquared = 1e-7f;
/// The cosine below which two triangles are the two sides of one sheet.
constexpr float kBackToBack = -0.9999f;

using Distances = std::array<float, 3>;

Distances DistancesOf(const FacetPoints& points, const CsgPlane& plane)
{
    Distances distances;
    for (int corner = 0; corner < 3; ++corner) {
        const float distance = plane.DistanceTo(points[corner]);
        // Exact zeros keep rounding noise out of the sign products that follow.
        distances[corner] = std::abs(distance) < kCsgEpsilon ? 0 : distance;
    }
    return distances;
}

bool OnOneSide(const Distances& d)
{
    // A corner in the plane makes a product 0, so touching the plane doesn't count as being on one
    // side.
    return d[0] * d[1] > 0 && d[0] * d[2] > 0;
}

/// The corner that is alone on its side of the plane; -1 when all lie in it.
int LoneCorner(const Distances& d)
{
    if (d[0] * d[1] > 0)
        return 2;
    if (d[0] * d[2] > 0)
        return 1;
    // From here on the chosen distance still differs from both others, so IntervalOf never divides
    // by 0: (1, 0, 0) gives 0, and (0, 1, -1) gives 1.
    if (d[1] * d[2] > 0 || d[0] != 0)
        return 0;
    return d[1] != 0 ? 1 : d[2] != 0 ? 2 : -1;
}

/// Where a triangle meets the plane from which it has these distances, measured along an axis.
std::optional<std::pair<float, float>> IntervalOf(const FacetPoints& points, const Distances& d, int axis)
{
    const int lone = LoneCorner(d);
    if (lone < 0)
        return std::nullopt;
    // With the lone corner at 0 and distance 2, and the other at 3 and distance -1, this gives 0 +
    // 3 * 2 / 3 = 2.
    const auto towards = [&](int other) {
        return points[lone][axis] + (points[other][axis] - points[lone][axis]) * d[lone] / (d[lone] - d[other]);
    };
    const float first = towards((lone + 1) % 3), second = towards((lone + 2) % 3);
    return std::pair(std::min(first, second), std::max(first, second));
}

/// Seen from above, with its sides. Neighbours work out the same number for the side that they share, so no ray slips
/// between them.
bool Covers(const FacetPoints& points, const DoublePoint& point)
{
    const auto sideOf = [&](const CsgPoint& from, const CsgPoint& to) {
        return (from[0] - point[0]) * (to[1] - point[1]) - (from[1] - point[1]) * (to[0] - point[0]);
    };
    const auto [least, most] =
        std::minmax({sideOf(points[0], points[1]), sideOf(points[1], points[2]), sideOf(points[2], points[0])});
    // Zero fits both signs, so a ray through a shared side hits both triangles, and Meet has to
    // merge them.
    return least >= 0 || most <= 0;
}

} // namespace

CsgPlane PlaneFromPoints(const CsgPoint& p0, const CsgPoint& p1, const CsgPoint& p2)
{
    // In single precision the product would overflow for large triangles, and be noise for slim ones.
    const DoublePoint n = Cross(ToDouble(p1) - ToDouble(p0), ToDouble(p2) - ToDouble(p0));
    CsgPlane plane;
    if (const double length = LengthOf(n); length > 0) {
        for (int axis = 0; axis < 3; ++axis)
            plane.normal[axis] = static_cast<float>(n[axis] / length);
    }
    // The offset is still 0 here, so DistanceTo yields the bare dot product.
    plane.offset = -plane.DistanceTo(p0);
    return plane;
}

// Swapping the last two corners turns the normal round: (0, 0, 0), (1, 0, 0), (0, 1, 0) get (0, 0,
// -1).
CsgFacet::CsgFacet(const FacetPoints& corners)
    : CsgPlane(PlaneFromPoints(corners[0], corners[2], corners[1])), points(corners)
{
}

CsgPoint InnerPointOf(const FacetPoints& points)
{
    const auto along = [&](int axis) {
        return points[0][axis] * 0.3127f + points[1][axis] * 0.3571f + points[2][axis] * 0.3302f;
    };
    return {along(0), along(1), along(2)};
}

Contact FindContact(const CsgFacet& t, const CsgFacet& u)
{
    const Distances ofU = DistancesOf(u.points, t);
    if (OnOneSide(ofU))
        return Contact::Apart;
    const Distances ofT = DistancesOf(t.points, u);
    if (OnOneSide(ofT))
        return Contact::Apart;

    // Each meets the line that the planes share in an interval.
    const CsgPoint line = Cross(t.normal, u.normal);
    // Along its largest component the line can't shrink to a point, as it might on another axis.
    const int axis =
        static_cast<int>(std::ranges::max_element(line, {}, [](float c) { return std::abs(c); }) - line.begin());
    // Triangles in one plane have no lone corner, hence no interval, and end up as Near.
    const auto first = IntervalOf(t.points, ofT, axis), second = IntervalOf(u.points, ofU, axis);
    const bool overlap = first && second && first->first <= second->second && second->first <= first->second;
    return overlap ? Contact::Crossing : Contact::Near;
}

float CrossingFraction(const CsgPlane& plane, const CsgPoint& from, const CsgPoint& to)
{
    const float along =
        plane.normal[0] * (to[0] - from[0]) + plane.normal[1] * (to[1] - from[1]) + plane.normal[2] * (to[2] - from[2]);
    const float fraction = -plane.DistanceTo(from) / along;
    // The comparison also turns a NaN from 0 / 0 into 0.
    return fraction > 0 ? std::min(fraction, 1.0f) : 0;
}

std::optional<RangeBox> UpwardRay::Start(const DoublePoint& origin, const RangeBox& bounds)
{
    m_origin = origin;
    m_hits.clear();
    m_merged = false;
    for (int axis = 0; axis < 3; ++axis) {
        // Written as a negation so that NaN is turned away too.
        if (!(origin[axis] >= bounds.low[axis] && origin[axis] <= bounds.high[axis]))
            return std::nullopt;
    }
    const auto x = static_cast<float>(origin[0]), y = static_cast<float>(origin[1]);
    return RangeBox{{x - kCsgEpsilon, y - kCsgEpsilon, static_cast<float>(origin[2])},
                    {x + kCsgEpsilon, y + kCsgEpsilon, RangeBox::kBeyondAll}};
}

void UpwardRay::Meet(const CsgFacet& facet)
{
    const CsgPoint& n = facet.normal;
    // Such a facet runs almost along the ray, and dividing by n[2] would blow up the error.
    if (std::abs(n[2]) < kCsgEpsilon)
        return;
    const double distance = -(n[0] * m_origin[0] + n[1] * m_origin[1] + n[2] * m_origin[2] + facet.offset) / n[2];
    const double height = m_origin[2] + distance;
    if (!(distance > kCsgEpsilon) || !Covers(facet.points, m_origin))
        return;
    const auto isSame = [&](const Hit& known) {
        const float cosine = n[0] * known.normal[0] + n[1] * known.normal[1] + n[2] * known.normal[2];
        // Normals that point up and down without being back to back belong to an outline; both
        // hits stay, which leaves the parity as it was.
        const bool grazes = (n[2] > 0) != (known.normal[2] > 0) && cosine > kBackToBack;
        return (known.height - height) * (known.height - height) < kSameHitSquared && !grazes;
    };
    if (std::ranges::any_of(m_hits, isSame))
        m_merged = true;
    else
        m_hits.push_back({height, n});
}

} // namespace zelto
