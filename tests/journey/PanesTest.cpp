// The four panes of the real window, judged by their pixels.

#include "editing/EditSession.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/patterns/PictureNodes.h"
#include "support/TestImages.h"
#include "support/VectorMatchers.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "views/input/PaneMenu.h"

#include <QMenu>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using enum CommandId;
using enum ViewType;

// The pixel positions in these tests hold for this size of pane only, so SizePanes has to run
// before anything is measured.
constexpr QSize kPaneSize(400, 300);
constexpr QRgb kGreen = 0xff00ff00;
/// Where a new cube shows in every flat pane of a new scene but the side's.
constexpr QRect kCube(QPoint(180, 157), QPoint(196, 173));

/// The box around the pixels that pass the test, below the line of title and frame rate.
QRect BoxOf(const std::function<bool(QPoint)>& counts)
{
    // A default QRect is null, and uniting it with a pixel gives just that pixel. If nothing
    // passes the test, the returned box is empty.
    QRect box;
    for (int y = 25; y < kPaneSize.height(); ++y) {
        for (int x = 0; x < kPaneSize.width(); ++x) {
            if (counts({x, y}))
                box |= QRect(x, y, 1, 1);
        }
    }
    return box;
}

// Compares exact pixel values, so a change of a single shade counts. Both pictures must be at
// least as large as kPaneSize.
QRect Difference(const QImage& a, const QImage& b)
{
    return BoxOf([&](QPoint at) { return a.pixel(at) != b.pixel(at); });
}

MATCHER_P(IsAbout, box, "lies within a pixel of " + testing::PrintToString(box))
{
    // Checks containment both ways, so that no edge is off by more than one pixel. For kCube,
    // whose left edge is 180, edges from 179 to 181 pass. An empty box fails, because a null
    // rectangle is contained in nothing.
    return box.adjusted(-1, -1, 1, 1).contains(arg) && arg.contains(box.adjusted(1, 1, -1, -1));
}

class FourPanes : public testing::Test {
protected:
    FourPanes()
    {
        // Axes drawn at an object would add pixels of their own to the boxes that the tests
        // measure.
        app.ChangeOptions([](GlobalState& state) { state.ShowLocalAxis = LocalAxes::None; });
        SizePanes();
    }

    void SizePanes()
    {
        // Two panes side by side and two on top of each other, with one pixel between them, make
        // 801 x 601. A restart brings up a new window, so this has to be called again after it.
        app.Frame().GetView().GetMainViewController().setFixedSize(kPaneSize * 2 + QSize(1, 1));
        app.Settle();
    }

    QImage Grab(ViewType type) { return app.Pane(type).grabFramebuffer(); }

    QRect BoxOfColor(ViewType type, std::string_view entry)
    {
        const QImage picture = Grab(type);
        // QImage::pixel returns opaque colours, so the alpha bits are added to the stored colour
        // before the two are compared. Only pixels of exactly this colour count, which suits
        // wireframe lines but not shaded faces.
        const QRgb color = 0xff000000 | app.Editor().GetState().GetColor("Wireframe", entry);
        return BoxOf([&](QPoint at) { return picture.pixel(at) == color; });
    }

    // A drag that ends where it began is a press and a release in place, hence a click.
    void ShiftClick(QPoint point) { app.DragPixels(app.Pane(Top), point, point, Qt::ShiftModifier); }

    void ChooseFromTitleMenu(ViewType type, const QString& text)
    {
        // A right click within the title line opens the menu. If the chosen item leads to a
        // dialog, its answer has to be set up before this method is called, since the Return key
        // below opens it.
        app.DragPixels(app.Pane(type), {20, 8}, {20, 8}, {}, Qt::RightButton);
        auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
        // ASSERT_TRUE returns from the enclosing function without a value, so this method has to
        // be void.
        ASSERT_TRUE(menu);
        for (QAction* action : menu->actions()) {
            if (action->text().startsWith(text))
                menu->setActiveAction(action);
        }
        QTest::keyClick(menu, Qt::Key_Return);
        app.Settle();
    }

    /// 40 x 30 green pixels, in a folder that is on no search path.
    std::string WritePlan()
    {
        QImage image(40, 30, QImage::Format_RGB888);
        image.fill(kGreen);
        EXPECT_TRUE(image.save(QString::fromStdString(elsewhere.File("plan.png"))));
        return elsewhere.File("plan.png");
    }

    // Declared before app and so destroyed after it: the folder exists for as long as the program
    // may read pictures from it.
    TempFolder elsewhere;
    AppDriver app;
};

