// A newcomer's first scene, from the empty window to the rendered picture, with the real POV-Ray.

#include "TextureEd/CDlgTextureEditor.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "support/window/AppDriver.h"
#include "support/window/MaterialEditorDriver.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

using namespace test;

/// The centre of the clearly red pixels, in widths of the picture; none when there are hardly any.
std::optional<QPointF> CentreOfRed(const QImage& picture)
{
    // Both coordinates are divided by the width, so x and y share one unit and pictures of
    // different sizes compare directly. Red around (150, 30) in a picture of 200 by 150 gives
    // (0.75, 0.15), and the lower edge lies at y = 0.75.
    QPointF sum;
    int count = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            const QColor pixel = picture.pixelColor(x, y);
            // Grey and white fail the second test as their channels are equal; nearly black pixels
            // fail the first, as their ratio would mean little. (120, 50, 10) counts, since 120 >
            // 100, but (120, 60, 10) doesn't.
            if (pixel.red() > 12 && pixel.red() > 2 * std::max(pixel.green(), pixel.blue())) {
                sum += QPointF(x + 0.5, y + 0.5);
                ++count;
            }
        }
    }
    // The count is tested before the division, so an unreadable picture, with a width of 0, yields
    // none instead of a division by zero.
    return count < 20 ? std::nullopt : std::optional(sum / count / picture.width());
}

// Each test gets its own fixture, and with it its own AppDriver. An ASSERT that fails in one of
// the helpers leaves just that helper; the test itself goes on.
class FirstScene : public testing::Test {
protected:
    FirstScene()
    {
        // The second test reads the pixel at (92, 74), near the middle of a picture of this size.
        app.ChangeOptions([](GlobalState& state) { state.Resolution = {200, 150}; });
    }

    void TypeVector(const QString& editor, const Vector3& value)
    {
        // The axis letter completes the field's name: for "translate" the fields are translateX,
        // translateY and translateZ.
        for (int axis = 0; axis < 3; ++axis)
            app.Type(editor + "XYZ"[axis], QString::number(value[axis]));
    }

    void GiveSelectedARedMaterial(const QString& name)
    {
        ASSERT_TRUE(app.Run(CommandId::MaterialEditor));
        auto& editor = *app.Frame().findChild<CDlgTextureEditor*>();
        ShowActive(editor);
        // The answer is set up first, as the command below brings up the dialog.
        app.AnswerDialog([&](QDialog& dialog) { CreatePlain(dialog, name); });
        editor.GetCommands().Execute(CommandId::MaterialCreate);
        ShowActive(editor);
        ClickPart(editor, "[solid color]");
        // Green and blue stay far below half of red, so that CentreOfRed recognises the material
        // in the render.
        Fill(editor, "red", "1");
        Fill(editor, "green", "0.1");
        Fill(editor, "blue", "0");
        Click(editor, "assign");
        editor.close();
        ShowActive(app.Frame());
    }

    /// The part of the camera's pane that the rendered picture will cover.
    QImage GrabCameraPicture()
    {
        app.Settle();
        BaseView& pane = app.Pane(ViewType::Perspective);
        // Cut to this rectangle, the grab has the same frame as the rendered file, so that their
        // centres can be compared.
        return pane.grabFramebuffer().copy(pane.GetProjection().GetPictureRect().toRect());
    }

    RenderOutcome RenderWithF9()
    {
        std::optional<RenderOutcome> outcome;
        // Connected before the key is pressed, so that an early end isn't missed. On return the
        // listener is destroyed before the outcome, which ends the connection while the lambda's
        // reference is still valid.
        const QObject listener;
        QObject::connect(&app.Frame().GetView().GetRenderCommands(), &RenderCommands::renderEnded, &listener,
                         [&](const RenderOutcome& ended) { outcome = ended; });
        app.PressKey(Qt::Key_F9);
        EXPECT_TRUE(WaitUntil([&] { return outcome.has_value(); }));
        return outcome.value_or(RenderOutcome{});
    }

    void SaveAs(const std::string& path)
    {
        app.AnswerFile(path);
        ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    }

    void Open(const std::string& path)
    {
        app.AnswerFile(path);
        ASSERT_TRUE(app.Run(CommandId::FileOpen));
    }

    AppDriver app;
};

