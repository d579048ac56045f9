/*
 * Sends mouse, wheel and key events to the panes and checks what reaches the editor, the
 * projections, the camera and the menus. The editor notes each call as text in editor.calls, so a
 * test compares the whole sequence, and an empty list means that the pane dealt with the event
 * alone. A drag runs from press through move to release, and Escape, a pane command or the removal
 * of its camera can end it early; the release that follows must then add nothing. Panes are 400 x
 * 300 pixels, which the expected coordinates depend on.
 */
#include "Panes.h"

#include "views/input/PaneMenu.h"
#include "views/input/PaneMouse.h"

#include <QMenu>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto kShift = Qt::ShiftModifier;
constexpr auto kCtrl = Qt::ControlModifier;
constexpr auto kAlt = Qt::AltModifier;

class Mouse : public Panes {
protected:
    void SetUp() override
    {
        Panes::SetUp();
        Update();
    }

    // The keys go with the press and the release only, as QTest::mouseMove() takes no modifiers.
    // The single move goes straight to the end point.
    static void Drag(BaseView& pane, QPoint from, QPoint to, Qt::KeyboardModifiers keys = {},
                     Qt::MouseButton button = Qt::LeftButton)
    {
        QTest::mousePress(&pane, button, keys, from);
        QTest::mouseMove(&pane, to);
        QTest::mouseRelease(&pane, button, keys, to);
    }

    // The delta is an angle in eighths of a degree, so 120 is one notch of a common wheel.
    static void Turn(BaseView& pane, int delta)
    {
        QWheelEvent event({9, 9}, pane.mapToGlobal(QPointF(9, 9)), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&pane, &event);
    }

    // Null if no popup is open or the open one is not a QMenu.
    static QMenu* OpenMenu() { return qobject_cast<QMenu*>(QApplication::activePopupWidget()); }

    /// Checked items get a star.
    static std::string MenuText(BaseView& pane, bool titleClick)
    {
        const CPopupItemList menu = BuildPaneMenu(pane, titleClick);
        QStringList texts;
        // The part behind a tab is cut off, and entries without text show up as two bars in a row
        // in the expected strings.
        for (const PopupItem& item : menu.GetItems())
            texts << item.text.section('\t', 0, 0) + (item.checked ? "*" : "");
        return texts.join('|').toStdString();
    }

    // Added while the fixture is constructed, so it is in the scene before SetUp() calls Update().
    Camera& camera = scene.AddCamera({0, -10, 3});
};

TEST_F(Mouse, PlainDragGoesToTheEditorUnlessItRefuses)
{
    Drag(top, {10, 20}, {110, 60});
    EXPECT_THAT(editor.calls, ElementsAre("start 10,20", "drag 110,60", "end"));
    editor.calls.clear();
    editor.accepts = false;
    Drag(top, {10, 20}, {110, 60});
    EXPECT_THAT(editor.calls, ElementsAre("start 10,20"));
}

TEST_F(Mouse, EscapeCancelsADragAndOtherButtonsDoNotDisturbIt)
{
    QTest::mousePress(&top, Qt::LeftButton, {}, {10, 20});
    QTest::mouseClick(&top, Qt::RightButton, {}, {10, 20});
    EXPECT_TRUE(views.IsDragging());
    QTest::keyClick(&views, Qt::Key_Escape);
    QTest::mouseRelease(&top, Qt::LeftButton, {}, {50, 50});
    EXPECT_THAT(editor.calls, ElementsAre("start 10,20", "cancel"));
    EXPECT_EQ(OpenMenu(), nullptr);
}

TEST_F(Mouse, EscapeTakesAPanBack)
{
    QTest::mousePress(&top, Qt::MiddleButton, {}, {10, 20});
    QTest::mouseMove(&top, {60, 90});
    EXPECT_NE(top.GetProjection().window.origin, WorldWindow().origin);
    QTest::keyClick(&views, Qt::Key_Escape);
    QTest::mouseRelease(&top, Qt::MiddleButton, {}, {70, 90});
    EXPECT_EQ(top.GetProjection().window.origin, WorldWindow().origin);
}

TEST_F(Mouse, DragEndsBeforeAKeyChangesItsPane)
{
    QTest::mousePress(&top, Qt::LeftButton, {}, {10, 20});
    QTest::mouseMove(&top, {30, 20});
    top.ViewPopupPress(CommandId::PaneMaximize);
    // The drag has already ended with the maximizing, so this release must not report a second
    // end.
    QTest::mouseRelease(&top, Qt::LeftButton, {}, {30, 321});
    EXPECT_THAT(editor.calls, ElementsAre("start 10,20", "drag 30,20", "end"));
}

