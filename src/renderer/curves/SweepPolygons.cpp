#include "renderer/curves/SweepPolygons.h"

#include "renderer/curves/RegionTriangles.h"
#include "renderer/draw/SurfaceGrid.h"

#include <algorithm>

namespace vextral {
namespace {

/// A stretch of a wall that is drawn as one line.
struct Stretch {
    const OutlineSegment* wall; ///< Null where an open outline lacks one.
    double start, end;
};

} // namespace

SweepPolygons::SweepPolygons(const SweepArea& area, int stepsOfCurves) : steps(stepsOfCurves)
{
    const Point2 origin{area.Origin().x, area.Origin().y};
    std::vector<zelto::PlaneOutline> outlines;
    std::vector<Stretch> stretches;
    for (const SweepOutline& outline : area.Outlines()) {
        std::vector<Point2>& corners = outlines.emplace_back().corners;
        outlines.back().weight = outline.weight;
        const auto add = [&](const Point2& corner, const Stretch& stretch) {
            corners.push_back(corner - origin);
            stretches.push_back(stretch);
        };
        for (const OutlineSegment& wall : outline.Walls()) {
            const int count = wall.curved ? steps : 1;
            for (int step = 0; step < count; ++step)
                add(wall.At(double(step) / count), {&wall, double(step) / count, double(step + 1) / count});
        }
        const OutlineSegment& closing = outline.segments.back();
        if ((closing.end - closing.start).Length() >= 1e-5 * area.Extent().size.Length())
            add(closing.start, {nullptr, 0, 1});
    }

    const RegionTriangles region = TriangulateRegion(outlines, zelto::RegionRule::PositiveSum);
    const auto placeOf = [&](int point) { return region.points[size_t(point)].place + origin; };
    walls.reserve(region.border.size());
    triangles.reserve(region.triangles.size());
    for (const RegionTriangles::Piece& piece : region.border) {
        const Stretch& stretch = stretches[size_t(piece.side)];
        if (!stretch.wall)
            continue;
        const auto cornerAt = [&](int point, double share) {
            const Point2 tangent = stretch.wall->Tangent(std::lerp(stretch.start, stretch.end, share)) *
                                   (piece.start < piece.end ? 1 : -1);
            return Corner{placeOf(point), {tangent.y, -tangent.x}};
        };
        walls.push_back({cornerAt(piece.from, piece.start), cornerAt(piece.to, piece.end)});
    }
    for (const auto& [a, b, c] : region.triangles)
        if (Turn(placeOf(a), placeOf(b), placeOf(c)) != 0)
            triangles.push_back({placeOf(a), placeOf(b), placeOf(c)});
}

} // namespace vextral
