#include "foundation/files/Paths.h"
#include "plugins/windows/PluginsInWindow.h"
#include "views/layout/PaneArrangement.h"

#include <qopengl.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::FieldsAre;

struct PluginPanes : PluginsInWindow {
    static constexpr int kTopPane = 1;
    static constexpr int kCameraPane = 3;

    ViewController& Panes() { return app.Frame().GetView().GetMainViewController(); }
    ZeltoViewInfo InfoOf(int pane)
    {
        ZeltoViewInfo info{};
        info.version = ZELTO_VIEW_INFO_VERSION;
        EXPECT_EQ(scene.GetViewInfo(pane, &info), ZELTO_OK);
        return info;
    }
    int RequestStrip(void*& handle, int flags, int size = 0)
    {
        area = {ZELTO_SCREEN_AREA_VERSION, flags, size, &handle, nullptr, {}};
        return scene.ReserveScreenArea(&area);
    }

    ZeltoSceneTable& scene = StartWithScenePlugin();
    ZeltoScreenArea area{};
};

TEST_F(PluginPanes, StripsLieSideBySideAndThePanesGetTheRest)
{
    const QSize whole = Panes().size();
    void *first = nullptr, *second = nullptr, *low = nullptr, *odd = nullptr;
    EXPECT_EQ(RequestStrip(first, ZELTO_AREA_QUERY), ZELTO_ERROR_NULL);
    EXPECT_EQ(RequestStrip(first, ZELTO_AREA_RESERVE | ZELTO_AREA_LEFT, 100), ZELTO_OK);
    EXPECT_EQ(RequestStrip(second, ZELTO_AREA_RESERVE | ZELTO_AREA_LEFT, 50), ZELTO_OK);
    EXPECT_THAT(area.rect, FieldsAre(100, 0, 150, whole.height()));
    EXPECT_EQ(Panes().x(), 150);

    EXPECT_EQ(RequestStrip(first, ZELTO_AREA_RELEASE), ZELTO_OK);
    EXPECT_EQ(Panes().x(), 50);
    EXPECT_EQ(RequestStrip(first, ZELTO_AREA_QUERY), ZELTO_ERROR_NO_AREA);
    EXPECT_EQ(RequestStrip(second, ZELTO_AREA_QUERY), ZELTO_OK);
    EXPECT_THAT(area, FieldsAre(100, ZELTO_AREA_LEFT, 50, &second, static_cast<QWidget*>(&app.Frame().GetView()),
                                FieldsAre(0, 0, 50, whole.height())));
    EXPECT_EQ(RequestStrip(second, 0x4000), ZELTO_ERROR_AREA_OPERATION);

    EXPECT_EQ(RequestStrip(odd, ZELTO_AREA_RESERVE | 5, 70), ZELTO_ERROR_AREA_OPERATION);
    EXPECT_EQ(RequestStrip(low, ZELTO_AREA_RESERVE | ZELTO_AREA_BOTTOM, 30), ZELTO_OK);
    EXPECT_THAT(area.rect, FieldsAre(50, whole.height() - 30, whole.width(), whole.height()));
    app.Settle();
    EXPECT_EQ(Panes().geometry(), QRect(50, 0, whole.width() - 50, whole.height() - 30));

    void *right = nullptr, *top = nullptr;
    RequestStrip(right, ZELTO_AREA_RESERVE | ZELTO_AREA_RIGHT, 40);
    EXPECT_THAT(area.rect, FieldsAre(whole.width() - 40, 0, whole.width(), whole.height() - 30));
    RequestStrip(top, ZELTO_AREA_RESERVE | ZELTO_AREA_TOP, 20);
    EXPECT_THAT(area.rect, FieldsAre(50, 0, whole.width() - 40, 20));
    app.Settle();
    EXPECT_EQ(Panes().geometry(), QRect(50, 20, whole.width() - 90, whole.height() - 50));
}

