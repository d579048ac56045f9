/*
 * Checks how meshes, triangle meshes and shapes that turn into triangles reach POV-Ray. Some tests
 * compare exported text, in the scene file or its numbered include files. Others build a
 * PictureScene, render it and compare the pixels with a mask of what the panes show, or with a
 * second render. Objects, materials and their names have to be in place before Render, since it
 * updates, exports and runs povray in one go. An object that serves just as the target of a
 * reference is switched off with SetExported(false), so that the picture shows the reference
 * alone.
 */
#include "PictureScene.h"
#include "materials/CTexFabrik.h"
#include "materials/Trees.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "model/wires/Shapes.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/TriangleText.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

/// Two unit squares side by side on the floor; the right one has the given material index.
MeshData TwoSquares(int16_t rightMaterial)
{
    MeshData mesh;
    mesh.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}, {2, 0, 0}, {2, 1, 0}};
    mesh.normals = {{0, 0, 1}};
    // The material index -1 lies outside any list of names. The picture test below expects such a
    // face to wear the first material of the list.
    mesh.AddFace(0, 1, 2, 3).material = -1;
    WireFace& right = mesh.AddFace(1, 4, 5, 2);
    right.material = rightMaterial;
    // The second corner, vertex 4, has -1 and thus no normal, while the other three share normal
    // 0. The export has to cope with a face that has normals at some corners only.
    right.normals = {0, -1, 0, 0};
    return mesh;
}

// The corners run clockwise seen from above: (0, 0), (0, 1.5), (1.5, 0). The triangle lies in one
// quadrant of the floor, so a wrong rotation shows in the picture.
TriangleMesh& AddTriangle(TestScene& scene, std::string_view name, Group* parent = nullptr)
{
    TriangleMesh& mesh = scene.Add<TriangleMesh>(name, parent);
    mesh.Allocate(1, 3);
    mesh.AddTriangle({0, 0, 0}, {0, 1.5, 0}, {1.5, 0, 0});
    return mesh;
}

// With an ambient of 1 the surface shows its full color without any light, so the tests can tell
// materials apart by plain thresholds. The mesh2 flag is set on the node before the model gets it.
void AddGlowing(ExportScene& scene, std::string_view name, const RgbftColor& color, bool isMesh2 = false)
{
    const TreeItemPtr material = MakePlainMaterial(name, {.color = color, .finish = {.ambient = 1}});
    static_cast<tdMaterial&>(material->GetData()).mesh2 = isMesh2;
    AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(material);
}

TEST(TriangleText, HasItsFixedForms)
{
    const TriangleCorners points{{{0, 0, 0}, {1, 0, 0}, {0, -1, 0}}}, up{{{0, 0, 1}, {0, 0, 1}, {0, 0, 1}}};
    const std::string open =
        "    triangle { <   0.00000,    0.00000,    0.00000>, <   1.00000,    0.00000,    0.00000>, "
        "<   0.00000,   -1.00000,    0.00000>";
    PovText out;
    // Three points on one line span no triangle. The call returns false, and the full comparison
    // below shows that it wrote nothing.
    EXPECT_FALSE(WriteTriangle(out, {{{0, 0, 0}, {1, 1, 1}, {2, 2, 2}}}));
    // The corners double as normals here, and the first of them is the zero vector. This call too
    // must leave no text behind.
    EXPECT_FALSE(WriteSmoothTriangle(out, points, points));
    WriteTriangle(out, points, "T");
    // The corners double as texture coordinates, of which x and y are written: the third corner
    // gives <0, -1>.
    WriteUvTriangle(out, points, points);
    WriteSmoothTriangle(out, points, up);
    // The raw form lists the three corners first and then the three normals, with four decimals,
    // where the smooth_triangle form puts each normal next to its corner.
    WriteSmoothTriangle(out, points, up, {}, TriangleFormat::Raw);
    EXPECT_EQ(out.GetText(),
              open + "  texture { T } }\n" + open +
                  " uv_vectors <   0.00000,    0.00000>, <   1.00000,    0.00000>, <   0.00000,   -1.00000> }\n"
                  "    smooth_triangle {\n"
                  "      <0.00000, 0.00000, 0.00000>, <0.00000, 0.00000, 1.00000>,\n"
                  "      <1.00000, 0.00000, 0.00000>, <0.00000, 0.00000, 1.00000>,\n"
                  "      <0.00000, -1.00000, 0.00000>, <0.00000, 0.00000, 1.00000>    }\n"
                  "0.0000 0.0000 0.0000   1.0000 0.0000 0.0000   0.0000 -1.0000 0.0000  "
                  "0.0000 0.0000 1.0000   0.0000 0.0000 1.0000   0.0000 0.0000 1.0000\n");
}

