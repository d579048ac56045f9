#include "DragFixture.h"

#include "editing/EditCommands.h"
#include "editing/drags/CameraDrag.h"
#include "editing/drags/PointDrags.h"
#include "editing/modes/CBezierSubController.h"
#include "editing/modes/CSweepSubController.h"
#include "model/objects/TextureLink.h"

#include <random>

namespace zelto::test {
namespace {

using Dragging = DragFixture;

TEST_F(Dragging, MovesAsThePaneSays)
{
    const struct {
        ViewType pane;
        Qt::KeyboardModifiers keys;
        Vector3 result;
    } cases[] = {
        {ViewType::Top, {}, {3, -1, 0}},
        {ViewType::Front, {}, {3, 0, -1}},
        {ViewType::Side, {}, {0, -3, -1}},
        {ViewType::Top, Qt::ControlModifier, {3, 0, 0}},
    };
    Object& cube = Selected(CreateCube());
    for (const auto& c : cases) {
        ForgetHistory();
        DragBy(c.pane, {30, 10}, c.keys);
        EXPECT_THAT(WorldPosition(cube), IsAt(c.result));
        EXPECT_TRUE(Doc().IsModified());
        EXPECT_EQ(Stack().GetCount(), 1);
        session.Undo();
        EXPECT_EQ(WorldPosition(cube), Vector3());
    }
}

TEST_F(Dragging, SnapsTheNewValueButNotAnAxisThatIsOff)
{
    Object& cube = Selected(CreateCube());
    Place(cube, {0.2, 0.2, 0});
    SnapTo(&GlobalState::SnapTranslate, 0.5);
    SwitchOff(&ToolSwitches::axisEnabledY);
    DragBy(ViewType::Top, {4, 25});
    EXPECT_EQ(cube.GetTranslate(), Vector3(0.5, 0.2, 0));
}

TEST_F(Dragging, StopsAtTheLimits)
{
    Object& cube = Selected(CreateCube());
    ObjectConstraints limits;
    limits.translation[0] = {true, 0, 5};
    cube.SetConstraints(&limits);
    DragBy(ViewType::Top, {80, 10});
    EXPECT_THAT(cube.GetTranslate(), IsAt(5, -1, 0));
}

TEST_F(Dragging, AClickOrACancelledDragLeavesNoTrace)
{
    Object& cube = Selected(CreateCube());
    Place(cube, {0.2, 0, 0});
    SnapTo(&GlobalState::SnapTranslate, 1);
    ForgetHistory();

    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle, {});
    mode.EndDrag();
    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle + QPoint(50, 0), {});
    mode.CancelDrag();

    EXPECT_EQ(WorldPosition(cube), Vector3(0.2, 0, 0));
    EXPECT_FALSE(Stack().CanUndo());
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(Dragging, CancellingDoesNotHideAnotherEditMadeMeanwhile)
{
    Selected(CreateCube());
    ForgetHistory();
    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle + QPoint(50, 0), {});
    session.Edit(nullptr, Change::Value, [&] { Doc().SetVisibilityLevel(3); });
    mode.CancelDrag();
    EXPECT_TRUE(Doc().IsModified());
}

TEST_F(Dragging, ACommandInMidDragEndsIt)
{
    Selected(CreateCube());
    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle + QPoint(10, 0), {});
    session.Undo();
    session.Undo();
    mode.Drag(kMiddle + QPoint(20, 0), {});
    mode.EndDrag();
    EXPECT_EQ(Doc().CountTopLevelObjects() + Stack().GetCount(), 0);
}