TEST_F(PluginsInWindow, AWindowInAStripFollowsTheMainWindow)
{
    CopyPlugin("tests/plugins/fixtures/strip.so");
    app.Restart();
    const QWidget& view = app.Frame().GetView();
    const int height = view.height();
    app.Run(CommandId::ShowObjectBar);
    app.Run(CommandId::ShowToolbar);
    ASSERT_GT(view.height(), height);
    EXPECT_EQ(FindEditor(view, "stripButton").geometry(), QRect(0, 0, 100, view.height()));
    Click(view, "stripButton");
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 1);
}

TEST_F(PluginPanes, ANewLayoutIsAnEvent)
{
    int layouts = 0;
    scene.OnEvent = Entry([&](ZeltoObject, int event) { return layouts += event == ZELTO_EVENT_LAYOUT; });
    Panes().GetArrangement().MaximizeView(app.Pane(ViewType::Top));
    EXPECT_TRUE(InfoOf(kTopPane).flags & ZELTO_PANE_MAXIMIZED);
    Panes().GetArrangement().RestoreViews();
    Panes().GetArrangement().SelectViewSet(0);
    EXPECT_EQ(layouts, 3);
}

TEST_F(PluginPanes, APluginSetsTheCursorOrTakesTheMouse)
{
    const Object& cube = app.Create(CommandId::CreateCube);
    const BaseView& pane = app.Pane(ViewType::Top);
    const QCursor own(Qt::WhatsThisCursor);
    std::pair<int, intptr_t> answer{ZELTO_CURSOR_TAKEN, reinterpret_cast<intptr_t>(&own)};
    scene.QueryCursor = Entry([&](int mode, intptr_t* cursor) {
        EXPECT_EQ(mode, ZELTO_MOUSE_MOVE);
        *cursor = answer.second;
        return answer.first;
    });
    const auto drag = [&] { app.Drag(ViewType::Top, {0, 0, 0}, {3, 0, 0}); };
    drag();
    EXPECT_EQ(cube.GetMatrix().Row(3).x, 0);
    EXPECT_EQ(pane.cursor().shape(), Qt::WhatsThisCursor);

    answer = {ZELTO_CURSOR_STANDARD, Qt::CrossCursor + 1};
    drag();
    EXPECT_NEAR(cube.GetMatrix().Row(3).x, 3, 0.2);
    EXPECT_EQ(pane.cursor().shape(), Qt::CrossCursor);

    answer = {ZELTO_CURSOR_DEFAULT, 0};
    drag();
    EXPECT_EQ(pane.cursor().shape(), Qt::BitmapCursor);
}

TEST_F(PluginPanes, WhatAPluginDrawsShowsAndWhatItLeavesBehindDoesNot)
{
    app.Create(CommandId::CreateCube);
    BaseView& pane = app.Pane(ViewType::Top);
    const QRect middle = QRect(-40, -40, 80, 80).translated(pane.GetProjection().Project({})->toPoint());
    const QImage before = pane.grabFramebuffer().copy(middle);
    std::string calls;
    scene.OnPane = Entry([&](int code, ZeltoViewInfo* view) {
        calls += view->pane == &pane && code == 0 ? "before " : "";
        glPushAttrib(GL_ENABLE_BIT);
        glEnable(GL_SCISSOR_TEST);
        glScissor(0, 0, 1, 1);
        glPushMatrix();
        glScaled(9, 9, 9);
        return 0;
    });
    scene.DrawPane = Entry([&](ZeltoViewInfo* view) {
        calls += view->pane == &pane ? "after" : "";
        ZeltoObject made;
        EXPECT_EQ(scene.CreateSceneObject(ZELTO_TYPE_CUBE, nullptr, &made), ZELTO_ERROR_NOT_NOW);
        glColor3d(1, 0, 1);
        glRectd(10, 10, 12, 12);
        return 0;
    });
    const QImage after = pane.grabFramebuffer();
    EXPECT_EQ(calls, "before after");
    EXPECT_EQ(after.copy(middle), before);
    EXPECT_GT(qBlue(after.pixel(pane.GetProjection().Project({11.3, 11.3, 0})->toPoint())), 200);
    EXPECT_LT(qGreen(after.pixel(pane.GetProjection().Project({11.3, 11.3, 0})->toPoint())), 50);
}

