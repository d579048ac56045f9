/*
 * Builds extrusions, tapers and lathes in a test scene, changes their settings and measures the
 * meshes that come out: counts, single points, volume, closedness and normals. Each change is
 * followed by a rebuild before the mesh is looked at. Other tests cover the extents, the limits on
 * divisions, the face budget that the wires of a scene share, and the editing of nodes. The last
 * one checks the triangulation of a large outline on its own.
 */
#include "MeshMeasures.h"
#include "model/curves/SnapHalfUp.h"
#include "model/curves/SweepSampling.h"
#include "model/polygons/EarClipping.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

using enum SplineType;
using testing::Contains;
using testing::ElementsAre;

constexpr int kOn = SweepNode::kOnCurve;
// Without symmetry, with a dent at the third node and two neighbouring nodes off the curve, so a
// mirrored, reversed or convex-only treatment shows up.
const std::vector<SweepNode> kLopsided{{-1, -1, kOn}, {1.5, -0.8}, {0.4, 0.1, kOn}, {1, 1.2}, {-0.7, 0.9}};

struct SweepTest : testing::Test, TestScene {};

TEST_F(SweepTest, AnExtrusionFollowsItsBevelAndSpline)
{
    auto& sweep = Add<TranslationalSweep>();
    // Four nodes at two heights give 8 vertices and 4 + 4 + 4 = 12 edges. The last number counts
    // faces: 4 sides and two triangles for each cap.
    EXPECT_EQ(CountsOf(sweep.GetCurrentWire().GetMesh()), (Counts{8, 12, 10, 8}));
    sweep.SetBevelWidth(0.25);
    EXPECT_EQ(CountsOf(Rebuilt(sweep)), (Counts{16, 28, 26, 16}));
    // The bevel adds two rings, 0.25 in from either end of the height 0 to 1, where the outline is
    // pushed out from 1 to 1.25.
    EXPECT_THAT(Rebuilt(sweep).vertices, Contains(IsAt(-1.25, -1.25, 0.75)));
    EXPECT_THAT(Rebuilt(sweep).vertices, Contains(IsAt(-1.25, -1.25, 0.25)));

    sweep.SetBevelWidth(0);
    sweep.SetSplineType(Cubic);
    EXPECT_EQ(Rebuilt(sweep).vertices.size(), 32u);
    // Halfway between two nodes the cubic weighs them 9/16 each and the nodes beyond -1/16 each:
    // in y, -18/16 - 2/16 = -1.25.
    EXPECT_THAT(Rebuilt(sweep).vertices, Contains(IsAt(0, -1.25, 0)));
    sweep.SetSplineType(Quadratic);
    // The quadratic uses only the node before the piece: -1/8, 3/4 and 3/8 on (-1, 1), (-1, -1)
    // and (1, -1) give (-0.25, -1.25).
    EXPECT_THAT(Rebuilt(sweep).vertices, Contains(IsAt(-0.25, -1.25, 0)));
}

TEST_F(SweepTest, ClosedSweepsAreSolidsThatFaceOutwards)
{
    // The pairs include a bottom above the top, heights below zero, and for the taper an apex at
    // either end or in between, where z passes zero.
    const std::pair<double, double> heights[] = {{0, 1}, {0.5, 2}, {2, 0.5}, {1, 0}, {-2, -1}, {-1, 2}};
    // Both elements need the same pointer type for the braced list to be deduced, hence the cast.
    for (TranslationalSweep* sweep :
         {&Add<TranslationalSweep>(), static_cast<TranslationalSweep*>(&Add<TaperingSweep>())}) {
        for (const SplineType type : {Linear, Quadratic, Cubic, Glyph}) {
            for (const auto& [bottom, top] : heights) {
                for (const int variant : {0, 1, 2, 3}) {
                    SCOPED_TRACE(fmt::format("{} {} {}..{} {}", sweep->GetName(), int(type), bottom, top, variant));
                    // The nodes are set anew for each case because odd variants reverse them in
                    // place.
                    sweep->GetNodeList() = kLopsided;
                    if (variant & 1)
                        std::ranges::reverse(sweep->GetNodeList());
                    sweep->SetBevelWidth(variant & 2 ? 0.01 : 0);
                    sweep->SetDivisions(8);
                    sweep->SetSplineType(type);
                    sweep->SetBottomZ(bottom);
                    sweep->SetTopZ(top);
                    const MeshData& mesh = Rebuilt(*sweep);
                    EXPECT_TRUE(IsWatertight(mesh));
                    EXPECT_GT(SignedVolume(mesh), 0.5);
                    EXPECT_TRUE(NormalsGoWithFaces(mesh));
                }
            }
        }
    }
}

