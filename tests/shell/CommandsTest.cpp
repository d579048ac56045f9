// The table of commands against the program that has to answer them.

#include "TextureEd/CDlgTextureEditor.h"
#include "controls/commands/CommandTable.h"
#include "support/window/AppDriver.h"

#include <QDialog>
#include <QToolBar>

#include <gmock/gmock.h>
#include <set>

namespace zelto {
namespace {

using testing::ElementsAre;

struct AllCommandsOfTheTable : testing::Test {
    /// The names of the bar's buttons as the command list has them, without their "ID_"; "|" for a separator.
    std::string ButtonsOf(const QString& bar)
    {
        QStringList names;
        for (const QAction* button : app.Frame().findChild<QToolBar*>(bar)->actions())
            names << (button->isSeparator() ? "|" : button->objectName().mid(3));
        return names.join(' ').toStdString();
    }

    test::AppDriver app;
};

TEST_F(AllCommandsOfTheTable, AreAnsweredByTheWindowAnEditModeOrTheMaterialsEditor)
{
    std::set<std::string> open;
    for (const CommandInfo& command : AllCommands())
        open.insert(command.name);
    const auto strikeOff = [&](const CommandTarget& target) {
        for (const CommandInfo& command : AllCommands()) {
            if (target.Query(command.id))
                open.erase(command.name);
        }
    };
    const auto strikeOffEditMode = [&] {
        ASSERT_TRUE(app.Run(CommandId::EditTab));
        strikeOff(app.Frame().GetView().GetMainViewController());
        app.Run(CommandId::ModifyTab);
    };

    strikeOff(app.Frame().GetCommands());
    strikeOff(app.Frame().GetView().GetMaterialCommands().GetEditor().GetCommands());
    app.Create(CommandId::CreateTranslationalSweep);
    strikeOffEditMode();
    app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
    app.Create(CommandId::CreateBezierPatch);
    strikeOffEditMode();
    app.Create(CommandId::CreateCube);
    app.Run(CommandId::ConvertToMesh);
    strikeOffEditMode();
    // These name the keys to hold during a drag; only a pane's own menu sends them.
    EXPECT_THAT(open, ElementsAre("ID_PANE_DOLLY", "ID_PANE_PAN", "ID_PANE_REGION", "ID_PANE_SELECT", "ID_PANE_TRACK",
                                  "ID_PANE_ZOOM"));
}

TEST_F(AllCommandsOfTheTable, StandInTheirPlacesOnTheToolbars)
{
    EXPECT_EQ(ButtonsOf("Toolbar"),
              "FILE_NEW FILE_OPEN FILE_SAVE | DEPENDENCIES | UNDO | DELETE CUT COPY PASTE DUPLICATE "
              "EDIT_LAYERS | CONVERT_TO_MESH | MODE_INVERSE_KINEMATICS MODE_TRANSLATE MODE_ROTATE "
              "MODE_UNIFORM_SCALE MODE_SCALE | SCENE_SETTINGS RENDER_OPTIONS RAYTRACE STOP_RENDERING | "
              "MATERIAL_EDITOR | CONFIGURATION | ABOUT");
    EXPECT_EQ(ButtonsOf("Objectbar"),
              "CREATE_CUBE CREATE_SPHERE CREATE_TORUS CREATE_DISC CREATE_PLANE CREATE_CONE "
              "CREATE_SUPER_QUAD CREATE_CYLINDER CREATE_BEZIER_PATCH CREATE_TEXT CREATE_HEIGHT_FIELD | "
              "CREATE_GROUP CREATE_CSG | CREATE_TRANSLATIONAL_SWEEP CREATE_ROTATIONAL_SWEEP "
              "CREATE_TAPERING_SWEEP | CREATE_POINT_LIGHT CREATE_SPOT_LIGHT CREATE_AREA_LIGHT | "
              "CREATE_BLOB CREATE_TRIANGLE_MESH CREATE_USER_OBJECT | CREATE_CAMERA");
    EXPECT_EQ(ButtonsOf("Meshbar"),
              "MESH_SCALE_FACES MESH_INSET MESH_MOVE_ALONG_NORMAL MESH_EXTRUDE | MESH_CREATE_FACES "
              "MESH_DELETE_FACES MESH_MERGE_TRIANGLES MESH_FLIP_FACES MESH_FLATTEN_FACES | MESH_MIRROR_X "
              "MESH_MIRROR_Y MESH_MIRROR_Z | MESH_COLLAPSE_POINTS | MESH_POINTS MESH_EDGES MESH_FACES");
}

} // namespace
} // namespace zelto