TEST_F(PluginPanes, DrawingAndPointsAgreeInAUVPaneAndInLocalCoordinates)
{
    Object& mesh = [&]() -> Object& {
        app.Create(CommandId::CreateCube);
        app.Run(CommandId::ConvertToMesh);
        return dynamic_cast<Object&>(*app.Editor().GetSelectedObject());
    }();
    app.Editor().Edit(&mesh, Change::Transform, [&] { mesh.SetTranslate(5, 0, 0); });
    app.Run(CommandId::EditTab);
    ASSERT_TRUE(app.Run(CommandId::MeshLocalCoordinates));
    ZeltoViewInfo info = InfoOf(kTopPane + 1);
    info.viewType = ZELTO_VIEW_UV;
    ASSERT_EQ(scene.SetViewInfo(kTopPane + 1, &info), ZELTO_OK);

    static constexpr double kSpot[] = {6.5, 0.5, 0}; // beside the mesh, and among the texture coordinates
    std::map<void*, std::array<int, 2>> pixels;
    scene.DrawPane = Entry([&](ZeltoViewInfo* view) {
        glColor3d(1, 0, 1);
        glRectd(kSpot[0] - 0.2, kSpot[1] - 0.2, kSpot[0] + 0.2, kSpot[1] + 0.2);
        return view->WorldToScreen(view->pane, kSpot, pixels[view->pane].data());
    });
    for (const ViewType type : {ViewType::Top, ViewType::UV}) {
        BaseView& pane = app.Pane(type);
        pane.FitWindow(Vector3(-8), Vector3(8));
        const QImage picture = pane.grabFramebuffer();
        const auto [x, y] = pixels.at(&pane);
        EXPECT_EQ(picture.pixelColor(x, y), QColor(255, 0, 255)) << int(type);
        double world[3];
        EXPECT_EQ(info.ScreenToWorld(&pane, x, y, world), ZELTO_OK);
        EXPECT_LT(std::hypot(world[0] - kSpot[0], world[1] - kSpot[1]), 0.1) << int(type);
    }
}

TEST_F(PluginPanes, ACamerasPaneThatAPluginMakesFlatHidesNothing)
{
    app.Create(CommandId::CreateCamera);
    BaseView& pane = app.Pane(ViewType::Perspective);
    pane.ViewPopupPress(CommandId::PaneFirstCamera);
    ZeltoViewInfo info = InfoOf(kCameraPane);
    info.viewType = ZELTO_VIEW_TOP;
    ASSERT_EQ(scene.SetViewInfo(kCameraPane, &info), ZELTO_OK);
    EXPECT_LT(pane.GetProjection().nearClipping, 0);
}

TEST_F(PluginPanes, TheViewInfoMapsAndSnapsPoints)
{
    const ZeltoViewInfo top = InfoOf(kTopPane);
    EXPECT_EQ(QSize(top.width, top.height), app.Pane(ViewType::Top).size());
    double point[3] = {5, -4, 0};
    int pixel[2];
    ASSERT_EQ(top.WorldToScreen(top.pane, point, pixel), ZELTO_OK);
    ASSERT_EQ(top.ScreenToWorld(top.pane, pixel[0], pixel[1], point), ZELTO_OK);
    EXPECT_LT((Vector3(point[0], point[1], point[2]) - Vector3(5, -4, 0)).Length(), 0.3);
    EXPECT_EQ(top.WorldToScreen(InfoOf(kCameraPane).pane, point, pixel), ZELTO_ERROR_NOT_VISIBLE);
    EXPECT_EQ(top.WorldToScreen(point, point, pixel), ZELTO_ERROR_HANDLE);
    EXPECT_EQ(top.WorldToScreen(top.pane, nullptr, pixel), ZELTO_ERROR_NULL);
    EXPECT_EQ(top.Drawing[5](top.pane), ZELTO_ERROR_NOT_AVAILABLE);

    double angles[3] = {4, -11, 1};
    top.SnapPoint(top.pane, angles, ZELTO_SNAP_ROTATION);
    EXPECT_THAT(angles, ElementsAre(4, -11, 1));
    top.SnapPoint(top.pane, angles, ZELTO_SNAP_ROTATION | ZELTO_SNAP_ONE_AXIS | ZELTO_SNAP_ALWAYS);
    EXPECT_THAT(angles, ElementsAre(0, -10, 0));
}

