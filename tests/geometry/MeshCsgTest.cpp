#include "geometry/MeshCsg.h"

#include "model/wires/Shapes.h"
#include "support/Solids.h"

#include <gtest/gtest.h>
#include <random>

namespace zelto {
namespace {

constexpr unsigned kOperations[] = {CsgFlag::Union, CsgFlag::Intersection, CsgFlag::Difference};

SolidTriangles Box(const Vector3& low, const Vector3& high, int32_t source = 0)
{
    return TrianglesOf(MakeCube(), MatCompose((high - low) / 2, {}, (high + low) / 2), source);
}

SolidTriangles Combine(unsigned flags, const SolidTriangles& a, const SolidTriangles& b,
                       CsgThreads threads = CsgThreads::Two)
{
    SolidTriangles out;
    MeshCsg(flags, a, b, out, nullptr, threads);
    return out;
}

TEST(MeshCsg, BoxesGiveTheirVolumeAndAreaAtEverySize)
{
    const struct {
        Vector3 low, high;
        double volumes[3], areas[3];
    } cases[] = {
        {Vector3(1), Vector3(3), {15, 1, 7}, {42, 6, 24}},
        {Vector3(0.5), Vector3(1), {8, 0.125, 7.875}, {24, 1.5, 25.5}},
        {{0.5, 0.25, -1}, {1.25, 1.5, 3}, {9.875, 1.875, 6.125}, {32, 9.875, 30.125}},
        {Vector3(3), Vector3(4), {9, 0, 8}, {30, 0, 24}},
    };
    for (const auto& each : cases) {
        for (const double scale : {1.0, 0.001, 1000.0}) {
            for (int operation = 0; operation < 3; ++operation) {
                SCOPED_TRACE(testing::Message() << each.high.x << " at " << scale << ", operation " << operation);
                const SolidMeasures result = Measure(Combine(kOperations[operation], Box({}, Vector3(2 * scale)),
                                                             Box(each.low * scale, each.high * scale)));
                EXPECT_NEAR(result.volume / std::pow(scale, 3), each.volumes[operation], 1e-4);
                EXPECT_NEAR(result.area / Square(scale), each.areas[operation], 1e-4);
                EXPECT_TRUE(result.IsClosed());
            }
        }
    }
}

TEST(MeshCsg, SpheresGiveClosedSolidsWhateverTheThreads)
{
    const SolidTriangles a = TrianglesOf(MakeSphere(64));
    const SolidTriangles b = TrianglesOf(MakeSphere(64), MatCompose(Vector3(0.9), {}, {0.613, 0.217, 0.331}));
    constexpr double kVolumes[] = {5.6279, 1.6073, 2.5773};
    for (int operation = 0; operation < 3; ++operation) {
        const SolidTriangles result = Combine(kOperations[operation], a, b);
        EXPECT_NEAR(Measure(result).volume, kVolumes[operation], 2e-4);
        EXPECT_TRUE(Measure(result).IsClosed());
        if (operation == 0) {
            const SolidTriangles alone = Combine(kOperations[operation], a, b, CsgThreads::One);
            EXPECT_TRUE(std::ranges::equal(result.GetVertices(), alone.GetVertices()));
            EXPECT_TRUE(std::ranges::equal(result.GetCorners(), alone.GetCorners()));
        }
    }
}

TEST(MeshCsg, AgreesWithThePlainWayForClosedAndOpenOperands)
{
    MeshData tube = MakeCone(12, 1, 1), holed = MakeSphere(8);
    std::erase_if(tube.faces, [&](const WireFace& face) { return std::abs(tube.GetFaceNormal(face).z) > 0.5; });
    std::erase_if(holed.faces, [&](const WireFace& face) { return holed.GetFaceCentre(face).z > 0.7; });
    const MeshData shapes[] = {MakeCube(), MakeSphere(8), MakeTorus(8, 1, 0.4), MakePlane(), tube, holed};

    std::mt19937 random(3);
    const auto within = [&](double low, double high) {
        const auto next = [&] { return low + (high - low) * (random() % 100000) / 100000; };
        return Vector3{next(), next(), next()};
    };
    const auto place = [&](const MeshData& shape) {
        const Vector3 scale = within(0.6, 1.5), rotation = within(0, 360);
        return TrianglesOf(shape, MatCompose(scale, rotation, within(-0.6, 0.6)));
    };
    int round = 0;
    for (const MeshData& first : shapes) {
        for (const MeshData& second : shapes) {
            SCOPED_TRACE(round);
            const unsigned flags = kOperations[round++ % 5 % 3];
            SolidTriangles a = place(first), b = place(second), plain;
            const SolidMeasures fast = Measure(Combine(flags, a, b));
            MeshCsgOnWholeOperands(flags, a, b, plain);
            EXPECT_NEAR(fast.volume, Measure(plain).volume, 1e-4);
            EXPECT_NEAR(fast.area, Measure(plain).area, 1e-4);
        }
    }
}

TEST(MeshCsg, AVertexRingInTheOtherSurfacePartsInsideFromOutside)
{
    const SolidTriangles sphere = TrianglesOf(MakeSphere(16));
    const SolidMeasures half = Measure(Combine(CsgFlag::Difference, sphere, Box({-2, -2, 0}, Vector3(2))));
    EXPECT_NEAR(half.volume, Measure(sphere).volume / 2, 1e-4);
    EXPECT_TRUE(half.IsClosed());
}

TEST(MeshCsg, NoRaySlipsBetweenTwoTriangles)
{
    // The centroid of a piece of the plate lies right below a meridian.
    const SolidTriangles sphere = TrianglesOf(MakeSphere(12), MatCompose(Vector3(0.7), {}, {-9, -9, 0.6}));
    const SolidMeasures dented = Measure(Combine(CsgFlag::Difference, Box({-10, -10, -0.5}, {10, 10, 0.5}), sphere));
    EXPECT_LT(dented.areaVector.Length(), 1e-4);
}

TEST(MeshCsg, ACavityKeepsItsSourceAndFacesInwards)
{
    const SolidTriangles result =
        Combine(CsgFlag::Difference, Box(Vector3(-2), Vector3(2), 1), Box(Vector3(-1), Vector3(1), 2));
    ASSERT_EQ(result.Count(), 24);
    for (int index = 0; index < 24; ++index) {
        const auto [vertices, source] = result.GetTriangle(index);
        const auto& [p, n] = vertices[0];
        EXPECT_EQ(source, index < 12 ? 1 : 2);
        EXPECT_EQ(p[0] * n[0] + p[1] * n[1] + p[2] * n[2], index < 12 ? 2 : -1);
    }
}

TEST(MeshCsg, OddOperandsEndWithFiniteNumbers)
{
    const SolidTriangles sphere = TrianglesOf(MakeSphere(6));
    const auto scaled = [](const Vector3& scale) {
        return TrianglesOf(MakeSphere(6), MatCompose(scale, {10, 20, 30}, {}));
    };
    const SolidTriangles odd[] = {
        {}, sphere, scaled({1, 1, 0}), scaled(Vector3(1e30)), scaled(Vector3(3e38)), scaled({1, 1, 1e39})};
    for (const SolidTriangles& operand : odd) {
        for (const SolidTriangles* other : {&sphere, &operand}) {
            const SolidTriangles result = Combine(0x0f, operand, *other);
            EXPECT_TRUE(std::ranges::all_of(result.GetVertices(), IsFinite, &CsgVertex::position));
        }
    }
}

TEST(MeshCsg, APlaneTellsTheInsideOfASquareThatStandsForAllBelowIt)
{
    MeshData square;
    square.vertices = {{-3, -3, 0.5}, {3, -3, 0.5}, {3, 3, 0.5}, {-3, 3, 0.5}};
    square.AddFace(0, 1, 2, 3);
    const CsgPlane below{{0, 0, -1}, 0.5f};
    for (const auto& [flags, volume] : {std::pair(CsgFlag::Intersection, 6), std::pair(CsgFlag::Difference, 2)}) {
        SolidTriangles rest;
        MeshCsg(flags, Box(Vector3(-1), Vector3(1)), TrianglesOf(square), rest, &below);
        EXPECT_NEAR(Measure(rest).volume, volume, 1e-5);
        EXPECT_TRUE(Measure(rest).IsClosed());
    }
}

TEST(CsgSolid, CountsASharedSideOnceAndAGrazedOutlineTwice)
{
    const auto holds = [](SolidTriangles triangles, const ExactPoint& point) {
        CsgSolid<CsgVertex, int32_t> solid;
        solid.Build(triangles);
        return solid.IsInside(point);
    };
    const SolidTriangles cube = Box(Vector3(-1), Vector3(1));
    EXPECT_TRUE(holds(cube, {0.5, 0.5, 0}) && holds(cube, {0.5, -0.5, 0}));
    const SolidTriangles onItsEdge = TrianglesOf(MakeCube(), MatCompose(Vector3(1), {0, 45, 0}, {}));
    EXPECT_FALSE(holds(onItsEdge, {1.4141, 0.3, -1}));
}

TEST(TriangleList, GivesItsTrianglesBackInOrder)
{
    const SolidTriangles box = Box({}, Vector3(1));
    SolidTriangles list = box;
    for (int index = 0; index < box.Count(); ++index)
        EXPECT_TRUE(list.PopFront().value().vertices == box.GetTriangle(index).vertices) << index;
    EXPECT_FALSE(list.PopFront());
}

TEST(SplitTriangle, CutsOnlyWhatLiesOnBothSides)
{
    using Triangle = CsgTriangle<CsgVertex, int>;
    const Triangle triangle{{{{{0, 0, 0}, {0, 0, 1}}, {{2, 0, 0}, {1, 0, 0}}, {{1, 2, 0}, {0, 0, 1}}}}, 5};
    const struct {
        CsgPlane plane;
        PlaneSides sides;
        int pieces;
    } cases[] = {{{{0, 0, 1}, 5e-7f}, PlaneSides::None, 0},
                 {{{1, 0, 0}, -2}, PlaneSides::Back, 0},
                 {{{1, 0, 0}, 0}, PlaneSides::Front, 0},
                 {{{1, 0, 0}, -1}, PlaneSides::Both, 2},
                 {{{0, 1, 0}, -1}, PlaneSides::Both, 3}};
    for (const auto& each : cases) {
        std::vector<Triangle> pieces;
        EXPECT_EQ(SplitTriangle(triangle, each.plane, [&](const Triangle& piece) { pieces.push_back(piece); }),
                  each.sides);
        ASSERT_EQ(std::ssize(pieces), each.pieces);
        if (each.pieces == 2) {
            EXPECT_EQ(pieces[0].vertices[1], (CsgVertex{{1, 0, 0}, {0.5, 0, 0.5}}));
            EXPECT_EQ(pieces[1].tag, 5);
        }
    }
}

} // namespace
} // namespace zelto