TEST_F(Mouse, ShiftSelectsAroundAClickOrInsideABand)
{
    Cube& cube = scene.Add<Cube>();
    cube.SetTranslate(-15, 15, 0);
    Update();
    // A click selects within four pixels around it, here 66 to 74 and 43 to 51. The cube at (-15,
    // 15) appears near (70, 47).
    QTest::mouseClick(&top, Qt::LeftButton, kShift, {70, 47});
    EXPECT_EQ(editor.selected, &cube);
    // Dragged up and to the left on purpose: the band still arrives with its smaller corner first,
    // and an empty one clears the selection.
    Drag(top, {50, 290}, {10, 270}, kShift);
    EXPECT_EQ(editor.selected, nullptr);
    EXPECT_THAT(editor.calls, ElementsAre("select 66,43 74,51", "select 10,270 50,290"));
}

TEST_F(Mouse, KeysChooseTheCameraNavigation)
{
    for (const auto& [keys, name] : {std::pair(Qt::KeyboardModifiers(kCtrl), "pan"),
                                     {kAlt, "zoom"},
                                     {kAlt | kCtrl, "track"},
                                     {kAlt | kShift, "dolly"}}) {
        editor.calls.clear();
        Drag(perspective, {100, 100}, {110, 110}, keys);
        EXPECT_THAT(editor.calls, ElementsAre(name, "end"));
    }
    editor.calls.clear();
    Drag(perspective, {100, 100}, {110, 110}, kAlt | kCtrl | kShift);
    EXPECT_THAT(editor.calls, IsEmpty());
}

TEST_F(Mouse, FlatPanesPanAndZoomByThemselves)
{
    const Vector3 grabbed = top.GetProjection().ScreenToWorld({100, 100});
    Drag(top, {100, 100}, {120, 100}, kCtrl);
    Drag(top, {120, 100}, {120, 130}, kCtrl | kAlt);
    // The three pans add up to 100 right and 50 down, so the point grabbed at (100, 100) ends at
    // (200, 150), the middle of the pane.
    Drag(top, {120, 130}, {200, 150}, {}, Qt::MiddleButton);
    EXPECT_THAT(top.GetProjection().ScreenToWorld({200, 150}), IsNear(grabbed, 1e-9));

    const Vector3 centre = top.GetProjection().ScreenToWorld({50, 75});
    // The drag spans 20 of 400 pixels across and 150 of 300 down. The larger share, one half, sets
    // the zoom, and the middle of the span, (50, 75), moves to the middle of the pane.
    Drag(top, {40, 150}, {60, 0}, kAlt | kShift);
    EXPECT_DOUBLE_EQ(top.GetProjection().window.size.x, 51.0 / 2);
    EXPECT_THAT(top.GetProjection().ScreenToWorld({200, 150}), IsNear(centre, 1e-9));
    EXPECT_THAT(editor.calls, IsEmpty());
}

TEST_F(Mouse, WheelZoomsAlsoInTinySteps)
{
    Turn(top, 120);
    EXPECT_NEAR(top.GetProjection().window.size.x, 40.8, 1e-9);
    // The zoom keeps the middle of the window: 51 * 0.8 = 40.8 is 10.2 narrower, so the left edge
    // moves by half of that, from -24 to -18.9.
    EXPECT_NEAR(top.GetProjection().window.origin.x, -18.9, 1e-9);
    // Each step is a sixtieth of a notch, and together they must still widen the window instead of
    // being rounded away.
    for (int i = 0; i < 6; ++i)
        Turn(front, -2);
    EXPECT_GT(front.GetProjection().window.size.x, 51.0);
    Turn(perspective, 120);
    EXPECT_NEAR(camera.GetAngle(), 54.4 * 0.8, 1e-9);
}

TEST_F(Mouse, RegionKeyDrawsTheRenderRegionAndAClickClearsIt)
{
    Drag(perspective, {300, 150}, {-20, -20}, kCtrl | kShift);
    // The region counts in thousandths of the pane, upwards from the bottom. 300 of 400 pixels is
    // 750 and 150 of 300 is 500, which come out one wider as 751 and 499; the ends dragged outside
    // are held at 0 and 1000.
    EXPECT_EQ(scene.doc.GetRenderRegion(), (RenderRegion{0, 751, 499, 1000}));
    QTest::mouseClick(&perspective, Qt::LeftButton, kCtrl | kShift);
    EXPECT_EQ(scene.doc.GetRenderRegion(), RenderRegion{});
    QTest::mouseClick(&top, Qt::LeftButton, kCtrl | kShift);
    EXPECT_THAT(editor.calls, ElementsAre("pick"));
}

