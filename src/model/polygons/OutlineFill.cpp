/*
 * Fills an outline by the even-odd rule. Where no two sides cross, the outline's own points are
 * triangulated by cutting ears. Otherwise the outline is sliced at the height of every point and
 * crossing, and a sweep from the bottom up adds trapezoids with points of their own. Both the
 * search for crossings and the sweep rely on the sides being sorted by their lower end.
 */
#include "model/polygons/OutlineFill.h"

#include "model/polygons/EarClipping.h"

#include <algorithm>
#include <map>
#include <optional>

namespace zelto {

namespace {

// Beyond these a drag would stall.
constexpr size_t kMostCrossings = 5000;
constexpr size_t kMostSidePairs = 5'000'000;

// `place` is the index of the side's first point in the outline, so it still tells neighbours
// apart from others after sorting.
struct OutlineSide {
    Vector3 low, high; // by y
    int place;

    // Needs a side that rises, as a level one would divide by zero; the sweep drops those before
    // it asks. From (2,0) to (6,4) the x at y = 1 is 3.
    double XAt(double y) const { return std::lerp(low.x, high.x, (y - low.y) / (high.y - low.y)); }
};

/// From the bottom up.
std::vector<OutlineSide> ListSides(std::span<const Vector3> outline)
{
    std::vector<OutlineSide> sides;
    sides.reserve(outline.size());
    for (int i = 0; i < std::ssize(outline); ++i) {
        const Vector3 &a = outline[i], &b = outline[(i + 1) % outline.size()];
        sides.push_back(a.y <= b.y ? OutlineSide{a, b, i} : OutlineSide{b, a, i});
    }
    std::ranges::sort(sides, [](const OutlineSide& a, const OutlineSide& b) { return a.low.y < b.low.y; });
    return sides;
}

/// The y at which two sides cross or touch. Parallel ones never do: their neighbours show it.
std::optional<double> FindMeeting(const OutlineSide& a, const OutlineSide& b)
{
    constexpr double kSlack = 1e-9;
    // Only the widths are compared: the caller passes pairs whose heights already overlap.
    if (std::max(a.low.x, a.high.x) < std::min(b.low.x, b.high.x) ||
        std::max(b.low.x, b.high.x) < std::min(a.low.x, a.high.x))
        return std::nullopt;
    const Vector3 alongA = a.high - a.low, alongB = b.high - b.low, between = b.low - a.low;
    const double turn = CrossProduct(alongA, alongB).z;
    // `turn` is the product of both lengths and the sine of the angle between them, so the limit
    // applies to the sine. Sides without length end here too, before the division.
    if (std::abs(turn) <= kSlack * alongA.Length() * alongB.Length())
        return std::nullopt;
    // The share of each side's length at which the lines meet. For (0,0)-(2,2) and (2,0)-(0,2)
    // `turn` is 8 and both shares are 4 / 8, which gives y = 1.
    const double onA = CrossProduct(between, alongB).z / turn, onB = CrossProduct(between, alongA).z / turn;
    const auto isWithin = [](double share) { return share >= -kSlack && share <= 1.0 + kSlack; };
    return isWithin(onA) && isWithin(onB) ? std::optional(std::lerp(a.low.y, a.high.y, onA)) : std::nullopt;
}

/// The heights at which sides meet that are no neighbours. None, too, when there are too many.
std::vector<double> FindCrossings(const std::vector<OutlineSide>& sides)
{
    std::vector<double> heights;
    size_t pairs = 0;
    for (size_t i = 0; i < sides.size(); ++i) {
        // The sides are sorted by `low.y`, so once one starts above the top of side i, all later
        // ones do as well.
        for (size_t j = i + 1; j < sides.size() && sides[j].low.y <= sides[i].high.y; ++j, ++pairs) {
            // Neighbours share a point and would count as meeting. The first and the last side are
            // neighbours too.
            const int apart = std::abs(sides[i].place - sides[j].place);
            if (apart == 1 || apart == std::ssize(sides) - 1)
                continue;
            if (const std::optional<double> y = FindMeeting(sides[i], sides[j]))
                heights.push_back(*y);
        }
        // An empty result sends `FillOutline` to the ear cutting, just as an outline without
        // crossings does.
        if (pairs > kMostSidePairs || heights.size() > kMostCrossings)
            return {};
    }
    return heights;
}

/// The left and the right side of a piece of the inside.
using SidePair = std::pair<const OutlineSide*, const OutlineSide*>;

// The four points run counter-clockwise from the bottom left. Where the sides meet at the bottom
// or at the top, the triangle with that edge is flat and is left out.
void AddTrapezoid(OutlineFill& fill, const SidePair& sides, double bottom, double top)
{
    const auto [left, right] = sides;
    const int first = static_cast<int>(fill.points.size());
    fill.points.insert(fill.points.end(), {{left->XAt(bottom), bottom, 0.0},
                                           {right->XAt(bottom), bottom, 0.0},
                                           {right->XAt(top), top, 0.0},
                                           {left->XAt(top), top, 0.0}});
    if (!fill.points[first].NearlyEquals(fill.points[first + 1]))
        fill.triangles.push_back({first, first + 1, first + 2});
    if (!fill.points[first + 2].NearlyEquals(fill.points[first + 3]))
        fill.triangles.push_back({first, first + 2, first + 3});
}

/// Between two neighbouring heights no side ends and none crosses another, so from the left every second gap is
/// inside. A trapezoid grows for as long as it keeps its two sides.
void FillWithTrapezoids(OutlineFill& fill, const std::vector<OutlineSide>& sides, const std::vector<double>& heights)
{
    std::vector<const OutlineSide*> reached;
    // The open trapezoids, each with the height at which it began.
    std::map<SidePair, double> bottoms;
    auto next = sides.begin();
    for (size_t level = 0; level < heights.size(); ++level) {
        // Sides that cross at y have the same x there, so they are ordered halfway to the next
        // height, where they are apart.
        const double y = heights[level], middle = std::lerp(y, heights[std::min(level + 1, heights.size() - 1)], 0.5);
        for (; next != sides.end() && next->low.y <= y; ++next)
            reached.push_back(&*next);
        // Also removes level sides, which came in just above.
        std::erase_if(reached, [y](const OutlineSide* side) { return side->high.y <= y; });
        std::ranges::sort(reached, {}, [middle](const OutlineSide* side) { return side->XAt(middle); });

        std::map<SidePair, double> growing;
        for (size_t i = 1; i < reached.size(); i += 2) {
            const SidePair pair(reached[i - 1], reached[i]);
            // A pair that goes on keeps its old bottom and leaves `bottoms`, so what remains there
            // ends at this height. In the outline (0,0), (2,2), (2,0), (0,2) the diagonals change
            // places at y = 1: both lower pieces are closed and two new ones begin.
            const auto begun = bottoms.extract(pair);
            growing[pair] = begun ? begun.mapped() : y;
        }
        for (const auto& [pair, bottom] : bottoms) {
            if (!NearlyEqual(bottom, y))
                AddTrapezoid(fill, pair, bottom, y);
        }
        bottoms = std::move(growing);
    }
}

} // namespace

// Sums the cross products of successive points, which is twice the signed area: 2 for a unit
// square that runs counter-clockwise.
double OrientationOf(std::span<const Vector3> outline)
{
    double area = 0.0;
    for (size_t i = 0; i < outline.size(); ++i)
        area += CrossProduct(outline[i], outline[(i + 1) % outline.size()]).z;
    return Sign(area);
}

OutlineFill FillOutline(std::span<const Vector3> outline)
{
    OutlineFill fill{{outline.begin(), outline.end()}, {}};
    // No difference of two such points overflows, so all that is sorted is a number.
    const bool isInRange = std::ranges::all_of(outline, [](const Vector3& point) { return (point * 2.0).IsFinite(); });
    // Without sides there are no crossings, so such an outline goes straight to the ear cutting.
    const std::vector<OutlineSide> sides = ListSides(isInRange ? outline : std::span<const Vector3>());
    std::vector<double> heights = FindCrossings(sides);
    if (heights.empty()) {
        fill.triangles = TriangulatePolygon(outline);
        return fill;
    }

    // Sides begin and end at the points, so these heights are slice limits too.
    for (const Vector3& point : outline)
        heights.push_back(point.y);
    std::ranges::sort(heights);
    heights.erase(std::ranges::unique(heights).begin(), heights.end());
    FillWithTrapezoids(fill, sides, heights);
    // The trapezoids run counter-clockwise, whichever way the outline does. The ears above need no
    // such step, since they keep the outline's order.
    if (OrientationOf(outline) < 0.0) {
        for (std::array<int, 3>& triangle : fill.triangles)
            std::swap(triangle[1], triangle[2]);
    }
    return fill;
}

} // namespace zelto