TEST(MeshExport, WritesTheRenderLevelAndLeavesWhatIsShown)
{
    ExportScene scene;
    Mesh& mesh = scene.Add<Mesh>("Tile");
    MeshData square = TwoSquares(0);
    // Taking away the right face leaves its vertices, so the export still counts 6 vertices for a
    // single quad.
    square.faces.pop_back();
    square.normals.clear();
    // The first level is for the panes and the second for the render. At render level 0 the one
    // quad is written as it is, cut into the triangles 0 1 2 and 0 2 3.
    mesh.SetSubdivisionLevels(2, 0);
    mesh.SetControlMesh(square);
    mesh.SetUseUVMapping(true);
    EXPECT_THAT(
        scene.Export(),
        AllOf(HasSubstr("mesh2 {   // Tile\n  vertex_vectors {\n    6,\n    <0.0000000, 0.0000000, 0.0000000>,\n"),
              HasSubstr("0>\n  }\n  face_indices {\n    2,   // 0 triangles and 1 quads\n"
                        "    <0, 1, 2>,\n    <0, 2, 3>\n  }\n  uv_mapping\n}\n\n")));
    // One render level turns the quad into 4 quads, which make 8 triangles.
    mesh.SetSubdivisionLevels(2, 1);
    EXPECT_THAT(scene.Export(), HasSubstr("8,   // from 0 triangles and 4 quads\n"));
    // The panes stay at level 2, where one quad has become 4 * 4 = 16. An export that left its own
    // level in the wire would give 4 here.
    EXPECT_EQ(mesh.GetCurrentWire().GetMesh().faces.size(), 16u);

    mesh.SetSubdivisionLevels(0, 0);
    // The right face asks for material index 1, but the mesh has no material names. The export
    // writes an error text in place of the texture and still returns.
    mesh.SetControlMesh(TwoSquares(1));
    mesh.SetExportAsMesh2(false);
    EXPECT_THAT(scene.Export(), HasSubstr("texture { Error: not enough textures (index:1) }"));
}

