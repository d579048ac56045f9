/*
 * Lets a plugin rebuild the panes, change the selection and delete objects while the program is
 * drawing, dragging, showing a dialog or rendering. The calls are made from inside the host's own
 * callbacks, so the code that made the callback goes on afterwards with things that may have
 * changed under it. The tests ask for survival first, and then for a state that still fits
 * together: an object that is really gone, an Undo that works, or a refusal with
 * ZELTO_ERROR_NOT_NOW.
 */
#include "plugins/windows/PluginsInWindow.h"

#include <future>

namespace zelto::test {
namespace {

/// A plugin that changes whatever it likes while the program is in the middle of something.
struct OddMoments : PluginsInWindow {
    ZeltoObject Selected()
    {
        ZeltoObject selected = nullptr;
        scene.GetSelectedSceneObject(&selected);
        return selected;
    }
    /// Gives each pane another view, another backdrop and another tool.
    void TurnPanesOver()
    {
        for (int pane = 0; pane < ZELTO_PANE_COUNT; ++pane) {
            ZeltoViewInfo info{};
            scene.GetViewInfo(pane, &info);
            // Goes round through the view types up to and including ZELTO_VIEW_UV, then back to 0.
            info.viewType = (info.viewType + 1) % (ZELTO_VIEW_UV + 1);
            info.extent[0] = info.extent[1] = info.extent[2] = 5;
            info.camera = nullptr;
            EXPECT_EQ(scene.SetViewInfo(pane, &info), ZELTO_OK);
            scene.ClearPaneBackdrop(pane);
            scene.CreatePaneBackdrop(pane, 3 + pane, 5);
            scene.InvalidatePane(pane);
        }
        scene.SetSystemValue(ZELTO_VALUE_MODE, ZELTO_GESTURE_EDIT | ZELTO_MOUSE_SCALE << 16);
        // Asks for drawing and idle work from within whatever is running, which is how nested
        // calls come about.
        scene.RedrawViews(ZELTO_REDRAW_ALL);
        scene.RunIdle();
    }

    ZeltoSceneTable& scene = StartWithScenePlugin();
};

TEST_F(OddMoments, WhileAPaneIsDrawn)
{
    app.Create(CommandId::CreateCube);
    int frames = 0;
    const auto draw = [&] {
        // Each round makes the panes due for drawing again, which calls this once more. The limit
        // of 20 lets that come to an end.
        if (++frames <= 20) {
            TurnPanesOver();
            scene.SelectSceneObject(frames % 2 ? nullptr : Selected());
            scene.ActivateController(nullptr);
        }
        return 0;
    };
    scene.OnPane = Entry([&](int, ZeltoViewInfo*) { return draw(); });
    scene.DrawPane = Entry([&](ZeltoViewInfo*) { return draw(); });
    // Grabbing forces each pane to be drawn now, without waiting for the window system.
    for (int pane = 0; pane < ZELTO_PANE_COUNT; ++pane)
        app.Frame().GetView().GetMainViewController().GetViewByIndex(pane).grabFramebuffer();
    app.Settle();
    // Both callbacks count, so each pane accounts for at least two calls.
    EXPECT_GE(frames, 2 * ZELTO_PANE_COUNT);
}

TEST_F(OddMoments, WhileTheUserDrags)
{
    Object& cube = app.Create(CommandId::CreateCube);
    int steps = 0;
    scene.OnEvent = Entry([&](ZeltoObject, int event) {
        // Counts transform events alone, as the right side is evaluated for no others. The second
        // one deletes the object that the mouse is still dragging.
        if (event == ZELTO_EVENT_TRANSFORMED && ++steps == 2) {
            EXPECT_EQ(scene.DeleteSceneObject(Selected()), ZELTO_OK);
            TurnPanesOver();
        }
        return 0;
    });
    BaseView& pane = app.Pane(ViewType::Top);
    const QPoint press = *pane.GetProjection().WorldToScreen({});
    QTest::mousePress(&pane, Qt::LeftButton, {}, press);
    // Settling after each move delivers its event before the next. Three more moves follow the
    // deletion and must not be reported, so the count stays at 2.
    for (int step = 1; step <= 5; ++step) {
        QTest::mouseMove(&pane, press + QPoint(10 * step, 0));
        app.Settle();
    }
    QTest::mouseRelease(&pane, Qt::LeftButton, {}, press + QPoint(50, 0));
    app.Settle();
    EXPECT_EQ(steps, 2);
    EXPECT_FALSE(app.Document().IsInScene(cube));
    // The drag must have been ended by the deletion, or the editor would wait for a release that
    // no longer belongs to an object. One Undo then brings the cube back.
    EXPECT_FALSE(app.Editor().IsLiveChange());
    EXPECT_TRUE(app.Editor().Undo());
    EXPECT_TRUE(app.Document().IsInScene(cube));
}

TEST_F(OddMoments, WhileADialogIsAtWorkOnTheObject)
{
    app.Create(CommandId::CreateCube);
    for (const CommandId command : {CommandId::Duplicate, CommandId::Rename}) {
        app.AnswerDialog([&](QDialog& dialog) {
            // The command behind the dialog still holds the object and uses it after the dialog
            // closes, so both requests are refused.
            EXPECT_EQ(scene.DeleteSceneObject(Selected()), ZELTO_ERROR_NOT_NOW);
            EXPECT_EQ(scene.SelectSceneObject(nullptr), ZELTO_ERROR_NOT_NOW);
            dialog.accept();
        });
        app.Run(command);
    }
    // The cube and its duplicate: nothing was deleted while the dialogs were open. The next call
    // shows that the refusal ends with them.
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 2);
    EXPECT_EQ(scene.DeleteSceneObject(Selected()), ZELTO_OK);
}

TEST_F(OddMoments, WhileARenderRuns)
{
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {64, 48}; });
    app.Create(CommandId::CreatePointLight);
    app.Create(CommandId::CreateCamera);
    int ended = 0;
    RenderCommands& render = app.Frame().GetView().GetRenderCommands();
    QObject::connect(&render, &RenderCommands::renderEnded, [&](const RenderOutcome&) { ++ended; });
    ASSERT_EQ(scene.RenderScene("first"), ZELTO_OK);
    TurnPanesOver();
    EXPECT_EQ(scene.DeleteSceneObject(Selected()), ZELTO_OK);
    // Exports from another thread during the render. The future is polled below because its
    // destructor waits for the task, and this thread would then stand still for as long as the
    // export takes.
    auto second = std::async(std::launch::async, [&] { return scene.ExportScene("second"); });
    EXPECT_TRUE(WaitUntil([&] { return ended == 1; }));
    EXPECT_TRUE(WaitUntil([&] { return second.wait_for(std::chrono::seconds()) == std::future_status::ready; }));
}

} // namespace
} // namespace zelto::test
