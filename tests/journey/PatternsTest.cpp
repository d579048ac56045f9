// Patterns and pictures, from their pages to the rendered picture, with the real POV-Ray.

#include "TextureEd/CDlgTextureEditor.h"
#include "foundation/text/QtText.h"
#include "materials/Trees.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/structure/TextNodes.h"
#include "support/TestImages.h"
#include "support/window/AppDriver.h"
#include "support/window/MaterialEditorDriver.h"

#include <QComboBox>

namespace zelto::test {

namespace {

class Patterns : public testing::Test {
protected:
    Patterns()
    {
        app.ChangeOptions([](GlobalState& state) { state.Resolution = {120, 90}; });
        app.Create(CommandId::CreateCamera);
        Place("position", {0, -6, 9});
        app.Create(CommandId::CreatePointLight);
        Place("translate", {2, -9, 20});
    }

    CTextureModel& Model() { return AsTextureDoc(app.Document().GetMaterials())->GetModel(); }

    // Types into the three fields of the selected object, whose names are the given word with an
    // axis letter: "position" leads to positionX, positionY and positionZ. The object to be placed
    // must therefore be the one created last.
    void Place(const QString& editor, const Vector3& place)
    {
        for (int axis = 0; axis < 3; ++axis)
            app.Type(editor + "XYZ"[axis], QString::number(place[axis]));
    }

    // Puts the parts into a standard texture within a new material. Object and material are tied
    // by name alone, so the name must be one that no other material has.
    void Wear(CommandId shape, const std::string& name, const std::vector<TreeItemPtr>& parts)
    {
        Model().AddTopItem(Node(Material, name, {Node(StandardTexture, "", parts)}));
        app.Create(shape).SetTexture(name);
    }

    void SaveAs(std::string_view name)
    {
        // The file name has to be ready before the command runs, because the command itself asks
        // for it.
        app.AnswerFile(app.Home().File(name));
        ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    }