TEST_F(FirstScene, IsModelledSavedOpenedAndRenderedAsThePaneShowsIt)
{
    app.Create(CommandId::CreateSphere);
    TypeVector("translate", {-3, 2, 0});
    app.Create(CommandId::CreatePointLight);
    TypeVector("translate", {6, -12, 9});
    app.Create(CommandId::CreateCamera);
    TypeVector("position", {4, -14, 6});
    Object& cube = app.Create(CommandId::CreateCube);
    // A copy of the name serves to find the cube after the restart, when the reference is no
    // longer used.
    const std::string cubeName = cube.GetName();

    // Selecting and moving with the mouse; the second step is taken back.
    app.Click(ViewType::Top, {-15, -10, 0}, Qt::ShiftModifier);
    EXPECT_EQ(app.Editor().GetSelectedObject(), nullptr);
    app.Click(ViewType::Top, {0.5, 0.5, 0}, Qt::ShiftModifier);
    ASSERT_EQ(app.Editor().GetSelectedObject(), &cube);
    app.Drag(ViewType::Front, {0, 0, 0}, {3, 0, 2});
    // Mouse positions are whole pixels, so the target is met only roughly. The place reached is
    // kept, and undoing and reopening must give exactly that.
    const Vector3 place = cube.GetTranslate();
    EXPECT_LT((place - Vector3(3, 0, 2)).Length(), 0.2);
    app.Drag(ViewType::Top, place, {-9, 7, 0});
    EXPECT_NE(cube.GetTranslate(), place);
    app.PressKey(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(cube.GetTranslate(), place);

    GiveSelectedARedMaterial("Coral");
    EXPECT_EQ(cube.GetTextureName(), "Coral");

    // Closing and opening loses nothing: saved again, the file is the same.
    app.Drag(ViewType::Side, {0, 0, 0}, {0, 4, 3}, Qt::ControlModifier);
    const Vector3 sideWindow = app.Pane(ViewType::Side).GetProjection().window.origin;
    // The two saves are compared byte by byte, so the file is written without a thumbnail, whose
    // pixels need not come out the same twice.
    app.ChangeOptions([](GlobalState& state) { state.MDLSaveThumbnails = false; });
    const std::string scene = app.Home().File("MDL/My first scene.mdl");
    SaveAs(scene);
    const std::string saved = ReadFile(scene);
    app.Restart();
    Open(scene);
    Object* reopened = app.Document().FindObjectByName(cubeName);
    ASSERT_NE(reopened, nullptr);
    EXPECT_EQ(reopened->GetTranslate(), place);
    EXPECT_EQ(app.Pane(ViewType::Side).GetProjection().window.origin, sideWindow);
    EXPECT_EQ(app.Pane(ViewType::Perspective).GetCamera()->GetPosition(), Vector3(4, -14, 6));
    SaveAs(scene);
    EXPECT_TRUE(ReadFile(scene) == saved);

    // The render shows the cube in its material's color, where the pane shows it.
    app.Editor().Edit(reopened, Change::Color, [&] { reopened->SetOwnColor(0xff0000); });
    app.Editor().SelectObject(nullptr);
    // Taken before the render, as the pane has the rendered picture for its backdrop afterwards.
    const auto inPane = CentreOfRed(GrabCameraPicture());
    const RenderOutcome outcome = RenderWithF9();
    ASSERT_TRUE(outcome.Succeeded()) << outcome.message;
    EXPECT_TRUE(FileExists(SetExtension(outcome.picture, "pov"))) << "the picture lies beside the exported scene";

    const auto inFile = CentreOfRed(QImage(ToQString(outcome.picture)));
    const auto onBackdrop = CentreOfRed(GrabCameraPicture());
    ASSERT_TRUE(inPane && inFile && onBackdrop);
    // Mirrored sideways, an x above 0.6 would fall below 0.4; upside down, a y below 0.3 would
    // rise above 0.45, as the height is 0.75. Both are far outside the tolerances below, which are
    // 6 and 2 pixels of 200.
    EXPECT_GT(inPane->x(), 0.6) << "off the centre, so that a mirrored axis would show";
    EXPECT_LT(inPane->y(), 0.3);
    EXPECT_LT(QLineF(*inPane, *inFile).length(), 0.03);
    EXPECT_LT(QLineF(*onBackdrop, *inFile).length(), 0.01);
}

TEST_F(FirstScene, TheStartSceneRendersUntouchedAndAfterASyntaxError)
{
    Open(app.Editor().GetState().StartupScene);
    SaveAs(app.Home().File("MDL/start.mdl"));

    const std::string include = app.Editor().GetState().IncludeFilePOV;
    const std::string goodText = ReadFile(include);
    // The mistake goes into the include file, so the scene itself stays untouched and writing the
    // old text back is enough to mend it.
    WriteFile(include, goodText + "sphere { unheard_of }\n");
    const RenderOutcome failed = RenderWithF9();
    EXPECT_EQ(failed.status, RenderOutcome::Status::SceneError);
    EXPECT_THAT(app.TakeMessages(), testing::ElementsAre(testing::HasSubstr("unheard_of")));

    WriteFile(include, goodText);
    const RenderOutcome outcome = RenderWithF9();
    ASSERT_TRUE(outcome.Succeeded()) << outcome.message;
    // Blue has to lie more than 30 below green, which tells gold from a pale grey: (200, 150, 60)
    // passes, (200, 150, 125) doesn't.
    const QColor gold = QImage(ToQString(outcome.picture)).pixelColor(92, 74);
    EXPECT_TRUE(gold.red() > gold.green() && gold.green() > gold.blue() + 30) << gold.name().toStdString();
}

} // namespace
} // namespace zelto
