#include "renderer/Inspection.h"
#include "renderer/math/GeometricTests.h"
#include "renderer/prims/BoxPrim.h"
#include "renderer/prims/ConePrim.h"
#include "renderer/prims/DiscPrim.h"
#include "renderer/prims/SpherePrim.h"
#include "renderer/prims/SuperQPrim.h"
#include "renderer/prims/TorusPrim.h"

namespace vextral::test {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

constexpr RtVector kX{1, 0, 0}, kY{0, 1, 0}, kZ{0, 0, 1};
constexpr double kSquare[] = {0, 0, 0, 1, 0, 0, 0, 1, 0, 1, 1, 0};

class AnalyticShapeTest : public Inspection {
protected:
    /// How many triangles and how many quadrilaterals.
    std::pair<int, int> Counts(VxHandle prim)
    {
        const auto polygons = PolygonsOf(prim);
        return {std::ranges::count(polygons, 3, &SurfacePolygon::n),
                std::ranges::count(polygons, 4, &SurfacePolygon::n)};
    }
};

TEST_F(AnalyticShapeTest, ConeKeepsTheCallersOrderOfEnds)
{
    VxHandle cone = CreateCone(scene, 0, 0, 0, 1, 0, 0, 2, 0);
    const Pixel side = Probe({-5, 0, 1}, kX);
    EXPECT_EQ(side.distance, 4.5);
    EXPECT_THAT(side.Normal(), Is(-0.894427, 0, 0.447214));
    EXPECT_THAT(Nearest({{0, -5, 0.5}, kY}).uv, Is(0.25, 0.5, 0));
    EXPECT_NEAR(Nearest({{-1.5, 0, 4}, RtVector{1, 0, -2}.Normalized()}).world_point.z, 1.5, 1e-9) << "along its slope";

    SetConeRadii(scene, cone, 1, 0.5);
    EXPECT_EQ(Probe({-5, 0, 1}, kX).distance, 4.25);
    SetConeRadii(scene, cone, 1, 3);
    EXPECT_EQ(Probe({-5, 0, 0.5}, kX).distance, 3.5);
    EXPECT_TRUE(IsInside(cone, {1, 0, 0}));

    EXPECT_EQ(GetConeEndcaps(scene, cone, nullptr), 1);
    SetConeEndcaps(scene, cone, 0);
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, nullptr);
}

TEST_F(AnalyticShapeTest, DegenerateShapesAreEmptyAndCanBeRepaired)
{
    const double line[] = {-1, 0, 0, 0, 0, 0, 1, 0, 0, 2, 0, 0};
    VxHandle cone = CreateCylinder(scene, 0, 0, 0, 0, 0, 1, 0), superQ = CreateSuperQ(scene, 0, 1);
    for (VxHandle prim : {cone, superQ, CreateCone(scene, 0, 0, 0, 1, 0, 0, 0, 2), CreateSuperQ(scene, 1, NAN),
                          CreateBilinear(scene, line), CreatePolygon(scene, 4, line)}) {
        EXPECT_FALSE(IsInside(prim, {}));
        EXPECT_THAT(PolygonsOf(prim), SizeIs(0));
    }
    CreateTri(scene, line, nullptr);
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, nullptr);

    SetConeRadii(scene, cone, 1, 1);
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, cone);
    SetSuperQPowers(scene, superQ, 0.5, 3);
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, superQ);
    double first, second;
    GetSuperQPowers(scene, superQ, &first, &second);
    EXPECT_EQ(std::pair(first, second), std::pair(0.5, 3.0));
}

TEST_F(AnalyticShapeTest, CreatorsRefuseMissingPoints)
{
    EXPECT_THAT((std::array{CreateBilinear(scene, nullptr), CreateTri(scene, nullptr, kSquare),
                            CreatePolygon(scene, 3, nullptr), CreatePolygon(scene, 2, kSquare),
                            CreateSweep(scene, 1, -1, kSquare), CreateLathe(scene, 1, 2, nullptr)}),
                testing::Each(nullptr));
    EXPECT_EQ(World().Prims().Size(), 0u);
}

TEST_F(AnalyticShapeTest, TorusIsHitAlikeByAllSolvers)
{
    VxHandle torus = CreateTorus(scene, 5, 0, 0, 0, 1, 0, 2, 0.5);
    for (const int solver : {0, 1, 2, 5}) {
        SetTorusSolver(scene, torus, solver);
        const Pixel top = Probe({7, 10, 0}, -kY);
        EXPECT_FLOAT_EQ(top.distance, 9.5);
        EXPECT_THAT(top.Normal(), Is(kY));
        EXPECT_THAT(top.Uv(), Is(0.5, 0.75, 0));
        EXPECT_THAT(Crossings({{}, kX}), SizeIs(4));
        EXPECT_THAT(Crossings({{5, -9, 0}, kY}), SizeIs(0));
    }
    SetTorusRadii(scene, torus, 0.002, 0.0005);
    EXPECT_TRUE(IsInside(torus, {5.002, 0, 0}));
    EXPECT_FALSE(IsInside(torus, {5, 0, 0}));
}

