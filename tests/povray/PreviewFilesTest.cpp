/*
 * Checks the files written for a material preview and the choice of the tree item to preview.
 * WritePreviewFiles turns the template POVTXTR.INI into POVTXTR2.INI and returns the path of the
 * result, and it writes the scene POVTXTR.POV from PreviewScene.POV and the requested item. The
 * tests pass one TempFolder as both folder arguments, so templates and results lie side by side,
 * and a template has to be written before the call. FindItemToPreview needs no files: it works on
 * the model's tree and its current position.
 */
#include "povray/preview/PreviewFiles.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureModel.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "support/TestFiles.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::EndsWith;

TEST(PreviewFiles, TheTemplateGetsItsSizeAndThePictureItsLines)
{
    const TempFolder home;
    const TreeItemPtr material = MakePlainMaterial("Gold", {});
    // Without POVTXTR.INI in the folder the call gives an empty result.
    EXPECT_FALSE(WritePreviewFiles(home.Path(), home.Path(), {*material}));

    // The template ends its lines with CRLF and the result with LF. Both sizes become 160 and
    // Display is turned off, while Antialias passes through as it stands.
    WriteFile(home.File("POVTXTR.INI"), "Width=320\r\nHeight=240\r\nDisplay=On\r\nAntialias=On\r\n");
    const std::string output = "\nOutput_to_File=On\nOutput_File_Type=n\nOutput_File_Name=";
    // An empty picture adds no output lines. A semicolon starts a comment in an INI file, so such
    // a path is quoted, while one with a space stays bare. A line break would make the rest of the
    // path a setting of its own, so that path adds nothing.
    for (const auto& [picture, lines] : std::vector<std::pair<std::string, std::string>>{
             {"", ""},
             {home.File("t/a b.png"), output + home.File("t/a b.png\n")},
             {home.File("t/a;b.png"), output + '"' + home.File("t/a;b.png\"\n")},
             {home.File("t\nPost_Scene_Command=x/a.png"), ""},
         }) {
        ASSERT_EQ(WritePreviewFiles(home.Path(), home.Path(), {*material, {}, picture}), home.File("POVTXTR2.INI"));
        EXPECT_EQ(ReadFile(home.File("POVTXTR2.INI")), "Width=160\nHeight=160\nDisplay=Off\nAntialias=On\n" + lines);
    }
}

TEST(PreviewFiles, ReplaceLinksThatLieInTheirPlace)
{
    const TempFolder home;
    WriteFile(home.File("POVTXTR.INI"), "");
    WriteFile(home.File("mine"), "mine");
    // The link target is relative and resolves inside the home folder, so writing through either
    // link would change "mine".
    for (const char* name : {"POVTXTR.POV", "POVTXTR2.INI"})
        std::filesystem::create_symlink("mine", home.File(name));
    EXPECT_TRUE(WritePreviewFiles(home.Path(), home.Path(), {*MakePlainMaterial("Gold", {})}));
    EXPECT_EQ(ReadFile(home.File("mine")), "mine");
}

TEST(PreviewFiles, TheSceneDeclaresACopyAsAMaterial)
{
    const TempFolder home;
    WriteFile(home.File("POVTXTR.INI"), "");
    WriteFile(home.File("PreviewScene.POV"), "stage\n");
    const TreeItemPtr material = MakePlainMaterial("Gold", {});
    static_cast<tdMaterial&>(material->GetData()).mesh2 = true;
    // The copy is taken before the first export, so the last check notices a change that either
    // export makes to the material.
    const TreeItemPtr before = material->Clone();
    const auto sceneOf = [&](const PreviewRequest& request) {
        EXPECT_TRUE(WritePreviewFiles(home.Path(), home.Path(), request));
        const std::string scene = ReadFile(home.File("POVTXTR.POV"));
        EXPECT_THAT(scene, testing::ContainsRegex("#declare PreviewTexture =\\s+material"));
        return scene;
    };
    EXPECT_THAT(sceneOf({*material}),
                EndsWith("stage\n\nobject { Floor }\n\nobject { Backdrop }\n\n\nobject { PreviewSphere }\n\n\n"));
    // A child of the material is still declared as a whole material. With both flags false the
    // floor and backdrop are left out, and "Cube" selects PreviewCube.
    EXPECT_THAT(sceneOf({material->GetChild(0), {false, false, "Cube"}}),
                EndsWith("stage\n\n\nobject { PreviewCube }\n\n\n"));
    EXPECT_TRUE(material->Equals(*before));
}

TEST(PreviewFiles, APartShowsItsMaterialOrTheNearestTextureInsideAnother)
{
    CTextureModel model;
    // The empty model has no item to show, so the result is null even with the flag set.
    EXPECT_FALSE(FindItemToPreview(model, true));
    const TreeItemPtr plain = MakePlainMaterial("Plain", {});
    const TreeItemPtr layered = CTexFabrik::CreateItem(NodeKind::Material, "Layered");
    layered->AddChild(CTexFabrik::CreateItem(NodeKind::LayeredTexture));
    const TreeItemPtr layer = plain->GetChild(0).Clone();
    layered->GetChild(0).AddChild(layer);
    model.AddTopItem(plain);
    model.AddTopItem(layered);

    const CTreePosition atLayer = CTreePosition(1).Child(0).Child(0);
    // In the plain material a texture's part leads up to the material, even with the flag set.
    // Inside the layered texture the flag decides between the layer and the whole material, but
    // the layer itself is shown without it.
    for (const auto& [position, nextParent, expected] : {
             std::tuple{CTreePosition(0).Child(0).Child(1), true, plain},
             {CTreePosition(0), true, plain},
             {atLayer.Child(1), false, layered},
             {atLayer.Child(1), true, layer},
             {atLayer, false, layer},
         }) {
        model.SetCurrentPosition(position);
        // Addresses are compared because the layer is a clone of the plain material's texture: an
        // equal item from the wrong place must not pass.
        EXPECT_EQ(FindItemToPreview(model, nextParent), expected.get()) << position.BuildText();
    }
}

} // namespace
} // namespace zelto::test