TEST_F(FourPanes, ShowACubeThatIsPickedDraggedAndPutBack)
{
    // Taken before the cube exists, so the difference to a later grab is the cube alone.
    const QImage emptyTop = Grab(Top), emptyFront = Grab(Front);
    Object& cube = app.Create(CreateCube);
    EXPECT_THAT(Difference(Grab(Top), emptyTop), IsAbout(kCube));
    EXPECT_THAT(Difference(Grab(Front), emptyFront), IsAbout(kCube));

    // BoxOfColor looks for the exact colour of the lines, so the panes have to show wires rather
    // than shaded faces.
    for (const ViewType type : {Top, Front, Side})
        app.Pane(type).ViewPopupPress(PaneWireframe);
    // This point lies outside the cube's box, so the click clears the selection that creating the
    // cube had left.
    ShiftClick({30, 260});
    EXPECT_EQ(app.Editor().GetSelectedObject(), nullptr);
    EXPECT_THAT(BoxOfColor(Top, "Default"), IsAbout(kCube));
    // The corner of the box lies on the wire, so this click hits a line and not the empty middle
    // of the cube.
    ShiftClick(kCube.topLeft());
    ASSERT_EQ(app.Editor().GetSelectedObject(), &cube);
    EXPECT_THAT(BoxOfColor(Top, "Selected"), IsAbout(kCube));

    const QRect inSide = BoxOfColor(Side, "Selected");
    app.DragPixels(app.Pane(Top), {188, 165}, {288, 125});
    // A pixel is 0.1275 units here: 100 pixels to the right are 12.75 in x, and 40 pixels up are
    // 5.1 in y.
    EXPECT_THAT(cube.GetTranslate(), IsAt(12.75, 5.1, 0));
    EXPECT_THAT(BoxOfColor(Top, "Selected"), IsAbout(kCube.translated(100, -40)));
    // The front pane looks along y, so of the two movements it shows the one in x. The side pane
    // shows the one in y, as 40 pixels to the left.
    EXPECT_THAT(BoxOfColor(Front, "Selected"), IsAbout(kCube.translated(100, 0)));
    EXPECT_THAT(BoxOfColor(Side, "Selected"), IsAbout(inSide.translated(-40, 0)));

    app.Run(Undo);
    EXPECT_EQ(cube.GetTranslate(), Vector3());
    EXPECT_THAT(BoxOfColor(Top, "Selected"), IsAbout(kCube));
}

TEST_F(FourPanes, ALightChangesTheShadingAndTheCameraShowsInAllButItsOwn)
{
    app.Create(CreateCube);
    app.Create(CreateCamera);
    for (const ViewType type : {Top, Front, Side})
        app.Pane(type).ViewPopupPress(PaneWireframe);
    // Both sides are truth values: the box has to be empty in the perspective pane, which looks
    // through the camera, and filled in the other three.
    for (const ViewType type : {Top, Front, Side, Perspective})
        EXPECT_EQ(BoxOfColor(type, "CameraSelected").isEmpty(), type == Perspective) << int(type);

    // The point lies on the cube's face at y = -1. Project gives an optional that is used
    // unchecked, so the point must be in view of the camera.
    const QPoint onCube = app.Pane(Perspective).GetProjection().Project({0.5, -1, 0.3})->toPoint();
    const int underHeadLight = qGray(Grab(Perspective).pixel(onCube));
    app.Create(CreatePointLight);
    // The light moves to y = 30, on the far side of the measured face, which must then be at least
    // 31 grey levels darker than under the head light.
    app.Type("translateY", "30");
    EXPECT_LT(qGray(Grab(Perspective).pixel(onCube)), underHeadLight - 30) << "the light stands behind the cube";
}

TEST_F(FourPanes, ARightClickOpensTheMenuAndARightDragIsOneStepOfUndo)
{
    const Camera& camera = static_cast<Camera&>(app.Create(CreateCamera));
    const Vector3 eye = camera.GetPosition();
    const int records = app.Editor().GetUndoStack().GetCount();
    app.DragPixels(app.Pane(Perspective), {100, 100}, {100, 100}, {}, Qt::RightButton);
    ASSERT_TRUE(QApplication::activePopupWidget());
    // An open popup would take the next mouse events, so it has to be closed before the drag.
    QApplication::activePopupWidget()->close();
    EXPECT_EQ(app.Editor().GetUndoStack().GetCount(), records);

    // Ten pixels of movement turn the click into a drag: the camera moves and no menu may appear.
    // One undo must then restore the exact position, however many mouse moves the drag was made
    // of.
    app.DragPixels(app.Pane(Perspective), {100, 100}, {110, 100}, {}, Qt::RightButton);
    EXPECT_FALSE(QApplication::activePopupWidget());
    EXPECT_NE(camera.GetPosition(), eye);
    app.Run(Undo);
    EXPECT_EQ(camera.GetPosition(), eye);
}

