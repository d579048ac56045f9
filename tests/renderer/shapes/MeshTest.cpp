/*
 * Checks triangle bags, Loop subdivision surfaces and spline patches from the calls that create
 * them to the rays and polygons that come back. A test builds a shape in the scene it gets from
 * the base fixture, then shoots a ray along +z or has the world prepare polygons and looks into
 * the resulting arrays. Arrays may be copied from the caller or adopted by the bag, and clones may
 * share a mesh, so several tests watch ownership and sharing as well as geometry. Shapes stay in
 * the scene until deleted, so later rays in a test can meet earlier ones.
 */
#include "renderer/Inspection.h"
#include "renderer/meshes/MeshPrim.h"
#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/support/DebugOutput.h"

#include <numeric>

namespace vextral::test {
namespace {

// A bag that adopts an array also releases it, so the block has to come from malloc and not from
// new or a vector. Whoever calls this must hand the block over or free it.
template <class T>
T* FromMalloc(const std::vector<T>& values)
{
    T* block = static_cast<T*>(std::malloc(values.size() * sizeof(T)));
    std::ranges::copy(values, block);
    return block;
}

class MeshTest : public Inspection {
protected:
    /// Wound outwards.
    VxHandle BoxBag(const RtVector& lower, const RtVector& upper)
    {
        std::vector<double> corners;
        // The bits of i pick the side per axis: bit 0 for x, bit 1 for y, bit 2 for z. Corner 5 is
        // 101 in binary, so it takes the upper x, the lower y and the upper z.
        for (int i = 0; i < 8; ++i)
            corners.insert(corners.end(),
                           {(i & 1 ? upper : lower).x, (i & 2 ? upper : lower).y, (i & 4 ? upper : lower).z});
        // Two triangles per side, in the order -z, +z, -y, +y, -x, +x. For the first, 0 to 2 runs
        // along +y and 0 to 3 along +x and +y, so their cross product points to -z, out of the
        // box.
        int faces[] = {0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
                       2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5};
        // The arrays die with this function, so the final 1 is needed to make the bag keep its own
        // copies.
        return CreateTriBag(scene, 8, corners.data(), nullptr, 12, faces, 1);
    }

    // Returns a reference into the mesh itself, so comparing two addresses tells whether two prims
    // share their arrays.
    const MeshArrays& ArraysOf(VxHandle prim)
    {
        // Subdivision, patches and smoothing yield their final arrays during preparation, so this
        // has to come before the mesh is read.
        World().PrepareShapes(Purpose::Polygons);
        return As<MeshPrim>(prim)->Mesh()->Arrays();
    }

    // The ray starts at z = -5 with a direction of length 1, so a hit at height z has t = 5 + z.
    HitRecord At(double x, double y) { return Nearest({{x, y, -5}, {0, 0, 1}}); }

