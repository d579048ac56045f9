#include "renderer/curves/RegionTriangles.h"

#include "renderer/curves/SplitPolygon.h"
#include "renderer/math/Constants.h"

#include <algorithm>
#include <optional>

namespace vextral {
namespace {

/// A side of a polygon, which leads to the start of the next one.
struct Edge {
    RegionTriangles::Point from;
    double end; ///< The share at which it ends, of the side on which it starts.
    bool isBridge = false;
};

/// The line around a part of the region, or around a hole.
using Ring = std::vector<Edge>;

const Point2& StartOf(const Ring& ring, size_t edge)
{
    return ring[edge].from.place;
}

const Point2& EndOf(const Ring& ring, size_t edge)
{
    return StartOf(ring, edge + 1 < ring.size() ? edge + 1 : 0);
}

/// From its rightmost point on.
Ring MakeRing(const std::vector<zelto::BorderPiece>& line)
{
    Ring ring;
    for (const auto& [from, corner, side, start, end] : line)
        ring.push_back({{from, corner, side, start}, end});
    std::ranges::rotate(ring, std::ranges::max_element(ring, {}, [](const Edge& edge) { return edge.from.place.x; }));
    return ring;
}

/// Where the way to the right first meets the ring, which gets a corner there. The region lies to the left of all
/// edges, so that one runs upwards.
std::optional<Point2> FindLanding(Ring& ring, const Point2& from)
{
    std::optional<size_t> nearest;
    double distance = kFarAway, share = 0;
    for (size_t i = 0; i < ring.size(); ++i) {
        const Point2 &p = StartOf(ring, i), &q = EndOf(ring, i);
        if (p.y >= q.y || from.y < p.y || from.y > q.y)
            continue;
        const double t = (from.y - p.y) / (q.y - p.y), gap = std::lerp(p.x, q.x, t) - from.x;
        if (gap >= 0 && gap < distance) {
            nearest = i;
            distance = gap;
            share = t;
        }
    }
    if (!nearest)
        return std::nullopt;
    const Point2 start = StartOf(ring, *nearest), end = EndOf(ring, *nearest);
    if (share == 0 || share == 1)
        return share == 0 ? start : end;
    Edge& edge = ring[*nearest];
    const double cut = std::lerp(edge.from.share, edge.end, share);
    const Edge rest{{{std::lerp(start.x, end.x, share), from.y}, -1, edge.from.side, cut}, edge.end};
    edge.end = cut;
    ring.insert(ring.begin() + std::ptrdiff_t(*nearest) + 1, rest);
    return rest.from.place;
}

/// The edge at whose start the way from `place` to `point` begins in the region. Others start there too where the ring
/// touches itself, or where a bridge ends.
std::ptrdiff_t FindStart(const Ring& ring, const Point2& place, const Point2& point)
{
    size_t found = 0;
    for (size_t i = 0; i < ring.size(); ++i) {
        if (StartOf(ring, i) != place)
            continue;
        found = i;
        if (StartsToTheLeft(StartOf(ring, (i > 0 ? i : ring.size()) - 1), place, EndOf(ring, i), point))
            break;
    }
    return std::ptrdiff_t(found);
}

/// Leads the outline over a bridge to each hole, once around it, and back. From right to left, so that no bridge starts
/// where another one has landed.
void BridgeHoles(Ring& outline, std::vector<Ring> holes)
{
    std::ranges::stable_sort(holes, std::greater(), [](const Ring& hole) { return StartOf(hole, 0).x; });
    for (Ring& hole : holes) {
        const Point2 from = StartOf(hole, 0);
        const std::optional<Point2> landing = FindLanding(outline, from);
        if (!landing)
            continue;
        std::ranges::rotate(hole, hole.begin() + FindStart(hole, from, *landing));
        const auto place = outline.begin() + FindStart(outline, *landing, from);
        Edge there = *place, back = hole.front();
        there.isBridge = back.isBridge = true;
        hole.insert(hole.begin(), there);
        hole.push_back(back);
        outline.insert(place, hole.begin(), hole.end());
    }
}

} // namespace

RegionTriangles TriangulateRegion(std::span<const zelto::PlaneOutline> outlines, zelto::RegionRule rule)
{
    RegionTriangles region;
    for (const zelto::RegionPart& part : FindRegion(outlines, rule)) {
        std::vector<Ring> rings;
        std::ranges::transform(part, std::back_inserter(rings), MakeRing);
        Ring ring = std::move(rings.front());
        BridgeHoles(ring, {rings.begin() + 1, rings.end()});
        const int first = int(region.points.size()), count = int(ring.size());
        std::vector<Point2> places;
        for (int i = 0; i < count; ++i) {
            const auto& [from, end, isBridge] = ring[size_t(i)];
            places.push_back(from.place);
            region.points.push_back(from);
            if (!isBridge)
                region.border.push_back({first + i, first + (i + 1) % count, from.side, from.share, end});
        }
        for (const auto& [a, b, c] : SplitPolygon(std::move(places)))
            region.triangles.push_back({first + a, first + b, first + c});
    }
    return region;
}

} // namespace vextral
