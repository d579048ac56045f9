#include "geometry/MeshCsg.h"

#include "model/wires/Shapes.h"
#include "support/PlainCsg.h"
#include "support/Solids.h"

#include <bitset>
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
    MeshCsg({.flags = flags, .threads = threads}, a, b, out);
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

/// The unit cells of a solid that is built from boxes on whole units.
class Cells {
public:
    static constexpr int kLength = 6;

    void Combine(int operation, const Vector3& low, const Vector3& high)
    {
        for (int index = 0; index < std::ssize(m_cells); ++index) {
            const int x = index % kLength, y = index / kLength % kLength, z = index / (kLength * kLength);
            const bool isInBox = x >= low.x && x < high.x && y >= low.y && y < high.y && z >= low.z && z < high.z;
            const bool isFilled = m_cells[index];
            m_cells[index] = operation == 0   ? isFilled || isInBox
                             : operation == 1 ? isFilled && isInBox
                                              : isFilled && !isInBox;
        }
    }

    double GetVolume() const { return static_cast<double>(m_cells.count()); }
    double GetArea() const
    {
        double area = 0;
        for (int z = 0; z <= kLength; ++z) {
            for (int y = 0; y <= kLength; ++y) {
                for (int x = 0; x <= kLength; ++x) {
                    const bool here = Has(x, y, z);
                    area += (here != Has(x - 1, y, z)) + (here != Has(x, y - 1, z)) + (here != Has(x, y, z - 1));
                }
            }
        }
        return area;
    }

private:
    bool Has(int x, int y, int z) const
    {
        return std::min({x, y, z}) >= 0 && std::max({x, y, z}) < kLength && m_cells[(z * kLength + y) * kLength + x];
    }

    std::bitset<kLength * kLength * kLength> m_cells;
};

TEST(MeshCsg, BoxesOnWholeUnitsGiveTheExactSolidClosedSideBySide)
{
    constexpr double kScale = 1.7;
    const Matrix4 placements[] = {{}, MatCompose(Vector3(kScale), {20, 70, 35}, {3, -8, 1})};
    std::mt19937 random(1);
    for (int round = 0; round < 60; ++round) {
        const Matrix4& placement = placements[round % 2];
        const double scale = round % 2 ? kScale : 1;
        Cells cells;
        SolidTriangles solid;
        for (int member = 0; member < 4; ++member) {
            Vector3 low, high;
            for (double Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
                low.*axis = random() % (Cells::kLength - 1);
                high.*axis = low.*axis + 1 + random() % (Cells::kLength - static_cast<int>(low.*axis));
            }
            const int operation = member == 0 ? 0 : static_cast<int>(random() % 3);
            SCOPED_TRACE(testing::Message() << "round " << round << ", member " << member);
            cells.Combine(operation, low, high);
            solid = Combine(
                kOperations[operation], solid,
                TrianglesOf(MakeCube(), MatCompose((high - low) / 2, {}, (high + low) / 2) * placement, member));
            EXPECT_NEAR(Measure(solid).volume / std::pow(scale, 3), cells.GetVolume(), 1e-3);
            EXPECT_NEAR(Measure(solid).area / Square(scale), cells.GetArea(), 1e-3);
            EXPECT_EQ(CountOpenSides(solid), 0);
        }
    }
}

TEST(MeshCsg, BoxesTurnedAgainstEachOtherByAHairStayWhole)
{
    constexpr double kVolumes[] = {20, 4, 8};
    for (const double angle : {0.0002, -0.0002}) {
        const Matrix4 placement = MatCompose({1, 1, 1.5}, {}, {0, 4, 2.5}) * MatCompose(Vector3(1), {0, angle, 0}, {});
        for (int operation = 0; operation < 3; ++operation) {
            SCOPED_TRACE(testing::Message() << angle << ", operation " << operation);
            const SolidTriangles result =
                Combine(kOperations[operation], Box({0, 3, -1}, {1, 6, 3}), TrianglesOf(MakeCube(), placement));
            EXPECT_NEAR(Measure(result).volume, kVolumes[operation], 1e-3);
            EXPECT_EQ(CountOpenSides(result), 0);
        }
    }
}

