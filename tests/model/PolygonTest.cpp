/*
 * Checks how polygons are cut into triangles and how the points of a patch follow each other. The
 * triangles are judged by what they cover, not by which ones they are: ear clipping by the sum of
 * their areas, the filling of outlines by probes that count how many triangles lie over them. The
 * patch points are moved by hand-picked steps whose results can be worked out on paper.
 */
#include "model/polygons/EarClipping.h"
#include "model/polygons/OutlineFill.h"
#include "model/polygons/PatchPoint.h"
#include "support/VectorMatchers.h"

#include <numeric>
#include <random>

namespace zelto::test {
namespace {

TEST(EarClipping, CoversAConcavePolygonInAnyPlaneAndDirection)
{
    // A 3 by 2 rectangle less a notch of 1 by 1, so its area is 5. The corner at (1, 0, 0) lies on
    // a straight side and makes no ear by itself.
    const std::vector<Vector3> comb = {{0, 0, 0}, {1, 0, 0}, {3, 0, 0}, {3, 2, 0}, {2, 2, 0},
                                       {2, 1, 0}, {1, 1, 0}, {1, 2, 0}, {0, 2, 0}};
    for (const Vector3& turn : {Vector3(), Vector3(90, 0, 0), Vector3(180, 0, 0), Vector3(20, 70, 130)}) {
        // Each corner gets to be the first one, since the search for an ear may depend on where
        // the list starts.
        for (size_t start = 0; start < comb.size(); ++start) {
            std::vector<Vector3> corners;
            for (size_t index = 0; index < comb.size(); ++index)
                corners.push_back(comb[(start + index) % comb.size()] * MatCompose(Vector3(1), turn, {}));

            std::vector<Vector3> points = corners;
            std::vector<int> labels(points.size());
            std::iota(labels.begin(), labels.end(), 0);
            double area = 0;
            // Clipping shortens points and labels together, so the labels are what still leads to
            // the untouched corners. A search that gives up early leaves the area below 5.
            for (int a, b, c; ClipPolygonEar(points, labels, a, b, c);)
                area += CrossProduct(corners[b] - corners[a], corners[c] - corners[a]).Length() / 2;
            EXPECT_NEAR(area, 5, 1e-9);
        }
    }
}

TEST(EarClipping, FindsNoEarOnALine)
{
    std::vector<Vector3> line = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}};
    Vector3 a, b, c;
    EXPECT_FALSE(TriangulateNextEar(line, a, b, c));
}

/// Whether a ray from the point leaves the polygon once more than it enters.
bool IsOddlyEnclosed(const Vector3& point, const std::vector<Vector3>& polygon)
{
    bool inside = false;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vector3 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        // The ray runs towards greater y. Testing x with <= on both ends counts a corner shared by
        // two sides once, and it rules out upright sides before the division by b.x - a.x.
        inside ^= (a.x <= point.x) != (b.x <= point.x) && a.y + (b.y - a.y) * (point.x - a.x) / (b.x - a.x) > point.y;
    }
    return inside;
}

TEST(OutlineFill, CoversOnceWhatAnyOutlineOnAGridEnclosesOddly)
{
    // On so small a grid sides cross in nodes, touch, and run back along each other.
    std::mt19937 random(1);
    for (int round = 0; round < 600; ++round) {
        std::vector<Vector3> outline(3 + round % 8);
        // The fixed seed and the left-to-right order within braces give the same outlines in every
        // run.
        for (Vector3& point : outline)
            point = {double(random() % 5), double(random() % 5), 0};
        const OutlineFill fill = FillOutline(outline);
        std::vector<std::vector<Vector3>> triangles;
        for (const auto& [a, b, c] : fill.triangles) {
            const auto& corners = triangles.emplace_back(std::vector{fill.points[a], fill.points[b], fill.points[c]});
            ASSERT_GE(CrossProduct(corners[1] - corners[0], corners[2] - corners[0]).z * OrientationOf(outline), 0)
                << round;
        }
        for (int cell = 0; cell < 144; ++cell) {
            // The first division by 12 is a whole one: cell 17 is column 5 of row 1, at (1.768,
            // 0.506). The odd offsets keep the probes off the grid's lines.
            const Vector3 probe(cell % 12 / 3.0 + 0.10137, cell / 12 / 3.0 + 0.17291, 0);
            const auto covers = [&](const std::vector<Vector3>& triangle) { return IsOddlyEnclosed(probe, triangle); };
            // One triangle exactly, so both gaps and overlaps fail.
            ASSERT_EQ(std::ranges::count_if(triangles, covers), covers(outline) ? 1 : 0) << round;
        }
    }
}

TEST(PatchPoint, StaysWithinTheRangeOfNumbers)
{
    using enum PatchPoint::Kind;
    for (const PatchPoint::Kind kind : {Handle, Anchor, Dependent}) {
        PatchPoint points[3];
        points[0].SetDependent(1, 2);
        // The kind is replaced after SetDependent, so that all three kinds have the same
        // neighbours.
        points[0].kind = kind;
        points[1].position = points[2].position = {-1e308, 0.0, 0.0};
        points[0].Move({-1e308, 1.0, 0.0}, points);
        // The second step would take the sum to -2e308, beyond the range of a double, as would
        // adding up the two neighbours.
        points[0].Move({-1e308, 1.0, 0.0}, points);
        for (const PatchPoint& point : points)
            EXPECT_TRUE(point.position.IsFinite()) << int(kind);
    }
}

TEST(PatchPoint, KeepsHandlesInLineAndDependentsBetween)
{
    using enum PatchPoint::Kind;
    std::vector<PatchPoint> points = {{.kind = Anchor, .neighbours = {1, 2}},
                                      {.position = {1, 0, 0}, .kind = Handle, .neighbours = {0, 2}},
                                      {.position = {-3, 0, 0}, .kind = Handle, .neighbours = {0, 99}},
                                      {}};
    // The handle goes to (0, 2, 0), and the one across the anchor turns to face it but keeps its
    // own distance of 3.
    points[1].Move({-1, 2, 0}, points);
    EXPECT_THAT(points[2].position, IsAt(0, -3, 0));
    // Neighbour 99 doesn't exist, so this move does nothing; the next check would show it.
    points[2].Move({5, 5, 5}, points);
    points[0].Move({0, 0, 1}, points);
    EXPECT_THAT(points[2].position, IsAt(0, -3, 1));

    points[3].SetDependent(1, 2);
    points[3].Move({9, 9, 9}, points);
    EXPECT_THAT(points[3].position, IsAt(0, -0.5, 1));
    // This puts the handle right on the anchor. It then gives no direction, and the other handle
    // has to stay where it is.
    points[1].Move({0, -2, 0}, points);
    EXPECT_THAT(points[2].position, IsAt(0, -3, 1));
}

} // namespace
} // namespace zelto::test
