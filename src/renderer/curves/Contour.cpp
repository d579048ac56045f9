#include "renderer/curves/Contour.h"

#include "renderer/curves/Outline.h"
#include "renderer/curves/RegionTriangles.h"
#include "renderer/support/DebugOutput.h"

#include <algorithm>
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
        return contour.points.size() < 3 || !std::ranges::all_of(contour.points, [](const TessVertex& point) {
                   return IsInReach(point.uvw.x) && IsInReach(point.uvw.y) && IsInReach(point.uvw.z);
               });
    });
    if (contours.empty())
        return {};

    const ProjectionAxes axes = contours[0].axes;
    std::vector<zelto::PlaneOutline> outlines;
    std::vector<std::pair<const TessVertex*, const TessVertex*>> sides;
    for (const Contour& contour : contours) {
        zelto::PlaneOutline& outline = outlines.emplace_back();
        for (size_t i = 0; i < contour.points.size(); ++i) {
            const TessVertex& point = contour.points[i];
            outline.corners.push_back(axes.Project(point.uvw));
            sides.emplace_back(&point, &contour.points[(i + 1) % contour.points.size()]);
        }
    }

    RegionTriangles found = TriangulateRegion(outlines, zelto::RegionRule::OddCount);
    TriangulatedRegion region{{}, std::move(found.triangles)};
    for (const auto& [place, corner, side, share] : found.points) {
        if (corner >= 0) {
            region.vertices.push_back(*sides[size_t(corner)].first);
            continue;
        }
        const auto& [from, to] = sides[size_t(side)];
        TessVertex& cut = region.vertices.emplace_back(TessVertex{.uvw = from->uvw + (to->uvw - from->uvw) * share});
        cut.uvw[axes.first] = place.x;
        cut.uvw[axes.second] = place.y;
    }
    return region;
}

} // namespace vextral