TEST(MeshExport, BothFormsShowTheirMaterialsAloneGroupedAndReferenced)
{
    PictureScene scene;
    scene.camera.SetPosition({0, -0.01, 40});
    scene.camera.SetAngle(30);
    AddGlowing(scene, "Red", {1, 0, 0});
    AddGlowing(scene, "Green", {0, 1, 0}, true);
    const std::vector<std::string> lists[] = {{}, {"Red"}, {"Red", "Green"}, {"Green", "Red"}};
    // Six columns, 3 units apart, hold the two forms in three ways each, and four rows, 2 units
    // apart, hold the lists. List 3, form 1, way 2 lies at (6, 2, 0). A mesh is 2 units wide,
    // which leaves a gap of 1 to its neighbour.
    const auto placeOf = [](int list, int form, int way) {
        return Vector3(-9 + 3 * (3 * form + way), -4 + 2 * list, 0);
    };

    for (int list = 0; list < 4; ++list) {
        for (int form = 0; form < 2; ++form) {
            for (int way = 0; way < 3; ++way) {
                // Way 0 is the mesh alone, way 1 a mesh inside a group, and way 2 a mesh seen
                // through a reference.
                Mesh& mesh = scene.Add<Mesh>({}, way == 1 ? &scene.Add<Group>() : nullptr);
                // Index 1 is valid only for a list of two names. With fewer names the right face
                // gets 0, which for an empty list is already past the end.
                mesh.SetControlMesh(TwoSquares(lists[list].size() > 1));
                mesh.SetSubTextureNames(lists[list]);
                mesh.SetExportAsMesh2(form);
                // For a reference the mesh itself is left out and stays at the origin. The
                // reference is what gets moved, so nothing appears twice.
                mesh.SetExported(way != 2);
                (way == 2 ? static_cast<Object&>(scene.AddReference(mesh)) : mesh)
                    .SetTranslate(placeOf(list, form, way));
            }
        }
    }

    const Pixels pixels = scene.Render();
    const auto colorAt = [&](const Vector3& point) {
        // The first pixel that sees the floor within 0.3 of the point stands for it. Were there no
        // such pixel, find would give the end of the mask and at would throw.
        const Mask near = scene.CoverOnFloor([&](const Vector3& floor) { return (floor - point).Length() < 0.3; });
        const Vector3 color = pixels.at(std::ranges::find(near, true) - near.begin());
        // A mesh without a material comes out dark, as the scene has no light, and so passes none
        // of the thresholds.
        return color.x > 200 ? "Red" : color.y > 200 ? "Green" : color.z > 200 ? "Background" : "None";
    };
    for (int list = 0; list < 4; ++list) {
        for (int column = 0; column < 6; ++column) {
            const Vector3 place = placeOf(list, column / 3, column % 3);
            // The left face has index -1 and shows the first name; the right face shows the last.
            // For a list of one name both are the same color.
            EXPECT_EQ(colorAt(place + Vector3(0.5, 0.5, 0)), list ? lists[list].front() : "None") << list << column;
            EXPECT_EQ(colorAt(place + Vector3(1.5, 0.5, 0)), list ? lists[list].back() : "None") << list << column;
        }
    }
}

TEST(MeshExport, AFaceTakesAMaterialWithLayersAnInteriorAndATransformation)
{
    PictureScene scene;
    // Builds a whole material for the sake of its first child, the texture, which is taken out and
    // handed over.
    const auto textureOf = [](const RgbftColor& color) {
        return MakePlainMaterial("", {.color = color, .finish = {.ambient = 1}})->RemoveChildAt(0);
    };
    const TreeItemPtr coat = MakePlainMaterial("Coat", {.interior = InteriorValues()});
    const TreeItemPtr layers = CTexFabrik::CreateItem(NodeKind::LayeredTexture);
    // A freshly made node can bring children of its own. They go first, so that the two textures
    // below are the only layers.
    layers->ReleaseAll();
    layers->AddChild(textureOf({1, 0, 0}));
    // The last component is the transmit value, so half of the red layer below shows through the
    // green one, and both channels are well above 80.
    layers->AddChild(textureOf({0, 1, 0, 0, 0.5}));
    // The layers take the place of the plain texture at index 0, which keeps them ahead of the
    // interior.
    coat->RemoveChildAt(0);
    coat->InsertChild(0, layers);
    const TreeItemPtr trafo = CTexFabrik::CreateItem(NodeKind::Trafo);
    static_cast<tdTrafo&>(trafo->GetData()).values.scale = Vector3(3);
    coat->AddChild(trafo);
    AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(coat);

    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetControlMesh(MakeCube());
    mesh.SetSubTextureNames({"Coat", "Unknown"});
    // Red or green alone would leave the other channel at 0, so the mask holds just the pixels
    // where both layers count.
    const Mask mixed = Where(scene.Render(), [](const Vector3& color) { return color.x > 80 && color.y > 80; });
    EXPECT_TRUE(Agree(mixed, scene.Cover(mesh)));
    // Inside the mesh the texture is named by its own identifier, and the scaling of the material
    // has to follow it in the text.
    EXPECT_THAT(scene.Exported("demo.pov"), testing::ContainsRegex("texture \\{\n  Coat_Texture\n *scale"));
}

