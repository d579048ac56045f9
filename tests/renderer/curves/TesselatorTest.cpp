/*
 * Checks how a mesh is refined, by its exact triangle lists for single steps and by area, edge
 * counts and size for long runs. Eager replaces the edge metric so that only the budget or a lack
 * of edges that may be split ends the work. TesselateMesh returns triangles whose indices refer to
 * Vertices() of the same object, not to the vertices passed in.
 */
#include "renderer/nurbs/Tesselator.h"
#include "renderer/Studio.h"

#include <map>

namespace vextral::test {
namespace {

using testing::ElementsAre;

/// Never content, and most eager for long edges near a spot.
class Eager final : public Tesselator {
public:
    Eager(int way, int budget, bool boundary)
    {
        threshold = {1, 0, 0, 0, 0};
        strategy = way;
        max_tris = budget;
        split_boundary = boundary;
    }

private:
    TessMetric MeasureEdge(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const override
    {
        // The second value grows with the edge's length and with its nearness to the spot; 0.01
        // keeps the divisor above zero. The spot lies off the diagonal x = y, so edges mirrored in
        // it get different values.
        return {1, (a.uvw - b.uvw).Length() / (0.01 + (mid.uvw - RtVector{1.3, 1.4, 0}).Length()), 0, 0, 0};
    }
};

const std::vector<TessVertex> kCorners{{.uvw = {0, 0, 0}}, {.uvw = {4, 0, 0}}, {.uvw = {0, 4, 0}}, {.uvw = {4, 4, 0}}};
const std::vector<IndexTriple> kOne{{0, 1, 2}}, kTwo{{0, 1, 2}, {1, 3, 2}};

TEST(TesselatorTest, SortsAndWeldsTheVerticesAndReversesTheTriangles)
{
    std::vector<TessVertex> vertices = kCorners;
    vertices[3] = vertices[0];
    Tesselator tesselator;
    // Vertex 3 repeats vertex 0, so the first triangle collapses and is dropped. Sorting by x and
    // then y turns (3, 1, 2) into (0, 2, 1), which comes out reversed as (0, 1, 2).
    EXPECT_THAT(tesselator.TesselateMesh(vertices, {{{0, 1, 3}, {3, 1, 2}}}), ElementsAre(IndexTriple{0, 1, 2}));
    ASSERT_EQ(tesselator.Vertices().size(), 3u);
    EXPECT_THAT(tesselator.Vertices()[1].uvw, Is(0, 4, 0));
    EXPECT_THAT(Tesselator().TesselateMesh(vertices, {}), ElementsAre());
}

TEST(TesselatorTest, OneStepListsItsNewestTriangleFirst)
{
    // The indices are those after sorting: 1 is (0, 4), 2 is (4, 0), and new vertices start at 4.
    // With its boundary fixed, the square can only be cut at the middle of its diagonal.
    EXPECT_THAT(Eager(0, 2, false).TesselateMesh(kCorners, kTwo),
                ElementsAre(IndexTriple{4, 0, 1}, IndexTriple{2, 0, 4}, IndexTriple{4, 3, 2}, IndexTriple{1, 3, 4}));
    EXPECT_THAT(Eager(1, 1, true).TesselateMesh(kCorners, kOne),
                ElementsAre(IndexTriple{4, 6, 5}, IndexTriple{6, 1, 5}, IndexTriple{4, 5, 2}, IndexTriple{0, 6, 4}));
    // One triangle already exceeds a budget of 0, and with a fixed boundary it has no edge to
    // split, however large the budget.
    for (const int strategy : {0, 1}) {
        EXPECT_EQ(Eager(strategy, 0, true).TesselateMesh(kCorners, kOne).size(), 1u);
        EXPECT_EQ(Eager(strategy, 99, false).TesselateMesh(kCorners, kOne).size(), 1u);
    }
}

TEST(TesselatorTest, RefinementKeepsTheAreaAndEndsWithoutTouchingAFixedBoundary)
{
    std::vector<TessVertex> vertices;
    std::vector<IndexTriple> grid;
    for (int i = 0; i < 25; ++i) {
        vertices.push_back({.uvw = {double(i % 5), double(i / 5), 0}});
        if (i % 5 < 4 && i < 20)
            grid.insert(grid.end(), {{i, i + 1, i + 5}, {i + 1, i + 6, i + 5}});
    }
    for (const auto& [strategy, boundary] : {std::pair(0, true), {0, false}, {1, true}, {1, false}}) {
        SCOPED_TRACE(testing::Message() << strategy << boundary);
        Eager eager(strategy, 1500, boundary);
        const std::vector<IndexTriple> triangles = eager.TesselateMesh(vertices, grid);
        // The budget is compared before a step, so a step from 1500 triangles may still add up to
        // three.
        EXPECT_THAT(triangles.size(), testing::AllOf(testing::Gt(1500u), testing::Le(1503u)));

        double area = 0;
        std::map<std::pair<int, int>, int> uses;
        const auto at = [&](int i) { return eager.Vertices()[i].uvw; };
        for (const auto& [a, b, c] : triangles) {
            area += std::fabs((at(b) - at(a)).Cross(at(c) - at(a)).z) / 2;
            // Neighbours run along their common edge in opposite directions; sorting the two
            // indices gives both the same key.
            for (const auto& edge : {std::minmax(a, b), std::minmax(b, c), std::minmax(c, a)})
                ++uses[edge];
        }
        EXPECT_DOUBLE_EQ(area, 16);
        int onBoundary = 0, open = 0;
        for (const auto& [edge, count] : uses) {
            const RtVector mid = (at(edge.first) + at(edge.second)) * 0.5;
            onBoundary += mid.x == 0 || mid.x == 4 || mid.y == 0 || mid.y == 4;
            open += count == 1;
        }
        EXPECT_EQ(onBoundary > 16, boundary);
        // Quadrisection leaves whole edges beside halved ones, and each of these is used by one
        // triangle only. Bisection splits both neighbours, so only boundary edges are used once.
        EXPECT_EQ(open > onBoundary, strategy == Tesselator::kQuadrisection);
    }
}

} // namespace
} // namespace vextral::test