    AppDriver app;
};

TEST_F(Patterns, AFloorGetsRedStripesAndRipplesAndWhatIsOnlyTypedIsSaved)
{
    app.Create(CommandId::CreatePlane);
    SaveAs("Floor.mdl");

    ASSERT_TRUE(app.Run(CommandId::MaterialEditor));
    // The reference is used again after close() and after the scene has been reloaded, so it
    // counts on the editor window outliving both.
    auto& editor = *app.Frame().findChild<CDlgTextureEditor*>();
    ShowActive(editor);
    app.AnswerDialog([](QDialog& dialog) { CreatePlain(dialog, "Floor"); });
    Click(editor, "create");
    ShowActive(editor);
    Click(editor, "assign");
    ClickPart(editor, "[solid color]");
    // The plain colour goes first, so that the pattern added next takes its place in the pigment.
    QTest::keyClick(editor.focusWidget(), Qt::Key_Delete);
    AddPart(editor, "colormap noise pattern");
    // Typing the start of a name into a combo box selects the matching entry, here the gradient.
    QTest::keyClicks(&FindEditor<QComboBox>(editor, "pattern"), "grad");
    for (const char* button : {"gradientX", "gradientZ", "add"})
        Click(editor, button);
    Fill(editor, "red", "1");
    Fill(editor, "green", "0");
    // Fill completes the entry, while TypeOnly leaves it pending. Clicking another part must then
    // store the value, or blue would be lost from the red.
    TypeOnly(editor, "blue", "0");
    ClickPart(editor, "[standard texture]");
    AddPart(editor, "&comment");
    // The shortcut goes to the text field itself while its entry is still pending, so saving has
    // to collect the text first.
    QTest::keyClick(&TypeOnly(editor, "text", "Stripes"), Qt::Key_S, Qt::ControlModifier);
    editor.close();
    ShowActive(app.Frame());

    // Reads the scene back from disk, so the checks below see what was saved and not what the
    // editor held in memory.
    app.AnswerFile(app.Home().File("Floor.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileOpen));
    EXPECT_EQ(As<TextNode>(*Model().CollectItemsOfKind(Comment).at(0)).text, "Stripes");
    const QImage picture(ToQString(app.Render().picture));
    int redStripes = 0;
    for (int x = 0, wasRed = false; x < picture.width(); ++x) {
        const QColor pixel = picture.pixelColor(x, picture.height() / 2);
        // Red must clearly outweigh blue: (200, 0, 0) passes and a grey of 200 does not. The added
        // 20 keeps out nearly black pixels such as (15, 0, 0).
        const bool isRed = pixel.red() > 2 * pixel.blue() + 20;
        // Counts the starts of stripes: red, red, plain, red gives 2. On a pixel that isn't red
        // the && stops before std::exchange, so the next line has to record it.
        redStripes += isRed && !std::exchange(wasRed, isRed);
        wasRed = isRed;
    }
    EXPECT_GE(redStripes, 4);

    ASSERT_TRUE(app.Run(CommandId::MaterialEditor));
    ShowActive(editor);
    // Points at the first child of the first material, its standard texture, so that the normal is
    // added there and not wherever the selection was left.
    Model().SetCurrentPosition(CTreePosition(0).Child(0));
    AddPart(editor, "&normal");
    AddPart(editor, "normal noise pattern");
    QTest::keyClicks(&FindEditor<QComboBox>(editor, "pattern"), "rip");
    EXPECT_THAT(FindEditor(editor, "povText").property("plainText").toString().toStdString(),
                testing::HasSubstr("ripples"));
    editor.close();
    ShowActive(app.Frame());
    const QImage rippled(ToQString(app.Render().picture));
    // Pictures of different sizes are unequal anyway, so the sizes are compared first to make the
    // next check speak about the pixels.
    ASSERT_EQ(rippled.size(), picture.size());
    EXPECT_NE(rippled, picture);
}

TEST_F(Patterns, PicturesOfEveryTypeRenderFromAnyFolderInASceneOfAnyName)
{
    const auto terrain = [](const std::string& name) { return ReadFile(DataFile("terrain/" + name)); };
    const std::pair<std::string, std::string> files[] = {{"a.tga", MakeTarga(2, 2, [](int, int) { return 0xFF0000; })},
                                                         {"b.png", terrain("rgb8.png")},
                                                         {"c.gif", ReadFile(app.Home().File("Maps/povmap.gif"))},
                                                         {"d.bmp", terrain("rgb8.bmp")},
                                                         {"e.jpeg", terrain("grey.jpeg")},
                                                         {"f.tiff", terrain("rgb8.tiff")},
                                                         {"g.exr", terrain("rgb.exr")},
                                                         {"h.hdr", terrain("rgb.hdr")},
                                                         {"spot.ppm", "P3\n2 2\n255\n0 0 0 9 9 9 0 0 0 9 9 9\n"}};
    for (const auto& [name, bytes] : files) {
        // The folder's name holds a space, letters outside ASCII and quotation marks, all of which
        // must reach POV-Ray intact within a quoted file name.
        const std::string path = app.Home().File("Größe \"1\"/" + name);
        WriteFile(path, bytes);
        WriteFile(app.Home().File("Maps/" + name), bytes);
        // Uses the picture twice, by its bare name, which has to be found in the Maps folder, and
        // by its full path. The same text names the material, so the two do not clash.
        for (const std::string& file : {name, path}) {
            const TreeItemPtr picture = Node(Imagemap);
            As<tdBitmapModifiers>(*picture).SetFile(file);
            Wear(CommandId::CreateSphere, file, {Node(Pigment, "", {picture})});
        }
        auto field = std::make_unique<HeightField>(app.Document());
        field->SetImageFile(path);
        // All hills ask for the same name, so it is made unique before the object joins the
        // document.
        app.Document().GiveUniqueName(*field, "Hill");
        // Wears the material that the inner loop has just made for the bare name, so that loop has
        // to run first.
        field->SetTexture(name);
        app.Document().AddTail(std::move(field));
    }
    SaveAs(" vase.mdl");
    // What the picture shows is not checked: one file that POV-Ray can't read would make the whole
    // render fail, and its message is printed.
    const RenderOutcome outcome = app.Render();
    EXPECT_TRUE(outcome.Succeeded()) << outcome.message;
}

} // namespace

} // namespace zelto::test
