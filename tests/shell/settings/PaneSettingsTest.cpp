#include "support/window/AppDriver.h"
#include "support/window/SheetDriver.h"
#include "views/settings/CDlgOpenGLSettings.h"
#include "views/settings/CDlgPolygonOffset.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

struct PaneSettings : testing::Test {
    template <class Window = CDlgOpenGLSettings>
    Window& Open(BaseView& pane, Qt::KeyboardModifiers keys = Qt::ControlModifier)
    {
        app.DragPixels(pane, {10, 8}, {10, 8}, keys, Qt::RightButton);
        auto* window = pane.findChild<Window*>();
        if (!window)
            throw std::runtime_error("no window opened");
        ShowActive(*window);
        return *window;
    }
    Object& Add(CommandId kind, const Vector3& place, Color color)
    {
        Object& object = app.Create(kind);
        app.Editor().Edit(&object, Change::Transform | Change::Color, [&] {
            object.SetTranslate(place);
            object.SetOwnColor(color);
        });
        app.Editor().SelectObject(nullptr);
        return object;
    }
    QColor ColorAt(const Vector3& point)
    {
        app.Settle();
        return top.grabFramebuffer().pixelColor(top.GetProjection().Project(point)->toPoint());
    }

    AppDriver app;
    BaseView& top = app.Pane(ViewType::Top);
};

TEST_F(PaneSettings, AlphaLetsWhatIsBehindShowThroughInEitherOrder)
{
    top.ViewPopupPress(CommandId::PaneSolid);
    Add(CommandId::CreateCube, {-2, 0, 3}, 0xff0000);
    Add(CommandId::CreateCube, {-2, 0, 0}, 0x00ff00);
    Add(CommandId::CreateCube, {2, 0, 0}, 0x00ff00);
    Add(CommandId::CreateCube, {2, 0, 3}, 0xff0000);
    const QColor opaque = ColorAt({2.4, 0.4, 0});
    QDialog& window = Open(top);
    Enter(window, "alpha", "0.5");
    EXPECT_TRUE(window.isVisible());
    EXPECT_EQ(top.GetSettings().alpha, 127);
    for (const double x : {-2.4, 2.4}) {
        const QColor seen = ColorAt({x, 0.4, 0});
        EXPECT_GT(seen.green(), opaque.green() + 30) << x;
        EXPECT_GT(seen.red(), seen.green()) << x;
    }
}

TEST_F(PaneSettings, FarStaysBehindNear)
{
    QDialog& window = Open(top);
    const auto planes = [this] { return std::pair(top.GetSettings().nearClipping, top.GetSettings().farClipping); };
    Click(window, "nearFromScene");
    EXPECT_EQ(planes(), std::pair(-1000.0, 1000.0)) << "an empty scene";
    Enter(window, "near", "5");
    Enter(window, "far", "1");
    EXPECT_EQ(planes(), std::pair(5.0, 5.01));

    app.Create(CommandId::CreateDisc);
    ShowActive(window);
    Click(window, "nearFromScene");
    Click(window, "farFromScene");
    EXPECT_EQ(planes(), std::pair(0.0, 0.01)) << "a flat scene";
    Add(CommandId::CreateCube, {0, 0, -3}, 0);
    Click(window, "farFromScene");
    EXPECT_EQ(planes().second, 8);
}

TEST_F(PaneSettings, TheWindowFollowsItsPane)
{
    QDialog& window = Open(top);
    const auto enabled = [&] {
        std::string flags;
        for (const char* key : {"alpha", "lightFactor", "culling", "depthTest", "sceneLights", "showGrid", "near"})
            flags += IsEnabled(window, key) ? '1' : '0';
        return window.windowTitle().toStdString() + flags;
    };
    const std::pair<CommandId, const char*> steps[] = {
        {CommandId::PaneTextured, "(TOP)1111101"},        {CommandId::PaneWireframe, "(TOP)0000001"},
        {CommandId::PaneSmoothWireframe, "(TOP)1000001"}, {CommandId::PaneHiddenLine, "(TOP)0010001"},
        {CommandId::PaneSide, "(SIDE)0010001"},           {CommandId::PaneFirstCamera, "(Eye)0011010"},
    };
    app.Editor().RenameObject(app.Create(CommandId::CreateCamera), "Eye");
    for (const auto& [command, expected] : steps) {
        top.ViewPopupPress(command);
        EXPECT_EQ(enabled(), std::string("OpenGL Settings ") + expected);
    }
    Click(window, "manualClipping");
    EXPECT_TRUE(IsEnabled(window, "near") && !top.GetSettings().autoClipping);

    app.AnswerDialog([](QDialog& info) {
        EXPECT_THAT(TextOf(info, "renderer"), testing::HasSubstr(" V"));
        EXPECT_THAT(RowsOf(info, "extensions"), testing::Contains(testing::StartsWith("GL_")));
    });
    Click(window, "driverInformation");

    app.Pane(ViewType::Front).ViewPopupPress(CommandId::PaneMaximize);
    EXPECT_FALSE(window.isVisible());
}

TEST_F(PaneSettings, SceneLightingShowsTheLampsColorAlsoAfterOpening)
{
    top.ViewPopupPress(CommandId::PaneSolid);
    Add(CommandId::CreateCube, {}, 0xffffff);
    auto& lamp = static_cast<Light&>(Add(CommandId::CreatePointLight, {3, 3, 20}, 0));
    app.Editor().Edit(&lamp, Change::Value, [&] { lamp.SetColor({1, 0, 0, 1}); });
    const auto isRed = [this] { return ColorAt({0.4, 0.4, 0}).red() > ColorAt({0.4, 0.4, 0}).green() + 50; };
    QDialog& window = Open(top);
    for (int click = 0; click < 3; ++click) {
        Click(window, "sceneLights");
        EXPECT_EQ(isRed(), IsChecked(window, "sceneLights"));
    }
    app.Editor().GetFiles().SaveScene(app.Home().File("off.mdl"));
    Click(window, "sceneLights");
    app.Editor().GetFiles().SaveScene(app.Home().File("on.mdl"));
    for (const bool on : {false, true}) {
        app.Editor().GetFiles().OpenScene(app.Home().File(on ? "on.mdl" : "off.mdl"));
        EXPECT_EQ(std::pair(isRed(), IsChecked(window, "sceneLights")), std::pair(on, on));
    }
}

TEST_F(PaneSettings, TheEdgeFactorSinksTheOutlineIntoItsObject)
{
    top.ViewPopupPress(CommandId::PaneSolid);
    app.Create(CommandId::CreateSphere);
    const auto middle = [this] { return top.grabFramebuffer().copy(top.rect().adjusted(60, 60, -60, -60)); };
    const QImage before = middle();
    QDialog& window = Open<CDlgPolygonOffset>(top, Qt::ShiftModifier);
    Fill(window, "edgeFact", "5");
    EXPECT_NE(middle(), before);
    Enter(window, "edgeFact", "0");
    EXPECT_FALSE(window.isVisible());
    EXPECT_EQ(middle(), before);
}

} // namespace
} // namespace zelto::test