    /// The unit square at z = 0.
    std::vector<double> square{0, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0};
    // Both triangles contain the diagonal from vertex 0 to vertex 2. The first covers y < x and
    // the second y > x, which is how the tests aim at one of them.
    std::vector<int> halves{0, 1, 2, 0, 2, 3};
    // Three numbers per vertex, the third unused. Over the square they amount to u = 2x and v =
    // 4y.
    std::vector<double> uvs{0, 0, 0, 2, 0, 0, 2, 4, 0, 0, 4, 0};
};

TEST_F(MeshTest, ABareBagIsTracedWithItsFacesNormalAndCollectedWithTheReverse)
{
    VxHandle bag = CreateTriBag(scene, 4, square.data(), nullptr, 2, halves.data(), 1);
    TranslatePrim(scene, bag, 0, 0, 2);
    // Without uv of its own, a triangle gives u as the weight of its third corner and v as that of
    // its first. Halfway along the diagonal both are 0.5.
    const Pixel pixel = Probe({0.5, 0.5, -5}, {0, 0, 1}); // on the shared edge
    EXPECT_EQ(pixel.distance, 7);
    EXPECT_THAT(pixel.Normal(), Is(0, 0, 1));
    EXPECT_THAT(pixel.Uv(), Is(0.5, 0.5, 0));
    const SurfaceVertex corner = PolygonsOf(bag).at(0).v[2];
    EXPECT_THAT(corner.world_point, Is(1, 1, 2));
    EXPECT_THAT(corner.normal, Is(0, 0, -1));
    EXPECT_THAT((RtVector{corner.u, corner.v, 0}), Is(1, 0, 0));
}

TEST_F(MeshTest, NormalsAndUvGoByTheirOwnTriplesOrElseByTheVertices)
{
    // At (0.5, 0.25) the corners of the first triangle weigh 0.5, 0.25 and 0.25. Its normal triple
    // 0, 1, 1 therefore mixes both normals equally, and its uv triple 2, 2, 1 gives 0.75 * (2, 4)
    // + 0.25 * (2, 0) = (2, 3).
    double normals[] = {0, 0, -1, 1, 0, 0};
    // The -1 that opens the second uv triple sends that triangle back to its vertex indices, and
    // the 99s after it are not used.
    int normalFaces[] = {0, 1, 1, 0, 0, 0}, uvFaces[] = {2, 2, 1, -1, 99, 99};
    for (const int uvCount : {4, 3}) {
        DeleteAllPrims(scene);
        CreateTriBag3(scene, 4, square.data(), 2, normals, uvCount, uvs.data(), 2, halves.data(), normalFaces, uvFaces,
                      1);
        EXPECT_THAT(At(0.5, 0.25).normal, Is(RtVector{1, 0, -1}.Normalized()));
        EXPECT_THAT(At(0.5, 0.25).uv, Is(2, 3, 0));
        // The second triangle uses vertex 3. With four uvs it has one, but with three it has none,
        // so the whole triangle falls back to its corner weights.
        EXPECT_THAT(At(0.25, 0.5).uv, uvCount == 4 ? Is(0.5, 2, 0) : Is(0.25, 0.5, 0));
    }
}

TEST_F(MeshTest, BadArraysGiveNullAndStayTheCallers)
{
    // All lie on the stack or in vectors: freeing one would be noticed.
    double* v = square.data();
    // With four vertices the highest valid index is 3, so the 4 in beyond and in patch is just
    // past the end. Naming a vertex twice is tried on the Loop surface, which needs proper edges.
    int *f = halves.data(), beyond[] = {0, 1, 4}, negative[] = {0, -1, 2}, twice[] = {0, 1, 1}, patch[16] = {4};
    const float floats[12] = {};
    for (VxHandle bag : {CreateTriBag(scene, 0, v, nullptr, 2, f, 0), CreateTriBag(scene, 4, v, nullptr, 0, f, 0),
                         CreateTriBag(scene, -4, v, nullptr, 2, f, 0), CreateTriBag(scene, 4, nullptr, v, 2, f, 0),
                         CreateTriBag(scene, 4, v, nullptr, 2, nullptr, 0), CreateTriBag(scene, 4, v, v, 1, beyond, 0),
                         CreateTriBag(nullptr, 4, v, v, 2, f, 0), CreateTriBagF(scene, 4, floats, floats, 1, negative),
                         CreateTriBag3(scene, 4, v, 3, v, 0, nullptr, 2, f, nullptr, nullptr, 0),
                         CreateTriBag3(scene, 4, v, 4, v, 0, nullptr, 1, f, beyond, nullptr, 0),
                         CreateTriBag3(scene, 4, v, 0, nullptr, 4, v, 1, f, nullptr, negative, 0),
                         CreateLoopSurface(scene, 4, v, 1, twice), CreateLoopSurface(scene, 4, v, 1, beyond),
                         CreateSplineMesh(scene, 0, 4, v, 1, patch), CreateSplineMesh(scene, 0, 0, v, 0, patch)})
        EXPECT_EQ(bag, nullptr);
    // A refused call must not leave a half-made prim in the world either.
    EXPECT_EQ(World().Prims().Size(), 0u);
}

TEST_F(MeshTest, AdoptedArraysLastAsLongAsTheBagAndAreFreedOnce)
{
    double* points = FromMalloc(square);
    int* faces = FromMalloc(halves);
    // One block serves as points, normals and uv, and another as three index lists, so freeing per
    // role would free them several times.
    VxHandle bag = CreateTriBag3(scene, 4, points, 4, points, 4, points, 2, faces, faces, faces, 0);
    for (const double z : {1, 2}) {
        // Writes straight into memory the bag now owns. The modify call then passes the same
        // pointer back, so it must neither free the block first nor take it for a new one.
        for (int i = 0; i < 4; ++i)
            points[3 * i + 2] = z;
        EXPECT_EQ(ModifyTriBag(scene, bag, 4, points, nullptr, nullptr, 2, faces), bag);
        EXPECT_DOUBLE_EQ(At(0.3, 0.6).t, 5 + z);
    }
    const float floats[] = {0, 0, -1, 1, 0, -1, 1, 1, -1, 0, 1, -1};
    // The float points are converted and remain the caller's, but the index list is adopted and so
    // comes from malloc.
    CreateTriBagF(scene, 4, floats, nullptr, 2, FromMalloc(halves));
    EXPECT_DOUBLE_EQ(At(0.3, 0.6).t, 4);
}

TEST_F(MeshTest, ModifyResizesAndLeavesTheSourceOfACloneAlone)
{
    VxHandle source = CreateTriBag2(scene, 4, square.data(), square.data(), uvs.data(), 2, halves.data(), 1);
    VxHandle clone = CreateClone(scene, source);
    int beyond[] = {0, 1, 2, 0, 2, 4}, turned[] = {1, 2, 0, 2, 3, 0};
    // Neither of these two calls takes effect: one lists a single triangle where the bag has two,
    // the other names vertex 4 of four. The clone thus still shares the source's arrays.
    ModifyTriBag(scene, clone, 4, uvs.data(), nullptr, nullptr, 1, halves.data());
    ModifyTriBag(scene, clone, 4, uvs.data(), nullptr, nullptr, 2, beyond);
    EXPECT_EQ(&ArraysOf(clone), &ArraysOf(source));

    ModifyTriBag(scene, clone, 4, uvs.data(), nullptr, nullptr, 2, turned);
    EXPECT_TRUE(ArraysOf(clone).norms.empty());
    // (2, 2) lies halfway between vertices 1 and 2, now the first two corners of the triangle.
    // Those corners still carry uv 0 and 1, and the mean of (0, 0) and (2, 0) is (1, 0).
    EXPECT_THAT(At(2, 2).uv, Is(1, 0, 0)); // each corner has kept its uv

    // The new clone is made before the old one is deleted, and exchange hands back the old handle
    // for deletion.
    DeletePrim(scene, std::exchange(clone, CreateClone(scene, source)));
    // Vertex 3 lies far off and no triangle uses it, while index 4 has become valid with five
    // points.
    double five[] = {2, 0, 0, 3, 0, 0, 3, 1, 0, 9, 9, 9, 2, 1, 0};
    ModifyTriBag(scene, clone, 5, five, five, nullptr, 2, beyond);
    EXPECT_THAT(At(2.25, 0.5).normal, Is(RtVector{2.25, 0.5, 0}.Normalized()));
    EXPECT_THAT(At(2.25, 0.5).uv, Is(2.25, 0.5, 0));
    ModifyTriBag(scene, clone, 5, five, nullptr, five, 2, beyond);
    EXPECT_TRUE(ArraysOf(clone).uvs.empty());
    // This ray meets the source, not the clone at x from 2 to 3, and finds the uv it was created
    // with.
    EXPECT_THAT(At(0.5, 0.25).uv, Is(1, 1, 0));
}

TEST_F(MeshTest, ClonesMovesAndFurtherRendersShareOneTreeAndDrawingBuildsNone)
{
    VxHandle bag = BoxBag({}, {1, 1, 1}), clone = CreateClone(scene, bag);
    const TriangleMesh* mesh = As<MeshPrim>(bag)->Mesh();
    PolygonsOf(bag);
    // Collecting polygons needs no ray tree. The next ray builds it, and turning the clone must
    // leave both the mesh and that preparation standing.
    EXPECT_FALSE(mesh->HasTree());
    At(0, 0);
    RotatePrim(scene, clone, 0, 0, 45);
    EXPECT_EQ(As<MeshPrim>(clone)->Mesh(), mesh);
    EXPECT_TRUE(As<Prim>(clone)->IsPrepared(Purpose::Rays));
    EXPECT_THAT(BoundsOf(clone).size, Is(std::sqrt(2), std::sqrt(2), 1, 1e-5));
}

TEST_F(MeshTest, ASharedEdgeOrCornerIsOneCrossing)
{
    double corners[] = {1, 0, 0, -1, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 1, 0, 0, -1};
    int faces[] = {0, 2, 4, 2, 1, 4, 1, 3, 4, 3, 0, 4, 2, 0, 5, 1, 2, 5, 3, 1, 5, 0, 3, 5};
    VxHandle octahedron = CreateTriBag(scene, 6, corners, nullptr, 8, faces, 1);
    for (int i = 0; i < 11 * 11 * 11; ++i) {
        // Counts through an 11 by 11 by 11 grid from -1.25 to 1.25. Index 665 is 5 + 5 * 11 + 5 *
        // 121 and gives the origin. Quarters are exact in binary, so points on the surface, where
        // reach is 1, can be skipped by plain comparison.
        const RtVector point = RtVector{i % 11 - 5.0, i / 11 % 11 - 5.0, i / 121 - 5.0} * 0.25;
        if (const double reach = std::fabs(point.x) + std::fabs(point.y) + std::fabs(point.z); reach != 1) {
            EXPECT_EQ(IsInside(octahedron, point), reach < 1) << testing::PrintToString(point);
        }
    }
    // The origin is the middle of the +x side, on the diagonal its two triangles share.
    EXPECT_TRUE(IsInside(BoxBag({-1, -1, -1}, {0, 1, 1}), {-0.5, 0, 0})); // it leaves through the origin
}

TEST_F(MeshTest, AMeshCutsWallsIntoABoxOrAnotherMesh)
{
    for (const bool isMesh : {false, true}) {
        DeleteAllPrims(scene);
        // The cutter reaches from above the front down to z = 0. Inside its outline a ray passes
        // the front at t = 4 and stops at the floor of the hole, whose normal is turned to face
        // the ray.
        VxHandle cutter = BoxBag({-0.5, -0.5, -2}, {0.5, 0.5, 0});
        CreateCSG(scene, CSG_DIFFERENCE,
                  isMesh ? BoxBag({-1, -1, -1}, {1, 1, 1}) : CreateBox(scene, -1, -1, -1, 1, 1, 1), cutter);
        EXPECT_DOUBLE_EQ(At(0.1, 0.2).t, 5);
        EXPECT_THAT(At(0.1, 0.2).normal, Is(0, 0, -1));
        EXPECT_DOUBLE_EQ(At(0.7, 0.2).t, 4);
    }
}

TEST_F(MeshTest, OnlyTheTrianglesThatAreNotFiniteAreLost)
{
    for (const double bad : {double(NAN), HUGE_VAL}) {
        DeleteAllPrims(scene);
        // Element 9 is the x of vertex 3, which belongs to the second triangle alone, so the first
        // must survive.
        square[9] = bad;
        VxHandle bag = CreateTriBag(scene, 4, square.data(), nullptr, 2, halves.data(), 1);
        SmoothTriBag(scene, bag, 30);
        EXPECT_TRUE(At(0.7, 0.2).prim);
        EXPECT_FALSE(At(0.2, 0.7).prim);
        EXPECT_EQ(PolygonsOf(bag).size(), 1u);
    }
}

TEST_F(MeshTest, SmoothingWeldsAllButCreasesAndSeamsInTheUv)
{
    // At 0 degrees all 36 corners stay apart. At 45 the two triangles of a side join, giving 6 * 4
    // vertices, and beyond 90 the sides join as well, leaving 8.
    for (const auto& [degrees, vertices] : {std::pair(0, 36u), {45, 24u}, {100, 8u}, {180, 8u}}) {
        VxHandle cube = SmoothTriBag(scene, BoxBag({-1, -1, -1}, {1, 1, 1}), degrees);
        EXPECT_EQ(ArraysOf(cube).verts.size(), vertices);
        // A signed volume of 8 also shows that welding has kept the winding.
        EXPECT_NEAR(SignedVolume(PolygonsOf(cube)), 8, 1e-9);
    }
    // The second corner has two triangles on its face towards +x, and one on each of the others.
    const MeshArrays& round = ArraysOf(SmoothTriBag(scene, BoxBag({-1, -1, -1}, {1, 1, 1}), 100));
    EXPECT_THAT(round.norms[std::ranges::find(round.verts, RtVector{1, -1, -1}) - round.verts.begin()],
                Is(RtVector{2, -1, -1}.Normalized()));

    // Vertex 0 has uv 0 in one triangle and uv 1 in the other, so it must be split. Vertex 2 has
    // uv 2 in both and stays whole, which makes 4 + 1 vertices.
    int uvFaces[] = {0, 1, 2, 1, 2, 3};
    VxHandle seamed =
        CreateTriBag3(scene, 4, square.data(), 0, nullptr, 4, uvs.data(), 2, halves.data(), nullptr, uvFaces, 1);
    EXPECT_EQ(ArraysOf(SmoothTriBag(scene, seamed, 180)).verts.size(), 5u);
}

TEST_F(MeshTest, SmoothingHeedsOwnTriplesThoughTheCountsMatch)
{
    double normals[] = {0, 0, -3, 1, 0, 0, 1, 0, 0, 1, 0, 0};
    // All corners point to normal 0. Matching normals to vertices by position would give +x at two
    // corners, and the winding alone would give +z.
    int normalFaces[6] = {};
    SmoothTriBag(
        scene,
        CreateTriBag3(scene, 4, square.data(), 4, normals, 0, nullptr, 2, halves.data(), normalFaces, nullptr, 1), 30);
    EXPECT_THAT(At(0.7, 0.5).normal, Is(0, 0, -1));
}

TEST_F(MeshTest, LoopSubdivisionMovesVerticesByTheirValenceAndListsItsEdges)
{
    const double corners[] = {1, 1, 1, 1, -1, -1, -1, 1, -1, -1, -1, 1};
    const int faces[] = {0, 1, 2, 0, 3, 1, 0, 2, 3, 1, 3, 2};
    VxHandle tetrahedron = CreateLoopSurface(scene, 4, corners, 4, faces);
    TranslatePrim(scene, tetrahedron, 10, 0, 0);
    EXPECT_TRUE(IsInside(tetrahedron, {10, 0, 0}));
    EXPECT_THAT(BoundsOf(tetrahedron).corner, Is(9.5, -0.5, -0.5));
    // A vertex with three neighbours keeps 7/16 of itself and takes 3/16 of each neighbour. The
    // neighbours of (1, 1, 1) add up to (-1, -1, -1), so 7/16 - 3/16 = 0.25 remains.
    EXPECT_THAT(ArraysOf(tetrahedron).verts[0], Is(0.25, 0.25, 0.25));
    // New edge vertices follow the old ones. This one is 3/8 of both ends plus 1/8 of the two
    // opposite corners: 0.75 - 0.25 = 0.5 in x.
    EXPECT_THAT(ArraysOf(tetrahedron).verts[4], Is(0.5, 0, 0));
    EXPECT_EQ(ArraysOf(tetrahedron).tris.size(), 16u);

    std::string said;
    SetDebugSink([&](std::string_view text) { said += text; });
    const MeshArrays& open = ArraysOf(CreateLoopSurface(scene, 4, square.data(), 2, halves.data()));
    // The sink refers to a local string, so it has to be removed before the test returns.
    SetDebugSink({});
    // On an open border the corner still goes by its valence of three, 3/16 * (1 + 1 + 0) = 0.375,
    // whereas one with two neighbours stays put and a border edge is split at its middle.
    EXPECT_THAT(open.verts[0], Is(0.375, 0.375, 0));
    EXPECT_THAT(open.verts[1], Is(1, 0, 0));
    EXPECT_THAT(open.verts[4], Is(0.5, 0, 0));
    EXPECT_THAT(
        said, testing::StartsWith("Triangles touching each edge:\nEdge   0: [0,1] - 0, -1\nEdge   1: [0,2] - 0, 1\n"));
    EXPECT_THAT(said, testing::HasSubstr("Vertices adjacent to each vertex:\nVertex   0: 1 2 3 \nVertex   1: 0 2 \n"));
}

TEST_F(MeshTest, EachKindOfPatchSpansItsOwnPartOfTheControlGrid)
{
    std::vector<double> grid;
    int patch[16];
    std::iota(patch, patch + 16, 0);
    for (int i = 0; i < 16; ++i)
        grid.insert(grid.end(), {double(i % 4), double(i / 4), 0});
    // Type 7 is no known kind and gives the same result as a Bezier patch.
    for (const auto& [type, from, to] : {std::tuple(7, 0, 3),
                                         {PATCH_BEZIER, 0, 3},
                                         {PATCH_B_SPLINE, 1, 2},
                                         {PATCH_CATMULL_ROM, 1, 2},
                                         {PATCH_HERMITE, 0, 1}}) {
        const MeshArrays& mesh = ArraysOf(CreateSplineMesh(scene, type, 16, grid.data(), 1, patch));
        ASSERT_EQ(mesh.verts.size(), 25u);
        EXPECT_EQ(mesh.tris.size(), 32u);
        EXPECT_THAT(mesh.verts[0], Is(from, from, 0));
        // Five by five vertices with v running fastest, so 20 is the far end of u at the start of
        // v.
        EXPECT_THAT(mesh.verts[20], Is(to, from, 0));
        EXPECT_THAT(mesh.verts[24], Is(to, to, 0));
        EXPECT_THAT(mesh.uvs[21], Is(1, 0.25, 0));
    }

    // Raised in the middle, a Catmull-Rom patch overshoots its points. New steps wait for new points.
    DeleteAllPrims(scene);
    VxHandle hill = CreateSplineMesh(scene, PATCH_CATMULL_ROM, 16, grid.data(), 1, patch);
    EXPECT_DOUBLE_EQ(At(1.5, 1.5).t, 5);
    // Two steps in u, and the negative count ends up as one in v, for 2 * 1 * 2 triangles once the
    // points change.
    SetPrimUV(scene, hill, 2, -7);
    EXPECT_EQ(PolygonsOf(hill).size(), 32u);
    for (const int inner : {5, 6, 9, 10})
        grid[3 * inner + 2] = -1;
    ModifySplineMeshVertices(scene, hill, grid.data());
    EXPECT_EQ(PolygonsOf(hill).size(), 4u);
    // Halfway in u the weights are -1/16, 9/16, 9/16 and -1/16, which lifts -1 to -1.125 and gives
    // t = 3.875. Bounds drawn round the control points would begin at t = 4, beyond the limit of
    // 3.9, and lose the hit.
    EXPECT_DOUBLE_EQ(Nearest({{1.5, 1.5, -5}, {0, 0, 1}}, 0, 3.9).t, 3.875);
}

} // namespace
} // namespace vextral::test
