#include "model/wires/GlyphWire.h"

#include "foundation/mesh/MeshBuilder.h"
#include "geometry/outlines/OutlineRegion.h"
#include "model/text/TextPolygon.h"

#include <algorithm>

namespace zelto {

namespace {

/// Those with an area, the largest first.
std::vector<TextPolygon> MakePolygons(const TtfGlyph& glyph)
{
    // Letters have hundreds of points. A glyph of 60,000 large curves would hold the window for a minute.
    constexpr size_t kMostPoints = 100'000, kMostSteps = 16;
    size_t points = 1;
    for (const TtfContour& contour : glyph.contours)
        points += contour.size();
    const int mostSteps = static_cast<int>(std::clamp<size_t>(kMostPoints / points, 1, kMostSteps));
    std::vector<TextPolygon> polygons;
    for (const TtfContour& contour : glyph.contours)
        polygons.emplace_back(contour, mostSteps);
    std::erase_if(polygons, [](const TextPolygon& polygon) { return polygon.GetPoints().size() < 3; });
    std::ranges::stable_sort(polygons, std::greater(),
                             [](const TextPolygon& polygon) { return std::abs(polygon.GetArea()); });
    return polygons;
}

/// A closed line between the inside of a glyph, which lies to its left, and the outside.
struct GlyphBorder {
    TextPolygon polygon;
    int part; ///< That it bounds: an outline and its holes have the same number.
    bool isHole;
    int lastSide; ///< Of the glyph, that it follows.
};

/// In the order of the polygons, of which it repeats those that cross nothing. As for POV-Ray, inside is what an odd
/// number of them encloses.
std::vector<GlyphBorder> FindBorders(const std::vector<TextPolygon>& polygons)
{
    std::vector<PlaneOutline> outlines(polygons.size());
    for (size_t i = 0; i < polygons.size(); ++i) {
        for (const Vector3& point : polygons[i].GetPoints())
            outlines[i].corners.push_back({point.x, point.y});
    }
    std::vector<GlyphBorder> borders;
    const std::vector<RegionPart> parts = FindRegion(outlines, RegionRule::OddCount);
    for (int part = 0; part < std::ssize(parts); ++part) {
        for (const std::vector<BorderPiece>& line : parts[part]) {
            std::vector<Vector3> points;
            for (const BorderPiece& piece : line)
                points.emplace_back(piece.from.x, piece.from.y, 0.0);
            borders.push_back({TextPolygon(std::move(points)), part, &line != &parts[part][0], line.back().side});
        }
    }
    std::ranges::stable_sort(borders, {}, &GlyphBorder::lastSide);
    return borders;
}

/// The vertices of a point at both ends of the glyph.
struct Upright {
    int low;
    int high;
};

std::vector<Upright> AddUprights(MeshBuilder& builder, const std::vector<Vector3>& points, const Vector3& up)
{
    std::vector<Upright> uprights;
    for (const Vector3& point : points) {
        const int low = builder.AddPoint(point);
        uprights.push_back({low, builder.AddPoint(point + up)});
    }
    return uprights;
}

void AddWall(MeshBuilder& builder, const std::vector<Vector3>& points, const Vector3& up)
{
    constexpr double kBendBetweenUprights = 30.0;
    const std::vector<Upright> uprights = AddUprights(builder, points, up);
    double bend = kBendBetweenUprights; // since the last upright
    for (size_t i = 0, next = 1; i < points.size(); ++i, next = (next + 1) % points.size()) {
        const Upright &from = uprights[i], &to = uprights[next];
        builder.AddQuad(from.low, to.low, to.high, from.high);
        builder.AddWireEdge(from.low, to.low);
        builder.AddWireEdge(from.high, to.high);
        const Vector3 in = points[next] - points[i], out = points[(next + 1) % points.size()] - points[next];
        bend += std::atan2(CrossProduct(in, out).Length(), DotProduct(in, out)) / DegToRad;
        if (bend >= kBendBetweenUprights) {
            builder.AddWireEdge(to.low, to.high);
            bend = 0.0;
        }
    }
}

void AddCaps(MeshBuilder& builder, TextPolygon polygon, std::vector<TextPolygon> holes, const Vector3& up)
{
    // From right to left, so that none hides all of the next one's corners.
    std::ranges::stable_sort(holes, std::greater(), [](const TextPolygon& hole) {
        return std::ranges::max(hole.GetPoints(), {}, &Vector3::x).x;
    });
    // Only a scribble that FindRegion can't sort out has some without a bridge.
    while (!holes.empty() && polygon.MergeHole(holes.front(), holes))
        holes.erase(holes.begin());

    const std::vector<Upright> uprights = AddUprights(builder, polygon.GetPoints(), up);
    for (const auto& [a, b, c] : polygon.Triangulate()) {
        builder.AddTriangle(uprights[a].low, uprights[c].low, uprights[b].low);
        builder.AddTriangle(uprights[a].high, uprights[b].high, uprights[c].high);
    }
}

} // namespace

MeshData BuildGlyphMesh(const TtfGlyph& glyph, double depth)
{
    const Vector3 up(0.0, 0.0, depth);
    const std::vector<GlyphBorder> borders = FindBorders(MakePolygons(glyph));

    MeshBuilder builder;
    std::vector<std::vector<TextPolygon>> holes(borders.size()); // by part
    for (const GlyphBorder& border : borders) {
        AddWall(builder, border.polygon.GetPoints(), up);
        if (border.isHole)
            holes[border.part].push_back(border.polygon);
    }
    for (const GlyphBorder& border : borders) {
        if (!border.isHole)
            AddCaps(builder, border.polygon, std::move(holes[border.part]), up);
    }
    return builder.Finish();
}

} // namespace zelto