TEST_F(SweepTest, ATaperEndsInAnApexOrACap)
{
    auto& taper = Add<TaperingSweep>();
    // With its bottom at 0 the taper shrinks to a point: 4 + 1 vertices, and 4 sides plus 2 cap
    // triangles make 6 faces. At 0.5 a second cap takes the place of the apex.
    EXPECT_THAT(CountsOf(Rebuilt(taper)), ElementsAre(5, 8, 5, 6));
    taper.SetBottomZ(0.5);
    EXPECT_THAT(CountsOf(Rebuilt(taper)), ElementsAre(8, 12, 6, 8));

    for (const SplineType type : {Linear, Quadratic, Cubic, Glyph}) {
        taper.SetSplineType(type);
        // The comparison is exact, so the far end of the texture must come out as 1.0 itself and
        // not as a rounded sum near it.
        EXPECT_EQ(std::ranges::max(Rebuilt(taper).texCoords, {}, &Vector3::x).x, 1.0);
    }
}

TEST_F(SweepTest, ALatheHasARingForEachStep)
{
    auto& lathe = Add<RotationalSweep>();
    // 4 nodes on 16 rings make 64 vertices, and 3 lines between them 48 faces.
    EXPECT_EQ(CountsOf(Rebuilt(lathe)), (Counts{64, 112, 128, 48}));
    // Each curve piece is drawn with 4 lines. Four nodes give 2 quadratic pieces, 1 cubic piece or
    // 3 glyph pieces, so 2 * 4 + 1 = 9, 5 and 13 points.
    for (const auto& [type, points] : {std::pair{Quadratic, 9u}, {Cubic, 5u}, {Glyph, 13u}}) {
        lathe.SetSplineType(type);
        EXPECT_EQ(Rebuilt(lathe).vertices.size(), 16 * points);
    }

    lathe.GetNodeList() = {{0, 1}, {1, 0}, {0, -1}};
    lathe.SetSplineType(Linear);
    lathe.SetSmoothing(false);
    // The profile makes two cones of height 1 on a common base. With 16 corners on the unit circle
    // the base measures about 3.06, so the volume is about 2 * 3.06 / 3 = 2.04.
    EXPECT_GT(SignedVolume(Rebuilt(lathe)), 2.0) << "a closed profile that runs downwards";
    EXPECT_TRUE(NormalsGoWithFaces(Rebuilt(lathe)));
}

TEST_F(SweepTest, ExtentsAreThoseOfTheTrueSurface)
{
    const auto extents = [&](Object& object) {
        Update();
        std::array<Vector3, 2> box;
        object.GetExtents(box[0], box[1], true);
        return box;
    };
    auto& taper = Add<TaperingSweep>();
    taper.SetTopZ(2);
    // The outline grows with z, so the square from -1 to 1 is twice as large at z = 2.
    EXPECT_THAT(extents(taper), ElementsAre(IsAt(-2, -2, 0), IsAt(2, 2, 2)));

    Group& group = Add<Group>();
    auto& lathe = Add<RotationalSweep>({}, &group);
    // Three steps draw a triangle that cannot touch all four sides of the box; the extents have to
    // come from the circle.
    lathe.SetRotationalDivisions(3);
    EXPECT_THAT(extents(AddReference(group)), ElementsAre(IsAt(-2, -2, -1), IsAt(2, 2, 1)));
    // A node left of the axis sweeps the same circle as one on the right, so -3 counts as a radius
    // of 3.
    lathe.GetNodeList()[1].x = -3;
    EXPECT_THAT(extents(lathe), ElementsAre(IsAt(-3, -3, -1), IsAt(3, 3, 1)));

    auto& round = Add<TranslationalSweep>();
    round.SetSplineType(Cubic);
    // With one line for each piece the wire runs straight between the nodes at 1, while the true
    // curve swells to 1.25.
    round.SetDivisions(1);
    EXPECT_THAT(extents(round), ElementsAre(IsAt(-1.25, -1.25, 0), IsAt(1.25, 1.25, 1)));
}