TEST_F(Dragging, DoesNotStartOnWhatCannotBeDragged)
{
    const auto start = [&](ViewType type = ViewType::Top) { return mode.StartDrag(Pane(type), kMiddle); };
    EXPECT_EQ(start(), DragAnswer::Declined) << "nothing selected";

    Group& group = CreateGroup();
    Object& cube = Selected(CreateCube(&group));
    EXPECT_EQ(start(ViewType::Perspective), DragAnswer::Declined) << "no camera";

    const ObjectConstraints limits;
    cube.SetConstraints(&limits);
    session.GetTools().ToggleLocalCoordinates();
    EXPECT_EQ(start(), DragAnswer::Refused) << "local coordinates under limits";

    Layer* layer = Doc().AddLayer(Layer(Layer::kNoId, "Locked", 0, 0));
    layer->SetLocked(true);
    group.AddLayer(layer->GetId());
    EXPECT_EQ(start(), DragAnswer::Declined) << "locked ancestor";

    Selected(Create(ObjectType::Camera));
    session.GetTools().SetMode(MouseMode::Rotate);
    EXPECT_EQ(start(), DragAnswer::Declined) << "cameras only move";
    EXPECT_FALSE(session.IsLiveChange());
}

TEST_F(Dragging, WhatHangsInATurnedFrameStillFollowsTheMouse)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube(&group);
    session.AssignMaterial(cube, "Gold");
    session.CreateBoundingBox(cube);
    Selected(group);
    session.GetTools().ToggleLocalCoordinates();
    Place(*group.GetCoordinates(), {1, 0, 0}, {0, 40, 0});
    Place(group, {1, 2, 3}, {10, 20, 30}, {2, 3, -1});
    Place(cube, {1, 1, 1}, {0, 0, 45}, Vector3(0.5));

    const auto expectToFollow = [&](BaseObject& object) {
        session.SelectObject(&object);
        const Vector3 before = WorldPosition(object);
        DragBy(ViewType::Front, {30, 10});
        EXPECT_THAT(WorldPosition(object) - before, IsAt(3, 0, -1)) << object.GetName();
    };
    expectToFollow(cube);
    expectToFollow(*cube.GetBound());
    for (const TextureSpace space : {TextureSpace::Object, TextureSpace::Parent, TextureSpace::World}) {
        session.Edit(&cube, Change::Shape, [&] { cube.SetTextureSpace(space); });
        expectToFollow(*cube.GetTextureLink());
    }
}

TEST_F(Dragging, InPerspectiveTheObjectStaysUnderTheMouse)
{
    auto& camera = Create<Camera>(ObjectType::Camera);
    camera.SetPosition({6, -9, 5});
    camera.SetRoll(20);
    PaneProjection pane = Pane(ViewType::Perspective);
    pane.width = 900;
    pane.camera = CameraPose::Of(camera);
    Object& cube = Selected(CreateCube());
    Place(cube, {-2, 4, 1});

    const QPointF before = *pane.Project(WorldPosition(cube));
    Drag(pane, {100, 100}, {180, 60});
    const QPointF moved = *pane.Project(WorldPosition(cube)) - before;
    EXPECT_NEAR(moved.x(), 80, 1e-6);
    EXPECT_NEAR(moved.y(), -40, 1e-6);

    const Vector3 sight = (pane.camera->eye - WorldPosition(cube)).Normalized();
    const QPoint centre = pane.Project(WorldPosition(cube))->toPoint();
    session.GetTools().SetMode(MouseMode::Rotate);
    Drag(pane, centre + QPoint(200, 0), centre + QPoint(0, -200));
    EXPECT_THAT(sight * cube.GetMatrix() - WorldPosition(cube), IsAt(sight));
    EXPECT_GT(DotProduct(pane.camera->right * cube.GetMatrix() - WorldPosition(cube), pane.camera->up), 0.9);
}

TEST_F(Dragging, ACameraMovesThePointItsModeNames)
{
    auto& camera = Create<Camera>(ObjectType::Camera);
    Selected(camera);
    DragBy(ViewType::Top, {10, 0});
    camera.MoveTargetToLookAt();
    DragBy(ViewType::Front, {0, -20});
    EXPECT_THAT(camera.GetPosition(), IsAt(1, -10, 3));
    EXPECT_THAT(camera.GetLookAt(), IsAt(0, 0, 2));
}

TEST_F(Dragging, ChoosingTheOtherPointOfACameraEndsItsDrag)
{
    auto& camera = Create<Camera>(ObjectType::Camera);
    Selected(camera);
    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle + QPoint(10, 0), {});
    EditCommands(session).Execute(CommandId::CameraMoveLookAt);
    mode.Drag(kMiddle + QPoint(20, 0), {});
    mode.EndDrag();
    EXPECT_THAT(camera.GetPosition(), IsAt(1, -10, 3));
    EXPECT_THAT(camera.GetLookAt(), IsAt(0, 0, 0));
}