TEST_F(Mouse, RightButtonOrbitsOnceItMovesAndElseOpensTheMenu)
{
    const Vector3 eye = camera.GetPosition();
    // Two pixels each way still count as a click and open the menu, while the ten pixels below
    // start an orbit.
    Drag(perspective, {100, 100}, {102, 98}, {}, Qt::RightButton);
    ASSERT_TRUE(OpenMenu());
    OpenMenu()->close();
    EXPECT_THAT(editor.calls, IsEmpty());

    Drag(perspective, {100, 100}, {110, 100}, {}, Qt::RightButton);
    EXPECT_EQ(OpenMenu(), nullptr);
    EXPECT_THAT(editor.calls, ElementsAre("orbit", "end"));
    EXPECT_NE(camera.GetPosition(), eye);
}

TEST_F(Mouse, MenuKeyOpensTheMenuOfThePaneUnderTheMouse)
{
    // The event goes to the perspective pane, but the cursor stands over the top one, and that
    // pane has to become the menu's parent. An event with the reason Mouse opens nothing.
    QCursor::setPos(top.mapToGlobal(QPoint(100, 100)));
    for (const auto reason : {QContextMenuEvent::Mouse, QContextMenuEvent::Keyboard}) {
        QContextMenuEvent event(reason, {1, 1}, {1, 1});
        QApplication::sendEvent(&perspective, &event);
        EXPECT_EQ(OpenMenu() != nullptr, reason == QContextMenuEvent::Keyboard);
    }
    ASSERT_TRUE(OpenMenu());
    EXPECT_EQ(OpenMenu()->parent(), &top);
    OpenMenu()->close();
}

TEST_F(Mouse, OrbitEndsBeforeItsCameraLeaves)
{
    QTest::mousePress(&perspective, Qt::RightButton, {}, {100, 100});
    QTest::mouseMove(&perspective, {110, 100});
    views.OnCameraRemoved(&camera);
    QTest::mouseRelease(&perspective, Qt::RightButton, {}, {150, 100});
    EXPECT_THAT(editor.calls, ElementsAre("orbit", "end"));
}

TEST_F(Mouse, ChosenItemLocksOneDragAndLiesUnderTheNextClick)
{
    QTest::mouseClick(&top, Qt::RightButton, {}, {200, 100});
    QMenu* menu = OpenMenu();
    ASSERT_TRUE(menu);
    for (QAction* action : menu->actions()) {
        if (action->text().startsWith("Select"))
            action->trigger();
    }
    menu->close();
    // The chosen Select holds for one click only: this one selects without Shift, and the next is
    // a plain start and end again.
    QTest::mouseClick(&top, Qt::LeftButton, {}, {10, 10});
    QTest::mouseClick(&top, Qt::LeftButton, {}, {20, 20});
    EXPECT_THAT(editor.calls, ElementsAre("select 6,6 14,14", "start 20,20", "end"));

    QTest::mouseClick(&top, Qt::RightButton, {}, {200, 100});
    ASSERT_TRUE(menu = OpenMenu());
    // The menu opens shifted, so that the item chosen last lies under the point clicked.
    const QAction* under = menu->actionAt(menu->mapFromGlobal(top.mapToGlobal(QPoint(200, 100))));
    EXPECT_TRUE(under && under->text().startsWith("Select"));
    menu->close();
}

TEST_F(Mouse, MenusOfferWhatSuitsThePane)
{
    // Qt takes a single ampersand in a menu text as the mark of a shortcut letter, so the name has
    // to appear with it doubled.
    scene.doc.RenameObject(camera, "A&B");
    EXPECT_EQ(MenuText(top, false), "Zoom To Fit||Zoom|Pan|Select||Redraw|Maximize||Lock Grid|Disable Grid");
    EXPECT_EQ(MenuText(perspective, false), "Zoom|Pan|Track|Dolly|Select||Redraw|Maximize");
    EXPECT_EQ(MenuText(perspective, true),
              "Disable||Textured*|Solid|Wireframe|Hidden Line|Wireframe (Antialiased)|Points||OpenGL Settings||"
              "Backdrop||Browser||Top   (XY)|Front (XZ)|Side  (YZ)||A&&B*");
    for (int i = 0; i < 24; ++i)
        scene.AddCamera({1, 1, 1});
    // The scene now has 25 cameras, but the list stops at the twentieth, whose command is the
    // first one plus 19.
    EXPECT_EQ(BuildPaneMenu(top, true).GetItems().back().command, CommandId::PaneFirstCamera + 19);

    views.OnPopupChosen(top, CommandId::PaneDisable);
    EXPECT_EQ(MenuText(top, true), "Enable");
    EXPECT_EQ(GetPopupDefaultCommand(views.GetLastPopupCommand()), CommandId::PaneEnable);
    Drag(top, {10, 20}, {110, 60});
    EXPECT_THAT(editor.calls, IsEmpty());
}

