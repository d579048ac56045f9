#include "renderer/draw/Easel.h"
#include "renderer/spare/RangTree.h"
#include "renderer/support/DebugOutput.h"

using namespace vextral;
using namespace vextral::test;

namespace {

struct PolygonCSG : Easel {
    ~PolygonCSG() override { SetDebugSink(nullptr); }

    VxHandle Other() { return CreateBox(scene, 0, 0, 0, 2, 2, 2); }
    /// Counted from a place nearby, which leaves more digits.
    double VolumeOf(VxHandle prim, const RtVector& place = {})
    {
        std::vector<Polygon> polygons = PolygonsOf(prim);
        for (Polygon& polygon : polygons)
            for (RtVector& point : polygon.points)
                point = point - place;
        return SignedVolume(polygons);
    }
};

/// Sides of triangles along which not as many run one way as the other.
int CountOpenSides(const std::vector<Polygon>& triangles)
{
    using Point = std::array<double, 3>;
    std::map<std::pair<Point, Point>, int> balances;
    for (const Polygon& triangle : triangles) {
        for (size_t i = 0; i < 3; ++i) {
            const RtVector &a = triangle.points[i], &b = triangle.points[(i + 1) % 3];
            const Point from{a.x, a.y, a.z}, to{b.x, b.y, b.z};
            ++balances[{from, to}];
            --balances[{to, from}];
        }
    }
    return int(std::ranges::count_if(balances, [](const auto& side) { return side.second != 0; }));
}

TEST_F(PolygonCSG, AResultWindsOutwardsLikeItsNormalsAlsoWithMirroredOperands)
{
    for (const auto& [operation, volume] : {std::pair{CSG_DIFFERENCE, 7}, {CSG_INTERSECTION, 1}, {CSG_MERGE, 15}}) {
        for (const bool mirrored : {false, true}) {
            VxHandle second = Other();
            if (mirrored)
                ScalePrim(scene, second, -1, 1, 1);
            const auto polygons = PolygonsOf(CreateCSG(scene, operation, Cube(1), second));
            EXPECT_NEAR(SignedVolume(polygons), volume, 1e-5) << operation << ' ' << mirrored;
            for (const auto& [p, normals, prim] : polygons)
                EXPECT_GE((p[1] - p[0]).Cross(p[2] - p[0]).Dot(normals[0]), 0);
        }
    }
}

TEST_F(PolygonCSG, FlushSolidsAndPointedOnesAreCutRight)
{
    const auto box = [&](double x, double y, double z) { return CreateBox(scene, 0, 0, 0, x, y, z); };
    for (const auto& [operation, volume] : {std::pair{CSG_DIFFERENCE, 1}, {CSG_INTERSECTION, 1}, {CSG_MERGE, 3}})
        EXPECT_NEAR(VolumeOf(CreateCSG(scene, operation, box(2, 1, 1), box(1, 2, 1))), volume, 1e-5) << operation;

    VxHandle cone = CreateCone(scene, 0, 0, 0, 1, 0, 0, 2, 0), upper = CreateBox(scene, -3, -3, 1, 3, 3, 3);
    const double whole = VolumeOf(cone);
    EXPECT_NEAR(VolumeOf(CreateCSG(scene, CSG_DIFFERENCE, cone, upper)), whole * 7 / 8, 1e-5);
    VxHandle bore = CreateCone(scene, 1, 1, 0, 0.5, 1, 1, 2, 0.5);
    const double bored = VolumeOf(bore);
    EXPECT_NEAR(VolumeOf(CreateCSG(scene, CSG_DIFFERENCE, box(2, 2, 2), bore)), 8 - bored, 1e-5);
}

TEST_F(PolygonCSG, FlushSolidsHaveNeitherHolesNorSkinsWhenTheyAreDrawn)
{
    // Their faces towards the eye lie in one plane. A square has 12 pixels on each side.
    constexpr double kSide = 0.95;
    for (const auto& [operation, squares] : {std::pair{CSG_DIFFERENCE, 1}, {CSG_INTERSECTION, 1}, {CSG_MERGE, 3}}) {
        DeleteAllPrims(scene);
        CreateCSG(scene, operation, CreateBox(scene, 0, 0, 0, 2 * kSide, kSide, 1),
                  CreateBox(scene, 0, 0, 0, kSide, 2 * kSide, 1));
        for (const TracerFunction renderer : {ZBuffer, Scanner}) {
            for (const int flags : {kPhong, kPhong | RENDER_POLY_CSG}) {
                const Canvas canvas = Painted(flags, renderer);
                EXPECT_EQ(canvas.size(), squares * 12 * 12) << operation << ' ' << flags;
                for (const auto& [place, pixel] : canvas)
                    ASSERT_FLOAT_EQ(pixel.distance, 5) << operation << ' ' << flags;
            }
        }
    }
}

TEST_F(PolygonCSG, WhatIsSubtractedTwiceIsSolidAgain)
{
    VxHandle hollow = CreateCSG(scene, CSG_DIFFERENCE, Other(), CreateBox(scene, 0.25, 0.25, -3, 0.75, 0.75, 3));
    EXPECT_NEAR(VolumeOf(CreateCSG(scene, CSG_DIFFERENCE, Cube(1), hollow)), 7.25, 1e-5);
}

TEST_F(PolygonCSG, WallsKeepTheirThicknessFarFromTheOrigin)
{
    // A hollow box without the upper half, which something much larger takes away.
    VxHandle gone = Cube(1);
    VxHandle hollow = CreateCSG(scene, CSG_DIFFERENCE, CreateBox(scene, 0, 0, 0, 10, 6, 8),
                                CreateBox(scene, 0.3, 0.2, 0.3, 9.7, 5.8, 7.7));
    VxHandle house = CreateCSG(scene, CSG_MERGE, gone, hollow);
    VxHandle tub = CreateCSG(scene, CSG_DIFFERENCE, house, CreateBox(scene, -1e4, 3, -1e4, 1e4, 1e4, 1e4));
    DeletePrim(scene, gone);
    for (const RtVector& place : {RtVector{}, {600, 0, 5000}, {450000, 0, 5400000}}) {
        for (const double size : {0.001, 1.0, 1000.0}) {
            RemovePrimTransform(scene, tub);
            ScalePrim(scene, tub, size, size, size);
            TranslatePrim(scene, tub, place.x, place.y, place.z);
            const double volume = VolumeOf(tub, place) / std::pow(size, 3);
            EXPECT_NEAR(volume, 240 - 9.4 * 2.8 * 7.4, 0.5) << place.x << ' ' << size;
        }
    }
}

TEST_F(PolygonCSG, AShallowPitLeavesWideGroundLevelInAMap)
{
    const RtVector place{450000, 0, 5400000};
    VxHandle ground = CreateCSG(scene, CSG_DIFFERENCE, CreateBox(scene, -500, -1, -500, 500, 0, 500),
                                CreateBox(scene, 0, -0.1, 0, 6, 1, 5));
    TranslatePrim(scene, ground, place.x, place.y, place.z);
    EXPECT_NEAR(VolumeOf(ground, place), 1e6 - 3, 0.5);
}

TEST_F(PolygonCSG, SolidsOfAnySizeMeetWithoutAGap)
{
    const auto reachOf = [&](VxHandle solid, double side) {
        double reach = -HUGE_VAL;
        for (const Polygon& polygon : PolygonsOf(solid))
            for (const RtVector& point : polygon.points)
                reach = std::max(reach, side * point.x);
        return side * reach;
    };
    const auto hollowBox = [&](double x, double width) {
        return CreateCSG(scene, CSG_DIFFERENCE, CreateBox(scene, x, 0, 0, x + width, width, width),
                         CreateBox(scene, x + width / 4, width / 4, -1, x + width / 2, width / 2, width / 2));
    };
    for (const double joint : {900.1, 450000.1})
        for (const double width : {0.5, 3.0, 30.0})
            EXPECT_NEAR(reachOf(hollowBox(joint - 10, 10), 1), reachOf(hollowBox(joint, width), -1), 1e-9) << joint;
}

TEST_F(PolygonCSG, ACutSolidIsClosedWhereverItLies)
{
    VxHandle plate = CreateBox(scene, 0, 0, 0, 6, 1, 4);
    for (const double x : {1.1, 2.6, 4.1}) {
        VxHandle bore = CreateCylinder(scene, x, -1, 1.7, x, 2, 1.7, 0.6);
        SetPrimUV(scene, bore, 24, 1);
        plate = CreateCSG(scene, CSG_DIFFERENCE, plate, bore);
    }
    for (const double place : {0.0, 300.1, 450000.1}) {
        RemovePrimTransform(scene, plate);
        RotatePrim(scene, plate, 10, 20, 30);
        TranslatePrim(scene, plate, place, 0, 0);
        EXPECT_EQ(CountOpenSides(PolygonsOf(plate)), 0) << place;
    }
}

TEST_F(PolygonCSG, ADoorInASlantedWallIsOpenThoughItsCornersHaveSevenDigits)
{
    for (double turn = 0.05; turn < M_PI / 2; turn += 0.05) {
        const double along = std::cos(turn), across = std::sin(turn);
        const auto upright = [&](double left, double right, double height) {
            std::vector<double> outline;
            for (const auto& [x, y] : {std::pair(left, 0.0), {right, 0.0}, {right, 0.3}, {left, 0.3}, {left, 0.0}})
                for (const double value : {1000 + x * along - y * across, 700 + x * across + y * along, 0.0})
                    outline.push_back(float(value));
            VxHandle block = CreateSweep(scene, CURVE_STRAIGHT, 5, outline.data());
            SetGlyphExtrusion(scene, block, 0, height);
            return block;
        };
        VxHandle wall = CreateCSG(scene, CSG_DIFFERENCE, upright(0, 4, 2.5), upright(1.5, 2.4, 2));
        double area = 0;
        for (const auto& [p, normals, prim] : PolygonsOf(wall))
            area += (p[1] - p[0]).Cross(p[2] - p[0]).Length() / 2;
        EXPECT_NEAR(area, 21.5, 0.01) << "something spans the threshold, turned by " << turn;
    }
}

TEST_F(PolygonCSG, WhatStandsOnWideGroundKeepsItsPlace)
{
    VxHandle ground = CreateBox(scene, -200000.3, -1, -200000.3, 220000.1, 0, 220000.1);
    VxHandle post = CreateBox(scene, 1.1, 0, 1.1, 1.2, 5, 1.2);
    double widest = 0;
    for (const Polygon& polygon : PolygonsOf(CreateCSG(scene, CSG_MERGE, ground, post)))
        if (polygon.prim == post)
            for (const RtVector& point : polygon.points)
                widest = std::max({widest, std::fabs(point.x - 1.15), std::fabs(point.z - 1.15)});
    EXPECT_NEAR(widest, 0.05, 1e-5);
}

TEST_F(PolygonCSG, AResultFollowsItsOperands)
{
    VxHandle first = Cube(1), second = Other();
    VxHandle solid = CreateCSG(scene, CSG_DIFFERENCE, first, second);
    EXPECT_NEAR(VolumeOf(solid), 7, 1e-5);
    EXPECT_NEAR(VolumeOf(first), 8, 1e-5) << "an operand is not used up";
    TranslatePrim(scene, second, 0.5, 0, 0);
    EXPECT_NEAR(VolumeOf(solid), 7.5, 1e-5);
    RemovePrimTransform(scene, solid);
    ScalePrim(scene, solid, 2, 1, 1);
    EXPECT_NEAR(VolumeOf(solid), 15, 1e-5);

    HidePrim(scene, second);
    const auto polygons = PolygonsOf(solid);
    EXPECT_GT(polygons.size(), 12u) << "a hidden operand still cuts";
    EXPECT_THAT(polygons, testing::Each(testing::Field(&Polygon::prim, first)));
    DeletePrim(scene, second);
    EXPECT_NEAR(VolumeOf(solid), 16, 1e-5);
}

TEST_F(PolygonCSG, ATerrainIsWholeWhereverTheViewLooks)
{
    VxHandle field = CreateHeightField(scene, 33, 33);
    VxHandle solid = CreateCSG(scene, CSG_DIFFERENCE, field, CreateBox(scene, 0, 5, 0, 1, 6, 1));
    TranslatePrim(scene, solid, 0, 0, -100);
    EXPECT_EQ(PolygonsOf(field).size(), 2 * 32 * 32u);
    EXPECT_EQ(PolygonsOf(solid).size(), 2 * 32 * 32u);
}

TEST_F(PolygonCSG, ACutWallIsLitAsWhenItIsTracedAndSurvivesCulling)
{
    SetDefaultTexture(scene, Chalk());
    VxHandle ball = CreateSphere(scene, 0, 0, 0, 3), bite = CreateSphere(scene, 0, 0, -3, 2);
    for (VxHandle sphere : {ball, bite})
        SetPrimUV(scene, sphere, 48, 48);
    RotatePrim(scene, CreateCSG(scene, CSG_DIFFERENCE, ball, bite), 0, 0, 10);
    LightAt(1, 1, -9);

    const Pixel traced = Painted(0, Tracer).at({55, 52});
    ASSERT_EQ(traced.prim, bite);
    const size_t covered = Painted(kPhong | RENDER_POLY_CSG).size();
    for (const TracerFunction renderer : {ZBuffer, Scanner}) {
        for (const int flags : {kPhong, kGouraud, kPhong | RENDER_POLY_CSG, kGouraud | RENDER_POLY_CSG | RENDER_CULL,
                                kPhong | RENDER_POLY_CSG | RENDER_CULL | RENDER_SHADOWS}) {
            const Canvas canvas = Painted(flags, renderer);
            EXPECT_NEAR(canvas.size(), covered, 5) << flags;
            EXPECT_EQ(canvas.at({55, 52}).prim, bite) << flags;
            EXPECT_THAT(canvas.at({55, 52}).Rgb(), Is(traced.Rgb(), 0.03)) << flags;
        }
    }
}

TEST_F(PolygonCSG, TellsHowMuchWasWelded)
{
    std::string told;
    SetDebugSink([&](std::string_view text) { told += text; });
    PolygonsOf(CreateCSG(scene, CSG_MERGE, Cube(1), CreateBox(scene, 5, 5, 5, 6, 6, 6)));
    EXPECT_EQ(told, "Start verts: 36, unique: 24\nStart verts: 36, unique: 24\n");
}

TEST_F(PolygonCSG, TheRangeTreeShowsItselfWhenAnItemIsMissing)
{
    std::string told;
    SetDebugSink([&](std::string_view text) { told += text; });
    const zelto::RangeBox low{{0, 0, 0}, {1, 1, 1}}, high{{2, 0, 0}, {3, 0.00001f, 1}};
    RangTree tree;
    tree.Insert(high, 7);
    tree.Insert(low, 7);
    tree.Insert(low, 8);
    EXPECT_EQ(tree.CountData(7), 2);
    EXPECT_THAT(tree.FirstItems(), testing::ElementsAre(8, 7));

    tree.Delete(high, 8);
    EXPECT_EQ(tree.GetCount(), 3);
    EXPECT_EQ(told, "Failed to delete 0x8Failed to delete 0x8Failed to delete 0x8 \n"
                    "   (2,0,0) (3,1e-05,1) from\n"
                    "Range tree:\n"
                    "n2(<2,0,0> [0,0,0],[3,1,1])\n"
                    " l(<0,0,0> [0,0,0],[1,1,1]) - 2\n"
                    " l(<2,0,0> [2,0,0],[3,0,1])\n\n");
}

} // namespace
