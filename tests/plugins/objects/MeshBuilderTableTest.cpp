/*
 * Checks the table of functions through which a plugin reads and writes meshes. The table comes
 * either from the build callback of a plugin's own kind, which Build sets up, or from
 * GetMeshBuilder for an object in the scene. In both cases its functions work on a mesh handle,
 * and writes stay apart from the object until the callback ends or UpdateSceneObject is called.
 * The tests look at the result codes and then at the mesh the object ends up with.
 */
#include "plugins/objects/KindFixture.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

// The corners of a unit square in the plane z = 0, three numbers each and counterclockwise as seen
// from above.
constexpr double kSquare[] = {0, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0};

struct MeshBuilderTable : KindFixture {
    ZeltoMeshBuilderTable BuilderOf(Object& object)
    {
        ZeltoMeshBuilderTable table{};
        // The version has to be set before the call, as it decides which entries get filled.
        table.version = ZELTO_MESH_BUILDER_VERSION;
        EXPECT_EQ(scene->GetMeshBuilder(HandleOf(object), &table), ZELTO_OK);
        return table;
    }
    static void AddSquareVertices(ZeltoMeshBuilderTable& table)
    {
        // Room is made for the four vertices alone. Faces can be added and edges built without
        // allocating them here.
        table.MeshAllocate(table.mesh, 4, 0, 0, 0);
        table.MeshSetVertices(table.mesh, 4, kSquare);
    }
};

TEST_F(MeshBuilderTable, ArraysTakeWhatWasAllocatedAndNoMore)
{
    const MeshData& built = Build(ZELTO_WIRE_MESH, [](ZeltoObject, ZeltoMeshBuilderTable& table) {
        const ZeltoMesh mesh = table.mesh;
        // The entries of the quad protocol stay null in a table made for the mesh protocol.
        EXPECT_FALSE(table.AddQuad || table.AddTriangle);
        double point[3];
        int from, to;
        ZeltoFaceRecord face{};
        // Nothing has been allocated yet, so each call fails with a code of its own. A braced list
        // is evaluated from left to right, which the longer sequences below depend on.
        EXPECT_THAT((std::array{table.MeshAddVertex(mesh, 0, 0, 0), table.MeshGetVertex(mesh, 0, point),
                                table.MeshGetNormal(mesh, 0, point), table.MeshGetTexCoord(mesh, 0, point),
                                table.MeshGetEdge(mesh, 0, &from, &to), table.MeshGetTriangle(mesh, 0, &face),
                                table.MeshGetQuad(mesh, 0, &face), table.MeshAddFace(mesh, &face, nullptr)}),
                    ElementsAre(-300, -155, -156, -157, -158, -159, -160, -161));
        EXPECT_EQ(table.MeshAllocate(mesh, -1, 0, 0, 0), ZELTO_ERROR_FAILED);
        // Taken together, the two counts exceed what an int can hold, so they must be refused
        // before memory is sized by them.
        EXPECT_EQ(table.MeshAllocFaces(mesh, INT32_MAX, INT32_MAX), ZELTO_ERROR_FAILED);

        table.MeshAllocate(mesh, 3, 1, 1, 1);
        // There is room for three vertices. The first call fills two, and the second would make
        // four and is refused as a whole, not cut short. The negative count, the null and the
        // value that is not a number use up no room, so (5, 5, 5) still gets the last place.
        EXPECT_THAT((std::array{table.MeshSetVertices(mesh, 2, kSquare), table.MeshSetVertices(mesh, 2, kSquare),
                                table.MeshSetVertices(mesh, -1, kSquare), table.MeshSetVertices(mesh, 1, nullptr),
                                table.MeshAddVertex(mesh, NAN, 0, 0), table.MeshAddVertex(mesh, 5, 5, 5)}),
                    ElementsAre(0, -150, -12, -1, -12, 0));
        // One place each was allocated for edges, normals and texture coordinates, so each second
        // call fails with its own code. The normal (0, 3, 4) has length 5 and is stored as (0,
        // 0.6, 0.8).
        EXPECT_THAT((std::array{table.MeshAddEdge(mesh, 0, 1), table.MeshAddEdge(mesh, 0, 1),
                                table.MeshAddNormal(mesh, 0, 3, 4), table.MeshAddNormal(mesh, 1, 0, 0),
                                table.MeshAddTexCoord(mesh, 2, 0, 0), table.MeshAddTexCoord(mesh, 0, 0, 0)}),
                    ElementsAre(0, -151, 0, -152, 0, -153));
        // Existing entries can be replaced, but index 3 is just past the three vertices, and -1
        // lies before the first edge. The last call passes an address that is not a mesh handle.
        EXPECT_THAT((std::array{table.MeshPutVertex(mesh, 0, 9, 0, 0), table.MeshPutVertex(mesh, 3, 0, 0, 0),
                                table.MeshPutEdge(mesh, 0, 2, 1), table.MeshPutEdge(mesh, -1, 0, 0),
                                table.MeshGetVertex(mesh, 3, point), table.MeshGetVertex(&from, 0, point)}),
                    ElementsAre(0, -12, 0, -12, -12, -14));
    });
    EXPECT_THAT(built.vertices, ElementsAre(IsAt(9, 0, 0), IsAt(1, 0, 0), IsAt(5, 5, 5)));
    EXPECT_THAT(built.normals, ElementsAre(IsAt(0, 0.6, 0.8)));
    EXPECT_THAT(built.texCoords, ElementsAre(IsAt(2, 0, 0)));
    EXPECT_THAT(built.edges, ElementsAre(WireEdge{2, 1}));
}

