/*
 * Tests an edit mode that a plugin supplies for its own kind of object: how it is entered and
 * left, how points are picked, dragged and drawn, and how its commands arrive. The fixture plays
 * the plugin, holding two points and their marks, and the host calls its table: a pick sets the
 * marks, Notify announces a drag, and TransformMarked is then called for the steps. What Notify
 * hears is collected in heard, which most checks compare. The points are in the object's own
 * coordinates, while the mouse works in those of the world.
 */
#include "plugins/callbacks/Records.h"
#include "plugins/windows/KindInWindow.h"
#include "support/VectorMatchers.h"

#include <qopengl.h>

namespace zelto::test {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

/// A kind with two points.
struct PluginEditMode : KindInWindow {
    static constexpr char kModeId[] = "two-mode";
    // Tolerance for positions that come from the mouse, which can be exact to a pixel at best.
    static constexpr double kPixel = 0.1;

    PluginEditMode()
    {
        AddKind()
            .Add<ZeltoControllerTable>(ZELTO_INTERFACE_CONTROLLER, 100, kModeId, [this](auto& table) { Fill(table); })
            .AddScene("scene-id", [this](ZeltoSceneTable& table) { scene = &table; });
        // The plugin is loaded by this restart. Until then its tables are not filled and both mode
        // and scene are null, so nothing below could come earlier.
        app.Restart();
        app.ChangeOptions([](GlobalState& state) { state.SnapEnabled = false; });
        thing = &CreateThing();
        // Moves the object off the origin so that mixing up its coordinates with the world's
        // shows: its point (2, 0, 0) stands at (2, 1, 0).
        app.Editor().Edit(thing, Change::Transform, [this] { thing->SetTranslate(0, 1, 0); });
        // Clears what the setup itself has recorded, so the tests can demand that a drag leaves no
        // undo step or changes no document.
        app.Editor().GetUndoStack().Clear();
        app.Document().SetModified(false);
    }

    void Fill(ZeltoControllerTable& table)
    {
        mode = &table;
        std::memcpy(table.objectId, ScriptedKind::kId, ZELTO_ID_SIZE);
        table.CountMarked = Entry([this](ZeltoHandle) { return marked[0] + marked[1]; });
        table.UnmarkAll = Entry([this](ZeltoHandle) { return marked = {}, 0; });
        // Judges both points anew at each press, so a press beside them also takes away earlier
        // marks.
        table.PickPoint = Entry([this](ZeltoHandle, ZeltoViewInfo* view, int x, int y) {
            const int pixel[] = {x, y};
            for (const int index : {0, 1})
                marked[index] =
                    mode->HitTestPoint(nullptr, view->pane, points[index].data(), pixel, nullptr) == ZELTO_HIT;
            return 0;
        });
        table.PickRect = Entry([this](ZeltoHandle, ZeltoViewInfo* view, auto* low, auto* high, const ZeltoRect* rect) {
            box = {ToVector(low), ToVector(high)};
            for (const int index : {0, 1})
                marked[index] = mode->HitTestRect(nullptr, view->pane, points[index].data(), rect) == ZELTO_HIT;
            return 0;
        });
        table.Notify = Entry([this](ZeltoHandle handle, int code) {
            // The low byte is the phase of a drag and the rest says which tool is in use: 1025,
            // 513 and 257 all leave 1, the beginning. The positions at that moment are what later
            // steps start from.
            if (code % 256 == ZELTO_DRAG_BEGIN)
                atPress = points;
            // Repeats are dropped, since the number of steps in a drag depends on how mouse events
            // arrive. A drag thus reads as begin, step, end.
            if (const std::string line = fmt::format("{}{}", code, handle ? "" : " null");
                heard.empty() || heard.back() != line)
                heard.push_back(line);
            return 0;
        });
        table.TransformMarked = Entry([this](ZeltoHandle, ZeltoPointFunction transform) {
            // The transform covers the whole way since the press, so it is applied to the
            // positions kept then. Applied to the current points, the steps would add up.
            points = atPress;
            for (const int index : {0, 1}) {
                if (marked[index])
                    transform(points[index].data());
            }
            return 0;
        });
        table.GetItem = [](int index, ZeltoMenuItemRecord* item) {
            item->command = 42;
            item->key = 'T';
            std::strcpy(item->text, "Twist");
            // Index 0 is answered with 0 and so gives an item; the next index is not 0 and ends
            // the list.
            return index;
        };
    }

