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
    /// The numbers of the bar's buttons; 0 for a separator.
    std::vector<int> ButtonsOf(const QString& bar)
    {
        std::vector<int> numbers;
        for (const QAction* button : app.Frame().findChild<QToolBar*>(bar)->actions()) {
            const auto named = [&](const CommandInfo& command) { return button->objectName() == command.name; };
            const auto command = std::ranges::find_if(AllCommands(), named);
            numbers.push_back(command == AllCommands().end() ? 0 : static_cast<int>(command->id));
        }
        return numbers;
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
    EXPECT_THAT(ButtonsOf("Toolbar"),
                ElementsAre(5200, 5211, 5212, 0, 5260, 0, 5241, 0, 5181, 5242, 5243, 5244, 5240, 5247, 0, 5249, 0, 5297,
                            5296, 5295, 5293, 5294, 0, 5245, 5278, 5276, 5277, 0, 5191, 0, 5262, 0, 5314));
    EXPECT_THAT(ButtonsOf("Objectbar"),
                ElementsAre(5140, 5141, 5142, 5149, 5152, 5147, 5161, 5143, 5145, 5162, 5151, 0, 5150, 5148, 0, 5158,
                            5155, 5157, 0, 5153, 5156, 5144, 0, 5159, 5154, 5160, 0, 5146));
    EXPECT_THAT(ButtonsOf("Meshbar"), ElementsAre(6012, 6013, 6010, 6011, 0, 6021, 6009, 6029, 6019, 6020, 0, 6003,
                                                  6004, 6005, 0, 6027, 0, 6006, 6007, 6008));
}

} // namespace
} // namespace zelto