TEST_F(MeshBuilderTable, AFacesHandleStaysGoodWhileTheListGrowsAndNoLonger)
{
    ZeltoFace first = nullptr;
    ZeltoMeshBuilderTable kept{};
    const MeshData& built = Build(ZELTO_WIRE_MESH, [&](ZeltoObject, ZeltoMeshBuilderTable& table) {
        // The assignment gives back the kept copy, so the vertices are added through it; both
        // tables name the same mesh. The copy is needed to try the face again after the build.
        AddSquareVertices(kept = table);
        table.MeshAddTriangle(table.mesh, 0, 1, 2, &first);
        // A thousand more faces make the list outgrow its first storage. The handle must still
        // lead to the first face, so it cannot simply be an address inside that list.
        for (int more = 0; more < 1000; ++more)
            table.MeshAddTriangle(table.mesh, 0, 2, 3, nullptr);
        table.FaceSetCorners4(first, 3, 2, 1, 0);
        table.FaceSetSides(first, 1, 0, 1);
        // The value is 65536 + 7, and the face ends up with material 7: the part above the low 16
        // bits is not kept. Likewise three sides were given, so the fourth tag stays -1.
        table.FaceSetWord(first, 0x10007);
        EXPECT_EQ(table.FaceSetWord(&first, 1), ZELTO_ERROR_HANDLE);
    });
    EXPECT_EQ(built.faces.at(0), (WireFace{.material = 7, .vertices = {3, 2, 1, 0}, .sideTags = {1, 0, 1, -1}}));
    // The build is over, and with it the life of the handle, even though the table was copied.
    EXPECT_EQ(kept.FaceSetWord(first, 1), ZELTO_ERROR_HANDLE);
}