TEST_F(AnalyticShapeTest, SuperquadricIsFoundAtItsCornersAndBetweenItsCreases)
{
    VxHandle shape = CreateSuperQ(scene, 0.1, 0.1);
    EXPECT_NEAR(Probe({0.9, 0.9, -5}, kZ).distance, 4.013833, 2e-6);
    SetSuperQPowers(scene, shape, 1, 1);
    EXPECT_THAT(Nearest({{0, 0, -5}, kZ}).uv, Is(0, 0, -1));
    EXPECT_FALSE(IsInside(shape, kX));

    SetSuperQPowers(scene, shape, 0.7, 2.8);
    ScalePrim(scene, shape, 1, 0.8, 1.1);
    RotatePrim(scene, shape, 25, 35, 10);
    EXPECT_NEAR(Nearest({{23.0 / 24, -7.0 / 24, -5}, kZ}).world_point.z, 0.3995, 1e-4);
}

TEST_F(AnalyticShapeTest, BilinearPatchReportsItsParameters)
{
    VxHandle flat = CreateBilinear(scene, kSquare);
    const HitRecord hit = Nearest({{0.25, 0.75, 1}, -kZ}, 1, 1);
    EXPECT_THAT(hit.uv, Is(0.25, 0.75, 0));
    EXPECT_THAT(hit.normal, Is(-kZ));
    DeletePrim(scene, flat);

    CreateBilinear(scene, std::array{0., 0., 0., 1., 0., 0., 0., 1., 0., 1., 1., 1.}.data());
    EXPECT_DOUBLE_EQ(Nearest({{0.5, 0.5, 2}, -kZ}).t, 1.75);
    EXPECT_THAT(Crossings({{-1, 2, 0.2}, RtVector{1, -1, 0}.Normalized()}), SizeIs(2));
}

TEST_F(AnalyticShapeTest, TriangleAndPolygonHaveTheirOwnEndsAndCoordinates)
{
    VxHandle triangle = CreateTri(scene, kSquare, nullptr);
    TranslatePrim(scene, triangle, 10, 0, 0);
    const Ray atCorner{{11, 0, -1}, kZ};
    EXPECT_THAT(Nearest(atCorner, 1, 2).normal, Is(kZ));
    EXPECT_THAT(Nearest(atCorner).uv, Is(1, 0, 0));
    EXPECT_EQ(Nearest(atCorner, 0, 1).prim, nullptr);

    // Its second corner is concave, so that its normal is -z.
    const double dart[] = {0, 0, 0, 2, 1, 0, 4, 0, 0, 2, 4, 0};
    VxHandle polygon = CreatePolygon(scene, 4, dart);
    TranslatePrim(scene, polygon, 20, 0, 0);
    EXPECT_THAT(Nearest({{22, 2, -1}, kZ}, 0, 1).uv, Is(22, 2, 0));
    EXPECT_EQ(Nearest({{22, 0.5, -1}, kZ}).prim, nullptr);
    for (const SurfacePolygon& piece : PolygonsOf(polygon)) {
        EXPECT_THAT(piece.v[0].normal, Is(-kZ));
        EXPECT_LT(AreaVector(piece).z, 0);
    }
}

TEST_F(AnalyticShapeTest, DefaultGridsAndStepsBeyondReason)
{
    VxHandle torus = CreateTorus(scene, 0, 0, 0, 0, 0, 0, 2, 1);
    const std::pair<VxHandle, std::pair<int, int>> cases[] = {
        {CreateSphere(scene, 0, 0, 0, 1), {32, 96}},
        {CreateBox(scene, 0, 0, 0, 1, 1, 1), {0, 6}},
        {CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 1), {16, 0}},
        {CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0.5, 1), {0, 16}},
        {CreateCylinder(scene, 0, 0, 0, 0, 0, 1, 1), {16, 8}},
        {CreateCone(scene, 0, 0, 0, 1, 0, 0, 1, 0), {8, 8}},
        {torus, {0, 128}},
        {CreateSuperQ(scene, 1, 1), {64, 32 * 14}},
        {CreateBilinear(scene, kSquare), {0, 16}},
        {CreateLathe(scene, CURVE_STRAIGHT, 4, kSquare), {0, 3 * 8}},
        {CreateLathe(scene, CURVE_QUADRATIC, 4, kSquare), {0, 2 * 64}},
    };
    for (const auto& [prim, counts] : cases)
        EXPECT_EQ(Counts(prim), counts);
    SetPrimUV(scene, torus, INT_MAX, -3);
    EXPECT_EQ(Counts(torus), std::pair(0, 4095));
}