TEST_F(SweepTest, WhatMakesNoSurfaceHasAnEmptyWire)
{
    auto& lathe = Add<RotationalSweep>();
    lathe.GetNodeList().pop_back();
    // A cubic piece takes four nodes, and the profile has three left.
    lathe.SetSplineType(Cubic);
    auto& thereAndBack = Add<TranslationalSweep>();
    thereAndBack.GetNodeList() = {{0, 0}, {1, 0}, {0, 0}};
    auto& flat = Add<TaperingSweep>();
    flat.SetBottomZ(1);
    auto& unknown = Add<TranslationalSweep>();
    unknown.SetSplineType(SplineType(9));
    auto& bare = Add<TaperingSweep>();
    // Mirroring and searching must cope with an empty node list as well.
    bare.GetNodeList().clear();
    bare.SetSplineType(Glyph);
    bare.Mirror(1);
    EXPECT_EQ(bare.FindNearestNode({}), nullptr);

    for (Sweep* sweep : std::initializer_list<Sweep*>{&lathe, &thereAndBack, &flat, &unknown, &bare})
        EXPECT_EQ(Rebuilt(*sweep), MeshData()) << sweep->GetName();
}

TEST_F(SweepTest, StoredDivisionsAreKeptWithinReason)
{
    auto& sweep = Add<TranslationalSweep>();
    sweep.SetSplineType(Cubic);
    sweep.SetDivisions(0);
    // Zero divisions are drawn as one: 4 nodes at 2 heights.
    EXPECT_EQ(Rebuilt(sweep).vertices.size(), 8u);

    auto& lathe = Add<RotationalSweep>();
    lathe.SetSplineType(Glyph);
    lathe.SetDivisions(0xffff);
    lathe.SetRotationalDivisions(0xffff);
    // Only the sampling is computed, not the mesh. Unlimited, 3 pieces * 65535 * 65535 would come
    // to almost 13 thousand million faces.
    const auto countFaces = [&] {
        const SweepSampling sampling = SampleSweep(lathe);
        return std::ssize(sampling.curve) * sampling.steps * sampling.rings;
    };
    EXPECT_LE(countFaces(), 1'000'000) << "a few bytes of a file";
    EXPECT_EQ(lathe.GetDivisions(), 0xffff);

    lathe.SetSplineType(SplineType::Quadratic);
    // A quadratic profile of n nodes has n - 2 pieces, so 1002 nodes give 1000.
    lathe.GetNodeList().assign(1002, {1, 1});
    lathe.SetDivisions(kMostDivisions);
    lathe.SetRotationalDivisions(kMostRotationalDivisions);
    EXPECT_EQ(countFaces(), 1000 * kMostDivisions * kMostRotationalDivisions) << "what the user can choose";
}

TEST_F(SweepTest, TheWiresOfASceneShareTheirFaces)
{
    // Asking for the maximum tells how much is free. The tests below rely on this asking not using
    // up any of the budget.
    const auto countFree = [&] { return doc.GetFaceBudget().Grant(kMaxWireFaces, kMaxWireFaces); };
    ASSERT_EQ(countFree(), kMaxWireFaces);
    auto& lathe = Add<RotationalSweep>();
    auto& patch = Add<Patch>();
    patch.CreateCylinder4(1);
    const auto expectShared = [&] {
        EXPECT_EQ(countFree(), kMaxWireFaces - std::ssize(Rebuilt(lathe).faces) - std::ssize(Rebuilt(patch).faces));
    };
    expectShared();
    lathe.SetRotationalDivisions(300);
    expectShared();
    doc.DeleteAllObjects();
    EXPECT_EQ(countFree(), kMaxWireFaces);
}