TEST_F(Mouse, OtherViewTypeKeepsTheScaleAndResetsTheSettings)
{
    front.FitWindow({0, 0, 0}, {8, 99, 3});
    front.SetSettings({.alpha = 9});
    front.ViewPopupPress(CommandId::PaneSide);
    // Front spans x and z, Side y and z, so the width of 8 passes from x to y. The 99 lies along
    // the depth of the front view and does not count.
    EXPECT_DOUBLE_EQ(front.GetProjection().window.size.y, 8.0);
    EXPECT_EQ(front.GetSettings().alpha, 255);
}

TEST_F(Mouse, AfterUVAPaneShowsWhatItShowedOfTheWorld)
{
    front.FitWindow({40, 0, 30}, {60, 0, 40});
    const Vector3 corner = front.GetProjection().ScreenToWorld({0, 0});
    // Three ways back from UV: directly, by way of another flat view and by way of a camera. The
    // window fitted in UV must not leak into the world window on any of them.
    const std::vector<CommandId> roads[] = {{CommandId::PaneFront},
                                            {CommandId::PaneSide, CommandId::PaneFront},
                                            {CommandId::PaneFirstCamera, CommandId::PaneFront}};
    for (const std::vector<CommandId>& road : roads) {
        front.ViewPopupPress(CommandId::PaneUV);
        front.FitWindow({0, 0, 0}, {1, 1, 0});
        for (const CommandId view : road)
            front.ViewPopupPress(view);
        EXPECT_THAT(front.GetProjection().ScreenToWorld({0, 0}), IsAt(corner)) << road.size();
    }
}

TEST_F(Mouse, CommandsWithoutAPane)
{
    views.hide();
    EXPECT_TRUE(views.Execute(CommandId::PaneZoomToFit));
    EXPECT_FALSE(views.Execute(CommandId::PaneEnable));
    EXPECT_FALSE(views.Query(CommandId::Undo));
    EXPECT_THAT(editor.calls, IsEmpty());

    top.ViewPopupPress(CommandId::PaneZoomToObject);
    editor.selected = &scene.Add<Cube>("Box");
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    EXPECT_THAT(editor.calls, ElementsAre("fit", "fit Box"));
}

TEST_F(Mouse, TrackedPointTakesTheNextClick)
{
    std::vector<std::optional<QPoint>> points;
    const auto keep = [&](std::optional<QPoint> point) { points.push_back(point); };
    // Tracking lasts for one click, so it is asked for again before the second. A left click hands
    // over its position and a right click an empty value, and neither starts a drag or opens a
    // menu.
    ASSERT_TRUE(top.GetMouse().TrackPoint(keep));
    QTest::mouseClick(&top, Qt::LeftButton, {}, {7, 8});
    ASSERT_TRUE(top.GetMouse().TrackPoint(keep));
    QTest::mouseClick(&top, Qt::RightButton);
    EXPECT_THAT(points, ElementsAre(QPoint(7, 8), std::nullopt));
    EXPECT_THAT(editor.calls, IsEmpty());
    EXPECT_EQ(OpenMenu(), nullptr);
}

TEST_F(Mouse, AutoPanStepsAgainstItsDirection)
{
    const Vector3 point = top.GetProjection().ScreenToWorld({100, 100});
    top.GetMouse().StartAutoPan(kCtrl);
    top.GetMouse().OnAutoPan({5, 0});
    top.GetMouse().EndDrag();
    // This step comes after the end and must do nothing. The first moved the point from 100 to 90;
    // a second would bring it to 80.
    top.GetMouse().OnAutoPan({5, 0});
    EXPECT_THAT(top.GetProjection().ScreenToWorld({90, 100}), IsNear(point, 1e-9));
}

TEST_F(Mouse, AutoPanWithoutKeysMovesOnlyThePanesOwnSelectedCamera)
{
    BaseView& pane = perspective;
    for (BaseObject* selected : std::initializer_list<BaseObject*>{nullptr, pane.GetCamera()}) {
        editor.selected = selected;
        pane.GetMouse().StartAutoPan({});
        pane.GetMouse().OnAutoPan({5, 1});
        pane.GetMouse().OnAutoPan({5, 1});
        pane.GetMouse().EndDrag();
    }
    // One sequence from two rounds: with nothing selected the editor hears nothing. With the
    // camera selected the steps add up from 0,0, each against its direction.
    EXPECT_THAT(editor.calls, ElementsAre("start 0,0", "drag -5,-1", "drag -10,-2", "end"));
}

} // namespace
} // namespace zelto::test