TEST_F(Dragging, AMaterialThatIsTakenAwayIsNoLongerDragged)
{
    Object& cube = CreateCube();
    session.AssignMaterial(cube, "Gold");
    session.SelectObject(cube.GetTextureLink());
    mode.StartDrag(Pane(ViewType::Top), kMiddle);
    mode.Drag(kMiddle + QPoint(10, 0), {});
    session.AssignMaterial(cube, "");
    ASSERT_FALSE(session.IsLiveChange());
    mode.Drag(kMiddle + QPoint(20, 0), {});
}

TEST_F(Dragging, AQuarterTurnGivesCleanAngles)
{
    Object& cube = Selected(CreateCube());
    for (const auto& [pane, angles] : {std::pair{ViewType::Top, Vector3(0, 0, -90)},
                                       {ViewType::Front, Vector3(0, 90, 0)},
                                       {ViewType::Side, Vector3(90, 0, 0)}}) {
        QuarterTurn(pane);
        EXPECT_THAT(cube.GetRotate(), IsAt(angles));
        EXPECT_EQ(DominantAxis(cube.GetRotate()), cube.GetRotate()) << "the others are exactly 0";
        session.Undo();
    }
    SwitchOff(&ToolSwitches::axisEnabledZ);
    QuarterTurn(ViewType::Top);
    EXPECT_EQ(cube.GetRotate(), Vector3());
}

TEST_F(Dragging, AHingeTurnsPastTheRightAngleWithinItsLimits)
{
    Object& cube = Selected(CreateCube());
    ObjectConstraints limits;
    limits.FreezeFrom(cube);
    limits.rotation[1] = {true, 0, 300};
    cube.SetConstraints(&limits);
    for (const double y : {90, 180, 270}) {
        QuarterTurn(ViewType::Front);
        EXPECT_THAT(cube.GetRotate(), IsAt(0, y, 0));
    }
}

TEST_F(Dragging, AnyObjectTurnsAboutTheLineOfSight)
{
    std::mt19937 random(3);
    const auto any = [&](std::vector<double> values) { return values[random() % values.size()]; };
    const auto anyAngles = [&] {
        const std::vector<double> angles{0, 0, 90, -90, 180, 25, -130};
        return Vector3{any(angles), any(angles), any(angles)};
    };
    Group& group = CreateGroup();
    Object& cube = Selected(CreateCube(&group));
    for (int i = 0; i < 300; ++i) {
        Place(group, {}, anyAngles(), {2, 2, any({2, -2})});
        Place(cube, {}, anyAngles(), {any({1, 5, -2}), 1, 3});
        Matrix4 expected = cube.GetMatrix();
        MatRotateY(expected, 90);
        QuarterTurn(ViewType::Front);
        ASSERT_TRUE(NearlySame(cube.GetMatrix(), expected)) << i;
    }
}

TEST_F(Dragging, RotationSnapsAndAFullCircleChangesNothing)
{
    Object& cube = Selected(CreateCube());
    Place(cube, {}, {10, 120, 200});
    ForgetHistory();
    session.GetTools().SetMode(MouseMode::Rotate);
    Drag(Pane(ViewType::Top), {300, 200}, {300, 200});
    EXPECT_FALSE(Stack().CanUndo());

    Place(cube, {});
    SnapTo(&GlobalState::SnapRotate, 15);
    Drag(Pane(ViewType::Top), kMiddle + QPoint(100, 0), kMiddle + QPoint(100, 50));
    EXPECT_THAT(cube.GetRotate(), IsAt(0, 0, 30));
}

