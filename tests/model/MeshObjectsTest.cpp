/*
 * Tests imported triangle meshes and subdivided meshes inside a scene. The import tests write text
 * to a file, have a TriangleMesh read it, and check the triangles, the message to the user and
 * what remains after failures, copying and saving. The subdivision tests give a Mesh a control
 * mesh and count the faces of its current wire, which tells whether the subdivided surface or the
 * control mesh is on display. Both groups save to bytes and load these into another document.
 */
#include "SceneBytes.h"
#include "materials/CTextureDoc.h"
#include "model/subdivision/MeshSubdivider.h"
#include "model/walks/Changes.h"
#include "model/wires/Shapes.h"
#include "support/DamagedCopies.h"
#include "support/Solids.h"
#include "support/TestScene.h"

#include <filesystem>
#include <fmt/format.h>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;

// The cast to a reference throws std::bad_cast if the first object is of another type, which fails
// the test at once.
template <class Kind>
Kind& FirstOf(CZeltoDoc& doc)
{
    return dynamic_cast<Kind&>(*doc.GetObjectList().at(0));
}

// Gives twelve lines of nine numbers, as each square face is cut along the diagonal from corner 0
// to corner 2. One space follows each number, so a count of spaces divisible by 9 marks a finished
// triangle.
std::string RawCube(double size = 1.0)
{
    const MeshData cube = MakeCube();
    std::string text;
    for (const WireFace& face : cube.faces) {
        for (const int corner : {0, 1, 2, 0, 2, 3}) {
            const Vector3& p = cube.vertices[face.vertices[corner]];
            text += fmt::format("{} {} {} ", p.x * size, p.y * size, p.z * size);
            if (std::ranges::count(text, ' ') % 9 == 0)
                text += '\n';
        }
    }
    return text;
}

struct RawImport : testing::Test {
    // Each call overwrites the same file and reads into the same mesh, so a test can see what a
    // second read does to the result of the first.
    bool Read(const std::string& text)
    {
        WriteFile(path, text);
        mesh.SetFileName(path);
        return mesh.ReadOwnFile();
    }

    // Has to be declared before mesh and path, whose initialisers use it.
    TestScene scene;
    TriangleMesh& mesh = scene.Add<TriangleMesh>();
    std::string path = scene.home.File("model.raw");
};

TEST_F(RawImport, TakesOnlyLinesOfNineNumbersAndReversesThem)
{
    // Only the last line counts, though it has leading spaces, a tab between numbers, signs, an
    // exponent and no line end. The others start with a comment sign, a tab or a bare point, are
    // empty, have eight numbers, or hold a value that is not finite.
    ASSERT_TRUE(Read("# 1 0 0 0 2 0 0 0 2\n\t1 0 0 0 3 0 0 0 3\n.5 0 0 0 4 0 0 0 4\n\n1 0 0 0 5 0 0 0\n"
                     "1 0 0 0 nan 0 0 0 6\n1 0 0 0 1e999 0 0 0 7\r\n  +1 0 0\t0 1e0 0 -0 0 1.0"));
    ASSERT_EQ(mesh.GetTriangleCount(), 1);
    const auto corner = [&](int index) {
        return mesh.GetVertexArray().GetVertex(mesh.GetTriangleArray().GetTriangle(0)[index]);
    };
    // The line gives (1, 0, 0), (0, 1, 0), (0, 0, 1): the first corner stays and the other two
    // change places.
    EXPECT_THAT((std::array{corner(0), corner(1), corner(2)}),
                ElementsAre(Vector3(1, 0, 0), Vector3(0, 0, 1), Vector3(0, 1, 0)));
    EXPECT_EQ(mesh.GetCurrentWire().GetMesh().edges.size(), 3u);
}

