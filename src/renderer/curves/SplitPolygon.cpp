#include "renderer/curves/SplitPolygon.h"

#include <algorithm>
#include <numeric>
#include <optional>

namespace vextral {
namespace {

/// A part of a counter-clockwise polygon, by the numbers of its vertices.
class Piece {
public:
    Piece(std::span<const Point2> points, std::vector<int> numbers) : m_points(points), m_numbers(std::move(numbers)) {}

    size_t Size() const { return m_numbers.size(); }
    IndexTriple AsTriangle() const { return {m_numbers[0], m_numbers[1], m_numbers[2]}; }

    /// The two pieces on either side of a diagonal, of at least three vertices each.
    std::pair<Piece, Piece> Split() const
    {
        const auto [s, t] = FindDiagonal();
        const auto at = [&](size_t place) { return m_numbers.begin() + std::ptrdiff_t(place); };
        std::vector<int> rest(at(0), at(s + 1));
        rest.insert(rest.end(), at(t), m_numbers.end());
        return {Piece(m_points, {at(s), at(t + 1)}), Piece(m_points, std::move(rest))};
    }

private:
    size_t Next(size_t place) const { return place + 1 == Size() ? 0 : place + 1; }
    size_t Previous(size_t place) const { return place == 0 ? Size() - 1 : place - 1; }
    const Point2& At(size_t place) const { return m_points[m_numbers[place]]; }
    int TurnAt(size_t place) const { return Turn(At(Previous(place)), At(place), At(Next(place))); }

    /// Whether the outline stands still or turns back on itself there.
    bool IsSpike(size_t place) const
    {
        return (At(Previous(place)) - At(place)).Dot(At(Next(place)) - At(place)) >= 0 && TurnAt(place) == 0;
    }

    /// Whether the vertex lies to the left of the line, or on it with an edge that goes there.
    bool ReachesLeftOf(size_t place, const Point2& from, const Point2& to) const
    {
        const int side = Turn(from, to, At(place));
        return side != 0 ? side > 0 : Turn(from, to, At(Previous(place))) > 0 || Turn(from, to, At(Next(place))) > 0;
    }

    /// Of the vertices in the triangle of a convex corner, one that the corner can see: the farthest from its base.
    std::optional<size_t> FindSplitVertex(size_t corner) const
    {
        const Point2 &before = At(Previous(corner)), &tip = At(corner), &after = At(Next(corner));
        const auto [low, high] = std::minmax({before.y, tip.y, after.y});
        const double right = std::max({before.x, tip.x, after.x});
        std::optional<size_t> best;
        double bestHeight = 0;
        for (size_t place = 0; place < Size(); ++place) {
            const Point2& point = At(place);
            if (point.y < low || point.y > high || point.x > right || point == before || point == tip || point == after)
                continue;
            if (Turn(after, before, point) < 0 || !ReachesLeftOf(place, before, tip) ||
                !ReachesLeftOf(place, tip, after) || !StartsToTheLeft(At(Previous(place)), point, At(Next(place)), tip))
                continue;
            const double height = (before - after).Cross(point - after);
            if (!best || height > bestHeight) {
                best = place;
                bestHeight = height;
            }
        }
        return best;
    }

    std::pair<size_t, size_t> FindDiagonal() const
    {
        const auto ear = [&](size_t place) -> std::pair<size_t, size_t> {
            return std::minmax({Previous(place), Next(place)});
        };
        std::optional<size_t> leftmost;
        for (size_t place = 0; place < Size(); ++place) {
            if (IsSpike(place))
                return ear(place);
            if ((!leftmost || At(place).x < At(*leftmost).x) && TurnAt(place) > 0)
                leftmost = place;
        }
        if (!leftmost) // only where the outline crosses itself
            return ear(0);
        if (const auto other = FindSplitVertex(*leftmost))
            return std::minmax({*leftmost, *other});
        return ear(*leftmost);
    }

    std::span<const Point2> m_points;
    std::vector<int> m_numbers;
};

/// Positive when the outline runs counter-clockwise.
double DoubleArea(std::span<const Point2> outline)
{
    double area = 0;
    for (size_t i = 2; i < outline.size(); ++i)
        area += (outline[i - 1] - outline[0]).Cross(outline[i] - outline[0]);
    return area;
}

} // namespace

ProjectionAxes ProjectionAxes::Along(const RtVector& normal)
{
    const double x = std::fabs(normal.x), y = std::fabs(normal.y), z = std::fabs(normal.z);
    return x >= y && x >= z ? ProjectionAxes{1, 2} : y >= z ? ProjectionAxes{0, 2} : ProjectionAxes{0, 1};
}

std::vector<IndexTriple> SplitPolygon(std::vector<Point2> outline)
{
    std::vector<IndexTriple> triangles;
    if (outline.size() < 3)
        return triangles;
    if (DoubleArea(outline) < 0)
        for (Point2& point : outline)
            point.y = -point.y;

    std::vector<int> numbers(outline.size());
    std::iota(numbers.begin(), numbers.end(), 0);
    for (std::vector<Piece> waiting{Piece(outline, std::move(numbers))}; !waiting.empty();) {
        const Piece piece = std::move(waiting.back());
        waiting.pop_back();
        if (piece.Size() == 3) {
            triangles.push_back(piece.AsTriangle());
        } else {
            auto [first, second] = piece.Split();
            waiting.push_back(std::move(first));
            waiting.push_back(std::move(second));
        }
    }
    return triangles;
}

std::vector<IndexTriple> SplitPolygon(std::span<const RtVector> vertices, ProjectionAxes axes)
{
    std::vector<Point2> outline;
    for (const RtVector& vertex : vertices)
        outline.push_back(axes.Project(vertex));
    return SplitPolygon(std::move(outline));
}

} // namespace vextral