TEST_F(Dragging, ScalesAlongTheObjectsOwnAxes)
{
    const struct {
        MouseMode mode;
        double turned;
        QPoint pixels;
        Qt::KeyboardModifiers keys;
        Vector3 result;
    } cases[] = {
        {MouseMode::Scale, 0, {20, 0}, {}, {3, 1, 1}},
        {MouseMode::Scale, 0, {20, -10}, {}, {3, 1.5, 1}},
        {MouseMode::Scale, 0, {20, -10}, Qt::ControlModifier, {3, 1, 1}},
        {MouseMode::Scale, 90, {20, 0}, {}, {2, 2, 1}},
        {MouseMode::UniformScale, 0, {20, 0}, {}, {3, 1.5, 1.5}},
        {MouseMode::UniformScale, 0, {20, -20}, {}, {3, 1.5, 1.5}},
        {MouseMode::UniformScale, 0, {5, 10}, {}, {1, 0.5, 0.5}},
    };
    Object& cube = Selected(CreateCube());
    for (const auto& c : cases) {
        Place(cube, {}, {0, 0, c.turned}, {2, 1, 1});
        session.GetTools().SetMode(c.mode);
        DragBy(ViewType::Top, c.pixels, c.keys);
        EXPECT_THAT(cube.GetScale(), IsAt(c.result));
    }

    Place(cube, {}, {}, {2, 1, 1.03});
    SwitchOff(&ToolSwitches::axisEnabledZ);
    SnapTo(&GlobalState::SnapScale, 0.5);
    DragBy(ViewType::Top, {22, 0});
    EXPECT_EQ(cube.GetScale(), Vector3(3, 1.5, 1.03));
}

TEST_F(Dragging, WithLocalCoordinatesTheShapeStaysWhileThePivotGoes)
{
    Group& group = CreateGroup();
    Object& cube = Selected(CreateCube(&group));
    Place(group, {0, 0, 1}, {0, 0, 90});
    Place(cube, {}, {}, {4, 1, 2});
    session.GetTools().ToggleLocalCoordinates();
    const Matrix4 shape = cube.GetEffectiveMatrix();
    ForgetHistory();

    for (const MouseMode mouseMode : {MouseMode::Scale, MouseMode::Rotate, MouseMode::UniformScale, MouseMode::Move}) {
        const Matrix4 before = cube.GetMatrix();
        session.GetTools().SetMode(mouseMode);
        Drag(Pane(ViewType::Top), kMiddle + QPoint(30, 0), kMiddle + QPoint(40, -20));
        EXPECT_FALSE(NearlySame(cube.GetMatrix(), before));
        EXPECT_TRUE(NearlySame(cube.GetEffectiveMatrix(), shape)) << static_cast<int>(mouseMode);
    }
    EXPECT_THAT(WorldPosition(cube), IsAt(1, 2, 1));

    while (session.Undo()) {
    }
    EXPECT_TRUE(NearlySame(cube.GetMatrix(), shape));
    EXPECT_TRUE(NearlySame(cube.GetEffectiveMatrix(), shape));
}

TEST_F(Dragging, PointsMoveTurnAndScaleInTheirOwnFrame)
{
    const Matrix4 edit = MatCompose({2, 4, 1}, {}, {1, 0, 0});
    const DragPlane plane = *DragPlane::Make(Pane(ViewType::Top), {3, 0, 0}, kMiddle + QPoint(80, 0));
    const QPoint above = kMiddle + QPoint(30, -50);
    const Vector3 point(2, 0, 1); // 2 to the right of the pivot in the world

    EXPECT_THAT((point + GetMoveDelta(plane, above, {}, edit)) * edit, IsAt(0, 5, 1));
    EXPECT_THAT(point * *GetRotationMatrix(plane, above, {}, edit) * edit, IsAt(3, 2, 1));
    EXPECT_FALSE(GetRotationMatrix(plane, above, {.axisEnabled = {true, true, false}}, edit));
    EXPECT_THAT(point * GetScaleMatrix(plane, kMiddle + QPoint(130, 0), {}, edit, false) * edit, IsAt(7, 0, 1));
    EXPECT_THAT(point * GetScaleMatrix(plane, kMiddle + QPoint(130, 0), {}, edit, true) * edit, IsAt(7, 0, 2));
}