TEST_F(RawImport, WeldsCornersAndTellsWhatItDrops)
{
    // The first triangle has its corners on one line. The duplicates are the repeated first line
    // of the cube and the last triangle, which has the corners of the one before it in the
    // opposite order.
    ASSERT_TRUE(Read("5 5 5 6 6 6 7 7 7\n" + RawCube() + RawCube().substr(0, RawCube().find('\n') + 1) +
                     "9 0 0 0 9 0 0 0 9\n9 0 0 0 0 9 0 9 0\n"));
    EXPECT_THAT(scene.user.messages,
                ElementsAre("File contains\n1 degenerate and\n2 duplicate\ntriangles. These were removed.\n"));
    // The cube has 8 corners and the large triangle adds 3; those of the degenerate triangle are
    // not kept.
    EXPECT_EQ(mesh.GetVertexCount(), 11);
    EXPECT_NEAR(Measure(mesh.GetCurrentWire().GetMesh()).volume, 8 + 9 * 9 * 9 / 6.0, 1e-9);

    ASSERT_TRUE(Read(RawCube()));
    EXPECT_EQ(mesh.GetVertexCount(), 8);
    EXPECT_EQ(mesh.GetCurrentWire().GetMesh().edges.size(), 12u);
    // At angle 0 the diagonals of the six square sides count as well: 12 + 6 = 18.
    mesh.SetFeatureAngle(0);
    mesh.FindFeatureEdges(false);
    EXPECT_EQ(mesh.GetFeatureEdges().GetCount(), 18);
}

TEST_F(RawImport, KeepsTheTrianglesOfATinyModel)
{
    // The added corners lie on one line, but their decimals have no exact binary form, so rounding
    // can give the triangle a tiny area. It must still go, while the cube's triangles, with sides
    // of only 0.0002, must stay.
    ASSERT_TRUE(Read(RawCube(0.0001) + "0.1 0.1 0.7 0.2 0.2 1.4 0.3 0.3 2.1\n"));
    EXPECT_EQ(mesh.GetTriangleCount(), 12);
}

TEST_F(RawImport, OfAUselessFileChangesNothing)
{
    ASSERT_TRUE(Read(RawCube()));
    // The length is passed with the second text because it contains zero bytes, at which a plain
    // literal would end.
    for (const std::string& text : {std::string(), std::string("1\0\xff\n\0\0", 6), std::string(1 << 20, '7'),
                                    std::string("1 1 1 2 2 2 3 3 3\n")})
        EXPECT_FALSE(Read(text));
    EXPECT_FALSE(mesh.ReadRaw(scene.home.File("missing.raw")));
    EXPECT_FALSE(mesh.ReadRaw(scene.home.Path()));
    EXPECT_EQ(mesh.GetTriangleCount(), 12);
    // The file now holds only the degenerate triangle, so a copy that took its triangles from
    // there would have none.
    EXPECT_EQ(static_cast<TriangleMesh&>(*mesh.Copy()).GetTriangleCount(), 12);
}

TEST_F(RawImport, IsDoneAgainOnLoadingAndOutlastsAMissingFile)
{
    ASSERT_TRUE(Read(RawCube()));
    mesh.SetFeatureAngle(0);
    const std::string bytes = Saved(mesh);
    CZeltoDoc found(scene.context), lost(scene.context);
    ASSERT_TRUE(Load(bytes, found));
    EXPECT_EQ(FirstOf<TriangleMesh>(found).GetCurrentWire().GetMesh().edges.size(), 18u);

    std::filesystem::remove(path);
    ASSERT_TRUE(Load(bytes, lost));
    EXPECT_EQ(FirstOf<TriangleMesh>(lost).GetTriangleCount(), 0);
    // Equal bytes from a mesh without triangles show that the file name and settings outlast the
    // loss, and that the triangles themselves are not stored.
    EXPECT_EQ(Saved(FirstOf<TriangleMesh>(lost)), bytes);
}

TEST(MeshObject, ShowsItsEditLevelOrAfterAFailureTheControlMesh)
{
    TestScene scene;
    Mesh& mesh = scene.Add<Mesh>();
    // Each level turns a four-cornered face into four, so the cube shows 6, 24 or 96 faces at
    // levels 0, 1 and 2.
    const auto shownAt = [&](int level) {
        mesh.SetSubdivisionLevels(level, 0);
        mesh.Subdivide();
        return mesh.GetCurrentWire().GetMesh().faces.size();
    };
    mesh.SetControlMesh(MakeCube());
    EXPECT_EQ(shownAt(2), 96u);
    EXPECT_EQ(mesh.GetFirstWire().GetFlags(7), Wire::kShownInMeshEdit | Wire::kEdgesOnly);
    EXPECT_EQ(shownAt(0), 6u);
    EXPECT_EQ(mesh.GetFirstWire().GetFlags(7), Wire::kShown | Wire::kShownInMeshEdit);

    EXPECT_EQ(shownAt(1), 24u);
    MeshData& control = mesh.GetFirstWire().EditMesh();
    control.vertices.emplace_back(5);
    // Vertex 8 is the one just added. The side from corner 0 to corner 1 already had its two
    // faces, so this third one makes subdivision fail, and the control mesh appears with 6 + 1
    // faces.
    control.AddFace(control.faces[0].vertices[0], control.faces[0].vertices[1], 8);
    EXPECT_EQ(shownAt(1), 7u);
    EXPECT_THAT(scene.user.messages, ElementsAre("Irregular Face Neighbours [1] found!"));
}