TEST(MeshExport, AFaceWearsTheTextOfAProtectedMaterial)
{
    PictureScene scene;
    // This material is blue. If the export wrote it instead of the text below, the mask of mixed
    // red and green would be empty.
    AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(MakePlainMaterial("Coat", {.color = {0, 0, 1}}));
    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetControlMesh(MakeCube());
    mesh.SetSubTextureNames({"Coat", "Unknown"});
    // Makes the first demo.inc, which the next lines replace. The export inside Render then finds
    // the marked text and has to take it over.
    scene.Export();
    // The braces in comments do not count. The line comment opens one that is never closed, and
    // the nested block comment holds three closing ones. A search for the end of a texture that
    // counted them, or that ended the block at its first closing sign, would cut the text in the
    // wrong place.
    WriteFile(scene.state.PrintPathPOV + "demo.inc",
              "//  $ZLX$: 'Coat'\n"
              "#declare Coat = material { // texture { of mine\n"
              "  texture { pigment { rgb x } finish { ambient 1 } /* } /* } */ } */ }\n"
              "  texture { pigment { rgbt <0, 1, 0, 0.5> } finish { ambient 1 } }\n"
              "  interior { ior 1.5 } scale 3 // at last\n}\n");
    const Mask mixed = Where(scene.Render(), [](const Vector3& color) { return color.x > 80 && color.y > 80; });
    EXPECT_TRUE(Agree(mixed, scene.Cover(mesh)));
    // The transformation of the material goes along to the face, but the interior does not, since
    // a texture cannot hold one.
    EXPECT_THAT(scene.Exported("demo.pov"), AllOf(HasSubstr("scale 3"), Not(HasSubstr("ior"))));
}

TEST(MeshExport, UVMappingLaysTheMaterialAlongTheTextureCoordinates)
{
    PictureScene scene;
    scene.camera.SetPosition({0, -0.01, 20});
    for (const bool isMesh2 : {false, true}) {
        const TreeItemPtr code = Node(DirectCode);
        // Red where the fraction of x is below 0.5, green above it. The hard step makes one pixel
        // enough to tell which coordinate was used.
        As<TextNode>(*code).text = "texture { pigment { gradient x color_map { [0.5 rgb x] [0.5 rgb y] } }\n"
                                   "finish { ambient 1 } }";
        const TreeItemPtr material = Node(Material, isMesh2 ? "Texture" : "Ordinary", {code});
        As<tdMaterial>(*material).mesh2 = isMesh2;
        AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(material);
    }

    // The stripes change along x; on the square, u runs along y.
    MeshData square;
    square.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    // The corner (1, 0) gets (0, 1) and the corner (0, 1) gets (1, 0), so u equals y and v equals
    // x.
    square.texCoords = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}};
    square.AddFace(0, 1, 2, 3).texCoords = {0, 1, 2, 3};
    const auto placeOf = [](int index) { return Vector3(index % 2 * 2 - 1.5, index / 2 * 2 - 1.5, 0); };
    for (int index = 0; index < 4; ++index) {
        Mesh& mesh = scene.Add<Mesh>();
        mesh.SetControlMesh(square);
        mesh.SetSubTextureNames({index % 2 ? "Texture" : "Ordinary"});
        // Indices 2 and 3 form the upper row, which is uv mapped. Odd indices wear the mesh2
        // material, so both kinds are seen with and without mapping.
        mesh.SetUseUVMapping(index >= 2);
        mesh.SetTranslate(placeOf(index));
    }

    const Pixels pixels = scene.Render();
    for (int index = 0; index < 4; ++index) {
        // At (0.25, 0.75) on the square, x gives red and u = 0.75 gives green. In world
        // coordinates x would be -1.25 or 0.75, both green, so red also proves that the pattern
        // moves with its mesh.
        const Vector3 point = placeOf(index) + Vector3(0.25, 0.75, 0);
        const Mask near = scene.CoverOnFloor([&](const Vector3& floor) { return (floor - point).Length() < 0.15; });
        EXPECT_EQ(pixels.at(std::ranges::find(near, true) - near.begin()),
                  index >= 2 ? Vector3(0, 255, 0) : Vector3(255, 0, 0))
            << index;
    }
}