    // Forgets the notice of entering, so that a test sees just what follows.
    void Enter()
    {
        ASSERT_EQ(scene->ActivateController(kModeId), ZELTO_OK);
        heard.clear();
    }
    bool IsCurrent()
    {
        // The host stores its controller in the table, and comparing it with the current one tells
        // whether this mode is the one in charge.
        return mode->editMode == &app.Frame().GetView().GetMainViewController().GetCurrentSubController();
    }
    Vector3 Point(int index) { return ToVector(points[index].data()); }

    ZeltoControllerTable* mode = nullptr;
    ZeltoSceneTable* scene = nullptr;
    Object* thing = nullptr;
    std::array<std::array<double, 3>, 2> points{{{-2, 0, 0}, {2, 0, 0}}}, atPress{};
    std::array<bool, 2> marked{};
    std::pair<Vector3, Vector3> box;
};

TEST_F(PluginEditMode, ItIsEnteredByTheTabOrThePluginAndOnlyForItsOwnKind)
{
    app.Run(CommandId::EditTab);
    EXPECT_TRUE(IsCurrent());
    app.Run(CommandId::ModifyTab);
    // Entering passes the object's handle, leaving passes null. The same holds below, where
    // deleting the object ends the mode.
    EXPECT_THAT(Heard(), ElementsAre("4096", "8192 null"));

    // The identifier of the kind is not that of a controller.
    EXPECT_EQ(scene->ActivateController(ScriptedKind::kId), ZELTO_ERROR_NO_INTERFACE);
    Enter();
    EXPECT_EQ(scene->ActivateController(nullptr), ZELTO_OK);
    EXPECT_FALSE(IsCurrent());

    Enter();
    app.Editor().DeleteObject(*thing);
    EXPECT_THAT(Heard(), ElementsAre("8192 null"));
    app.Create(CommandId::CreateCube);
    Enter();
    // With a cube selected the request is still answered with ZELTO_OK, yet the mode does not take
    // over an object of another kind.
    EXPECT_FALSE(IsCurrent());
    EXPECT_FALSE(app.State(CommandId::EditTab).enabled);
}

TEST_F(PluginEditMode, APluginMayStartItOnSelectionButNotEndItInTheMiddleOfAStep)
{
    // Starts the mode from inside the notice of selection, when the host is still busy selecting.
    kind.table->PluginObjectNotify = Entry(
        [&](ZeltoHandle, int code) { return code == ZELTO_OBJECT_SELECTED ? scene->ActivateController(kModeId) : 0; });
    app.Editor().SelectObject(nullptr);
    app.Editor().SelectObject(thing);
    ASSERT_TRUE(IsCurrent());

    int answer = ZELTO_OK;
    // Ending the mode here would remove the controller whose step is just being carried out, so
    // the host refuses.
    mode->TransformMarked =
        Entry([&](ZeltoHandle, ZeltoPointFunction) { return answer = scene->ActivateController(nullptr); });
    app.Drag(ViewType::Top, {2, 1, 0}, {3, 3, 0});
    EXPECT_EQ(answer, ZELTO_ERROR_NOT_NOW);
    EXPECT_TRUE(IsCurrent());
}

TEST_F(PluginEditMode, APickedPointFollowsTheMouseWithoutAnUndoRecord)
{
    Enter();
    // No point lies under this press, so nothing is marked and no drag begins.
    app.Drag(ViewType::Top, {0, 3, 0}, {1, 3, 0});
    EXPECT_THAT(Heard(), IsEmpty());
    app.Drag(ViewType::Top, {2, 1, 0}, {3, 3, 0});
    EXPECT_THAT(Heard(), ElementsAre("1025", "1026", "1027"));
    // The mouse goes from (2, 1) to (3, 3), a way of (1, 2), which takes the point from (2, 0, 0)
    // to (3, 2, 0).
    EXPECT_THAT(Point(1), IsNear(Vector3(3, 2, 0), kPixel));
    EXPECT_THAT(Point(0), IsAt(-2, 0, 0));
    // A point picked by the press itself is marked for that one drag.
    EXPECT_THAT(marked, ElementsAre(false, false));
    EXPECT_TRUE(app.Document().IsModified());
    // The points are the plugin's data. The host marks the document as changed but has nothing of
    // its own to take back.
    EXPECT_FALSE(app.Editor().Undo());

    mode->CountMarked = nullptr;
    app.Drag(ViewType::Top, {-2, 1, 0}, {0, 0, 0});
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(PluginEditMode, EscapeSendsAStepOfNothingThatIsNotSnapped)
{
    app.ChangeOptions([](GlobalState& state) { state.SnapEnabled = true; });
    // A value off the grid, so that snapping leaves a trace: the first step turns it into 0.
    points[1][2] = 0.0123;
    Enter();
    BaseView& pane = app.Pane(ViewType::Top);
    const QPoint press = *pane.GetProjection().WorldToScreen({2, 1, 0});
    pane.setFocus();
    QTest::mousePress(&pane, Qt::LeftButton, {}, press);
    DragTo(pane, press + QPoint(40, 0));
    EXPECT_EQ(points[1][2], 0);
    heard.clear();
    app.PressKey(Qt::Key_Escape);
    QTest::mouseRelease(&pane, Qt::LeftButton, {}, press);
    // Escape sends one more step and the end, and the later release of the button sends nothing.
    EXPECT_THAT(Heard(), ElementsAre("1026", "1027"));
    // The last step has to restore the old value exactly. Snapped like the others, it would leave
    // 0 in place of 0.0123.
    EXPECT_THAT(Point(1), IsAt(2, 0, 0.0123));
    EXPECT_FALSE(app.Document().IsModified());
}

TEST_F(PluginEditMode, TwoPointsInARectangleAreTurnedAndScaledAboutThePivot)
{
    mode->GetMarkedPivot = [](ZeltoHandle, double* pivot) { return CopyVector(pivot, {-2, 0, 0}), 1; };
    Enter();
    app.Run(CommandId::ModeRotate);
    app.Drag(ViewType::Top, {2, 1, 0}, {-2, 3, 0});
    EXPECT_THAT(Heard(), IsEmpty()) << "one point is not enough";

    // Drawn from right to left, yet the box arrives ordered from low to high, and in world
    // coordinates: y runs from 0 to 2 about the object's 1.
    app.Drag(ViewType::Top, {3, 0, 0}, {-3, 2, 0}, Qt::ShiftModifier);
    EXPECT_THAT(box.first, IsNear(Vector3(-3, 0, 0), kPixel));
    EXPECT_THAT(box.second, IsNear(Vector3(3, 2, 0), kPixel));
    app.Drag(ViewType::Top, {2, 1, 0}, {-2, 4, 0});
    EXPECT_THAT(Heard(), ElementsAre("513", "514", "515"));
    EXPECT_THAT(Point(0), IsAt(-2, 0, 0));
    // The pivot stands at (-2, 1) in the world. The mouse goes from its right to straight above
    // it, a quarter turn, so the arm of 4 ends at (-2, 5), which is (-2, 4) for the object.
    EXPECT_THAT(Point(1), IsNear(Vector3(-2, 4, 0), 2 * kPixel));

    app.Run(CommandId::ModeUniformScale);
    app.Drag(ViewType::Top, {-2, 3, 0}, {-2, 4, 0});
    EXPECT_THAT(Heard(), ElementsAre("257", "258", "259"));
    // Moving away from the pivot enlarges: the point was at 4 and has to be clearly beyond it,
    // without the exact factor being laid down.
    EXPECT_GT(Point(1).y, 4.5);
}

TEST_F(PluginEditMode, ItsKeyAndItsButtonReachThePlugin)
{
    int answer = 0;
    mode->DoCommand =
        Entry([&](ZeltoHandle, int command) { return heard.push_back(fmt::format("do {}", command)), answer; });
    app.Run(CommandId::EditTab);
    // Starts from a tool other than Move, because T is also the program's own key for Move and a
    // key passed on by mistake would be noticed.
    app.Run(CommandId::ModeRotate);
    heard.clear();
    app.Pane(ViewType::Top).setFocus();
    app.PressKey(Qt::Key_T);
    Click(app.Frame(), "command42");
    EXPECT_THAT(Heard(), ElementsAre("do 42", "do 42"));
    EXPECT_EQ(app.Editor().GetTools().GetSwitches().mouseMode, MouseMode::Rotate);

    answer = 1;
    // The click on the button may have taken the keyboard focus away from the pane.
    app.Pane(ViewType::Top).setFocus();
    app.PressKey(Qt::Key_T);
    EXPECT_EQ(app.Editor().GetTools().GetSwitches().mouseMode, MouseMode::Move) << "what it declines goes on";
}

TEST_F(PluginEditMode, ItDecidesWhatIsPaintedOfAnObjectWhenItSaysSo)
{
    BaseView& pane = app.Pane(ViewType::Perspective);
    pane.AttachCamera(static_cast<Camera*>(&app.Create(CommandId::CreateCamera)), true);
    app.Create(CommandId::CreateCube);
    app.Editor().SelectObject(thing);
    Enter();
    app.Settle();
    const auto middle = [&] {
        const QImage picture = pane.grabFramebuffer();
        return picture.pixel(picture.rect().center() + QPoint(4, 7));
    };
    const QRgb withFaces = middle();
    int decides = 0;
    // Writes the same flags both times. Just the returned value says whether they count, so 0
    // leaves the picture as it was.
    mode->QueryDrawFlags = Entry([&](ZeltoObject, int32_t* flags) { return *flags = 0, decides; });
    EXPECT_EQ(middle(), withFaces);
    decides = 1;
    EXPECT_NE(middle(), withFaces);
}

TEST_F(PluginEditMode, ItsOverlayIsDrawnWhereTheObjectStands)
{
    int code = ZELTO_DRAW_BY_HOST;
    mode->BeginDraw = Entry([&](ZeltoHandle, ZeltoViewInfo*) { return code; });
    mode->DrawLines = [](ZeltoHandle, ZeltoViewInfo*, ZeltoVertexFunction vertex) {
        vertex(0.5, 0.5, 0, 0);
        vertex(2.5, 0.5, 0, 0);
        // Only a vertex with this flag is joined to the one before it, so the single line runs
        // from (2.5, 0.5) to here.
        vertex(2.5, 2.5, 0, ZELTO_VERTEX_CONNECT);
        return 0;
    };
    mode->DrawMarkedPoints = [](ZeltoHandle, ZeltoViewInfo*, ZeltoVertexFunction vertex) {
        return vertex(-1.5, 1.5, 0, 0), 0;
    };
    mode->DrawCustom = Entry([&](ZeltoHandle, ZeltoViewInfo*, ZeltoPointFunction toWorld) {
        double point[] = {1, 2, 3};
        toWorld(point);
        heard.push_back(fmt::format("{} {} {}", point[0], point[1], point[2]));
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE); // which the pane must not keep
        return 0;
    });
    Enter();
    BaseView& pane = app.Pane(ViewType::Top);
    const auto shows = [&](const Vector3& point, const char* entry) {
        const QImage picture = pane.grabFramebuffer();
        const QPoint at = *pane.GetProjection().WorldToScreen(point);
        const Color color = app.Editor().GetState().GetColor("SweepEditor", entry);
        // Looks one pixel to each side, as a thin line may be rounded either way, and masks out
        // the alpha value before comparing.
        return std::ranges::any_of(std::array{-1, 0, 1},
                                   [&](int x) { return (picture.pixel(at + QPoint(x, 0)) & 0xFFFFFF) == color; });
    };
    // In the object's coordinates this is (2.5, 1.6), a spot on the line between its ends at 0.5
    // and 2.5.
    EXPECT_TRUE(shows({2.5, 2.6, 0}, "ControlMesh"));
    EXPECT_TRUE(shows({-1.5, 2.5, 0}, "NodesSelected"));
    EXPECT_THAT(Heard(), IsEmpty());
    code = ZELTO_DRAW_CUSTOM_TOO;
    EXPECT_TRUE(shows({2.5, 2.6, 0}, "ControlMesh"));
    // The function given to DrawCustom adds the object's shift of 1 in y, turning (1, 2, 3) into
    // (1, 3, 3).
    EXPECT_THAT(Heard(), Contains("1 3 3"));
    code = 0;
    EXPECT_FALSE(shows({2.5, 2.6, 0}, "ControlMesh"));
}

} // namespace
} // namespace zelto::test
