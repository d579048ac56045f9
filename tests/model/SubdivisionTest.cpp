/*
 * Checks mesh subdivision on shapes small enough to work out by hand, and the limit normals and
 * stencil weights that go with it. Small builders make the meshes, a helper subdivides them, and
 * results are compared as whole meshes or searched for a point, so that most position checks do
 * not depend on vertex order. Further tests hold the subdivider to leaving its meshes untouched
 * when it refuses or is cancelled, and check how faces are turned to agree.
 */
#include "foundation/Progress.h"
#include "model/subdivision/LimitStencil.h"
#include "model/subdivision/MeshSubdivider.h"
#include "model/wires/Shapes.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pointwise;

// A fourth index of -1 makes a triangle, as in the two-triangle strip further down.
MeshData MeshOf(std::vector<Vector3> vertices, std::initializer_list<std::array<int, 4>> faces)
{
    MeshData mesh;
    mesh.vertices = std::move(vertices);
    for (const auto& [a, b, c, d] : faces)
        mesh.AddFace(a, b, c, d);
    return mesh;
}

MeshData UnitSquare()
{
    return MeshOf({{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}}, {{0, 1, 2, 3}});
}

// A refusal is noted as a failure but does not stop the test, so a comparison that follows may
// fail as well.
MeshData Subdivided(const MeshData& mesh, int levels)
{
    MeshData result;
    EXPECT_TRUE(MeshSubdivider::Subdivide(mesh, result, levels));
    return result;
}

bool Holds(const std::vector<Vector3>& points, const Vector3& sought)
{
    return std::ranges::any_of(points, [&](const Vector3& point) { return point.NearlyEquals(sought); });
}

TEST(Subdivision, OfASquareCarriesTextureMaterialAndTags)
{
    MeshData square = UnitSquare();
    square.texCoords = square.vertices;
    square.faces[0].texCoords = {0, 1, 2, 3};
    square.faces[0].material = 3;
    square.faces[0].sideTags[0] = WireFace::kSharpSide;

    const MeshData result = Subdivided(square, 1);
    // An untagged border corner moves to 3/4 of itself plus 1/8 of each border neighbour: in x, 0
    // + 1/8 * 1 + 1/8 * 0 = 0.125, and likewise in y.
    EXPECT_EQ(result.vertices[0], Vector3(0.125, 0.125, 0));
    ASSERT_EQ(result.faces.size(), 4u);
    for (int corner = 0; corner < 4; ++corner) {
        const WireFace& face = result.faces[corner];
        // Vertices are numbered corners first (0 to 3), then side points (4 to 7), then the centre
        // (8). Corner 0 thus gives 8, 7, 0, 4. The sharp side from 0 to 1 is halved at point 4, so
        // its tag lands on one side each of the faces at corners 0 and 1.
        EXPECT_THAT(face.vertices, ElementsAre(8, 4 + (corner + 3) % 4, corner, 4 + corner));
        EXPECT_THAT(face.sideTags, ElementsAre(0, corner == 1, corner == 0, 0));
        EXPECT_EQ(face.material, 3);
        // The texture keeps its corners in place while the vertices are smoothed; only at the side
        // points, which are plain midpoints, do both agree.
        EXPECT_EQ(result.texCoords[face.texCoords[2]], square.texCoords[corner]);
        EXPECT_TRUE(result.texCoords[face.texCoords[3]].NearlyEquals(result.vertices[face.vertices[3]]));
    }
    EXPECT_EQ(result.texCoords.size(), 13u);
    for (const Vector3& normal : result.normals)
        EXPECT_TRUE(normal.NearlyEquals({0, 0, 1}));

    square.faces[0].cornerTags[0] = WireFace::kSharpCorner;
    EXPECT_EQ(Subdivided(square, 2), Subdivided(Subdivided(square, 1), 1));
    // The sharp tag holds this corner at the origin through both levels; without it the first
    // level already moves it to 0.125.
    EXPECT_TRUE(Holds(Subdivided(square, 2).vertices, {}));
}