TEST_F(SweepTest, AMirroredGlyphSectionIsTheMirrorImage)
{
    auto& sweep = Add<TranslationalSweep>();
    sweep.GetNodeList() = kLopsided;
    sweep.SetSplineType(Glyph);
    const MeshData before = Rebuilt(sweep);

    sweep.Mirror(1);
    // Mirroring also reverses the order, so the last node, (-0.7, 0.9), comes first and the
    // outline keeps its direction of turning.
    EXPECT_EQ(sweep.GetNodeList().front(), (SweepNode{0.7, 0.9}));
    ASSERT_EQ(Rebuilt(sweep).vertices.size(), before.vertices.size());
    for (const Vector3& vertex : Rebuilt(sweep).vertices)
        EXPECT_THAT(before.vertices, Contains(IsAt(-vertex.x, vertex.y, vertex.z)));
    sweep.Mirror(1);
    EXPECT_EQ(sweep.GetNodeList(), kLopsided);
}

TEST(SnapHalfUp, KeepsAValueOfTooManySteps)
{
    // The quotient -1e309 is beyond the range of a double, so rounding it would lose the value.
    EXPECT_EQ(SnapHalfUp(-1e308, 0.1), -1e308);
}

TEST_F(SweepTest, NodesAreInsertedFoundAndSnapped)
{
    // The index tells the piece that is split: 1 lies between the first two nodes, 4 on the
    // closing piece after the last one. The glyph outline already passes through (-1, 0), halfway
    // between two nodes that are off the curve.
    const std::tuple<SplineType, Vector3, int, Vector3> insertions[] = {
        {Linear, {0, -3, 0}, 1, {0, -1, 0}},
        {Cubic, {-3, 0, 0}, 4, {-1.25, 0, 0}},
        {Glyph, {-3, 0, 0}, 0, {-1, 0, 0}},
    };
    for (const auto& [type, near, index, place] : insertions) {
        auto& sweep = Add<TranslationalSweep>();
        sweep.SetSplineType(type);
        sweep.MarkAllNodes();
        sweep.InsertNodeNear(near);
        EXPECT_THAT(sweep.GetNodeList().at(index).GetPosition(), IsAt(place));
        EXPECT_EQ(sweep.CountMarkedNodes(), 0);
    }

    auto& sweep = Add<TranslationalSweep>();
    sweep.GetNodeList() = {{0.25, 0.3}, {-0.25, 0.3}, {0.3, 0.9, SweepNode::kMarked}};
    // The first two nodes are equally far from the origin, and the earlier one wins.
    EXPECT_EQ(sweep.FindNearestNode({}), &sweep.GetNodeList()[0]);
    sweep.ToggleNodeMarks();
    sweep.SnapMarkedNodes(0.5, 0);
    // Toggling leaves the first two nodes marked. In steps of 0.5, 0.25 goes up to 0.5 and -0.25
    // goes up to 0, so the mean is 0.25; the step 0 leaves y alone.
    EXPECT_THAT(sweep.GetMarkedCentroid(), IsAt(0.25, 0.3, 0));
    EXPECT_EQ(sweep.GetNodeList()[2], (SweepNode{0.3, 0.9}));
}

TEST(TriangulatePolygon, FillsAWindingOutlineOfAnySize)
{
    for (const double size : {1e-4, 1.0, 1e5}) {
        std::vector<Vector3> star;
        double area = 0;
        for (int i = 0; i < 2000; ++i) {
            const double angle = i * kPi / 1000, radius = size * (2 + std::sin(31 * angle));
            star.emplace_back(radius * std::cos(angle), radius * std::sin(angle), 0);
        }
        for (size_t i = 0; i < star.size(); ++i)
            area += CrossProduct(star[i], star[(i + 1) % star.size()]).z;

        const auto ears = TriangulatePolygon(star);
        double filled = 0;
        // Both sums are twice the area. Lengths are never negative, so overlapping or turned
        // triangles would raise the total instead of cancelling out.
        for (const auto& [a, b, c] : ears)
            filled += CrossProduct(star[b] - star[a], star[c] - star[a]).Length();
        EXPECT_EQ(ears.size(), star.size() - 2);
        EXPECT_NEAR(filled / area, 1, 1e-9);
    }
}

} // namespace
} // namespace zelto::test
