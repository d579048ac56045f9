#include "renderer/Inspection.h"
#include "renderer/curves/Outline.h"

namespace vextral::test {
namespace {

using testing::SizeIs;
using Points = std::vector<RtVector>;

constexpr RtVector kX{1, 0, 0}, kZ{0, 0, 1};
const Points kSquare{{0, 0}, {1, 0}, {1, 1}, {0, 1}, {0, 0}};

class OutlineShapeTest : public Inspection {
protected:
    VxHandle Sweep(int kind, const Points& points)
    {
        return CreateSweep(scene, kind, int(points.size()), &points[0].x);
    }
    VxHandle Lathe(int kind, const Points& points)
    {
        return CreateLathe(scene, kind, int(points.size()), &points[0].x);
    }
};

TEST(WalkOutline, EndsAsItsOwnerNeeds)
{
    using enum OutlineEnd;
    const Points onOnControl{{0, 0, 0}, {2, 0, 0}, {2, 2, 1}}, onControlControl{{0, 0, 0}, {2, 0, 1}, {2, 2, 1}};
    const struct {
        int kind;
        Points points;
        OutlineEnd rule;
        std::vector<Point2> ends;
    } cases[] = {
        {CURVE_FLAGGED, onOnControl, Sweep, {{2, 0}}},
        {CURVE_FLAGGED, onOnControl, Lathe, {{2, 0}, {0, 0}}},
        {CURVE_FLAGGED, onControlControl, Sweep, {{2, 1}}},
        {CURVE_FLAGGED, onControlControl, Lathe, {{2, 2}}},
        {CURVE_FLAGGED, onControlControl, Region, {{2, 1}, {0, 0}}},
        {CURVE_FLAGGED, {{0, 0, 0}, {2, 0, 1}, {2, 2, 0}}, Sweep, {{2, 2}, {2, 2}}},
        {CURVE_QUADRATIC, {{0, 0}, {2, 0}, {2, 2}, {0, 2}}, Sweep, {{2, 1}, {0, 2}}},
        {CURVE_QUADRATIC, {{0, 0}, {2, 0}, {2, 2}, {0, 2}}, Region, {{2, 1}, {0, 2}, {0, 0}}},
        {CURVE_STRAIGHT, onControlControl, Region, {{2, 0}, {2, 2}}},
    };
    for (const auto& [kind, points, rule, ends] : cases) {
        std::vector<Point2> found;
        for (const OutlineSegment& segment : WalkOutline(kind, points, rule))
            found.push_back(segment.end);
        EXPECT_TRUE(found == ends) << "kind " << kind << ", rule " << int(rule);
    }
}

TEST(PointInContour, CountsJointsAndTurningPointsRightly)
{
    const Points ring{{0, -1}, {1, -1}, {1, 1}, {-1, 1}, {-1, -1}, {0, -1}};
    for (const double y : {-1, 0, 1})
        EXPECT_FALSE(PointInContour(-0.5 - 0.6 * (y == 0), y, CURVE_QUADRATIC, ring)) << y;
    EXPECT_TRUE(PointInContour(0.5, 0, CURVE_QUADRATIC, ring));
    EXPECT_TRUE(PointInContour(0.74, 0.74, CURVE_QUADRATIC, ring));
    EXPECT_FALSE(PointInContour(0.76, 0.76, CURVE_QUADRATIC, ring));
}

TEST_F(OutlineShapeTest, OpenOutlineLacksItsWallButItsCapsEndThere)
{
    VxHandle sweep = Sweep(CURVE_STRAIGHT, {{0, 0}, {1, 0}, {1, 1}, {0.5, 1}});
    EXPECT_EQ(Nearest({{-5, 0.5, 0.5}, kX}).t, 6);
    EXPECT_THAT(Nearest({{0.6, 0.5, 3}, -kZ}).uv, Is(0.6, 0.5, 1));
    EXPECT_EQ(Nearest({{0.1, 0.5, 3}, -kZ}).prim, nullptr);
    EXPECT_FALSE(IsInside(sweep, {0.1, 0.5, 0.5}));
    EXPECT_THAT(PolygonsOf(sweep), SizeIs(3 + 2 * 2));

    ModifySweepVertices(scene, sweep, CURVE_STRAIGHT, 5, &kSquare[0].x);
    EXPECT_EQ(Nearest({{-5, 0.5, 0.5}, kX}, 5).t, 5);
    EXPECT_EQ(AddContour(scene, sweep, CURVE_STRAIGHT, 3, nullptr), nullptr);
    ModifySweepVertices(scene, sweep, CURVE_STRAIGHT, -1, &kSquare[0].x);
    EXPECT_DOUBLE_EQ(SignedVolume(PolygonsOf(sweep)), 1);
}

TEST_F(OutlineShapeTest, ConeFlagMovesTheBoxAtTheNextRender)
{
    VxHandle sweep = Sweep(CURVE_STRAIGHT, kSquare);
    SetGlyphExtrusion(scene, sweep, 0, 3);
    SetGlyphConeFlag(scene, sweep, 7);
    EXPECT_EQ(BoundsOf(sweep).size.x, 1);
    const Pixel wall = Probe({2, 1, -5}, kZ);
    EXPECT_EQ(wall.distance, 7);
    EXPECT_THAT(wall.Normal(), Is(RtVector{1, 0, -1}.Normalized()));
    for (const double height : {3, -2}) {
        SetGlyphExtrusion(scene, sweep, 0, height);
        EXPECT_THAT(PolygonsOf(sweep), SizeIs(4 + 2));
        EXPECT_EQ(UnmatchedEdges(PolygonsOf(sweep)), 0);
    }
}

TEST_F(OutlineShapeTest, BothHalvesOfADoubleConeFaceOutwards)
{
    VxHandle cone = SetGlyphConeFlag(scene, Sweep(CURVE_STRAIGHT, kSquare), 1);
    SetGlyphExtrusion(scene, cone, -1, 2);
    for (const SurfacePolygon& polygon : PolygonsOf(cone)) {
        for (const SurfaceVertex& vertex : std::span(polygon.v).first(size_t(polygon.n))) {
            const RtVector& corner = vertex.world_point;
            EXPECT_GE(vertex.normal.Dot(corner - RtVector{0.5, 0.5, 1} * corner.z), 0);
        }
    }
}

TEST_F(OutlineShapeTest, CurvedLetterWithHolesIsWatertight)
{
    VxHandle glyph = Sweep(CURVE_QUADRATIC, {{0, -4}, {4, -4}, {4, 4}, {-4, 4}, {-4, -4}, {0, -4}});
    for (const double y : {-2.0, 0.1, 1.3}) {
        const Points hole{{0, y}, {1, y}, {1, y + 1}, {-1, y + 0.5}, {0, y}};
        AddContour(scene, glyph, CURVE_QUADRATIC, 5, &hole[0].x);
    }
    EXPECT_EQ(UnmatchedEdges(PolygonsOf(glyph)), 0);
    EXPECT_EQ(Probe({0, 0, 0}, kZ).distance, 1);
    EXPECT_EQ(Probe({0, 0, 0}, kZ).prim, glyph);
}

TEST_F(OutlineShapeTest, ADoorOnTheBorderIsOpenHoweverItIsDrawn)
{
    const Points wall{{0, 0}, {6, 0}, {6, 6}, {0, 6}, {0, 0}};
    Points door{{2, 0}, {4, 0}, {4, 3}, {2, 3}};
    for (int way = 0; way < 16; ++way) {
        SCOPED_TRACE(way);
        DeleteAllPrims(scene);
        std::ranges::rotate(door, door.begin() + 1);
        if (way % 4 == 0)
            std::ranges::reverse(door);
        Points closed = door;
        closed.push_back(door[0]);
        VxHandle house = Sweep(CURVE_STRAIGHT, way < 8 ? wall : closed);
        AddContour(scene, house, CURVE_STRAIGHT, 5, way < 8 ? &closed[0].x : &wall[0].x);

        const auto polygons = PolygonsOf(house);
        EXPECT_DOUBLE_EQ(SignedVolume(polygons), 30);
        EXPECT_EQ(UnmatchedEdges(polygons), 0);
        EXPECT_THAT(Nearest({{3, 1, 0.5}, kX}).normal, Is(-kX));
        EXPECT_THAT(Nearest({{3, 1, 0.5}, -kX}).normal, Is(kX));
        EXPECT_EQ(Nearest({{3, -1, 0.5}, {0, 1, 0}}).t, 4) << "nothing spans the threshold";
    }
}

TEST_F(OutlineShapeTest, OutlinesThatCrossMakeOneSolid)
{
    // A ring with a stroke across it, twice.
    const double boxes[][4] = {{0, 0, 4, 4}, {1, 1, 3, 3}, {2, 2, 6, 3}, {2, 2, 6, 3}};
    VxHandle letter = CreateGlyph(scene);
    for (const auto& [left, low, right, high] : boxes) {
        const Points corners{{left, low}, {right, low}, {right, high}, {left, high}, {left, low}};
        AddContour(scene, letter, CURVE_STRAIGHT, 5, &corners[0].x);
    }
    const auto polygons = PolygonsOf(letter);
    EXPECT_NEAR(SignedVolume(polygons), 15, 1e-5);
    EXPECT_EQ(UnmatchedEdges(polygons), 0);

    std::vector<double> walls;
    for (const HitRecord& hit : Crossings({{-1, 2.5, 0.5}, kX})) {
        EXPECT_THAT(hit.normal, Is(walls.size() % 2 ? kX : -kX));
        walls.push_back(hit.t - 1);
    }
    EXPECT_THAT(walls, testing::ElementsAre(0, 1, 2, 6));
    EXPECT_TRUE(IsInside(letter, {3.5, 2.5, 0.5}));
    EXPECT_FALSE(IsInside(letter, {1.5, 1.5, 0.5}));
}

TEST_F(OutlineShapeTest, OutlinesMayComeInMapCoordinates)
{
    // Two houses side by side, with a yard in one and a yard between them.
    const double boxes[][4] = {{0, 0, 10, 6}, {10, 0, 20, 6}, {2, 1, 4, 3}, {10, 1, 12, 4}};
    const RtVector place{450000, 5400000, 0};
    VxHandle houses = CreateGlyph(scene);
    for (const auto& [left, low, right, high] : boxes) {
        Points corners{{left, low}, {right, low}, {right, high}, {left, high}, {left, low}};
        for (RtVector& corner : corners)
            corner += place;
        AddContour(scene, houses, CURVE_STRAIGHT, 5, &corners[0].x);
    }
    auto polygons = PolygonsOf(houses);
    EXPECT_EQ(UnmatchedEdges(polygons), 0);
    for (SurfacePolygon& polygon : polygons)
        for (SurfaceVertex& vertex : polygon.v)
            vertex.world_point -= place;
    EXPECT_NEAR(SignedVolume(polygons), 110, 1e-5);

    std::vector<double> walls;
    for (const HitRecord& hit : Crossings({place + RtVector{-1, 2, 0.5}, kX}))
        walls.push_back(std::round(1e5 * (hit.t - 1)) / 1e5);
    EXPECT_THAT(walls, testing::ElementsAre(0, 2, 4, 10, 12, 20));
}

TEST_F(OutlineShapeTest, ADoorIsOpenThoughItsCornersHaveSixDigits)
{
    const Points wall{{52.1234, 33.7812}, {59.6543, 35.4321}, {58, 43}, {50.5, 41.3}, {52.1234, 33.7812}};
    const Points door{
        {54.3827, 34.2765}, {57.3875, 34.9352}, {56.9592, 36.8888}, {53.9544, 36.2301}, {54.3827, 34.2765}};
    VxHandle house = Sweep(CURVE_STRAIGHT, wall);
    AddContour(scene, house, CURVE_STRAIGHT, 5, &door[0].x);
    EXPECT_EQ(PolygonsOf(house).size(), 8 + 2 * 6u) << "nothing spans the threshold";
    EXPECT_GT(Nearest({{56, 33, 0.5}, {0, 1, 0}}).t, 3);
}

TEST_F(OutlineShapeTest, AThinWallStaysHollowWhenSomethingIsAddedFarAway)
{
    VxHandle house = Sweep(CURVE_STRAIGHT, kSquare);
    for (const auto& [place, size] : {std::pair(0.01, 0.98), {1e5, 1.0}}) {
        Points outline = kSquare;
        for (RtVector& corner : outline)
            corner = corner * size + RtVector{place, place, 0};
        AddContour(scene, house, CURVE_STRAIGHT, 5, &outline[0].x);
    }
    EXPECT_NEAR(SignedVolume(PolygonsOf(house)), 2 - 0.98 * 0.98, 1e-4);
}

TEST_F(OutlineShapeTest, BothHalvesOfACrossedOutlineFaceOutwards)
{
    const Points bow{{0, 0}, {2, 2}, {2, 0}, {0, 2}, {0, 0}};
    VxHandle sweep = Sweep(CURVE_STRAIGHT, bow);
    EXPECT_DOUBLE_EQ(SignedVolume(PolygonsOf(sweep)), 2);
    EXPECT_THAT(Nearest({{-1, 1, 0.5}, kX}).normal, Is(-kX));
    EXPECT_THAT(Nearest({{3, 1, 0.5}, -kX}).normal, Is(kX));
}

TEST_F(OutlineShapeTest, AnOutlineThatLeadsBeyondAllBoundsIsNoShape)
{
    for (const double far : {1e39, HUGE_VAL})
        EXPECT_THAT(PolygonsOf(Sweep(CURVE_STRAIGHT, {{0, 0}, {far, 0}, {0, far}, {0, 0}})), SizeIs(0));
}

TEST_F(OutlineShapeTest, LatheIsHitAtEverySlope)
{
    // A wall, and a curve whose ends are level.
    VxHandle lathe = Lathe(CURVE_FLAGGED, {{0, 2, 0}, {2, 2, 0}, {2, 3, 0}, {1, 5, 1}, {0, 3, 0}});
    for (double slope = 1e-3; slope > 1e-13; slope /= 3) {
        for (const double y : {0.0, 0.3, 0.9}) {
            const RtVector direction = RtVector{1, 0, slope}.Normalized();
            for (const auto& [radius, z] : {std::pair(2.0, 2.5), {1.5, 3.75}}) {
                const RtVector point{-std::sqrt(radius * radius - y * y), y, z};
                ASSERT_NEAR(Nearest({point - direction * 10, direction}).t, 10, 1e-6) << slope << ' ' << y << ' ' << z;
            }
        }
    }
    EXPECT_TRUE(IsInside(lathe, {1, 0, 3.9}));
    EXPECT_THAT(Nearest({{0.5, 0, 0}, kZ}, 0, 2).normal, Is(-kZ));
    EXPECT_GT(Nearest({{0.5, 0, 0}, kZ}, 2).t, 3) << "the near end is open";
}

TEST_F(OutlineShapeTest, ALatheThatBecomesCurvedIsDrawnRoundUnlessItsStepsWereChosen)
{
    const Points profile{{1, 0}, {3, 2}, {1, 4}};
    for (const bool chosen : {false, true}) {
        VxHandle lathe = Lathe(CURVE_STRAIGHT, profile);
        if (chosen)
            SetPrimUV(scene, lathe, 8, 2);
        lathe = CreateClone(scene, lathe);
        EXPECT_THAT(PolygonsOf(lathe), SizeIs(chosen ? 32 : 16));
        ModifyLatheVertices(scene, lathe, CURVE_FLAGGED, 3, &Points{{1, 0, 0}, {3, 2, 1}, {1, 4, 0}}[0].x);
        EXPECT_THAT(PolygonsOf(lathe), SizeIs(8 * (chosen ? 2 : 8)));
    }
}

TEST_F(OutlineShapeTest, CapsMayBeGivenInAnyOrder)
{
    VxHandle sweep = Sweep(CURVE_STRAIGHT, kSquare);
    SetGlyphExtrusion(scene, sweep, 0, -2);
    EXPECT_DOUBLE_EQ(SignedVolume(PolygonsOf(sweep)), 2);
    EXPECT_THAT(Crossings({{0.5, 0.5, -5}, kZ}), SizeIs(2));
}

TEST_F(OutlineShapeTest, CloneOfALatheKeepsItsOwnProfile)
{
    VxHandle lathe = Lathe(CURVE_STRAIGHT, {{1, 0}, {1, 1}}), clone = CreateClone(scene, lathe);
    const Points wider{{3, 0}, {3, 1}, {2, 2}};
    ModifyLatheVertices(scene, clone, CURVE_STRAIGHT, 3, &wider[0].x);
    EXPECT_THAT(Crossings({{-5, 0, 0.5}, kX}), SizeIs(4));
    ModifyLatheVertices(scene, lathe, CURVE_STRAIGHT, 1, &wider[0].x);
    EXPECT_THAT(Crossings({{-5, 0, 0.5}, kX}), SizeIs(2));
    EXPECT_THAT(PolygonsOf(lathe), SizeIs(0));
}

} // namespace
} // namespace vextral::test