TEST_F(PluginPanes, APaneTakesASoundViewInfo)
{
    app.Create(CommandId::CreateCamera);
    const Object& second = app.Create(CommandId::CreateCamera);
    const BaseView& pane = app.Pane(ViewType::Top);
    const ZeltoViewInfo sound = InfoOf(kTopPane);
    const std::pair<int, void (*)(ZeltoViewInfo&)> kRefused[] = {
        {ZELTO_ERROR_VERSION, [](ZeltoViewInfo& info) { info.version = 200; }},
        {ZELTO_ERROR_RANGE, [](ZeltoViewInfo& info) { info.viewType = 5; }},
        {ZELTO_ERROR_RANGE, [](ZeltoViewInfo& info) { info.origin[1] = NAN; }},
        {ZELTO_ERROR_RANGE, [](ZeltoViewInfo& info) { info.extent[0] = 0; }},
        {ZELTO_ERROR_NOT_AN_OBJECT,
         [](ZeltoViewInfo& info) { info.viewType = ZELTO_VIEW_CAMERA, info.camera = &info; }},
    };
    ZeltoViewInfo info = sound;
    for (const auto& [result, spoil] : kRefused) {
        spoil(info);
        EXPECT_EQ(scene.SetViewInfo(kTopPane, &info), result);
        info = sound;
    }
    EXPECT_EQ(scene.SetViewInfo(4, &info), ZELTO_ERROR_RANGE);
    EXPECT_EQ(pane.GetViewType(), ViewType::Top);

    info.viewType = ZELTO_VIEW_CAMERA;
    info.extent[0] = -8;
    scene.GetSelectedSceneObject(&info.camera);
    EXPECT_EQ(scene.SetViewInfo(kTopPane, &info), ZELTO_OK);
    EXPECT_EQ(pane.GetCamera(), &second);
    EXPECT_EQ(InfoOf(kTopPane).camera, info.camera);
    EXPECT_EQ(InfoOf(kTopPane).extent[0], 8);
}

TEST_F(PluginPanes, APluginPaintsABackdrop)
{
    BaseView& pane = app.Pane(ViewType::Perspective);
    const auto shown = [&] { return pane.grabFramebuffer().pixelColor(pane.width() / 4, pane.height() * 3 / 4); };
    const uint8_t red[] = {255, 0, 0}, green[] = {0, 255, 0};
    app.Create(CommandId::CreateCamera);
    EXPECT_EQ(scene.CreatePaneBackdrop(kCameraPane, 0, 1), ZELTO_ERROR_FAILED);
    ASSERT_EQ(scene.CreatePaneBackdrop(kCameraPane, 1, 1), ZELTO_OK);
    EXPECT_EQ(scene.PutBackdropLine(kCameraPane, 1, 1, red), ZELTO_ERROR_RANGE);
    EXPECT_EQ(scene.PutBackdropLine(kCameraPane, 0, 1, red), ZELTO_OK);
    EXPECT_EQ(shown(), Qt::red);
    scene.PutBackdropPixel(kCameraPane, 0, 0, green);
    scene.InvalidatePane(kCameraPane);
    EXPECT_EQ(shown(), Qt::green);

    EXPECT_TRUE(InfoOf(kCameraPane).flags & ZELTO_PANE_BACKDROP);
    scene.ClearPaneBackdrop(kCameraPane);
    EXPECT_FALSE(InfoOf(kCameraPane).flags & ZELTO_PANE_BACKDROP);
}

