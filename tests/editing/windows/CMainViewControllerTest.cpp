/*
 * Drives the panes of a main window with made-up mouse events, menu commands and scene files, then
 * checks what became of the scene, its undo history and the panes' projections. Each test starts
 * from one camera and one cube in a session, with the controller shown over them and the history
 * emptied. Input goes in through Send or the popup commands, and results are read from the
 * session, the document or the panes. Later tests follow the layers of a pane's state: its own
 * settings, those of an edit mode, and a range widened by a zoom.
 */
#include "editing/CMainViewController.h"

#include "editing/modes/CSweepSubController.h"
#include "support/window/EditorFixture.h"
#include "views/BaseView.h"
#include "views/input/PaneMenu.h"
#include "views/settings/Clipping.h"

#include <QMouseEvent>
#include <QTest>

namespace zelto::test {
namespace {

using ::testing::Contains;
using ::testing::Field;
using ::testing::Not;

// Members are built in the order they are declared, so the camera and the cube exist before the
// controller makes its panes, and `top` and `perspective` refer into a finished controller. Keep
// that order when adding members.
struct Panes : EditorFixture {
    Panes()
    {
        controller.resize(800, 600);
        controller.show();
        EXPECT_TRUE(QTest::qWaitForWindowExposed(&controller));
        ForgetHistory();
    }

    static void Send(BaseView& pane, QEvent::Type type, Qt::MouseButton button, QPoint point,
                     Qt::KeyboardModifiers keys = {})
    {
        // Qt tells the button that caused an event from those still held. A move is caused by none
        // while one is held; a release names its button but no longer holds it.
        const bool moves = type == QEvent::MouseMove;
        QMouseEvent event(type, point, pane.mapToGlobal(point), moves ? Qt::NoButton : button,
                          type == QEvent::MouseButtonRelease ? Qt::NoButton : button, keys);
        QCoreApplication::sendEvent(&pane, &event);
    }
    // With `escape`, the key arrives while the button is still down, and the release follows as it
    // would from a hand. A cancelled drag therefore has to ignore that release too.
    static void Drag(BaseView& pane, Qt::MouseButton button, QPoint by, bool escape = false)
    {
        const QPoint from(100, 200);
        Send(pane, QEvent::MouseButtonPress, button, from);
        Send(pane, QEvent::MouseMove, button, from + by);
        if (escape)
            QTest::keyClick(&pane, Qt::Key_Escape);
        Send(pane, QEvent::MouseButtonRelease, button, from + by);
    }
    void Click(const Vector3& point, Qt::KeyboardModifiers keys)
    {
        const QPoint pixel = *top.GetProjection().WorldToScreen(point);
        Send(top, QEvent::MouseButtonPress, Qt::LeftButton, pixel, keys);
        Send(top, QEvent::MouseButtonRelease, Qt::LeftButton, pixel, keys);
    }