TEST_F(FourPanes, EveryKeyAndMenuItemOfThePanesIsAnswered)
{
    ViewController& panes = app.Frame().GetView().GetMainViewController();
    for (CommandId id = PaneBackdrop; id <= PanePoints; id = id + 1) {
        // The commands from PanePan to PaneRegion act while a key is held during a drag, so Query
        // is not expected to answer them.
        const bool heldWhileDragging = id >= PanePan && id <= PaneRegion;
        // Numbers without a command in the list are skipped, so gaps in the range do no harm.
        if (app.Services().commandList.FindCommand(id) && !heldWhileDragging) {
            EXPECT_TRUE(panes.Query(id)) << int(id);
        }
    }

    app.Create(CreateCamera);
    app.Create(CreateCube);
    for (const auto& [type, titleClick] : {std::pair(Top, false), {Perspective, false}, {Front, true}}) {
        BaseView& pane = app.Pane(type);
        // The menu is named in the loop's head so that it lives for as long as its items are
        // visited.
        for (const CPopupItemList menu = BuildPaneMenu(pane, titleClick); const PopupItem& item : menu.GetItems()) {
            // The backdrop item opens a dialog, which would wait for ever without an answer.
            if (item.command == PaneBackdrop)
                app.AnswerDialog([](QDialog&) {});
            EXPECT_TRUE(item.command == PopupItem::kSeparator || pane.ViewPopupPress(item.command))
                << item.text.toStdString();
        }
    }
}

TEST_F(FourPanes, ABackdropIsChosenComesBackWithTheSceneAndIsCleared)
{
    const auto green = [&] {
        const QImage picture = Grab(Top);
        return BoxOf([&](QPoint at) { return picture.pixel(at) == kGreen; });
    };
    // The scale of 10 reaches 10 units to either side, 20 in all. At 0.1275 units a pixel that is
    // 157 pixels, from 110 to 266. The height of 15 units gives 118, from 106 to 223.
    const QRect twentyByFifteen(QPoint(110, 106), QPoint(266, 223));

    // This answer is for the file dialog that the browse button opens from within the backdrop
    // dialog, so it has to be ready first.
    app.AnswerFile(WritePlan());
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_FALSE(IsEnabled(dialog, "scaleX") || IsEnabled(dialog, "fixedInView"));
        Click(dialog, "browse");
        EXPECT_EQ(TextOf(dialog, "size"), "40 x 30");
        QTest::keyClick(&dialog, Qt::Key_S, Qt::AltModifier);
        EXPECT_TRUE(FindEditor(dialog, "scaleX").hasFocus());
        Fill(dialog, "scaleX", "10");
        // The picture's proportions set the second scale: 10 * 30 / 40 = 7.5. The field is locked
        // because it follows from the first.
        EXPECT_EQ(TextOf(dialog, "scaleY"), "7.5");
        EXPECT_FALSE(IsEnabled(dialog, "scaleY"));
        dialog.accept();
    });
    ChooseFromTitleMenu(Top, "Backdrop");
    EXPECT_THAT(green(), IsAbout(twentyByFifteen));

    // It is found even when the scene lies in another folder and other pictures have been chosen since.
    app.AnswerFile(app.Home().File("house.mdl"));
    app.Run(FileSaveAs);
    app.Services().files.GetType(FileKind::Backdrop)->lastFolder = app.Home().File("Maps/");
    app.Restart();
    SizePanes();
    app.AnswerFile(app.Home().File("house.mdl"));
    app.Run(FileOpen);
    EXPECT_THAT(green(), IsAbout(twentyByFifteen));

    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "fixedInView");
        EXPECT_FALSE(IsChecked(dialog, "keepAspect") || IsEnabled(dialog, "keepAspect") || IsEnabled(dialog, "scaleX"));
        // The dialog is left with a changed setting but rejected, so the pane must look just as
        // before.
        dialog.reject();
    });
    ChooseFromTitleMenu(Top, "Backdrop");
    EXPECT_THAT(green(), IsAbout(twentyByFifteen));

    app.AnswerDialog([](QDialog& dialog) { Click(dialog, "clear"); });
    ChooseFromTitleMenu(Top, "Backdrop");
    EXPECT_TRUE(green().isEmpty());
}

