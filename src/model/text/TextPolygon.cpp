/*
 * Turns glyph contours into polygons that can be cut into triangles. Curves become short lines,
 * and the signed area of the result tells which way it runs. Each hole is then joined to the
 * outline around it by a bridge that is walked both ways, which leaves one closed list of points
 * for the ear clipping. The bridge tests take the solid to lie on the left of the edges, so holes
 * must run clockwise and be merged before `Triangulate`.
 */
#include "model/text/TextPolygon.h"

#include "model/polygons/EarClipping.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

constexpr double kFlatEnough = 0.001; // in em

Vector3 ToVector(const TtfPoint& point)
{
    return {point.x, point.y, 0.0};
}

/// The end of a curve that the control point shares with a neighbour.
Vector3 EndTowards(const TtfPoint& neighbour, const TtfPoint& control)
{
    // Between two control points in a row the font leaves out a curve point halfway: (0.2, 0) and
    // (0.4, 0.2) meet at (0.3, 0.1).
    return neighbour.onCurve ? ToVector(neighbour) : (ToVector(neighbour) + ToVector(control)) / 2.0;
}

std::vector<Vector3> Flatten(const TtfContour& contour, int mostSteps)
{
    std::vector<Vector3> points;
    const size_t count = contour.size();
    for (size_t i = 0; i < count; ++i) {
        const TtfPoint& point = contour[i];
        if (point.onCurve) {
            points.push_back(ToVector(point));
            continue;
        }
        const Vector3 control = ToVector(point), from = EndTowards(contour[(i + count - 1) % count], point),
                      to = EndTowards(contour[(i + 1) % count], point);
        // The greatest distance of the parabola from its chord, at t = 1/2. It falls with the
        // square of the steps: a sag of 0.01 gives sqrt(10) = 3.2, so 4 steps, which leave 0.01 /
        // 16 = 0.0006.
        const double sag = (from - control * 2.0 + to).Length() / 4.0;
        const int steps = std::clamp(static_cast<int>(std::ceil(std::sqrt(sag / kFlatEnough))), 1, mostSteps);
        for (int step = 1; step <= steps; ++step) {
            const double t = double(step) / steps;
            points.push_back(from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + to * (t * t));
        }
    }
    // At t = 1 a curve ends exactly on `to`, so a curve point that follows is a duplicate. An edge
    // without length would have no left side.
    points.erase(std::ranges::unique(points).begin(), points.end());
    if (points.size() > 1 && points.back() == points.front())
        points.pop_back();
    return points;
}

} // namespace

TextPolygon::TextPolygon(const TtfContour& contour, int mostSteps) : TextPolygon(Flatten(contour, mostSteps)) {}

TextPolygon::TextPolygon(std::vector<Vector3> points) : m_points(std::move(points))
{
    // A unit square gives 1 when it runs counter-clockwise and -1 otherwise. `MergeHole` does not
    // update this.
    for (size_t i = 0; i < m_points.size(); ++i)
        m_area += CrossProduct(m_points[i], m_points[(i + 1) % m_points.size()]).z / 2.0;
}

/// Whether a way from the corner starts on the left of the outline. Where that passes a point twice, as at the end of
/// an earlier bridge, it does so from one of the two corners only.
bool TextPolygon::IsOpenTowards(size_t corner, const Vector3& way) const
{
    const Vector3& point = m_points[corner];
    const Vector3 in = point - m_points[(corner + m_points.size() - 1) % m_points.size()],
                  out = m_points[(corner + 1) % m_points.size()] - point;
    const bool isLeftOfIn = CrossProduct(in, way).z > 0.0, isLeftOfOut = CrossProduct(out, way).z > 0.0;
    // At a left turn the inside is left of both edges, at any other corner left of either. A way
    // along an edge gives 0, which is not left.
    return CrossProduct(in, out).z > 0.0 ? isLeftOfIn && isLeftOfOut : isLeftOfIn || isLeftOfOut;
}

/// Also when the way passes a corner: no triangle may have one on its side.
bool TextPolygon::IsCrossedBy(const Vector3& from, const Vector3& to) const
{
    constexpr double kRounding = 1e-12;
    const Vector3 way = to - from;
    const double length = way.Length();
    const auto distance = [&](const Vector3& point) { return CrossProduct(way, point - from).z / length; };
    const auto turn = [](const Vector3& a, const Vector3& b, const Vector3& c) { return CrossProduct(b - a, c - a).z; };
    for (size_t i = 0; i < m_points.size(); ++i) {
        const Vector3 &a = m_points[i], &b = m_points[(i + 1) % m_points.size()];
        const double along = DotProduct(a - from, way) / length;
        if (std::abs(distance(a)) <= kRounding && along > kRounding && along < length - kRounding)
            return true;
        // The signs are strict, so edges that only touch an end of the way, as at the bridge's own
        // corners, do not count.
        if (distance(a) * distance(b) < 0.0 && turn(a, b, from) * turn(a, b, to) < 0.0)
            return true;
    }
    return false;
}

// `hole` needs at least one point, and its own edges are checked only when it is among `holes`
// too.
bool TextPolygon::MergeHole(const TextPolygon& hole, std::span<const TextPolygon> holes)
{
    constexpr double kEndless = std::numeric_limits<double>::max();
    constexpr int kMostTries = 10'000; // letters need three, a sieve of thousands of holes hundreds
    struct Bridge {
        double length; // squared
        size_t from, to;

        auto operator<=>(const Bridge&) const = default;
    };
    // Finds the bridge to the same hole corner that comes next after `last`, by length and then by
    // `from`. With one candidate for each hole corner, the loop below tries all bridges in order
    // of length without storing them.
    const auto findNext = [&](const Bridge& last) {
        Bridge next{kEndless, 0, last.to};
        for (size_t from = 0; from < m_points.size(); ++from) {
            const Vector3 way = hole.m_points[last.to] - m_points[from];
            const Bridge bridge{way.LengthSquared(), from, last.to};
            if (last < bridge && bridge < next && IsOpenTowards(from, way) && hole.IsOpenTowards(last.to, -way))
                next = bridge;
        }
        return next;
    };
    const auto isFree = [&](const Vector3& from, const Vector3& to) {
        return !IsCrossedBy(from, to) &&
               std::ranges::none_of(holes, [&](const TextPolygon& other) { return other.IsCrossedBy(from, to); });
    };

    std::vector<Bridge> bridges; // the shortest one to each corner of the hole that is left to try
    for (size_t to = 0; to < hole.m_points.size(); ++to)
        bridges.push_back(findNext({-1.0, 0, to}));
    for (int tries = 0; tries < kMostTries; ++tries) {
        Bridge& shortest = *std::ranges::min_element(bridges);
        const auto& [length, from, to] = shortest;
        if (length == kEndless)
            break;
        if (isFree(m_points[from], hole.m_points[to])) {
            std::vector<Vector3> detour = hole.m_points;
            // With outline A B C D, hole P Q R and a bridge from B to R, the points become A B R P
            // Q R B C D.
            std::ranges::rotate(detour, detour.begin() + to);
            detour.insert(detour.end(), {hole.m_points[to], m_points[from]});
            m_points.insert(m_points.begin() + from + 1, detour.begin(), detour.end());
            return true;
        }
        shortest = findNext(shortest);
    }
    return false;
}

std::vector<std::array<int, 3>> TextPolygon::Triangulate() const
{
    return TriangulatePolygon(m_points);
}

} // namespace zelto