TEST(MeshExport, TriangleMeshesComeFromIncludeFilesAndVoidMeshesAreNotNamed)
{
    PictureScene scene;
    Group& group = scene.Add<Group>();
    // The include file declares the triangles of Member as Member_Raw. This cube already bears the
    // name that Sail would get in that way, and the two must not be mixed up.
    scene.Add<Cube>("Sail_Raw", &group).SetScale(Vector3(0.1));
    AddTriangle(scene, "Member", &group).SetRotate(0, 0, 180);
    scene.AddReference(AddTriangle(scene, "Sail"), {}, &group).SetRotate(90, 0, 0);
    // No triangles were ever allocated for this one, so neither it nor its reference has anything
    // to show. The export leaves a remark in the scene file.
    scene.AddReference(scene.Add<TriangleMesh>("Unloaded", &group));
    for (const bool asMesh2 : {false, true}) {
        Mesh& flat = scene.Add<Mesh>("Flat", &group);
        flat.SetControlMesh(MakePlane());
        // Scaling y by 0 presses the plane into a line. Its faces are still there but have no
        // area, so the mesh counts as void in both forms.
        flat.GetFirstWire().EditMesh().Transform(MatCompose({1, 0, 1}, {}, {}));
        flat.SetExportAsMesh2(asMesh2);
    }
    // Sail lies outside the group. Only its reference, turned upright, belongs in the picture.
    scene.doc.FindObjectByName("Sail")->SetExported(false);

    const Mask covered = Covered(scene.Render());
    EXPECT_TRUE(Agree(covered, scene.Cover(group)));
    EXPECT_THAT(scene.Exported("demo.pov"),
                AllOf(HasSubstr("#include \"demo.in1\"\n#declare Sail = object {\n"),
                      HasSubstr("// Trianglemesh Unloaded: triangles not loaded.\n"), Not(HasSubstr("Flat"))));
    EXPECT_THAT(scene.Exported("demo.in2"),
                testing::StartsWith("//\n// Include file for POV-Ray V3.5 Scene demo.pov\n"
                                    "// Contains 'Member'  (1 triangles)\n\n#declare Member_Raw = mesh {\n"));
}

Object& AddCubeMesh(PictureScene& scene, Group& parent, bool asMesh2 = false)
{
    Mesh& mesh = scene.Add<Mesh>({}, &parent);
    mesh.SetControlMesh(MakeCube());
    mesh.SetExportAsMesh2(asMesh2);
    return mesh;
}

Object& AddPatch(PictureScene& scene, Group& parent)
{
    Patch& patch = scene.Add<Patch>({}, &parent);
    patch.CreateCylinder4(1);
    return patch;
}

/// The group itself is left out of the picture.
Object& AddReferenceTo(Group& group, PictureScene& scene, Group& parent)
{
    group.SetExported(false);
    return scene.AddReference(group, {}, &parent);
}

// A tapering sweep fits here too, and the sweep itself is returned so that the caller can place
// it.
Object& Bevel(TranslationalSweep& sweep, bool smoothing)
{
    sweep.SetBevelWidth(0.1);
    sweep.SetSmoothing(smoothing);
    return sweep;
}