TEST_F(AnalyticShapeTest, PointsByParameters)
{
    VxHandle box = CreateBox(scene, 0, 0, 0, 2, 4, 8), cone = CreateCone(scene, 0, 0, 1, 1, 0, 0, 2, 2);
    const struct {
        VxHandle prim;
        double u, v;
        RtVector point, normal;
    } cases[] = {
        {CreateSphere(scene, 0, 1, 0, 2), 0.25, 0.5, {0, 1, -2}, -kZ},
        {box, -0.5, 0.25, {0, 1, 4}, -kX},
        {box, 0.5, 1.25, {1, 4, 2}, kY},
        {box, 2.75, 1, {0.5, 4, 8}, kZ},
        {box, 2, 2, {}, kY},
        {CreateDisc(scene, 0, 0, 0, 0, 0, 1, 1, 3), 0.25, 0.5, {-2, 0, 0}, kZ},
        {cone, 0.25, 0.75, {0, -1.5, 1.5}, RtVector{0, -1, -1}.Normalized()},
        {cone, 0, 0, {}, -kZ},
        {CreateTorus(scene, 0, 0, 0, 0, 0, 1, 2, 1), 0.25, 0.75, {0, -2, 1}, kZ},
        {CreateSuperQ(scene, 0.1, 0.1), 0.5, 0.5, -kX, -kX},
    };
    for (const auto& [prim, u, v, point, normal] : cases) {
        const SurfaceVertex vertex = As<Prim>(prim)->EvaluatePoint(u, v);
        EXPECT_THAT(vertex.world_point, Is(point));
        EXPECT_THAT(vertex.normal.Normalized(), Is(normal));
    }
}

TEST(GeometricTests, PlanesSegmentsQuadraticsAndIndexedPolygons)
{
    for (const RtVector& along : {RtVector{3, 1, 1}, {1, 3, 1}, {1, 1, 3}}) {
        const Plane first{along.Cross({1, 2, 4}), 2}, second{along.Cross({-3, 1, 0}), -5};
        const auto line = PlaneIntersectionLine(first, second);
        ASSERT_TRUE(line);
        EXPECT_THAT(line->direction.Cross(along), Is(0, 0, 0));
        for (const Plane& plane : {first, second})
            EXPECT_NEAR(plane.normal.Dot(line->point) + plane.d, 0, 1e-12);
    }
    EXPECT_FALSE(PlaneIntersectionLine({kZ, 0}, {-kZ, 1}));

    EXPECT_EQ(SegmentParameter({1, 1, 1}, {3, 1, 5}, {1.5, 9, 2}), 0.25);
    EXPECT_EQ(SegmentParameter(kX, kX, kY), 0);

    double roots[2];
    EXPECT_EQ(QuadraticInInterval({1, -3, 2}, roots, 1, 2), 2);
    EXPECT_THAT(roots, ElementsAre(2, 1));
    EXPECT_EQ(QuadraticInInterval({1, 0, 1e-7}, roots, -1, 1), 1);
    EXPECT_EQ(QuadraticInInterval({0, 2, -6}, roots, 0, 1), 0);

    const RtVector corners[] = {{0, 9, 0}, {1, 9, 1}, {1, 9, 0}, {0, 9, 1}};
    EXPECT_TRUE(PointInIndexedPolygon2D(0.5, 0.9, std::array{0, 2, 1, 3}, corners, 0, 2));
    EXPECT_FALSE(PointInIndexedPolygon2D(0.5, 0.9, std::array{0, 2, 1}, corners, 0, 2));
}

TEST(DefaultShapes, HaveTheirUnitSizes)
{
    const auto expectBounds = [](const Prim& prim, const RtVector& lower, const RtVector& upper) {
        EXPECT_THAT(prim.Bounds().corner, Is(lower, 1e-3));
        EXPECT_THAT(prim.Bounds().size, Is(upper - lower, 1e-3));
    };
    expectBounds(BoxPrim(), {-1, -1, -1}, {1, 1, 1});
    expectBounds(ConePrim(), {-1, -1, 0}, {1, 1, 1});
    expectBounds(DiscPrim(), {-1, -1, -1}, {1, 1, 1});
    expectBounds(SuperQPrim(), {-1, -1, -1}, {1, 1, 1});
    expectBounds(TorusPrim(), {-1.5, -1.5, -0.5}, {1.5, 1.5, 0.5});
    SpherePrim moved;
    moved.SetCenter({3, 0, 0});
    expectBounds(moved, {2, -1, -1}, {4, 1, 1});
}

} // namespace
} // namespace vextral::test
