#include "renderer/curves/Contour.h"

#include "renderer/curves/RegionBorder.h"
#include "renderer/math/Constants.h"
#include "renderer/support/DebugOutput.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace vextral {
namespace {

using Points = std::vector<TessVertex>;

/// Moves the points of `b` to that end of `a` which they continue, if any.
bool Join(Points& a, Points& b, double tolerance)
{
    bool inFront = AreClose(a.front(), b.back(), tolerance);
    if (!inFront && !AreClose(a.back(), b.front(), tolerance)) {
        inFront = AreClose(a.front(), b.front(), tolerance);
        if (!inFront && !AreClose(a.back(), b.back(), tolerance))
            return false;
        std::ranges::reverse(b);
    }
    a.insert(inFront ? a.begin() : a.end(), b.begin(), b.end());
    b.clear();
    return true;
}

/// Whether the curve leads back to its start; one that is all within the tolerance leads nowhere.
bool EndsMeet(const Points& points, double tolerance)
{
    const auto isAtStart = [&](const TessVertex& point) { return AreClose(points.front(), point, tolerance); };
    return !points.empty() && isAtStart(points.back()) && !std::ranges::all_of(points, isAtStart);
}

void RemoveDuplicates(Points& points)
{
    const int examined = int(points.size()) - 1;
    const auto repeats = std::ranges::unique(points, {}, &TessVertex::uvw);
    const int erased = int(repeats.size());
    points.erase(repeats.begin(), repeats.end());
    if (!points.empty() && points.back().uvw == points.front().uvw)
        points.pop_back();
    if (erased > 0)
        DebugPrint("Original: %d, Remaining: %d, Deleted: %d\n", examined, int(points.size()) - 1, erased);
}

void StartAtRightmost(Contour& contour)
{
    std::ranges::rotate(contour.points, std::ranges::max_element(contour.points, {}, [&](const TessVertex& point) {
                            return point.uvw[contour.axes.first];
                        }));
}

/// Where an edge meets the level of a point.
struct EdgeCrossing {
    Contour* contour;
    size_t edge;
    double t;        ///< along the edge
    double distance; ///< to the right of the point
};

/// Calls `visit` for the edges of all contours but `own` that `counts(y0, y1)` and that pass `from` on the right.
template <class Counts, class Visit>
void ForEachCrossing(std::vector<Contour>& contours, const Contour& own, Point2 from, Counts counts, Visit visit)
{
    for (Contour& other : contours) {
        for (size_t i = 0; &other != &own && i < other.points.size(); ++i) {
            const Point2 p = own.axes.Project(other.points[i].uvw);
            const Point2 q = own.axes.Project(other.points[(i + 1) % other.points.size()].uvw);
            if (!counts(p.y, q.y))
                continue;
            const double t = std::clamp((from.y - p.y) / (q.y - p.y), 0.0, 1.0);
            if (const double distance = std::lerp(p.x, q.x, t) - from.x; distance >= 0)
                visit(EdgeCrossing{&other, i, t, distance});
        }
    }
}

/// The nearest edge to the right of a hole. The region lies to the left of all edges, so that one runs upwards.
std::optional<EdgeCrossing> FindBridge(std::vector<Contour>& contours, const Contour& hole)
{
    const Point2 from = hole.axes.Project(hole.points[0].uvw);
    std::optional<EdgeCrossing> nearest;
    ForEachCrossing(
        contours, hole, from, [&](double y0, double y1) { return y0 < y1 && y0 <= from.y && from.y <= y1; },
        [&](const EdgeCrossing& crossing) {
            if (crossing.distance < (nearest ? nearest->distance : kFarAway))
                nearest = crossing;
        });
    return nearest;
}

/// Leads the hole's outline over the bridge, once around the other contour, and back. That one is left empty.
void CrossBridge(Contour& hole, const EdgeCrossing& bridge)
{
    Points& other = bridge.contour->points;
    std::ranges::rotate(other, other.begin() + std::ptrdiff_t(bridge.edge + 1));
    const TessVertex &p = other.back(), &q = other.front();
    TessVertex landing = bridge.t == 0 ? p : q;
    if (bridge.t > 0 && bridge.t < 1) {
        landing = {.uvw = p.uvw + (q.uvw - p.uvw) * bridge.t};
        landing.uvw[hole.axes.second] = hole.points[0].uvw[hole.axes.second];
    }

    Points joined{hole.points[0], landing};
    joined.insert(joined.end(), other.begin(), other.end());
    joined.push_back(landing);
    joined.insert(joined.end(), hole.points.begin(), hole.points.end());
    hole.points = std::move(joined);
    hole.inside = bridge.contour->inside;
    other.clear();
    StartAtRightmost(hole);
}

/// From right to left, so that no bridge starts where another one has landed.
void BridgeHoles(std::vector<Contour>& contours)
{
    std::vector<Contour*> holes;
    for (Contour& contour : contours)
        if (contour.inside)
            holes.push_back(&contour);
    std::ranges::sort(holes, {}, [](Contour* hole) { return std::pair(-hole->points[0].uvw[hole->axes.first], hole); });
    for (Contour* hole : holes) {
        while (hole->inside && !hole->points.empty()) {
            if (const auto bridge = FindBridge(contours, *hole))
                CrossBridge(*hole, *bridge);
            else
                hole->points.clear();
        }
    }
}

} // namespace