TEST_F(FourPanes, AnImageThatWasPaintedOverShowsOnAllObjectsOnceItIsAssignedOrRedrawn)
{
    const std::string file = elsewhere.File("paint.tga");
    CTextureDoc& materials = *AsTextureDoc(app.Document().GetMaterials());
    // Rewrites the same file in one plain colour. The name stays the same, so the program can't
    // tell from the name that the picture has changed.
    const auto paintFile = [&](uint32_t paint) {
        WriteFile(file, MakeTarga(8, 8, [paint](int, int) { return paint; }));
    };
    // Paints the file, then makes a material that uses it and a ball that wears it. After the
    // first call this changes the picture under the balls that are already there.
    const auto addBall = [&](double x, const std::string& material, uint32_t paint, bool asMesh = false) {
        paintFile(paint);
        const TreeItemPtr image = CTexFabrik::CreateItem(NodeKind::Imagemap);
        static_cast<tdImagemap&>(image->GetData()).values.fileName = file;
        materials.GetModel().AddTopItem(MakePlainMaterial(material, {}));
        // Takes the last pigment in the model as that of the material just added, so AddTopItem
        // has to come first. The list gives const items, hence the cast.
        const_cast<CTreeItem*>(materials.GetModel().CollectItemsOfKind(NodeKind::Pigment).back())->AddChild(image);

        Object& ball = app.Create(CreateSphere);
        app.Editor().Edit(&ball, Change::Transform, [&] {
            ball.SetScale(3, 3, 3);
            ball.SetTranslate(x, 0, 0);
            ball.SetUVMapping(true);
        });
        if (asMesh)
            app.Run(ConvertToMesh);
        // After ConvertToMesh the selected object is the new mesh and no longer the ball, so the
        // material goes to the selection.
        app.Editor().AssignMaterial(*app.Editor().GetSelectedObject()->AsObject(), material);
        app.Editor().SelectObject(nullptr);
        app.Settle();
    };
    const auto isBlue = [&](double x) {
        const QPoint middle = *app.Pane(Top).GetProjection().WorldToScreen({x, 0, 0});
        const QColor color = Grab(Top).pixelColor(middle);
        // Compares the channels with each other instead of with a fixed colour, because shading
        // darkens the picture's paint. A black pixel is not blue, as 0 > 0 is false.
        return color.blue() > 2 * color.red();
    };
    app.Pane(Top).ViewPopupPress(PaneTextured);
    addBall(-5, "First", 0xff0000);
    EXPECT_FALSE(isBlue(-5));
    // Both materials name the same file, so painting it blue for the second ball must turn the
    // first one blue as well. The third ball, a mesh, repeats this with red.
    addBall(5, "Second", 0x0000ff);
    EXPECT_TRUE(isBlue(-5) && isBlue(5));
    addBall(0, "Third", 0xff0000, true);
    EXPECT_FALSE(isBlue(-5) || isBlue(0) || isBlue(5));

    // This time no material is assigned after the painting, so the redraw command alone has to
    // bring in the new picture.
    paintFile(0x0000ff);
    app.Pane(Top).ViewPopupPress(PaneRedraw);
    EXPECT_TRUE(isBlue(-5) && isBlue(0) && isBlue(5));
}

TEST_F(FourPanes, TheBackdropKeyAsksForThePaneUnderTheMouse)
{
    BaseView& pane = app.Pane(Perspective);
    // The key is meant for the pane under the pointer, so the pointer is put there before the key
    // is pressed.
    QCursor::setPos(pane.mapToGlobal(pane.rect().center()));
    app.AnswerFile(WritePlan());
    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "browse");
        EXPECT_TRUE(IsChecked(dialog, "fixedInView") && !IsEnabled(dialog, "fixedInView"));
        EXPECT_TRUE(IsChecked(dialog, "keepAspect") && IsEnabled(dialog, "keepAspect"));
        dialog.accept();
    });
    pane.setFocus();
    app.PressKey(Qt::Key_B, Qt::ControlModifier);
    // The picture of 40 x 30 has the same proportions as the pane of 400 x 300, so it reaches down
    // to the lower left corner.
    EXPECT_EQ(Grab(Perspective).pixel(5, 295), kGreen);
    EXPECT_FALSE(app.Pane(Top).HasBackdrop());
}

} // namespace
} // namespace zelto::test
