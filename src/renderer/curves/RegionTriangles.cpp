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

struct Ring {
    std::vector<Edge> edges;

    /// Also of the first one, by the number after the last.
    const Point2& Place(size_t edge) const { return edges[edge < edges.size() ? edge : 0].from.place; }
};

/// The outline and the holes of a connected part, each from its rightmost point on.
std::vector<Ring> MakeRings(const zelto::RegionPart& part)
{
    std::vector<Ring> rings;
    for (const std::vector<zelto::BorderPiece>& line : part) {
        std::vector<Edge>& edges = rings.emplace_back().edges;
        for (const auto& [from, corner, side, start, end] : line)
            edges.push_back({{from, corner, side, start}, end});
        std::ranges::rotate(edges,
                            std::ranges::max_element(edges, {}, [](const Edge& edge) { return edge.from.place.x; }));
    }
    return rings;
}

/// Where the way from a hole to its right ends.
struct Landing {
    Ring* ring;
    size_t edge;
    double t; ///< along the edge
    double distance;
};

/// On the nearest edge. The region lies to the left of all edges, so that one runs upwards.
std::optional<Landing> FindLanding(std::vector<Ring>& rings, const Ring& hole)
{
    const Point2 from = hole.Place(0);
    std::optional<Landing> nearest;
    for (Ring& ring : rings) {
        for (size_t i = 0; &ring != &hole && i < ring.edges.size(); ++i) {
            const Point2 &p = ring.Place(i), &q = ring.Place(i + 1);
            if (p.y >= q.y || from.y < p.y || from.y > q.y)
                continue;
            const double t = (from.y - p.y) / (q.y - p.y), distance = std::lerp(p.x, q.x, t) - from.x;
            if (distance >= 0 && distance < (nearest ? nearest->distance : kFarAway))
                nearest = Landing{&ring, i, t, distance};
        }
    }
    return nearest;
}

/// Leads the other ring over the bridge, once around the hole, and back. The hole is left empty.
void CrossBridge(Ring& hole, const Landing& landing)
{
    std::vector<Edge>& other = landing.ring->edges;
    std::vector<Edge> detour = std::exchange(hole.edges, {});
    const auto addBridge = [&](Edge from) {
        from.isBridge = true;
        detour.push_back(from);
    };
    size_t place = landing.edge;
    if (landing.t > 0) {
        Edge& edge = other[place++];
        if (landing.t < 1) {
            const double share = std::lerp(edge.from.share, edge.end, landing.t);
            const double x = std::lerp(edge.from.place.x, landing.ring->Place(place).x, landing.t);
            const Edge rest{{{x, detour[0].from.place.y}, -1, edge.from.side, share}, edge.end};
            edge.end = share;
            other.insert(other.begin() + std::ptrdiff_t(place), rest);
        }
    }
    // At the end rather than the start, so that the ring goes on starting at its rightmost point.
    if (place == 0)
        place = other.size();
    addBridge(detour[0]);
    addBridge(other[place < other.size() ? place : 0]);
    std::ranges::rotate(detour, detour.end() - 1);
    other.insert(other.begin() + std::ptrdiff_t(place), detour.begin(), detour.end());
}

/// From right to left, so that no bridge starts where another one has landed.
void BridgeHoles(std::vector<Ring>& rings)
{
    const std::span holes = std::span(rings).subspan(1);
    std::ranges::stable_sort(holes, std::greater(), [](const Ring& hole) { return hole.Place(0).x; });
    for (Ring& hole : holes) {
        if (const auto landing = FindLanding(rings, hole))
            CrossBridge(hole, *landing);
        else
            hole.edges.clear();
    }
}

} // namespace

RegionTriangles TriangulateRegion(std::span<const zelto::PlaneOutline> outlines, zelto::RegionRule rule)
{
    RegionTriangles region;
    for (const zelto::RegionPart& part : FindRegion(outlines, rule)) {
        std::vector<Ring> rings = MakeRings(part);
        BridgeHoles(rings);
        for (const Ring& ring : rings) {
            const int first = int(region.points.size()), count = int(ring.edges.size());
            std::vector<Point2> places;
            for (int i = 0; i < count; ++i) {
                const auto& [from, end, isBridge] = ring.edges[size_t(i)];
                places.push_back(from.place);
                region.points.push_back(from);
                if (!isBridge)
                    region.border.push_back({first + i, first + (i + 1) % count, from.side, from.share, end});
            }
            for (const auto& [a, b, c] : SplitPolygon(std::move(places)))
                region.triangles.push_back({first + a, first + b, first + c});
        }
    }
    return region;
}

} // namespace vextral
