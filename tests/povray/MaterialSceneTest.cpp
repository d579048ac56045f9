// Materials in exported scenes, as the installed povray takes them.

#include "ExportFixture.h"
#include "imaging/ImageFile.h"
#include "materials/Trees.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/structure/TextNodes.h"
#include "support/RunPovray.h"
#include "support/TestImages.h"

#include <fmt/format.h>

namespace zelto::test {

namespace {

using testing::HasSubstr;

// An export scene whose render checks only that povray takes the text: nothing looks at the
// picture, and a refusal ends the test with an exception.
struct MaterialScene : ExportScene {
    MaterialScene()
    {
        state.IncludeFilePOV = BuildFile("share/zelto/ZeltoPOV.INC");
        AddCamera({0, -9, 0});
    }

    CTextureModel& Model() { return AsTextureDoc(doc.GetMaterials())->GetModel(); }

    // The name is read from the node after the model has it, so the sphere asks for the name the
    // node bears then.
    void Wear(const TreeItemPtr& material)
    {
        Model().AddTopItem(material);
        Add<Sphere>().SetTexture(GetItemNode(*material).GetName());
    }

    void Render()
    {
        Update();
        Export();
        RunPovray(state.PrintPathPOV, {"+Idemo.pov", "-F", "+W4", "+H4"});
    }
};

TEST(MaterialScene, AProtectedMaterialKeepsItsIdentifier)
{
    MaterialScene scene;
    scene.AddMaterial("Red Metal");
    scene.Wear(MakePlainMaterial("Red_Metal", {}));
    scene.Export();
    std::string include = scene.Exported("demo.inc");
    // The find string starts at the marker, so the five characters replaced are exactly $ZLT$. If
    // it is missing, find returns npos and replace throws, which ends the test.
    include.replace(include.find("$ZLT$: 'Red_Metal'"), 5, "$ZLX$");
    WriteFile(scene.state.PrintPathPOV + "demo.inc", include + "#declare Mine = material { }\n");

    // Red Metal and Red_Metal come to the same identifier, so one of them needs the suffix _2. The
    // marked text in demo.inc must keep that suffix in use after the first item is gone.
    scene.Model().RemoveItem(CTreePosition(0));
    scene.Render();
    EXPECT_THAT(scene.Exported("demo.pov"), HasSubstr("Red_Metal_2"));
}

TEST(MaterialScene, NothingInAMaterialIsAMarkerOrTakesAMaterialsName)
{
    MaterialScene scene;
    const TreeItemPtr code = Node(DirectCode);
    As<TextNode>(*code).text = "//  $ZLX$: 'Wood'\ntexture { }";
    scene.Wear(Node(Material, "a $ZLX$: 'b", {code}));
    scene.Wear(MakePlainMaterial("Wood", {}));
    scene.Wear(MakePlainMaterial("_auto_name_no_1_", {}));
    scene.Wear(Node(Material, "Coat", {Node(LayeredTexture, "Wood")}));
    scene.Wear(Node(Material, "Varnish", {Node(LayeredTexture)}));
    // This first export leaves a demo.inc for the export inside Render to read back. Marker text
    // inside a material could be taken for a real marker only then.
    scene.Export();
    scene.Render();
    EXPECT_THAT(scene.Exported("demo.inc"), testing::Not(HasSubstr("previous exports [ZLT]\n\n ")));
    EXPECT_THAT(scene.Exported("demo.inc"), testing::Not(HasSubstr("$ZLX$: 'Wood'")));
}

TEST(MaterialScene, APictureCoversJustItsOutline)
{
    constexpr int kPixels = 80;
    constexpr double kWidth = 8;
    MaterialScene scene;
    WriteFile(scene.home.File("red.tga"), MakeTarga(64, 64, [](int, int) { return 0xFF0000; }));
    const TreeItemPtr picture =
        With<tdBitmapModifiers>(Imagemap, {.fileName = "red.tga", .fileType = ImageType::Tga, .once = true});
    // Three by two units make 6 square units. At 80 pixels for 8 units that is 100 pixels each,
    // hence the 600 expected below.
    const TreeItemPtr trafo = With<tdTrafo>(Trafo, {{3, 2, 1}, {0, 0, 30}, {-1, 0.5, 0}});
    scene.Wear(Node(Material, "Label", {Node(StandardTexture, "", {Node(Pigment, "", {picture, trafo})})}));
    WriteFile(scene.home.File("top.pov"),
              "#version 3.5;" + AsTextureDoc(scene.doc.GetMaterials())->WriteMaterialPOV("Label") +
                  fmt::format("camera {{ orthographic location 9*z direction -z right {0}*x up {0}*y }}\n"
                              "light_source {{ 99*z rgb 1 }} plane {{ z, 0 material {{ Label }} }}\n",
                              kWidth));
    RunPovray(scene.home.Path(), {"+Itop.pov", "+FN", QString("+W%1").arg(kPixels), QString("+H%1").arg(kPixels)});

    const auto image = LoadImageFile(scene.home.File("top.png"));
    const std::vector<Vector3> corners =
        scene.doc.GetMaterials()->CollectMaterialPoints("Label", scene.state).at(0).points;
    int covered = 0, wrong = 0;
    for (int pixel = 0, red, green, blue; pixel < kPixels * kPixels; ++pixel) {
        image->GetPixelRGB(pixel % kPixels, pixel / kPixels, red, green, blue);
        // The centre of the pixel in scene units, with y pointing up: pixel 0 lies at (-39.5,
        // 39.5) * 0.1 = (-3.95, 3.95).
        const Vector3 point =
            Vector3(pixel % kPixels + 0.5 - kPixels / 2, kPixels / 2 - pixel / kPixels - 0.5, 0) * (kWidth / kPixels);
        bool inside = true;
        for (int side = 0; side < 4; ++side) {
            const Vector3 along = corners[(side + 1) % 4] - corners[side], to = point - corners[side];
            // True to the right of the side, so the corners must run clockwise seen from above. In
            // the other order no point would pass all four sides.
            inside &= along.x * to.y < along.y * to.x;
        }
        covered += inside;
        wrong += inside != (red > 50);
    }
    EXPECT_NEAR(covered, 600, 20);
    EXPECT_LT(wrong, 10);
}

} // namespace

} // namespace zelto::test
