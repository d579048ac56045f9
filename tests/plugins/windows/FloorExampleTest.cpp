/*
 * Runs the floor example as a real plugin in the main window, beside a second plugin that reads
 * the floor's height through the table the example publishes. The example's commands drop an
 * object onto the floor, put the floor under an object and switch its display. The tests follow
 * that height and switch through undo, drawing, saving, merging and export.
 */
#include "editing/structure/SceneStructure.h"
#include "plugins/windows/PluginsInWindow.h"

namespace zelto::test {
namespace {

struct FloorExample : PluginsInWindow {
    static constexpr CommandId kDrop = CommandId::FirstPluginItem;
    static constexpr CommandId kPutUnder = kDrop + 1;
    static constexpr CommandId kToggle = kDrop + 2;

    /// As another plugin reads it.
    double Height()
    {
        void* table = nullptr;
        EXPECT_EQ(other.FindPluginTable("ExFloorX", &table), ZELTO_OK);
        return *static_cast<const double*>(static_cast<ZeltoExternalTable*>(table)->pointers[0]);
    }

    // The comma puts copying the plugin ahead of starting the program, which has to find the file
    // when it looks for plugins.
    ZeltoSceneTable& other = (CopyPlugin("examples/plugins/floor.so"), StartWithScenePlugin());
};

TEST_F(FloorExample, AnObjectDropsWithItsGroupAndUndoLiftsItAgain)
{
    EXPECT_FALSE(app.State(kDrop).enabled);
    auto& group = static_cast<Group&>(app.Create(CommandId::CreateGroup));
    app.Type("translateZ", "5");
    SceneStructure(app.Editor()).AddObjectToGroup(app.Create(CommandId::CreateCube), group);
    Object& cube = *app.Document().FindObjectByName("Cube001");
    // The group stands at z = 5 and the cube at 1 within it, so its centre is at 6 in the world.
    app.Editor().Edit(&cube, Change::Transform, [&] {
        cube.SetTranslate(0, 0, 1);
        cube.SetRotate({45, 0, 0});
    });
    app.Editor().SelectObject(&cube);

    app.PressKey(Qt::Key_D, Qt::ControlModifier | Qt::ShiftModifier);
    // The cube reaches from -1 to 1, and turned by 45 degrees its lowest edge lies sqrt(2) below
    // its centre. Resting on a floor at 0 thus puts the centre at about 1.414, whatever the group
    // adds.
    EXPECT_NEAR(cube.GetMatrix().Row(3).z, std::sqrt(2), 1e-6);
    EXPECT_TRUE(app.State(kToggle).checked);
    EXPECT_THAT(app.State(CommandId::Undo).text.toStdString(), testing::HasSubstr("Undo Drop to Floor"));
    app.Run(CommandId::Undo);
    EXPECT_NEAR(cube.GetMatrix().Row(3).z, 6, 1e-6);
    // Dropping also switched the floor on, and the same undo step takes that back.
    EXPECT_FALSE(app.State(kToggle).checked);
}

TEST_F(FloorExample, TheFloorIsDrawnExportedAndKeptWithItsSceneOnly)
{
    app.Create(CommandId::CreateCube);
    app.Type("translateZ", "-6.5");
    BaseView& front = app.Pane(ViewType::Front);
    const auto countTeal = [&] {
        const QImage picture = front.grabFramebuffer();
        // A point on the expected floor line, far enough to the side that the cube, which ends at
        // x = 1, does not cover it. The loop allows one pixel above and below for rounding.
        const QPoint spot = front.GetProjection().Project({7.3, 0, -7.5})->toPoint();
        int count = 0;
        for (int y = spot.y() - 1; y <= spot.y() + 1; ++y)
            count += qGreen(picture.pixel(spot.x(), y)) > qRed(picture.pixel(spot.x(), y)) + 40;
        return count;
    };
    EXPECT_EQ(countTeal(), 0);
    app.Run(kPutUnder);
    EXPECT_GT(countTeal(), 0);

    const std::string path = app.Home().File("floor.mdl");
    app.Editor().GetFiles().SaveScene(path);
    app.Editor().GetFiles().NewScene();
    EXPECT_EQ(Height(), 0);
    app.Editor().GetFiles().MergeScene(path);
    // Merging must not bring the floor of the other file into the open scene; opening that file
    // does.
    EXPECT_EQ(Height(), 0);
    app.Editor().GetFiles().OpenScene(path);
    EXPECT_EQ(Height(), -7.5);

    // The cube has no material, so the check for textures is turned off before exporting.
    app.ChangeOptions([](GlobalState& state) { state.CheckTexturesBeforeExport = false; });
    app.Create(CommandId::CreateCamera);
    ASSERT_EQ(other.ExportScene(nullptr), ZELTO_OK);
    // The height -7.5, the underside of a cube at -6.5, is written as a whole number of
    // millionths.
    EXPECT_THAT(ReadFile(app.Home().File("floor.pov")), testing::HasSubstr("plane { z, -7500000e-6"));
}

} // namespace
} // namespace zelto::test