/// A spindle about the z axis. At each pole its corners have one position, but other normals.
MeshData MakeSpindle()
{
    constexpr int kSegments = 10;
    MeshData mesh;
    for (const auto& [radius, height] :
         {std::pair(0.0, -1.5), std::pair(0.5, -1.0), std::pair(0.6, -0.2), std::pair(0.0, 1.5)}) {
        for (int index = 0; index < kSegments; ++index) {
            const Vector3 outwards = CirclePoint(index, kSegments);
            mesh.vertices.push_back(outwards * radius + Vector3(0, 0, height));
            mesh.normals.push_back(outwards);
        }
    }
    for (int first : {0, kSegments, 2 * kSegments}) {
        for (int index = 0; index < kSegments; ++index) {
            const int next = (index + 1) % kSegments;
            mesh.AddFace(first + index, first + next, first + kSegments + next, first + kSegments + index);
            mesh.faces.back().normals = mesh.faces.back().vertices;
        }
    }
    return mesh;
}

/// One face has a corner in the middle of a side that its neighbour has whole. A triangle without area closes the gap.
MeshData MakeCubeWithNeedle()
{
    MeshData cube = MakeCube();
    const auto [a, b, c, d] = cube.faces.front().vertices;
    const int middle = static_cast<int>(cube.vertices.size());
    cube.vertices.push_back((cube.vertices[a] + cube.vertices[b]) / 2);
    cube.faces.erase(cube.faces.begin());
    cube.AddFace(a, middle, d);
    cube.AddFace(middle, b, c, d);
    cube.AddFace(a, b, middle);
    return cube;
}

/// With so many squares along each side.
MeshData MakeDividedCube(int count)
{
    MeshData divided;
    const MeshData cube = MakeCube();
    for (const WireFace& face : cube.faces) {
        const Vector3 corner = cube.vertices[face.vertices[0]];
        const Vector3 u = (cube.vertices[face.vertices[1]] - corner) / count;
        const Vector3 v = (cube.vertices[face.vertices[3]] - corner) / count;
        for (int index = 0; index < count * count; ++index) {
            const Vector3 start = corner + u * (index % count) + v * (index / count);
            const int first = static_cast<int>(divided.vertices.size());
            divided.vertices.insert(divided.vertices.end(), {start, start + u, start + u + v, start + v});
            divided.AddFace(first, first + 1, first + 2, first + 3);
        }
    }
    return divided;
}

TEST(MeshCsg, FlushAndTouchingSolidsHoldTheRightPoints)
{
    const MeshData cube = MakeCube(), rod = MakeCone(12, 0.5, 0.5), ball = MakeSphere(6), spindle = MakeSpindle();
    const MeshData divided = MakeDividedCube(8);
    MeshData insideOut = cube;
    insideOut.Flip();
    const auto at = [](double x, double y, double z) { return MatCompose(Vector3(1), {}, {x, y, z}); };
    const Matrix4 bore = MatCompose({1, 1, 2}, {}, {0.3, 0.1, -1}),
                  across = MatCompose({1, 1, 3}, {90, 0, 0}, {0, 1.5, 0});
    const struct {
        const char* name;
        const MeshData& first;
        const MeshData& second;
        Matrix4 placement; // of the second
    } cases[] = {
        {"a rod stands on a cube", cube, rod, at(0.3, 0.1, 1)},
        {"a bore ends flush on both sides", cube, rod, bore},
        {"a cone stands on the ground of a cube", cube, MakeCone(12, 0.8, 0), at(0, 0, -1)},
        {"a plane halves a torus", MakeTorus(8, 1, 0.4), cube, at(0, 0, 1)},
        {"pipes of one radius cross", rod, rod, across},
        {"a copy", ball, ball, {}},
        {"a copy, turned by a hair", ball, ball, MatCompose(Vector3(1), {0, 0, 0.0008}, {})},
        {"a divided cube stands on another, turned", divided, divided,
         MatCompose({0.7, 0.7, 1}, {0, 0, 13}, {0.1, 0, 2})},
        {"a divided cube ends flush in another", divided, divided, MatCompose(Vector3(0.5), {}, {0.25, 0, 0.5})},
        {"faces touch", cube, cube, at(2, 0, 0)},
        {"sides touch", cube, cube, at(2, 2, 0)},
        {"corners touch", cube, cube, at(2, 2, 2)},
        {"faces miss each other by a hair", cube, cube, at(2.000002, 1, 0)},
        {"a spindle pierces a cube", cube, spindle, at(0.2, 0.1, 0)},
        {"a cube cuts a spindle", spindle, cube, at(0.2, 0.1, 1)},
        {"a needle closes a cube", MakeCubeWithNeedle(), cube, at(1, 1, 1)},
        {"the first faces inwards", insideOut, rod, bore},
        {"the second faces inwards", rod, insideOut, at(0, 0, 1)},
    };
    std::mt19937 random(1);
    const auto next = [&] { return random() % 1000 * 0.003 - 1.5; };
    for (const auto& each : cases) {
        for (const Matrix4& all : {Matrix4(), MatCompose({1, 1.3, 0.8}, {25, 40, 65}, {5, 2, -4})}) {
            const SolidTriangles a = TrianglesOf(each.first, all), b = TrianglesOf(each.second, each.placement * all);
            for (int operation = 0; operation < 3; ++operation) {
                SCOPED_TRACE(testing::Message() << each.name << ", operation " << operation);
                const SolidTriangles result = Combine(kOperations[operation], a, b);
                EXPECT_EQ(CountOpenSides(result), 0);
                for (int sample = 0; sample < 10; ++sample) {
                    const Vector3 point = Vector3(next(), next(), next()) * all;
                    const bool inA = std::abs(WindingAround(a, point)) > 0.5;
                    const bool inB = std::abs(WindingAround(b, point)) > 0.5;
                    const bool expected = operation == 0 ? inA || inB : inA && inB == (operation == 1);
                    EXPECT_NEAR(WindingAround(result, point), expected, 1e-3);
                }
            }
        }
    }
}

