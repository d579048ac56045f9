#include "model/wires/GlyphWire.h"

#include "foundation/mesh/MeshBuilder.h"
#include "model/text/TextPolygon.h"

#include <algorithm>

namespace zelto {

namespace {

/// Those with an area, the largest first.
std::vector<TextPolygon> MakePolygons(const TtfGlyph& glyph)
{
    std::vector<TextPolygon> polygons(glyph.contours.begin(), glyph.contours.end());
    std::erase_if(polygons, [](const TextPolygon& polygon) { return polygon.GetPoints().size() < 3; });
    std::ranges::stable_sort(polygons, std::greater(),
                             [](const TextPolygon& polygon) { return std::abs(polygon.GetArea()); });
    return polygons;
}

/// Turns the polygons so that outlines run counter-clockwise and holes clockwise. Gives for each the smallest outline
/// around it, or -1.
std::vector<int> SortOutHoles(std::vector<TextPolygon>& polygons)
{
    std::vector<int> around(polygons.size(), -1);
    std::vector<bool> turned(polygons.size());
    for (int i = 0; i < std::ssize(polygons); ++i) {
        for (int larger = i - 1; larger >= 0 && around[i] < 0; --larger) {
            if (polygons[larger].GetArea() > 0.0 && polygons[larger].ContainsPoint(polygons[i].GetPoints().front()))
                around[i] = larger;
        }
        turned[i] = around[i] < 0 ? polygons[i].GetArea() < 0.0 : bool(turned[around[i]]);
        if (turned[i])
            polygons[i].Reverse();
    }
    return around;
}

void AddWall(MeshBuilder& builder, const std::vector<Vector3>& points, const Vector3& up)
{
    constexpr double kBendBetweenUprights = 30.0;
    double bend = kBendBetweenUprights; // since the last upright
    for (size_t i = 0; i < points.size(); ++i) {
        const Vector3 &a = points[i], &b = points[(i + 1) % points.size()], &c = points[(i + 2) % points.size()];
        builder.AddQuad(a, b, b + up, a + up);
        builder.AddWireEdge(a, b);
        builder.AddWireEdge(b + up, a + up);
        bend += std::atan2(CrossProduct(b - a, c - b).Length(), DotProduct(b - a, c - b)) / DegToRad;
        if (bend >= kBendBetweenUprights) {
            builder.AddWireEdge(b, b + up);
            bend = 0.0;
        }
    }
}

void AddCaps(MeshBuilder& builder, const TextPolygon& polygon, const Vector3& up)
{
    const std::vector<Vector3>& points = polygon.GetPoints();
    for (const auto& [a, b, c] : polygon.Triangulate()) {
        builder.AddTriangle(points[a], points[c], points[b]);
        builder.AddTriangle(points[a] + up, points[b] + up, points[c] + up);
    }
}

} // namespace

MeshData BuildGlyphMesh(const TtfGlyph& glyph, double depth)
{
    const Vector3 up(0.0, 0.0, depth);
    std::vector<TextPolygon> polygons = MakePolygons(glyph);
    const std::vector<int> around = SortOutHoles(polygons);

    MeshBuilder builder;
    for (const TextPolygon& polygon : polygons)
        AddWall(builder, polygon.GetPoints(), up);
    for (size_t i = 0; i < polygons.size(); ++i) {
        if (polygons[i].GetArea() < 0.0)
            polygons[around[i]].MergeHole(polygons[i]);
    }
    for (const TextPolygon& polygon : polygons) {
        if (polygon.GetArea() >= 0.0)
            AddCaps(builder, polygon, up);
    }
    return builder.Finish();
}

} // namespace zelto
