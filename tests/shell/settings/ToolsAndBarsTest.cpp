#include "controls/user/DesktopUserInterface.h"
#include "foundation/settings/RegistryKey.h"
#include "shell/tools/ToolCommands.h"
#include "support/RecordingUser.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QMessageBox>
#include <QToolBar>

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;

void WriteProgram(const std::string& path, std::string_view text)
{
    WriteFile(path, text);
    std::filesystem::permissions(path, std::filesystem::perms::owner_all);
}

TEST(CustomTools, RunWithTheirArgumentsInTheirFolder)
{
    const TempFolder folder;
    WriteProgram(folder.File("tool"), "#!/bin/sh\nprintf '<%s>' \"$@\" > part && mv part arguments\n");
    WriteProgram(folder.File("broken"), "#!/no/such/shell\n");
    CustomTool{"b &Tool", folder.File("tool"), "\"a b\" ;c", folder.Path()}.Save();
    CustomTool{"A missing one", folder.File("none")}.Save();
    CustomTool{"C", folder.File("broken")}.Save();

    AppDriver app;
    constexpr CommandId kFirst = CommandId::FirstCustomTool;
    EXPECT_FALSE(app.State(kFirst).enabled);
    EXPECT_EQ(app.Frame().GetCommands().GetAction(kFirst + 1)->text(), "b &Tool");
    EXPECT_FALSE(app.Frame().GetCommands().GetAction(kFirst + 3)->isVisible());
    app.Run(kFirst + 1);
    ASSERT_TRUE(WaitUntil([&] { return !ReadFile(folder.File("arguments")).empty(); }));
    EXPECT_EQ(ReadFile(folder.File("arguments")), "<a b><;c>");
    app.Run(kFirst + 2);
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Cannot start the executable."));
}

TEST(CustomTools, TheExampleOfTheHelpIsReadAsItSays)
{
    const TempHome home;
    const std::string page = ReadFile(home.File("help/options.html"));
    const std::size_t start = page.find("[Tools]");
    WriteFile(home.File("tools.ini"), page.substr(start, page.find("</pre>", start) - start));
    RegistryKey().Import(home.File("tools.ini"));
    CustomTool tool{"Terminal"};
    tool.Load();
    EXPECT_EQ(tool.executable, "/usr/bin/xterm");
    EXPECT_EQ(tool.commandLine, "-title \"My scenes\"");
}

TEST(CustomTools, AnInstalledConverterIsEnteredOnce)
{
    RegistryKey key;
    key.Create(RegistryKeyPath("Converter"));
    key.WriteString("Plugin_Path", "/opt/models/plugin/zelto.so");
    RecordingUser user;
    for (int start = 0; start < 2; ++start) {
        const ToolCommands tools(user);
        EXPECT_EQ(tools.Query(CommandId::FirstCustomTool).value().text, "Converter Converter");
        EXPECT_FALSE(tools.Query(CommandId::FirstCustomTool + 1));
    }
    CustomTool converter{"Converter Converter"};
    converter.Load();
    EXPECT_EQ(converter.executable, "/opt/models/Converter");
}

TEST(ToolBars, TheObjectBarHasItsOwnRowWhileNotAllFit)
{
    AppDriver app;
    const QToolBar& main = *app.Frame().findChild<QToolBar*>("Toolbar");
    const QToolBar& objects = *app.Frame().findChild<QToolBar*>("Objectbar");
    for (const int width : {1000, 3000, 1000}) {
        app.Frame().resize(width, 600);
        EXPECT_TRUE(WaitUntil([&] { return (objects.y() > main.y()) == (width == 1000); })) << width;
        app.Settle();
        for (const QToolBar* bar : {&main, &objects})
            EXPECT_GE(bar->width(), bar->sizeHint().width()) << width;
    }
}

TEST(ToolBars, AStoredPlacementHidesNoButton)
{
    AppDriver app;
    const auto bar = [&](const char* name) { return app.Frame().findChild<QToolBar*>(name); };
    app.Frame().resize(3000, 600);
    app.Settle();
    app.Frame().insertToolBar(bar("Toolbar"), bar("Objectbar"));
    app.Restart();
    app.Frame().showNormal();
    app.Frame().resize(1000, 600);
    EXPECT_TRUE(WaitUntil([&] { return bar("Objectbar")->y() > bar("Toolbar")->y(); }));
}

TEST(SaveAs, ANameWithADotGetsTheExtensionAndIsAskedAbout)
{
    const TempFolder folder;
    WriteFile(folder.File("house v1.2.mdl"), "");
    WriteFile(folder.File("house v1.3"), "");
    const FileSelectorType scenes(FileKind::Scene, GlobalState(folder.Path()));
    DesktopUserInterface user;
    for (const auto& [typed, saved, asked] : {std::tuple{"house v1.2", "house v1.2.mdl", true},
                                              {"house v1.3", "house v1.3.mdl", false},
                                              {"a.MDL", "a.MDL", false}}) {
        bool wasAsked = false;
        QTimer hand;
        QObject::connect(&hand, &QTimer::timeout, [&, typed = typed] {
            if (auto* box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
                wasAsked = true;
                box->button(QMessageBox::Yes)->click();
            } else if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget())) {
                dialog->findChild<QLineEdit*>("fileNameEdit")->setText(typed);
                dialog->accept();
            }
        });
        hand.start(5);
        EXPECT_EQ(user.AskFile("Save", scenes, folder.Path(), SaveDialog | AskOverwrite), folder.File(saved));
        EXPECT_EQ(wasAsked, asked) << typed;
    }
}

} // namespace
} // namespace zelto::test