TEST(Subdivision, RoundsACubeUpToItsCreases)
{
    MeshData cube = MakeCube();
    const MeshData once = Subdivided(cube, 1);
    // 8 corners, 12 edge points and 6 face points.
    EXPECT_EQ(once.vertices.size(), 26u);
    MeshData rebuilt = once;
    rebuilt.BuildEdges();
    EXPECT_EQ(once, rebuilt);
    // At a corner, the three face centres average 1/3 and the three edge midpoints 2/3 in each
    // coordinate, so (1/3 + 2 * 2/3) / 3 = 5/9.
    EXPECT_TRUE(Holds(once.vertices, Vector3(5.0 / 9)));
    EXPECT_TRUE(Holds(once.vertices, {0.75, 0.75, 0}));
    // Three levels turn 6 faces into 6 * 64 = 384, and a closed mesh of this kind made of quads
    // has two more vertices than faces.
    EXPECT_EQ(Subdivided(cube, 3).vertices.size(), 386u);

    WireFace& top =
        *std::ranges::find_if(cube.faces, [&](const WireFace& face) { return cube.GetFaceNormal(face).z > 0.5; });
    top.sideTags.fill(WireFace::kSharpSide);
    const MeshData creased = Subdivided(cube, 1);
    // Along a crease only the crease neighbours count: 3/4 * 1 + 1/8 * 1 - 1/8 * 1 = 0.75 in x and
    // y, while z stays 1.
    EXPECT_TRUE(Holds(creased.vertices, {0.75, 0.75, 1}));
    EXPECT_TRUE(Holds(creased.vertices, {1, 0, 1}));

    // As a corner with three faces and no crease, the upper end draws the point of an upright edge towards itself.
    top.sideTags.fill(0);
    top.cornerTags.fill(WireFace::kSharpCorner);
    // The weights of the two ends add up to 3/4 and differ by cos(30°) / 2. With the ends at z = 1
    // and z = -1 this leaves about 0.433.
    EXPECT_TRUE(Holds(Subdivided(cube, 1).vertices, {0.75, 0.75, 0.5 * std::cos(kPi / 6)}));
}

TEST(LimitNormals, AreSharedAtSmoothVerticesAndSplitOnBorders)
{
    MeshData cube = MakeCube();
    ASSERT_TRUE(MeshSubdivider::AnalyzeMesh(cube));
    EXPECT_EQ(cube.normals.size(), 8u);
    for (const WireFace& face : cube.faces) {
        for (int corner = 0; corner < 4; ++corner)
            EXPECT_TRUE(
                cube.normals[face.normals[corner]].NearlyEquals(cube.vertices[face.vertices[corner]].Normalized()));
    }

    MeshData strip = MeshOf({{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}}, {{0, 1, 2, -1}, {0, 2, 3, -1}});
    ASSERT_TRUE(MeshSubdivider::AnalyzeMesh(strip));
    // Every vertex lies on the border, so the triangles share no normal along their diagonal
    // either: 2 * 3 = 6 for four vertices.
    EXPECT_EQ(strip.normals.size(), 6u);
}

TEST(LimitStencil, HasTheKnownWeights)
{
    EXPECT_NEAR(InteriorLimitStencil(5).eigenvalue, 0.549988, 1e-6);
    EXPECT_THAT(InteriorLimitStencil(4).second.faces, Pointwise(DoubleNear(1e-9), {1.0, -1.0, -1.0, 1.0}));
    const StencilMask across = BoundaryLimitStencil(3).first;
    EXPECT_THAT(across.edges, Pointwise(DoubleNear(1e-6), {-0.329914, 0.329914, 0.329914, -0.329914}));
    EXPECT_THAT(across.faces, Pointwise(DoubleNear(1e-6), {0.082479, 0.164957, 0.082479}));
}