TEST_F(PluginPanes, ThePanesRestWhileUpdatesAreSuspended)
{
    ZeltoObject made;
    scene.RunIdle();
    EXPECT_EQ(scene.RunIdle(), ZELTO_ERROR_IDLE);
    scene.RedrawViews(ZELTO_REDRAW_SUSPEND);
    scene.RedrawViews(ZELTO_REDRAW_SUSPEND);
    scene.CreateSceneObject(ZELTO_TYPE_CUBE, nullptr, &made);
    EXPECT_EQ(scene.RunIdle(), ZELTO_ERROR_IDLE);
    scene.RedrawViews(ZELTO_REDRAW_MATRICES | ZELTO_REDRAW_TREES);
    EXPECT_TRUE(WaitUntil([&] { return scene.InvalidatePane(0), scene.RunIdle() == ZELTO_OK; }));
    EXPECT_FALSE(app.Editor().IsBatching());
}

TEST_F(PluginPanes, AProgressBarIsOpenedMovedAndClosed)
{
    const Progress& progress = app.Services().context.user.GetProgress();
    ZeltoProgressRecord record{ZELTO_PROGRESS_VERSION, 0, nullptr, 0, "Work"};
    const auto control = [&](int operation, int value = 0) {
        record.operation = operation;
        record.value = value;
        return scene.ProgressControl(&record);
    };
    EXPECT_EQ(control(ZELTO_PROGRESS_SET), ZELTO_ERROR_HANDLE);
    EXPECT_EQ(control(6), ZELTO_ERROR_PROGRESS_OPERATION);
    control(ZELTO_PROGRESS_OPEN, 8);
    control(ZELTO_PROGRESS_SET, 2);
    EXPECT_EQ(progress.GetEntries().at(0).text, "Work");
    EXPECT_EQ(progress.GetEntries().at(0).Thousandths(), 250);
    control(ZELTO_PROGRESS_GET);
    EXPECT_EQ(record.value, 2);
    control(ZELTO_PROGRESS_RESET, 5);
    EXPECT_EQ(progress.GetEntries().at(0).done, 0);
    EXPECT_EQ(control(ZELTO_PROGRESS_CLOSE), ZELTO_OK);
    EXPECT_EQ(control(ZELTO_PROGRESS_CLOSE), ZELTO_ERROR_HANDLE);
}

TEST_F(PluginPanes, APluginExportsAndRenders)
{
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {32, 24}; });
    app.Create(CommandId::CreatePointLight);
    app.Create(CommandId::CreateCamera);
    EXPECT_EQ(scene.ExportScene(app.Home().File("own.pov").c_str()), ZELTO_OK);
    EXPECT_THAT(ReadFile(app.Home().File("own.pov")), testing::HasSubstr("light_source"));
    EXPECT_EQ(scene.ExportScene(app.Home().File("own.pov/inside.pov").c_str()), ZELTO_ERROR_EXPORT);
    EXPECT_EQ(app.TakeMessages().size(), 1U);

    std::string picture;
    RenderCommands& render = app.Frame().GetView().GetRenderCommands();
    QObject::connect(&render, &RenderCommands::renderEnded, [&](const RenderOutcome& end) { picture = end.picture; });
    ASSERT_EQ(scene.RenderScene("named"), ZELTO_OK);
    ASSERT_TRUE(WaitUntil([&] { return !picture.empty(); }));
    EXPECT_EQ(FileNameOf(picture), "named.png");
}

} // namespace
} // namespace zelto::test