TEST(MeshObject, SurfacesOfASceneShareTheirFaces)
{
    TestScene scene;
    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetSubdivisionLevels(2, 3);
    mesh.SetControlMesh(MakeCube());
    // Together with the mesh's own 96 faces this leaves room for 4, so subdividing again can
    // succeed only if the old surface is not counted beside the new one.
    const auto others = scene.doc.GetSurfaceFaces().Add(MeshSubdivider::kMaxFaces - 100);
    EXPECT_TRUE(mesh.Subdivide()) << "in place of its own surface";

    const std::unique_ptr<Object> copy = mesh.Copy();
    // Room for another 96 faces is lacking, so the copy must share the surface of the original.
    EXPECT_EQ(copy->GetCurrentWire().GetMesh().faces.size(), 96u);
    EXPECT_FALSE(static_cast<Mesh&>(*copy).Subdivide()) << "the other goes on showing that surface";
    EXPECT_EQ(copy->GetCurrentWire().GetMesh().faces.size(), 6u);
    // The render level 3 gives 6 * 64 faces, more than the room left, so render meshes do not
    // count towards the shared limit.
    EXPECT_EQ(static_cast<Mesh&>(*copy).MakeRenderMesh()->GetData().faces.size(), 384u);

    scene.doc.AddTail(mesh.Copy());
    scene.user.messages.clear();
    const std::string bytes = Saved(scene.doc);
    CZeltoDoc full(scene.context);
    const auto taken = full.GetSurfaceFaces().Add(MeshSubdivider::kMaxFaces);
    ASSERT_TRUE(Load(bytes, full));
    EXPECT_EQ(FirstOf<Mesh>(full).GetCurrentWire().GetMesh().faces.size(), 6u);
    // Neither of the two stored meshes finds room, yet the user is told once and loading still
    // succeeds.
    EXPECT_THAT(scene.user.messages, ElementsAre("Out Of Memory."));
}

TEST(MeshObject, IsStoredWholeAndReadWithCare)
{
    TestScene scene;
    Mesh& mesh = scene.Add<Mesh>();
    MeshData plane = MakePlane();
    plane.vertices[0].x = std::nan("");
    mesh.SetControlMesh(plane);
    mesh.SetSubTextureNames({"Oak"});
    mesh.SetSubdivisionLevels(3, 5);
    std::string bytes = Saved(mesh);
    // The explicit length keeps the zero bytes in the pattern. The offsets below are counted from
    // where it starts, so a change to the stored layout moves them.
    const size_t names = bytes.find(std::string("\1\0\3Oak\1\0\0\x53", 10));
    ASSERT_NE(names, std::string::npos);

    CZeltoDoc loaded(scene.context);
    ASSERT_TRUE(Load(bytes, loaded));
    // A coordinate that is not a number is read back as 0; the rest of the mesh must be unchanged.
    plane.vertices[0].x = 0;
    EXPECT_EQ(FirstOf<Mesh>(loaded).GetControlMesh(), plane);
    EXPECT_EQ(FirstOf<Mesh>(loaded).GetCurrentWire().GetMesh().faces.size(), 64u);
    EXPECT_EQ(FirstOf<Mesh>(loaded).GetRenderSubdivisionLevel(), 5);

    const auto loads = [&](const std::string& damaged) {
        CZeltoDoc doc(scene.context);
        return Load(damaged, doc);
    };
    EXPECT_FALSE(loads(std::string(bytes).replace(names, 2, "\xff\xff"))) << "a negative number of names";
    EXPECT_FALSE(loads(std::string(bytes).replace(names - 98, 1, "\4"))) << "a vertex that is not there";
    // Whether a damaged copy loads is left open; the loader only has to come back from each one.
    // The size check keeps the write inside copies too short to reach that byte.
    ForEachDamagedCopy(bytes, [&](std::string damaged) {
        if (damaged.size() > names + 9)
            damaged[names + 9] = 1; // the level, which would only cost time
        loads(damaged);
    });
}