TEST(Subdivision, OfOddMeshesGivesUnitNormals)
{
    const std::vector<Vector3> points{{0, 0, 0},  {1, 0, 0},   {1, 1, 0},      {0, 1, 0},
                                      {-1, 0, 1}, {-1, -1, 0}, {0.5, 0.5, 0.2}};
    MeshData taggedCube = MakeCube(), fan = MeshOf({{0, 0, 1}}, {});
    taggedCube.faces[0].cornerTags[0] = WireFace::kSharpCorner;
    for (int index = 0; index <= 10000; ++index)
        fan.vertices.push_back(CirclePoint(index, 10001));
    // The 10001 rim points get 10000 triangles, so the wedge from the last point back to the first
    // stays open and the hub is a border vertex with 10000 faces.
    for (int index = 1; index <= 10000; ++index)
        fan.AddFace(0, index, index + 1);

    const MeshData meshes[] = {MeshOf(points, {{0, 1, 2, 6}, {0, 6, 2, 3}}),   // an inner vertex with two faces
                               MeshOf(points, {{0, 1, 2, -1}, {0, 4, 5, -1}}), // two fans on a vertex
                               MeshOf(points, {{0, 0, 1, 2}}),
                               MeshOf(points, {}),
                               taggedCube,
                               fan};
    for (const MeshData& mesh : meshes) {
        // The index comes from the address, so the loop has to go by reference into the array.
        SCOPED_TRACE(&mesh - meshes);
        const MeshData result = Subdivided(mesh, 1);
        EXPECT_TRUE(std::ranges::all_of(result.vertices, &Vector3::IsFinite));
        EXPECT_TRUE(std::ranges::all_of(result.normals, [](const Vector3& n) { return NearlyEqual(n.Length(), 1); }));
    }
}

TEST(Subdivision, RefusesAThirdFaceOnAnEdgeAndTooManyFaces)
{
    MeshData finned = MakeCube(), output = UnitSquare();
    // Eleven levels would make 6 * 4^11, over 25 million faces.
    EXPECT_EQ(MeshSubdivider::Subdivide(finned, output, 11).GetMessage(), "Out Of Memory.");
    finned.vertices.emplace_back(5);
    // Vertex 8 is the point just added. The new triangle is the third face on an edge that two
    // cube faces already share.
    finned.AddFace(finned.faces[0].vertices[0], finned.faces[0].vertices[1], 8);
    const MeshData before = finned;
    EXPECT_EQ(MeshSubdivider::Subdivide(finned, output, 1).GetMessage(), "Irregular Face Neighbours [1] found!");
    EXPECT_FALSE(MeshSubdivider::AnalyzeMesh(finned));
    EXPECT_EQ(finned, before);
    EXPECT_EQ(output, UnitSquare());
}

TEST(Subdivision, LeavesTheOutputAsItWasWhereverItIsCancelled)
{
    struct : Progress {
        void Poll() override
        {
            if (--patience == 0)
                Cancel();
        }
        int patience = 0;
    } user;
    const MeshData cube = MakeCube();
    MeshData output = UnitSquare();
    int cancelled = 0;
    const auto subdivide = [&] {
        // The first run is cancelled at its first poll, the next at its second, and so on until a
        // run ends before its patience does. This covers each poll as a point of cancelling.
        user.patience = cancelled + 1;
        return MeshSubdivider::Subdivide(cube, output, 2, &user);
    };
    for (SubdivisionResult result = subdivide(); !result; ++cancelled, result = subdivide()) {
        // Stopping here matters: a failure for another reason would come back on each round and
        // the loop would never end.
        ASSERT_TRUE(result.cancelled);
        ASSERT_EQ(output, UnitSquare());
    }
    EXPECT_GE(cancelled, 4);
    EXPECT_EQ(output, Subdivided(cube, 2));
    EXPECT_TRUE(user.GetEntries().empty());
}

TEST(UnifyOrientation, FollowsTheStartFaceAndInOtherPartsTheFirst)
{
    MeshData mesh = MakeCube();
    mesh.Append(MakeCube());
    mesh.vertices.emplace_back(5);
    const WireFace fin = mesh.AddFace(mesh.faces[0].vertices[0], mesh.faces[0].vertices[1], 16);
    MeshData expected = mesh;
    // Start face 1 is left unflipped below, so the first cube returns to its original state. The
    // second cube follows its first face, 6, which is flipped, so all of 6 to 11 end up flipped.
    for (int face = 6; face < 12; ++face)
        FlipFace(expected.faces[face]);

    for (const int face : {0, 3, 4, 6, 8})
        FlipFace(mesh.faces[face]);
    // 13 is the number of faces, not of those turned: here only 0, 3, 4, 7, 9, 10 and 11 change.
    // The fin, on an edge with three faces, stays as it was.
    EXPECT_EQ(MeshSubdivider::UnifyOrientation(mesh, 1), 13);
    EXPECT_EQ(mesh, expected);
    EXPECT_EQ(mesh.faces.back(), fin);
}

} // namespace
} // namespace zelto