TEST(MeshCsg, OfTwoFlushFacesTheFirstOperandsStays)
{
    const struct {
        Vector3 low, high;
        double areas[3][2]; // by operation, of the faces of A and of B
    } cases[] = {
        {{0, 0, 0}, {1, 2, 1}, {{9, 5}, {5, 1}, {5, 1}}},
        {{2, 0, 0}, {3, 1, 1}, {{9, 5}, {0, 0}, {10, 0}}},
    };
    for (const auto& each : cases) {
        for (int operation = 0; operation < 3; ++operation) {
            const SolidTriangles a = Box({}, {2, 1, 1}, 1), b = Box(each.low, each.high, 2);
            for (const CsgFaces faces : {CsgFaces::OfA, CsgFaces::OfB}) {
                SolidTriangles result;
                MeshCsg({kOperations[operation], faces}, a, b, result);
                const bool ofB = faces == CsgFaces::OfB;
                EXPECT_NEAR(Measure(result).area, each.areas[operation][ofB], 1e-5) << operation << ofB;
                EXPECT_TRUE(std::ranges::all_of(result.GetTags(), [&](int32_t tag) { return tag == 1 + ofB; }));
            }
        }
    }
}

TEST(MeshCsg, APlateStaysLightHoleAfterHole)
{
    constexpr int kHoles = 25;
    const MeshData drill = MakeCone(12, 0.7, 0.7);
    SolidTriangles plate = Box({}, {10, 10, 1});
    for (int hole = 0; hole < kHoles; ++hole) {
        const Vector3 place(1 + 2 * (hole % 5), 1 + 2 * (hole / 5), -1);
        plate = Combine(CsgFlag::Difference, plate, TrianglesOf(drill, MatCompose({1, 1, 3}, {}, place)));
    }
    EXPECT_LE(plate.Count(), 60 * kHoles);
    EXPECT_EQ(CountOpenSides(plate), 0);
}

TEST(MeshCsg, FineFacesAreTidiedUpWhereTheyAreFlush)
{
    const SolidTriangles divided = TrianglesOf(MakeDividedCube(8)), box = Box(Vector3(-1), Vector3(1));
    for (const SolidTriangles* other : {&divided, &box}) {
        for (const unsigned flags : {CsgFlag::Union, CsgFlag::Intersection})
            EXPECT_EQ(Combine(flags, divided, *other).Count(), 12);
    }
}