/// What can be taken from a ball, though POV-Ray gets it as triangles. Patches leave the ball whole.
const struct {
    const char* name;
    // Puts the tool into the difference and returns the object the test is to move. For
    // PatchInGroup that is the patch inside, not the group around it.
    Object& (*add)(PictureScene& scene, Group& csg);
} kTools[] = {
    {"Mesh", [](PictureScene& scene, Group& csg) -> Object& { return AddCubeMesh(scene, csg); }},
    {"Mesh2", [](PictureScene& scene, Group& csg) -> Object& { return AddCubeMesh(scene, csg, true); }},
    {"FineMesh",
     [](PictureScene& scene, Group& csg) -> Object& {
         Mesh& mesh = scene.Add<Mesh>({}, &csg);
         MeshData cube = MakeCube();
         // The cube is 0.001 times its size in its own coordinates, and the object's scale of 1000
         // restores it. Rounded to few decimals, its corners would fall together.
         cube.Transform(MatCompose(Vector3(0.001), {}, {}));
         mesh.SetControlMesh(cube);
         mesh.SetExportAsMesh2(false);
         mesh.SetScale(Vector3(1000));
         return mesh;
     }},
    {"Patch", [](PictureScene& scene, Group& csg) -> Object& { return AddPatch(scene, csg); }},
    {"PatchInGroup",
     [](PictureScene& scene, Group& csg) -> Object& { return AddPatch(scene, scene.Add<Group>({}, &csg)); }},
    {"ReferencedMesh",
     [](PictureScene& scene, Group& csg) -> Object& {
         // The target is created outside the difference, so the tool reaches it through the
         // reference alone.
         Group& target = scene.Add<Group>();
         AddCubeMesh(scene, target);
         return AddReferenceTo(target, scene, csg);
     }},
    {"ReferencedMeshAndPatch",
     [](PictureScene& scene, Group& csg) -> Object& {
         Group& target = scene.Add<Group>();
         AddCubeMesh(scene, target);
         // The patch sits one group deeper than the mesh. The patch has to drop out of the
         // difference while the mesh beside it still cuts.
         AddPatch(scene, scene.Add<Group>({}, &target));
         return AddReferenceTo(target, scene, csg);
     }},
    {"SmoothSweep",
     [](PictureScene& scene, Group& csg) -> Object& { return Bevel(scene.Add<TranslationalSweep>({}, &csg), true); }},
    {"FlatTaper",
     [](PictureScene& scene, Group& csg) -> Object& { return Bevel(scene.Add<TaperingSweep>({}, &csg), false); }},
    {"FlatLathe",
     [](PictureScene& scene, Group& csg) -> Object& {
         auto& lathe = scene.Add<RotationalSweep>({}, &csg);
         lathe.SetSmoothing(false);
         lathe.SetScale(0.5, 0.5, 2);
         return lathe;
     }},
};

TEST(MeshExport, ADifferenceLooksAsItsEvaluatedSolid)
{
    for (const auto& tool : kTools) {
        PictureScene scene;
        CSG& csg = scene.Add<CSG>();
        csg.SetOperation(CsgOperation::Difference);
        // The ball is added first and so is what the others are taken from. The tool is moved
        // towards the camera, where its cut is in view.
        scene.Add<Sphere>({}, &csg).SetScale(Vector3(1.7));
        tool.add(scene, csg).SetTranslate(1, -1, 0.8);
        const Mask rendered = Covered(scene.Render());
        // Evaluated after the render, so the picture comes from the members as they were put
        // together. Cover then sees the wire of the evaluated solid.
        csg.Evaluate();
        ASSERT_TRUE(csg.IsEvaluated());
        EXPECT_TRUE(Agree(rendered, scene.Cover(csg), 0.95)) << tool.name;
    }
}

TEST(MeshExport, NoOtherMemberMovesUpForAVoidFirstOne)
{
    PictureScene scene;
    Group& group = scene.Add<Group>();
    // The members are made with their defaults, so a mesh, a height field or a triangle mesh made
    // here has no faces yet.
    const auto add = [&](CsgOperation operation, ObjectType first, ObjectType second) -> CSG& {
        CSG& csg = scene.Add<CSG>({}, &group);
        csg.SetOperation(operation);
        for (const ObjectType type : {first, second})
            csg.AddObject(scene.doc.MakeObject(type));
        return csg;
    };
    const auto operations = {CsgOperation::Difference, CsgOperation::Intersection};
    for (const CsgOperation operation : operations) {
        for (const ObjectType type : {ObjectType::Mesh, ObjectType::HeightField, ObjectType::TriangleMesh})
            scene.AddReference(add(operation, type, ObjectType::Cube));
        const CSG& csg = add(operation, ObjectType::TaperingSweep, ObjectType::Cube);
        // GetChildAt counts from 1, so this is the sweep, not the cube. Without nodes it has no
        // outline and becomes void.
        static_cast<Sweep&>(*csg.GetChildAt(1)).GetNodeList().clear();
    }
    // Nothing minus a cube and nothing cut with a cube are both nothing. If the void first member
    // were just skipped, the cube would take its place and show up.
    EXPECT_EQ(std::ranges::count(Covered(scene.Render()), true), 0);
    EXPECT_THAT(scene.Exported("demo.pov"), HasSubstr(": triangles not loaded.\n"));

    for (const CsgOperation operation : operations) {
        // A void member in second place is left out instead, for an intersection as well, so the
        // whole cube is expected both times.
        CSG& csg = add(operation, ObjectType::Cube, ObjectType::Mesh);
        const Mask rendered = Covered(scene.Render());
        EXPECT_TRUE(Agree(rendered, scene.Cover(*csg.GetChildAt(1))));
        // The cube has to go before the next round, or it would fill the picture for the other
        // operation.
        group.RemoveObject(csg);
    }
}

