/*
 * Checks the points and wire meshes of a patch against counts and positions worked out by hand. A
 * sheet of m by n sub-patches has (3m + 1)(3n + 1) points, as neighbours share a row of them, and
 * the points on such a seam follow the ones beside them. After a point is moved directly, the
 * dependent points have to be updated before the mesh is rebuilt.
 */
#include "MeshMeasures.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

// The base TestScene is built before the member, so Add already has a document to put the patch
// in.
struct PatchTest : testing::Test, TestScene {
    Patch& patch = Add<Patch>();
};

TEST_F(PatchTest, ASheetStaysSmoothAcrossItsSeam)
{
    ASSERT_TRUE(patch.CreateFlatSheet(2, 1));
    EXPECT_EQ(patch.GetPointCount(), 28);
    EXPECT_THAT(patch.GetPoint(0).position, IsAt(-3, -2, 0));
    EXPECT_EQ(CountsOf(patch.GetCurrentWire().GetMesh()), (Counts{162, 288, 324, 256}));

    patch.GetPoint(2).Move({0, 0, 2}, patch.GetPointArray());
    patch.UpdateDependentPoints();
    // Point 3 lies on the seam between points 2 and 4, whose heights are now 2 and 0, so it goes
    // to 1.
    EXPECT_THAT(patch.GetPoint(3).position, IsAt(0, -2, 1));
    const MeshData& mesh = Rebuilt(patch);
    // Vertex 72 = 8 * 9 starts the last row of the first sub-patch and 81 the first row of the
    // second. They share a place but not a vertex, so the seam is smooth only if their normals
    // agree.
    EXPECT_THAT(mesh.vertices[72], IsAt(0, -2, 1));
    EXPECT_THAT(mesh.normals[72], IsAt(mesh.normals[81]));
    EXPECT_TRUE(NormalsGoWithFaces(mesh));
}

TEST_F(PatchTest, CylindersCloseAroundTheAxis)
{
    Vector3 min, max;
    ASSERT_TRUE(patch.CreateCylinder4(2));
    EXPECT_EQ(patch.GetPointCount(), 84);
    EXPECT_EQ(patch.GetSubPatches().size(), 8u);
    EXPECT_TRUE(std::ranges::none_of(patch.GetPointArray().subspan(36, 12), &PatchPoint::IsMarkable));
    patch.GetExtents(min, max, true);
    EXPECT_THAT(min, IsAt(-1, -1, 0));
    EXPECT_THAT(max, IsAt(1, 1, 3));

    ASSERT_TRUE(patch.CreateCylinder2(1));
    // Six points go around, and column 6 wraps to column 0, so this corner is 3 * 6 + 0 = 18.
    EXPECT_EQ(patch.GetSubPatches()[1].GetIndex(3, 3), 18);
    patch.GetExtents(min, max, true);
    EXPECT_THAT(max, IsNear(Vector3(1, 1, 6), 1e-5));
}

TEST_F(PatchTest, WhatPassesTheLimitsChangesNothing)
{
    patch.CreateFlatSheet(1, 1);
    // 33 * 32 = 1056 sub-patches are too many. 0x10000 * 0x10000 wraps to 0 in 32 bits, so a check
    // of such a product would miss it.
    EXPECT_FALSE(patch.CreateFlatSheet(33, 32) || patch.CreateFlatSheet(0x10000, 0x10000) ||
                 patch.CreateFlatSheet(0, 1));
    EXPECT_FALSE(patch.CreateCylinder2(8) || patch.CreateCylinder4(257) || patch.CreateCylinder4(0));
    EXPECT_FALSE(patch.SetPointCount(0x10000) || patch.SetSubPatchCount(1025) || patch.SetIndex(0, 0, 0, 16));
    EXPECT_EQ(CountsOf(Rebuilt(patch)), (Counts{81, 144, 162, 128}));

    ASSERT_TRUE(patch.SetPointCount(4));
    EXPECT_EQ(patch.GetSubPatches()[0].GetIndex(3, 3), 0);
}

TEST_F(PatchTest, MarkedPointsAreEditedAndDependentOnesFollow)
{
    patch.CreateFlatSheet(2, 2);
    patch.MarkAll();
    // Of 7 * 7 = 49 points, the 13 on the two seams can't be marked.
    EXPECT_EQ(patch.CountMarkedPoints(), 36);
    patch.GetPoint(16).Unmark();
    patch.InvertMarks();
    patch.SetMarkedCoordinates({}, {}, 3.75);
    // A step of 0 leaves x and y alone, while 3.75 goes to 4. Point 24, where the seams cross,
    // gets a quarter of that.
    patch.SnapMarkedToGrid(0, 0, 0.5);
    Vector3 centre;
    ASSERT_TRUE(patch.GetMarkedCentre(centre));
    EXPECT_THAT(centre, IsAt(-1, -1, 4));
    EXPECT_THAT(patch.GetPoint(24).position, IsAt(0, 0, 1));

    patch.Mirror(3);
    EXPECT_THAT(patch.GetPoint(24).position, IsAt(0, 0, -1));
}

TEST_F(PatchTest, TheFarthestPointIsMirroredToo)
{
    patch.CreateFlatSheet(1, 1);
    // Twice this number is no longer finite, and the result shows that the mirror lies at zero,
    // not at the patch's centre.
    patch.GetPoint(0).position.z = -1e308;
    patch.Mirror(3);
    EXPECT_EQ(patch.GetPoint(0).position.z, 1e308);
}

TEST_F(PatchTest, ACopyHasTheDefaultSteps)
{
    patch.SetSteps(1);
    patch.CreateFlatSheet(1, 1);
    EXPECT_EQ(patch.GetCurrentWire().GetMesh().vertices.size(), 4u);
    EXPECT_EQ(patch.Copy()->GetCurrentWire().GetMesh().vertices.size(), 81u);
}

} // namespace
} // namespace zelto::test