TEST_F(Dragging, MarkedPointsSnapOnlyAlongTheAxesThatAreOn)
{
    auto& sweep = Create<Sweep>(ObjectType::TranslationalSweep);
    CSweepSubController points(session);
    points.AttachObject(&Selected(sweep));
    points.SetPoint(0, {0.2, -1.17, 0});
    points.SetMarked(0, true);
    SnapTo(&GlobalState::SnapTranslate, 0.5);
    SwitchOff(&ToolSwitches::axisEnabledY);
    ASSERT_EQ(points.StartDrag(Pane(ViewType::Top), kMiddle), DragAnswer::Started);
    points.Drag(kMiddle + QPoint(12, 3), {});
    points.EndDrag();
    EXPECT_THAT(points.GetPoint(0), IsAt(1.5, -1.17, 0));
}

TEST_F(Dragging, EscapePutsMarkedPointsBackAndKeepsTheirMarks)
{
    CSweepSubController nodes(session);
    CBezierSubController net(session);
    for (auto [points, type] :
         {std::pair<PointEditMode*, ObjectType>(&nodes, ObjectType::RotationalSweep), {&net, ObjectType::Patch}}) {
        Object& object = Selected(Create(type));
        if (auto* patch = dynamic_cast<Patch*>(&object))
            patch->CreateFlatSheet(1, 1);
        points->AttachObject(&object);
        ForgetHistory();
        for (const int marked : {1, 0}) { // with none marked, the press marks one for the drag alone
            points->MarkAll(false);
            points->SetMarked(0, marked == 1);
            const Vector3 before = points->GetPoint(0);
            const PaneProjection pane = Pane(ViewType::Front);
            const QPoint start = *pane.WorldToScreen(before * points->GetEditMatrix());
            ASSERT_EQ(points->StartDrag(pane, start), DragAnswer::Started);
            points->Drag(start + QPoint(20, 5), {});
            points->CancelDrag();
            EXPECT_EQ(points->GetPoint(0), before);
            EXPECT_EQ(points->CountMarked(), marked);
        }
        EXPECT_FALSE(Doc().IsModified());
        points->AttachObject(nullptr);
    }
}

struct Navigating : EditorFixture {
    bool Navigate(Navigation navigation, int steps)
    {
        if (!drag.Start(camera, navigation))
            return false;
        for (int i = 0; i < steps; ++i)
            drag.Step({3, 4}, {400, 300});
        drag.End();
        return true;
    }
    Camera& camera = Create<Camera>(ObjectType::Camera);
    CameraDrag drag{session};
};

TEST_F(Navigating, EachDragIsOneRecordAndMarksTheScene)
{
    const Matrix4 view = camera.GetViewMatrix();
    for (const auto how :
         {Navigation::Pan, Navigation::Track, Navigation::Dolly, Navigation::Zoom, Navigation::Orbit}) {
        ForgetHistory();
        Navigate(how, 3);
        EXPECT_TRUE(Doc().IsModified());
        EXPECT_NE(camera.GetViewMatrix(), view);
        EXPECT_EQ(Stack().GetCount(), 1);
        session.Undo();
        EXPECT_EQ(camera.GetViewMatrix(), view);
    }
}

TEST_F(Navigating, APointThatFollowsAnObjectIsNotDragged)
{
    Object& cube = CreateCube();
    camera.SetLookAtObject(&cube);
    EXPECT_FALSE(Navigate(Navigation::Pan, 1));
    EXPECT_TRUE(Navigate(Navigation::Orbit, 1));
    camera.SetPositionObject(&cube);
    EXPECT_FALSE(Navigate(Navigation::Orbit, 1));
    EXPECT_TRUE(Navigate(Navigation::Zoom, 1));
}

TEST_F(Navigating, ARunOfWheelTurnsSharesOneRecord)
{
    Object& cube = CreateCube();
    ForgetHistory();
    Stack().SetCapacity(3);
    const double angle = camera.GetAngle();
    const auto turnWheel = [&] {
        for (int i = 0; i < 5; ++i)
            Navigate(Navigation::Zoom, 1);
    };
    turnWheel();
    Place(cube, {1, 0, 0});
    turnWheel();
    EXPECT_EQ(Stack().GetCount(), 3);
    while (session.Undo()) {
    }
    EXPECT_EQ(camera.GetAngle(), angle);
}

} // namespace
} // namespace zelto::test