/// The size is that in the mesh's own coordinates; the object's scale takes it back.
TEST(MeshExport, AFineMeshLooksAsACoarseOne)
{
    const auto render = [](double size, auto add) {
        PictureScene scene;
        const TreeItemPtr code = Node(DirectCode);
        // The checks shrink with the ball, and the object's scale of 1.5 / size enlarges both
        // again. They end up 0.4 * 1.5 = 0.6 wide for any size; for 0.002 the text says 0.000800.
        As<TextNode>(*code).text = fmt::format(
            "texture {{ pigment {{ checker rgb x rgb y translate 0.3 scale {:f} }} finish {{ ambient 1 }} }}",
            size * 0.4);
        AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(Node(Material, "Checks", {code}));
        MeshData ball = MakeSphere(48);
        ball.Transform(MatCompose(Vector3(size), {}, {}));
        add(scene, ball).SetScale(Vector3(1.5 / size));
        return scene.Render();
    };
    const auto imported = [](PictureScene& scene, const MeshData& ball) -> Object& {
        TriangleMesh& mesh = scene.Add<TriangleMesh>();
        // Two triangles for each face is enough as long as no face has more than four corners.
        mesh.Allocate(2 * static_cast<int>(ball.faces.size()), 1);
        for (const WireFace& face : ball.faces) {
            // Cuts the face into a fan around its first corner and swaps the last two corners, so
            // a quad gives 0 2 1 and 0 3 2. This is the same clockwise turn as in AddTriangle.
            for (int last = 2; last < face.CornerCount(); ++last)
                mesh.AddTriangle(ball.vertices[face.vertices[0]], ball.vertices[face.vertices[last]],
                                 ball.vertices[face.vertices[last - 1]]);
        }
        mesh.SetTexture("Checks");
        return mesh;
    };
    const auto plain = [](PictureScene& scene, MeshData ball) -> Object& {
        // Index 1 picks the second name, Checks. The mesh data is a copy, so the caller's ball
        // stays as it was.
        for (WireFace& face : ball.faces)
            face.material = 1;
        Mesh& mesh = scene.Add<Mesh>();
        mesh.SetControlMesh(ball);
        mesh.SetSubTextureNames({"Other", "Checks"});
        mesh.SetExportAsMesh2(false);
        return mesh;
    };
    const auto isRed = [](const Vector3& color) { return color.x > 128; };
    // Both masks come from povray here, so what is compared is the small form with the large one,
    // not with the panes.
    EXPECT_TRUE(Agree(Where(render(0.002, imported), isRed), Where(render(1, imported), isRed), 0.95));
    EXPECT_TRUE(Agree(Where(render(0.002, plain), isRed), Where(render(1, plain), isRed), 0.95));
}

TEST(MeshExport, IncludeFilesAreNumberedAndMustBeWritten)
{
    ExportScene scene;
    ExportRun run(scene.doc, "a.b.pov");
    std::vector<std::string> names;
    while (names.size() < 1000)
        names.push_back(run.files.AddMeshInclude("TRIMESH").name);
    // The number pushes the letters out of the ending: in9, i10, 100. From 1000 on the ending
    // simply grows longer.
    EXPECT_EQ(names[8] + ' ' + names[9] + ' ' + names[99] + ' ' + names[999], "a.b.in9 a.b.i10 a.b.100 a.b.1000");

    AddTriangle(scene, "Sail");
    // A directory in place of the include file makes it impossible to open the file for writing.
    // The export must then return false and name the file in its one message.
    std::filesystem::create_directory(scene.state.PrintPathPOV + "demo.in1");
    EXPECT_FALSE(ExportPovScene(scene.doc, "Demo.mdl", false));
    EXPECT_THAT(scene.user.messages, testing::ElementsAre(HasSubstr("demo.in1")));
}

} // namespace
} // namespace zelto::test