TEST(MeshCsg, TheFlushFacesOfALatticeHoldNoNeedles)
{
    constexpr double kHalf = 0.07;
    SolidTriangles lattice;
    for (const double place : {0.0, 0.9}) {
        for (const double angle : {45.0, -45.0}) {
            const Matrix4 placement = MatCompose({kHalf, 9, 0.1}, {0, 0, angle}, {place, 0, 0});
            lattice = Combine(CsgFlag::Union, lattice, TrianglesOf(MakeCube(), placement));
        }
    }
    EXPECT_EQ(lattice.Count(), 128);
    for (int index = 0; index < lattice.Count(); ++index)
        EXPECT_FALSE(IsNeedle(lattice.GetTriangle(index).GetPoints(), kHalf));
}

TEST(MeshCsg, AnOpenCutterCutsAsIfItWereClosed)
{
    // Steps that are aligned with a block, and a spindle whose pole lies in a ball. Each lacks what lies far below.
    const struct {
        SolidTriangles target, cutter;
        float below;
    } cases[] = {
        {Box({-1, -3, 2}, {1, 3, 4}), Combine(CsgFlag::Union, Box({-2, -1, 1}, {2, 1, 5}), Box({-3, -2, 0}, {3, 2, 3})),
         0.1f},
        {TrianglesOf(MakeSphere(6)), TrianglesOf(MakeSpindle(), MatCompose(Vector3(1.4), {}, {-0.4, -0.7, -0.8})), -2},
    };
    for (const auto& [target, cutter, below] : cases) {
        SolidTriangles open;
        for (int index = 0; index < cutter.Count(); ++index) {
            const SolidTriangles::Triangle triangle = cutter.GetTriangle(index);
            if (std::ranges::any_of(triangle.GetPoints(), [&](const CsgPoint& point) { return point[2] > below; }))
                open.AddTriangle(triangle);
        }
        ASSERT_NE(CountOpenSides(open), 0);
        EXPECT_NEAR(Measure(Combine(CsgFlag::Difference, target, open)).volume,
                    Measure(Combine(CsgFlag::Difference, target, cutter)).volume, 1e-4);
    }
}