    Camera& camera = Create<Camera>(ObjectType::Camera);
    Object& cube = CreateCube();
    CMainViewController controller{session};
    BaseView& top = controller.GetViewByIndex(1);
    BaseView& perspective = controller.GetViewByIndex(3);
};

TEST_F(Panes, SelectMoveAndUndo)
{
    Place(cube, {10, 10, 0});
    Click({10, 10, 0}, Qt::ShiftModifier);
    ASSERT_EQ(session.GetSelectedObject(), &cube);
    // A pixel is 0.1275 units here: 100 to the right gives 10 + 12.75 = 22.75, and 40 up gives 10
    // + 5.1 = 15.1, as screen y grows downwards.
    Drag(top, Qt::LeftButton, {100, -40});
    EXPECT_THAT(WorldPosition(cube), IsAt(22.75, 15.1, 0));
    session.Undo();
    EXPECT_THAT(WorldPosition(cube), IsAt(10, 10, 0));

    Click({-15, 15, 0}, Qt::ShiftModifier);
    EXPECT_EQ(session.GetSelectedObject(), nullptr);
}

TEST_F(Panes, EscapeTakesADragOfAnObjectOrOfTheCameraBack)
{
    session.SelectObject(&cube);
    const Vector3 eye = camera.GetPosition();
    Drag(perspective, Qt::LeftButton, {30, 10}, true);
    Drag(perspective, Qt::RightButton, {30, 10}, true);
    EXPECT_EQ(WorldPosition(cube), Vector3());
    EXPECT_EQ(camera.GetPosition(), eye);
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_FALSE(Stack().CanUndo());

    Drag(perspective, Qt::RightButton, {30, 10});
    EXPECT_NE(camera.GetPosition(), eye);
    EXPECT_EQ(WorldPosition(cube), Vector3());
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_EQ(Stack().GetCount(), 1);
}

TEST_F(Panes, TheSecondPickClimbsOutOfWhatIsFrozen)
{
    Group& outer = CreateGroup();
    Group& inner = CreateGroup(&outer);
    Place(cube, {10, 10, 0});
    SceneStructure(session).AddObjectToGroup(cube, inner);
    for (Object* object : std::initializer_list<Object*>{&cube, &inner}) {
        ObjectConstraints frozen;
        frozen.FreezeFrom(*object);
        object->SetConstraints(&frozen);
    }
    // The cube and the inner group are both frozen, so with Control the pick goes up two levels to
    // the first group that is free. Shift alone takes the cube itself, frozen or not.
    Click({10, 10, 0}, Qt::ShiftModifier | Qt::ControlModifier);
    EXPECT_EQ(session.GetSelectedObject(), &outer);
    Click({10, 10, 0}, Qt::ShiftModifier);
    EXPECT_EQ(session.GetSelectedObject(), &cube);
}

TEST_F(Panes, APaneWhoseCameraLeavesTakesAnotherUntilItIsBack)
{
    Object& second = Create(ObjectType::Camera);
    session.SelectObject(&camera);
    ASSERT_EQ(perspective.GetCamera(), &camera);
    // Undo has to return the very same camera, as its address is compared. The Flush in between
    // delivers the loss to the pane first, so the pane has to find its way back.
    session.DeleteObject(camera);
    session.Flush();
    session.Undo();
    EXPECT_EQ(perspective.GetCamera(), &camera);

    session.DeleteObject(camera);
    Stack().Clear();
    session.Flush();
    EXPECT_EQ(perspective.GetCamera(), &second);

    session.GetFiles().NewScene();
    EXPECT_EQ(perspective.GetCamera(), nullptr);
    Drag(perspective, Qt::RightButton, {30, 10});
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(Panes, ZoomingFramesTheObjectOrAimsTheCamera)
{
    Place(cube, {40, 30, 5}, {}, {15, 1, 1});
    session.SelectObject(&cube);
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    const PaneProjection projection = top.GetProjection();
    // The cube reaches 15 to either side of x 40, so it is 30 wide. A fifteenth of that is 2,
    // which puts the left edge at 40 - 15 - 2 = 23.
    EXPECT_NEAR(projection.ScreenToWorld({0, 0}).x, 23, 0.2) << "a fifteenth of the size beside it";
    EXPECT_NEAR(projection.ScreenToWorld({200, 150}).y, 30, 0.2);

    const Vector3 eye = camera.GetPosition();
    perspective.ViewPopupPress(CommandId::PaneZoomToObject);
    EXPECT_THAT(camera.GetLookAt(), IsAt(40, 30, 5));
    EXPECT_EQ(camera.GetPosition(), eye);

    top.ViewPopupPress(CommandId::PaneZoomToFit);
    for (const Vector3& point : {eye, Vector3(55, 31, 0)})
        EXPECT_TRUE(top.rect().contains(*top.GetProjection().WorldToScreen(point)));
}

// Looks at depth alone, so a place beside the window still counts. Besides the place itself it
// tries the points one unit lower and higher on all axes, which are two opposite corners of an
// unscaled cube. A point exactly on a clipping plane is out.
bool IsInRange(const BaseView& pane, const Vector3& place)
{
    const Matrix4 toClip = pane.GetProjection().GetWorldToClip();
    return std::ranges::all_of(std::array{-1, 0, 1},
                               [&](int offset) { return std::abs(((place + Vector3(offset)) * toClip).z) < 1; });
}

TEST_F(Panes, ZoomingWidensTheRangeOfAFlatPaneAsFarAsNeeded)
{
    // On each axis the two places lie on opposite sides of zero, at least 1500 away from it.
    // Whichever axis a pane looks along, neither is in range at first, and framing one does not
    // bring in the other.
    const Vector3 places[] = {{-1500, 2500, -3500}, {3500, -1500, 2500}};
    Place(cube, places[0]);
    Place(CreateCube(), places[1]);
    session.SelectObject(&cube);
    for (const int index : {0, 1, 2}) {
        BaseView& pane = controller.GetViewByIndex(index);
        pane.SetRenderMode(RenderMode::Wireframe);
        const auto countInRange = [&] {
            return std::ranges::count_if(places, [&](const Vector3& place) { return IsInRange(pane, place); });
        };
        EXPECT_EQ(countInRange(), 0) << index;
        pane.ViewPopupPress(CommandId::PaneZoomToObject);
        EXPECT_EQ(countInRange(), 1) << index;
        pane.ViewPopupPress(CommandId::PaneZoomToFit);
        EXPECT_EQ(countInRange(), 2) << index;
        pane.ViewPopupPress(CommandId::PaneZoomToObject);
        EXPECT_EQ(countInRange(), 2) << "wires hide nothing";
    }
}

TEST_F(Panes, ASkyThatWasZoomedToCoversNothingAfterTheNextZoom)
{
    Object& sky = Create(ObjectType::Sphere);
    Place(sky, {}, {}, Vector3(5000));
    session.SelectObject(&cube);
    const Vector3 skyFront(0, 0, 4900);
    // A copy, because `cube` belongs to the scene that NewScene replaces; in the opened scene the
    // object has to be found by name.
    const std::string name = cube.GetName();
    top.SetRenderMode(RenderMode::Solid);
    const auto zoom = [&] {
        top.ViewPopupPress(CommandId::PaneZoomToFit);
        EXPECT_TRUE(IsInRange(top, skyFront));
    };
    zoom();
    // In a solid pane the range has to narrow again, or the near side of the sphere would cover
    // the cube.
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    EXPECT_FALSE(IsInRange(top, skyFront));

    zoom();
    ASSERT_TRUE(session.GetFiles().SaveScene(folder.File("sky.mdl")));
    session.GetFiles().NewScene();
    EXPECT_FALSE(IsInRange(top, skyFront));
    session.GetFiles().OpenScene(folder.File("sky.mdl"));
    // The file restores the widened range together with the knowledge that a zoom made it, so the
    // next zoom can still take it back.
    EXPECT_TRUE(IsInRange(top, skyFront));
    session.SelectObject(Doc().FindObjectByName(name));
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    EXPECT_FALSE(IsInRange(top, skyFront));
}

TEST_F(Panes, ARangeThatTheUserHasSetIsThereInTheOpenedSceneAndAfterItsZooms)
{
    const std::string name = cube.GetName();
    const auto getRange = [&] { return std::pair(top.GetProjection().nearClipping, top.GetProjection().farClipping); };
    const auto zoomToCubeAt = [&](double z) {
        Object& object = *Doc().FindObjectByName(name);
        Place(object, {0, 0, z});
        session.SelectObject(&object);
        top.ViewPopupPress(CommandId::PaneZoomToObject);
    };
    top.SetRenderMode(RenderMode::Solid);
    for (const auto& own : {std::pair(-2000.0, 3000.0), {-10.0, 3000.0}}) {
        top.SetClippingPlane(ClippingPlane::Near, own.first);
        top.SetClippingPlane(ClippingPlane::Far, own.second);
        for (const double z : {0.0, 9000.0}) {
            zoomToCubeAt(z);
            const std::pair shown = getRange();
            // At z 0 the user's range is enough and stays as it is; at 9000 a wider one takes its
            // place. The file has to carry both, since zooming back to 0 in the opened scene must
            // give the user's range again.
            EXPECT_EQ(shown == own, z == 0);
            ASSERT_TRUE(session.GetFiles().SaveScene(folder.File("range.mdl")));
            session.GetFiles().OpenScene(folder.File("range.mdl"));
            EXPECT_EQ(getRange(), shown);
            zoomToCubeAt(0);
            EXPECT_EQ(getRange(), own);
        }
    }
    session.GetFiles().NewScene();
    EXPECT_EQ(getRange(), std::pair(-10.0, 3000.0));
}

TEST_F(Panes, WhatTheUserHasCutAwayIsGoneAgainAfterTheNextZoom)
{
    const Vector3 roof(0, 0, 30);
    Place(CreateCube(), roof);
    session.SelectObject(&cube);
    top.SetRenderMode(RenderMode::Wireframe);
    top.SetClippingPlane(ClippingPlane::Near, -10);
    EXPECT_FALSE(IsInRange(top, roof));
    top.ViewPopupPress(CommandId::PaneZoomToFit);
    EXPECT_TRUE(IsInRange(top, roof));
    // The range shrinks back even in wireframe, where one that the user had not set stayed wide:
    // the near plane at -10 is the user's own and cuts off the roof at z 30.
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    EXPECT_FALSE(IsInRange(top, roof));
}

TEST_F(Panes, AnotherViewShowsTheSelectedObjectOrElseTheScene)
{
    Place(cube, {-150, 250, -350});
    session.SelectObject(&cube);
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    for (const auto& [pane, command] :
         {std::pair(&top, CommandId::PaneFront), {&top, CommandId::PaneSide}, {&perspective, CommandId::PaneTop}}) {
        pane->ViewPopupPress(command);
        EXPECT_TRUE(pane->rect().contains(*pane->GetProjection().WorldToScreen(WorldPosition(cube)))) << int(command);
    }

    Place(Create(ObjectType::Light), {5000, 5000, 5000}); // a sun
    session.SelectObject(nullptr);
    BaseView& front = controller.GetViewByIndex(0);
    front.ViewPopupPress(CommandId::PaneSide);
    // The middle column shows the cube's y of 250. Were the light framed as well, the middle would
    // move towards (250 + 5000) / 2 = 2625.
    EXPECT_NEAR(front.GetProjection().ScreenToWorld({front.width() / 2.0, 0.0}).y, 250, 1);
}

TEST_F(Panes, ACamerasPaneTurnsFlatAsWideAsTheOthersShowTheScene)
{
    const auto getWidth = [](const BaseView& pane) { return pane.GetProjection().GetPixelSize() * pane.width(); };
    top.FitWindow({0, 0, 0}, {400, 10, 10});
    perspective.ViewPopupPress(CommandId::PaneSide);
    EXPECT_NEAR(getWidth(perspective), getWidth(top), 1e-6);
}

TEST_F(Panes, TheMenuOffersSnappingAndZoomingToTheSelection)
{
    const auto items = [&](bool title = false) { return BuildPaneMenu(top, title).GetItems(); };
    const auto isZoom = Field(&PopupItem::command, CommandId::PaneZoomToObject);
    EXPECT_EQ(items().front().text.section('\t', 0, 0), "Enable Snap");
    EXPECT_THAT(items(), Not(Contains(isZoom)));

    controller.OnPopupChosen(top, CommandId::Snap);
    session.SelectObject(&cube);
    EXPECT_EQ(items().front().text.section('\t', 0, 0), "Disable Snap");
    EXPECT_THAT(items(), Contains(isZoom));
    EXPECT_THAT(items(true), Not(Contains(isZoom)));
}

TEST_F(Panes, TheirStateTravelsInTheSceneFile)
{
    Create(ObjectType::Camera);
    // Camera commands count on from the first one, so + 1 picks the second camera, Camera002.
    perspective.ViewPopupPress(CommandId::PaneFirstCamera + 1);
    top.FitWindow({5, 5, 5}, {9, 9, 9});
    const Vector3 corner = top.GetProjection().ScreenToWorld({0, 0});
    ASSERT_TRUE(session.GetFiles().SaveScene(folder.File("room.mdl")));
    EXPECT_THAT(ReadFile(folder.File("room.mdl")), ::testing::HasSubstr("PREV"));

    session.GetFiles().NewScene();
    // Spoils the window, or the check below could pass on what was left from before the save.
    top.SetWorldWindow({});
    session.GetFiles().OpenScene(folder.File("room.mdl"));
    EXPECT_THAT(top.GetProjection().ScreenToWorld({0, 0}), IsAt(corner));
    EXPECT_EQ(perspective.GetCamera()->GetName(), "Camera002");
}

// An edit mode for cubes that claims a single command, ModeRotate, and leaves the others to the
// controller by returning false. Null is refused, so the mode cannot go on without an object.
struct CubeMode : CSubController {
    using CSubController::CSubController;
    bool AcceptsObject(const BaseObject* object) const override
    {
        return object && object->GetType() == ObjectType::Cube;
    }
    bool HasOwnPaneSettings() const override { return true; }
    bool OnZeltoCommand(CommandId id, BaseView*) override { return id == CommandId::ModeRotate; }
};

TEST_F(Panes, AnEditModeComesFirstAndGoesWithItsObject)
{
    const ViewSettings own = top.GetSettings();
    CubeMode mode(session);
    session.SelectObject(&cube);
    controller.SetSubController(mode);
    EXPECT_EQ(mode.GetObject(), &cube);
    EXPECT_NE(top.GetSettings(), own);
    // ModeScale passes through the mode and sets the tool. ModeRotate is claimed by the mode, so
    // the tool is still Scale afterwards.
    controller.Execute(CommandId::ModeScale);
    controller.Execute(CommandId::ModeRotate);
    EXPECT_EQ(session.GetTools().GetSwitches().mouseMode, MouseMode::Scale);
    top.ViewPopupPress(CommandId::PanePoints);
    const ViewSettings ofMode = top.GetSettings();

    session.DeleteObject(cube);
    EXPECT_EQ(&controller.GetCurrentSubController(), &controller.GetDefaultSubController());
    EXPECT_EQ(mode.GetObject(), nullptr);
    EXPECT_EQ(top.GetSettings(), own);

    session.Undo();
    controller.SetSubController(mode);
    EXPECT_EQ(top.GetSettings(), ofMode);
    // The mode is a local and dies before the fixture's controller, which must have let go of it
    // by then.
    controller.SetSubController(controller.GetDefaultSubController());
}

TEST_F(Panes, TheRangeOfAZoomOutlivesTheEditModeButIsNotKeptForTheNext)
{
    const Vector3 place(0, 0, 4000);
    Place(cube, place);
    session.SelectObject(&cube);
    CubeMode mode(session);
    controller.SetSubController(mode);
    top.ViewPopupPress(CommandId::PaneZoomToObject);
    controller.SetSubController(controller.GetDefaultSubController());
    EXPECT_TRUE(IsInRange(top, place));
    controller.SetSubController(mode);
    // The mode is back at -1000, although its other settings are kept from one use to the next.
    EXPECT_EQ(top.GetSettings().nearClipping, -1000);
    controller.SetSubController(controller.GetDefaultSubController());
}

TEST_F(Panes, AnEditModeThatHidesTheRestOfTheSceneZoomsToItsObject)
{
    Place(cube, {900, 0, 0});
    session.SelectObject(&Create(ObjectType::RotationalSweep));
    CSweepSubController mode(session);
    controller.SetSubController(mode);
    const auto getWidth = [&] {
        top.ViewPopupPress(CommandId::PaneZoomToFit);
        return top.GetProjection().GetPixelSize() * top.width();
    };
    EXPECT_LT(getWidth(), 10);
    mode.SetShowsRestOfScene(true);
    EXPECT_GT(getWidth(), 900);
    controller.SetSubController(controller.GetDefaultSubController());
}

TEST_F(Panes, ACamerasPaneThatWasMadeFlatWhileEditingHidesNothing)
{
    perspective.ViewPopupPress(CommandId::PaneFirstCamera);
    const ViewSettings own = perspective.GetSettings();
    CubeMode mode(session);
    session.SelectObject(&cube);
    // The second round starts from the flat pane that the first one left. A flat pane must not
    // inherit the camera's near plane, which would cut away what lies in front of it; once back at
    // the camera, the pane needs that plane again.
    for (const auto& [command, nearest] :
         {std::pair(CommandId::PaneFront, -1000.0), {CommandId::PaneFirstCamera, own.nearClipping}}) {
        controller.SetSubController(mode);
        perspective.ViewPopupPress(command);
        controller.SetSubController(controller.GetDefaultSubController());
        EXPECT_EQ(perspective.GetSettings().nearClipping, nearest);
    }
}

} // namespace
} // namespace zelto::test
