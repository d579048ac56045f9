#include "renderer/Inspection.h"
#include "renderer/fields/MarchingCubes.h"

#include <set>

namespace vextral::test {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

constexpr RtVector kX{1, 0, 0}, kZ{0, 0, 1};
/// Of a component of radius 1 and strength 1 at the threshold 0.5.
const double kRadius = std::sqrt(1 - std::sqrt(0.5));

class BlobTest : public Inspection {
protected:
    BlobTest() { SetBlobThreshold(scene, blob, 0.5); }

    VxHandle blob = CreateBlob(scene);
};

TEST_F(BlobTest, FieldsAddUpWithEverySolver)
{
    SetBlobThreshold(scene, blob, 0.6);
    for (const double x : {-0.5, 0.5})
        EXPECT_EQ(AddBlobSphereComponent(scene, blob, x, 0, 0, 1, 1), blob);
    for (const int solver : {0, 1, 2, 5}) {
        SetBlobSolver(scene, blob, solver);
        EXPECT_NEAR(Probe({0, 0, -5}, kZ).distance, 4.550247, 2e-6);
    }
}

TEST_F(BlobTest, RayPassesHundredsOfComponents)
{
    for (int i = 0; i < 600; ++i)
        AddBlobSphereComponent(scene, blob, 0, 0, i * 0.5, 1, i == 599 ? 1 : 1e-9);
    EXPECT_NEAR(Nearest({{0, 0, -5}, kZ}).world_point.z, 299.5 - kRadius, 1e-7);
}

TEST_F(BlobTest, CylinderIsACapsuleOfEvenField)
{
    EXPECT_EQ(AddBlobCylinderComponent(scene, blob, 0, 0, 0, 0, 0, 2, 1, 1), 3);
    EXPECT_NEAR(Nearest({{0, 0, -5}, kZ}).t, 5 - kRadius, 1e-9) << "along the axis";
    EXPECT_EQ(Nearest({{0.6, 0, -5}, kZ}).prim, nullptr) << "beside it";
    for (const double z : {0, 1, 2}) {
        const auto hits = Crossings({{0, 0, z}, kX});
        ASSERT_THAT(hits, SizeIs(1)) << "from the axis";
        EXPECT_NEAR(hits[0].t, kRadius, 1e-9);
        EXPECT_FALSE(IsInside(blob, {0.6, 0, z}));
    }
    EXPECT_EQ(AddBlobCylinderComponent(scene, blob, 9, 0, 0, 9, 0, 0, 1, 1), 6);
    EXPECT_NEAR(Nearest({{9, 0, -5}, kZ}).t, 5 - kRadius, 1e-9) << "without length it is a sphere";
}

TEST_F(BlobTest, EditsShowInTheNextPictureAndPolygons)
{
    EXPECT_THAT(PolygonsOf(blob), SizeIs(0));
    for (const double radius : {0.0, -1.0, double(NAN)})
        AddBlobSphereComponent(scene, blob, 0, 0, 0, radius, 1);
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, nullptr);

    AddBlobSphereComponent(scene, blob, 0, 0, 0, 1, 1);
    const double one = SignedVolume(PolygonsOf(blob));
    EXPECT_NEAR(one, 4 * kPi / 3 * std::pow(kRadius, 3), 0.01);
    AddBlobSphereComponent(scene, blob, 3, 0, 0, 1, 1);
    EXPECT_EQ(Probe({3, 0, -5}, kZ).prim, blob);
    EXPECT_NEAR(SignedVolume(PolygonsOf(blob)), 2 * one, 0.05);
    SetBlobThreshold(scene, blob, 1.1);
    EXPECT_THAT(PolygonsOf(blob), SizeIs(0));
    EXPECT_EQ(Probe({0, 0, -5}, kZ).prim, nullptr);
}

/// With a threshold of 0.5 and cells of unit size.
std::vector<SurfacePolygon> March(int cells, const std::function<double(const RtVector&)>& value)
{
    std::vector<SurfacePolygon> triangles;
    const auto keep = [&](const TriangleRecord& record) {
        triangles.emplace_back().n = 3;
        for (int i = 0; i < 3; ++i) {
            triangles.back().v[i].world_point = record.points[i];
            triangles.back().v[i].normal = record.normals[i];
        }
    };
    EXPECT_EQ(MarchingCubes(cells, cells, cells, {{}, RtVector{1, 1, 1} * cells}, 0.5, {value, nullptr, keep}), cells);
    return triangles;
}

TEST(MarchingCubes, ClosesEveryCaseAndSamplesEachPointOnce)
{
    for (unsigned below = 0; below < 255; ++below) {
        // The middle cell has this case, and all around is outside.
        std::multiset<std::array<double, 3>> sampled;
        const auto triangles = March(3, [&](const RtVector& p) {
            sampled.insert({p.x, p.y, p.z});
            const bool isInner = BoundingBox{{1, 1, 1}, {1, 1, 1}}.Contains(p);
            return isInner && !(below >> int(p.x + 2 * p.y + 4 * p.z - 7) & 1) ? 0.6 + p.x / 9 : 0;
        });
        EXPECT_EQ(UnmatchedEdges(triangles), 0) << "case " << below;
        EXPECT_GT(SignedVolume(triangles), 0) << "case " << below;
        EXPECT_THAT(sampled, SizeIs(64));
    }
}

TEST(MarchingCubes, KeepsTheOrderOfItsTables)
{
    const auto corners = [](const SurfacePolygon& t) {
        return std::array{t.v[0].world_point, t.v[1].world_point, t.v[2].world_point};
    };
    const auto one = March(1, [](const RtVector& p) { return p == RtVector{} ? 0 : 1; });
    ASSERT_THAT(one, SizeIs(1));
    EXPECT_THAT(corners(one[0]), ElementsAre(Is(0, 0.5, 0), Is(0.5, 0, 0), Is(0, 0, 0.5)));
    EXPECT_THAT(one[0].v[0].normal, Is(RtVector{1, 1, 1}.Normalized()));

    const auto two = March(1, [](const RtVector& p) { return p.z == 0 && p.x != p.y ? 0 : 1; });
    ASSERT_THAT(two, SizeIs(2));
    EXPECT_THAT(corners(two[0]), ElementsAre(Is(0.5, 0, 0), Is(1, 0.5, 0), Is(1, 0, 0.5)));
    EXPECT_THAT(March(1, [](const RtVector& p) { return 0.5 + p.x; }), SizeIs(0)) << "at the threshold is not below it";
}

} // namespace
} // namespace vextral::test