Contour::Contour(std::span<const RtVector> corners)
{
    for (const RtVector& corner : corners)
        points.push_back({.uvw = corner});
    ComputeAxes();
}

void Contour::ComputeAxes()
{
    axes = {};
    for (size_t i = 2; i < points.size(); ++i) {
        const RtVector normal = (points[i].uvw - points[0].uvw).Cross(points[1].uvw - points[0].uvw);
        if (normal != RtVector{}) {
            axes = ProjectionAxes::Along(normal);
            return;
        }
    }
}

std::vector<Point2> Contour::Projected() const
{
    std::vector<Point2> outline;
    for (const TessVertex& point : points)
        outline.push_back(axes.Project(point.uvw));
    return outline;
}

void JoinContours(std::vector<Contour>& contours, double tolerance)
{
    const auto isOpen = [](const Contour& contour) { return !contour.closed && !contour.points.empty(); };
    for (Contour& contour : contours)
        contour.closed = contour.closed || EndsMeet(contour.points, tolerance);
    bool changed = false;
    for (bool joined = true; std::exchange(joined, false);) {
        for (auto a = contours.begin(); a != contours.end(); ++a) {
            for (auto b = a + 1; b != contours.end() && isOpen(*a); ++b) {
                if (isOpen(*b) && Join(a->points, b->points, tolerance)) {
                    joined = changed = true;
                    a->closed = EndsMeet(a->points, tolerance);
                }
            }
        }
    }
    if (!changed)
        return;
    std::erase_if(contours, [](const Contour& contour) { return contour.points.empty(); });
    for (Contour& contour : contours)
        contour.ComputeAxes();
}

TriangulatedRegion PrepareContours(std::vector<Contour> contours)
{
    for (Contour& contour : contours)
        RemoveDuplicates(contour.points);
    std::erase_if(contours, [](const Contour& contour) {
        return contour.points.size() < 3 || !std::ranges::all_of(contour.points, &RtVector::IsFinite, &TessVertex::uvw);
    });
    contours = TraceBorder(std::move(contours));
    std::ranges::for_each(contours, StartAtRightmost);
    BridgeHoles(contours);

    TriangulatedRegion region;
    for (const Contour& contour : contours) {
        const int first = int(region.vertices.size());
        region.vertices.insert(region.vertices.end(), contour.points.begin(), contour.points.end());
        for (const auto& [a, b, c] : SplitPolygon(contour.Projected()))
            region.triangles.push_back({first + a, first + b, first + c});
    }
    return region;
}

} // namespace vextral