TEST(MeshObject, ShowsAllEdgesWhenCopiedOrStoredWhileFacesAreHidden)
{
    TestScene scene;
    Mesh& mesh = scene.Add<Mesh>();
    MeshData cube = MakeCube();
    cube.faces[0].flags = WireFace::kHidden;
    // Drops four of the cube's twelve edges, as when hidden faces leave a partial list. The copy
    // and the loaded mesh must regain them without moving edge 5 or losing its crease.
    cube.edges.resize(8);
    cube.edges[5].flags = WireEdge::kCrease;
    mesh.SetControlMesh(cube);
    const std::unique_ptr<Object> copy = mesh.Copy();
    CZeltoDoc loaded(scene.context);
    ASSERT_TRUE(Load(Saved(mesh), loaded));
    for (const Object* whole : {copy.get(), static_cast<Object*>(&FirstOf<Mesh>(loaded))}) {
        const std::vector<WireEdge>& edges = static_cast<const Mesh*>(whole)->GetControlMesh().edges;
        ASSERT_EQ(edges.size(), 12u);
        EXPECT_EQ(edges[5], cube.edges[5]);
    }
}

MeshData MakeFaceOfEachMaterial()
{
    MeshData row;
    row.vertices = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    for (const int material : {0, 1, 2, 3})
        row.AddFace(0, 1, 2).material = static_cast<int16_t>(material);
    return row;
}

TEST(MeshObject, FacesKeepTheirMaterialWhenAnotherIsTakenAway)
{
    TestScene scene;
    Mesh& mesh = scene.Add<Mesh>();
    // Looks names up through the face's index; at() throws if an index was left pointing past the
    // shortened list.
    const auto worn = [&] {
        std::vector<std::string> names;
        for (const WireFace& face : mesh.GetCurrentWire().GetMesh().faces)
            names.push_back(mesh.GetSubTextureNames().at(face.material));
        return names;
    };
    const MeshData row = MakeFaceOfEachMaterial();
    mesh.SetControlMesh(row);
    mesh.SetSubTextureNames({"Oak", "Ash", "Elm", "Fir"});
    // Faces of the removed entry fall back to index 0 and higher indices move down by one: 0, 1,
    // 2, 3 become 0, 0, 1, 2.
    mesh.RemoveSubTextureAt(1);
    EXPECT_THAT(worn(), ElementsAre("Oak", "Oak", "Elm", "Fir"));
    // Renaming to an empty name takes the entry out of the list, with the same effect on the
    // faces.
    TextureRenameVisitor clear("Elm", "");
    scene.doc.AcceptObjects(clear);
    EXPECT_THAT(worn(), ElementsAre("Oak", "Oak", "Oak", "Fir"));
    // Index 0 now means the next entry, so the faces that wore Oak take on Fir.
    mesh.RemoveSubTextureAt(0);
    EXPECT_THAT(worn(), ElementsAre("Fir", "Fir", "Fir", "Fir"));
}

TEST(MeshObject, KeepsItsMaterialsThroughTidyingRenamingAndPasting)
{
    TestScene scene(MakeSceneMaterials), other(MakeSceneMaterials);
    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetSubTextureNames({"Old", "Oak"});
    for (const char* name : {"Oak", "Ash", "Unused"})
        scene.doc.GetMaterials()->AddSimpleMaterial(name);
    TextureRenameVisitor rename("Old", "Ash");
    scene.doc.AcceptObjects(rename);
    // The mesh has no faces here, so being named in its list is enough to keep a material.
    scene.doc.DeleteUnusedMaterials();
    EXPECT_THAT(AsTextureDoc(scene.doc.GetMaterials())->GetMaterialNames(),
                testing::UnorderedElementsAre("Oak", "Ash"));

    other.doc.GetMaterials()->AddSimpleMaterial("Oak");
    CZeltoDoc clipboard(other.context);
    ASSERT_TRUE(Load(Saved(mesh), clipboard));
    // With useExisting false, the pasted Oak must get a new name beside the Oak already there, and
    // the mesh must follow it. Ash meets no namesake and keeps its name.
    const std::vector<std::string> names =
        other.doc.Merge(clipboard, {.askUseExisting = {}, .useExisting = false}).at(0)->GetMaterialNames();
    EXPECT_THAT(names, ElementsAre("Ash", testing::Ne("Oak")));
    for (const std::string& name : names)
        EXPECT_TRUE(AsTextureDoc(other.doc.GetMaterials())->HasMaterial(name));
}

} // namespace
} // namespace zelto::test