TEST_F(MeshBuilderTable, TrianglesAndQuadsAreCountedApart)
{
    Build(ZELTO_WIRE_MESH, [](ZeltoObject, ZeltoMeshBuilderTable& table) {
        const ZeltoMesh mesh = table.mesh;
        const auto counts = [&] {
            int triangles = 0, quads = 0;
            table.MeshGetCounts(mesh, nullptr, nullptr, nullptr, nullptr, &triangles, &quads);
            return std::pair(triangles, quads);
        };
        AddSquareVertices(table);
        table.MeshAddQuad(mesh, 0, 1, 2, 3, nullptr);
        EXPECT_EQ(counts(), std::pair(0, 1));
        table.MeshAddTriangle(mesh, 1, 2, 3, nullptr);
        ZeltoFaceRecord face{};
        // The index counts within the quads, and there is one, so 1 is out of range although the
        // mesh has two faces. In the same way the triangle is number 0 among triangles while it is
        // second in the list.
        EXPECT_EQ(table.MeshGetQuad(mesh, 1, &face), ZELTO_ERROR_RANGE);
        ASSERT_EQ(table.MeshGetTriangle(mesh, 0, &face), ZELTO_OK);
        EXPECT_THAT(face.vertices, ElementsAre(1, 2, 3, -1));

        // The corner count is still 3 and decides what the record is, so a fourth index does not
        // make it a quad. Written to place 0 of the full list, it replaces the quad, which leaves
        // two triangles.
        face.vertices[3] = 0;
        EXPECT_EQ(table.MeshPutFace(mesh, 0, &face), ZELTO_OK);
        EXPECT_EQ(counts(), std::pair(2, 0));
        face.cornerCount = 5;
        EXPECT_EQ(table.MeshPutFace(mesh, 0, &face), ZELTO_ERROR_CORNER_COUNT);
        EXPECT_EQ(table.MeshAddFace(mesh, &face, nullptr), ZELTO_ERROR_CORNER_COUNT);
    });
}

TEST_F(MeshBuilderTable, BadIndicesHarmNothingAndNeverReachTheObject)
{
    const MeshData& built = Build(ZELTO_WIRE_MESH, [](ZeltoObject, ZeltoMeshBuilderTable& table) {
        AddSquareVertices(table);
        // With 0 and 1 in front, the pairs give an index past the end, one below -1, a missing
        // third corner, a huge index and a corner used twice. Only the last one, {0, 1, 2} with -1
        // for no fourth corner, is a proper triangle.
        for (const auto& [c, d] : {std::pair{2, 4}, {2, -2}, {-1, 3}, {INT32_MAX, -1}, {1, -1}, {2, -1}})
            table.MeshAddQuad(table.mesh, 0, 1, c, d, nullptr);
        // Normals and edges are computed while the bad faces are still in the list, so both steps
        // must cope with them.
        table.MeshComputeNormals(table.mesh);
        table.MeshBuildEdges(table.mesh);
        ZeltoFaceRecord face{};
        table.MeshGetFace(table.mesh, 5, &face);
        // These indices name entries that do not exist. In the finished mesh they become -1, while
        // the valid normal of the first corner stays.
        face.normals[1] = face.texCoords[0] = 99;
        table.MeshPutFace(table.mesh, 5, &face);
    });
    ASSERT_THAT(built.faces, SizeIs(1));
    EXPECT_THAT(built.edges, SizeIs(3));
    EXPECT_THAT(built.normals.at(built.faces[0].normals[0]), IsAt(0, 0, 1));
    EXPECT_EQ(built.faces[0].normals[1], -1);
    EXPECT_THAT(built.faces[0].texCoords, testing::Each(-1));
}