TEST(MeshCsg, AnOpenOperandMayBeAskedForAlone)
{
    const SolidTriangles sheet = TrianglesOf(MakePlane(), MatCompose(Vector3(3), {}, {0, 0, 0.5}));
    const SolidTriangles cube = Box(Vector3(-1), Vector3(1));
    SolidTriangles ofFirst, ofSecond;
    MeshCsg({CsgFlag::AInsideB}, sheet, cube, ofFirst);
    MeshCsg({CsgFlag::BInsideA}, cube, sheet, ofSecond);
    EXPECT_NEAR(Measure(ofFirst).area, 4, 1e-5);
    EXPECT_NEAR(Measure(ofSecond).area, 4, 1e-5);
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

TEST(MeshCsg, WhereAnOperandOverlapsItselfItIsHollow)
{
    const auto cubeWith = [](const SolidTriangles& part) {
        SolidTriangles both = Box({}, Vector3(2));
        for (int index = 0; index < part.Count(); ++index)
            both.AddTriangle(part.GetTriangle(index));
        return both;
    };
    const SolidTriangles crossing = cubeWith(Box({1, 0.5, -1}, {3, 1.5, 1})),
                         nested = cubeWith(Box(Vector3(1), Vector3(1.9)));
    const struct {
        SolidTriangles first, second;
        double areas[3]; // by operation
    } cases[] = {
        {crossing, Box(Vector3(-9), {9, 9, 0.5}), {1349, 23, 25}},
        {nested, Box(Vector3(1.2), Vector3(1.8)), {31.02, 0, 28.86}},
    };
    for (const auto& [first, second, areas] : cases) {
        for (int operation = 0; operation < 3; ++operation)
            EXPECT_NEAR(Measure(Combine(kOperations[operation], first, second)).area, areas[operation], 1e-3);
    }
    const SolidTriangles sheet = TrianglesOf(MakePlane(), MatCompose(Vector3(9), {}, {0, 0, 0.5}));
    SolidTriangles rest;
    MeshCsg({CsgFlag::Difference, CsgFaces::OfA}, sheet, crossing, rest);
    EXPECT_NEAR(Measure(rest).area, 320, 1e-3);
}

TEST(MeshCsg, ARingThatReachesPastItsAxisIsCutInGoodTime)
{
    // All its meridians cross in two points, and a side of the box runs through both.
    const SolidTriangles ring = TrianglesOf(MakeTorus(64, 0.6, 1));
    EXPECT_GT(Combine(CsgFlag::Difference, ring, Box({-2, -2, -0.2}, {2, 0, 1.8})).Count(), ring.Count() / 2);
}

TEST(MeshCsg, AnOpenRingThatReachesPastItsAxisIsCutNearlyAsAClosedOne)
{
    MeshData ring = MakeTorus(64, 0.6, 1);
    const SolidTriangles closed = TrianglesOf(ring), box = Box({-2, -2, -0.2}, {2, 0, 1.8});
    ring.faces.pop_back();
    const double expected = Measure(Combine(CsgFlag::Difference, closed, box)).area;
    EXPECT_NEAR(Measure(Combine(CsgFlag::Difference, TrianglesOf(ring), box)).area, expected, 0.02 * expected);
}

TEST(MeshCsg, ACutEndsWhenItsWatchSaysSo)
{
    const SolidTriangles a = TrianglesOf(MakeSphere(64)),
                         b = TrianglesOf(MakeSphere(64), MatCompose(Vector3(1), {}, {1, 0, 0}));
    int asked = 0;
    const auto cut = [&](int last) {
        asked = 0;
        CsgWatch watch([&] { return ++asked != last; }, {});
        SolidTriangles result;
        MeshCsg({.flags = CsgFlag::Union, .threads = CsgThreads::One, .watch = &watch}, a, b, result);
    };
    cut(0);
    const int all = asked;
    ASSERT_GT(all, 3);
    for (const int last : {3, all}) {
        EXPECT_THROW(cut(last), CsgStopped);
        EXPECT_EQ(asked, last);
    }
}

TEST(CsgOperand, TellsHowItsSurfaceMeetsItself)
{
    const SolidTriangles box = Box({}, Vector3(2));
    MeshData tip; // lies in the top by a hair, at a corner
    tip.vertices = {{1.99999, 1.999995, 2}, {3, 2.5, 1}, {3, 2.5, 4}};
    tip.AddFace(0, 1, 2);
    MeshData needle;
    needle.vertices = {{1, 1, 1}, {3, 1, 1}, {2, 1.00003, 1}};
    needle.AddFace(0, 1, 2);
    const struct {
        const char* name;
        SolidTriangles other;
        SelfContact contact;
    } cases[] = {
        {"apart", Box(Vector3(3), Vector3(4)), SelfContact::None},
        {"faces touch", Box({2, 0.5, 0}, {4, 1, 2}), SelfContact::None},
        {"corners touch", TrianglesOf(tip), SelfContact::None},
        {"a needle crosses", TrianglesOf(needle), SelfContact::None},
        {"the same twice", box, SelfContact::Overlap},
        {"aligned", Box({1, 0, 0}, {3, 2, 2}), SelfContact::Overlap},
        {"crossing", Box({1, 0.5, 0.5}, {3, 1, 1}), SelfContact::Crossing},
    };
    for (const auto& [name, other, contact] : cases) {
        std::vector<CsgPoint> points;
        std::vector<CornerIndices> corners;
        for (const SolidTriangles* each : {&box, &other}) {
            for (int index = 0; index < each->Count(); ++index) {
                const int first = static_cast<int>(points.size());
                std::ranges::copy(each->GetTriangle(index).GetPoints(), std::back_inserter(points));
                corners.push_back({first, first + 1, first + 2});
            }
        }
        CsgOperand operand(points, corners, nullptr);
        operand.BuildTree(operand, 0);
        EXPECT_EQ(operand.FindSelfContact(), contact) << name;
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
        MeshCsg({.flags = flags, .plane = &below}, Box(Vector3(-1), Vector3(1)), TrianglesOf(square), rest);
        EXPECT_NEAR(Measure(rest).volume, volume, 1e-5);
        EXPECT_TRUE(Measure(rest).IsClosed());
    }
}

TEST(CsgSolid, CountsASharedSideOnceAndAGrazedOutlineTwice)
{
    const auto holds = [](SolidTriangles triangles, const DoublePoint& point) {
        CsgSolid<CsgVertex, int64_t> solid;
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