TEST_F(MeshBuilderTable, WhatIsWrittenIsTheObjectsAloneAndOnlyAtTheNextUpdate)
{
    Object &cube = Create(ObjectType::Cube), &twin = Create(ObjectType::Cube);
    // Both cubes show the same wire, so the revision tells later whether one of them has got its
    // own.
    const uint64_t shared = twin.GetCurrentWire().GetRevision();
    const ZeltoMeshBuilderTable table = BuilderOf(cube), twins = BuilderOf(twin);
    double point[3];
    EXPECT_EQ(table.MeshGetVertex(table.mesh, 0, point), ZELTO_OK);
    EXPECT_EQ(table.MeshPutVertex(table.mesh, 999, 0, 0, 0), ZELTO_ERROR_RANGE);
    // So far the table was used for reading and for one refused write. That must not give the cube
    // a wire of its own.
    scene->UpdateSceneObject(HandleOf(cube), ZELTO_UPDATE_PANES);
    EXPECT_EQ(cube.GetCurrentWire().GetRevision(), shared);

    table.MeshPutVertex(table.mesh, 0, 7, 7, 7);
    table.MeshGetVertex(table.mesh, 0, point);
    EXPECT_EQ(point[0], 7);
    // The twin's table reads the twin's data, so a write waiting for one cube does not show up in
    // the other.
    twins.MeshGetVertex(twins.mesh, 0, point);
    EXPECT_NE(point[0], 7);
    EXPECT_EQ(cube.GetCurrentWire().GetRevision(), shared);

    Doc().SetModified(false);
    scene->UpdateSceneObject(HandleOf(cube), ZELTO_UPDATE_WIRE);
    EXPECT_THAT(cube.GetCurrentWire().GetMesh().vertices[0], IsAt(7, 7, 7));
    EXPECT_EQ(twin.GetCurrentWire().GetRevision(), shared);
    EXPECT_TRUE(Doc().IsModified());

    // Deleting the object ends its mesh handle too; the table the plugin still holds gets an error
    // instead of old data.
    session.DeleteObject(cube);
    EXPECT_EQ(table.MeshGetVertex(table.mesh, 0, point), ZELTO_ERROR_HANDLE);
}

TEST_F(MeshBuilderTable, AMeshObjectGetsItAsItsControlMesh)
{
    auto& mesh = static_cast<Mesh&>(Create(ObjectType::Mesh));
    mesh.SetSubdivisionLevels(1, 3);
    ZeltoMeshBuilderTable table = BuilderOf(mesh);
    AddSquareVertices(table);
    table.MeshAddQuad(table.mesh, 0, 1, 2, 3, nullptr);
    // The flags are 0, yet the written mesh is taken over. The four edges were not built by the
    // caller, so the update has added them.
    scene->UpdateSceneObject(HandleOf(mesh), 0);
    EXPECT_THAT(mesh.GetControlMesh().edges, SizeIs(4));
    int faces = 0;
    table.MeshGetAllCounts(table.mesh, nullptr, nullptr, nullptr, nullptr, &faces);
    // The single quad is subdivided once for display, which gives four faces, and the table reads
    // this shown mesh.
    EXPECT_EQ(faces, 4) << "what is shown is read";

    table.MeshPutVertex(table.mesh, 0, 0, 0, 1);
    scene->UpdateSceneObject(HandleOf(mesh), 0);
    EXPECT_THAT(mesh.GetCurrentWire().GetMesh().faces, SizeIs(4)) << "and is not subdivided once more";
    // Writing to the shown mesh turns its one level of subdivision into real faces. The render
    // level drops from 3 to 2, so a rendering is as fine as before.
    EXPECT_EQ(mesh.GetRenderSubdivisionLevel(), 2);
}

TEST_F(MeshBuilderTable, ItsVersionDecidesOnItsEntries)
{
    const ZeltoObject cube = HandleOf(Create(ObjectType::Cube));
    ZeltoMeshBuilderTable table{};
    table.version = 200;
    EXPECT_EQ(scene->GetMeshBuilder(cube, &table), ZELTO_OK);
    EXPECT_TRUE(table.MeshPutQuad && !table.MeshGetAllCounts);
    table.version = 299;
    EXPECT_EQ(scene->GetMeshBuilder(cube, &table), ZELTO_OK);
    // A newer minor version is lowered to 202, the newest the host has, and the caller can read
    // this from the table. Version 300 below is refused outright, and 200 above leaves out the
    // entries that came later.
    EXPECT_TRUE(table.version == 202 && table.MeshBuildEdges);
    EXPECT_EQ(scene->GetMeshBuilder(&table, &table), ZELTO_ERROR_NOT_AN_OBJECT);
    table.version = 300;
    EXPECT_EQ(scene->GetMeshBuilder(cube, &table), ZELTO_ERROR_VERSION);
}

} // namespace
} // namespace zelto::test
