/*
 * Runs a whole application window through saving, opening, merging and dropping files, and checks
 * which title, objects, recent list and messages are left. Answers to file dialogs and save
 * prompts are handed to the driver before the command that asks for them, and are used up in that
 * order. Messages gather in the driver until a test takes them, so an exact list also shows that
 * nothing else was reported.
 */
#include "support/FullDisk.h"
#include "support/window/AppDriver.h"

#include <QApplication>
#include <QCheckBox>
#include <QDialog>
#include <QDropEvent>
#include <QLabel>
#include <QMimeData>

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum CommandId;

struct SceneFiles : testing::Test {
    /// Saves the open scene with one more object, and answers the path.
    std::string SaveWith(CommandId create, std::string_view name)
    {
        app.Create(create);
        // The answer must be there before the command starts, because the dialog opens and closes
        // within Run.
        app.AnswerFile(app.Home().File(name));
        app.Run(FileSaveAs);
        return app.Home().File(name);
    }

    void Open(const std::string& path)
    {
        app.AnswerFile(path);
        app.Run(FileOpen);
    }

    bool Has(std::string_view object) { return app.Document().FindObjectByName(object); }

    void Drop(const std::vector<std::string>& paths)
    {
        QList<QUrl> urls;
        for (const std::string& path : paths)
            urls << QUrl::fromLocalFile(QString::fromStdString(path));
        QMimeData data;
        data.setUrls(urls);
        // Qt passes a drop on to the widget that accepted the drag entering before it, so a drop
        // sent alone would reach nobody.
        QDragEnterEvent enter({50, 200}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&app.Frame(), &enter);
        QDropEvent drop({50, 200}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&app.Frame(), &drop);
        app.Settle();
    }

    // Has to stay above the reference below, which is initialized from it.
    test::AppDriver app;
    RecentFileList& recent = app.Services().recentFiles;
};

TEST_F(SceneFiles, TheTitleTellsNameAndChanges)
{
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");
    SaveWith(CreateCube, "a.mdl");
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.mdl]");
    app.Create(CreateSphere);
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.mdl *]");
    app.Run(FileSave);
    app.Run(FileNew);
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");
    EXPECT_FALSE(Has("Cube001"));

    app.Run(FirstRecentFile);
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.mdl]");
    EXPECT_TRUE(Has("Cube001") && Has("Sphere001"));
}

TEST_F(SceneFiles, CancellingTheQuestionKeepsTheSceneOnEveryRoad)
{
    const std::string other = SaveWith(CreateCube, "other.mdl");
    // The torus is not in other.mdl, so it marks the unsaved scene: a road that loaded the file or
    // emptied the scene despite the Cancel would lose it.
    app.Create(CreateTorus);
    const std::function<void()> roads[] = {
        [&] { app.Run(FileNew); }, [&] { Open(other); },       [&] { app.Run(FirstRecentFile); },
        [&] { Drop({other}); },    [&] { app.Run(FileExit); },
    };
    for (const auto& road : roads) {
        app.AnswerSavePrompt(MessageAnswer::Cancel);
        road();
        EXPECT_TRUE(Has("Torus001") && app.Document().IsModified() && app.Frame().isVisible());
    }
}

TEST_F(SceneFiles, TheQuestionComesAgainUntilTheSceneIsSaved)
{
    app.Create(CreateCube);
    // Three rounds are answered in advance for a single New: the first gives no file name, the
    // second a folder that does not exist, the third a path that can be written. Only the second
    // leaves a message.
    for (const std::string& answer : {std::string(), app.Home().File("no/folder.mdl"), app.Home().File("kept.mdl")}) {
        app.AnswerSavePrompt(MessageAnswer::Yes);
        app.AnswerFile(answer);
    }
    app.Run(FileNew);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("while writing the file folder.mdl")));
    EXPECT_FALSE(Has("Cube001"));
    Open(app.Home().File("kept.mdl"));
    EXPECT_TRUE(Has("Cube001"));
}

TEST_F(SceneFiles, AFailedSaveChangesNothing)
{
    const std::string path = SaveWith(CreateCube, "a.mdl");
    const std::string bytes = test::ReadFile(path);
    app.Create(CreateSphere);
    {
        // The block ends the shortage before the third save, which then fails for its name alone.
        const test::FullDisk full(100);
        app.Run(FileSave);
        app.AnswerFile(app.Home().File("b.mdl"));
        app.Run(FileSaveAs);
    }
    app.AnswerFile(app.Home().File("say \"cheese\".mdl"));
    app.Run(FileSaveAs);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("writing the file a.mdl"),
                                                HasSubstr("writing the file b.mdl"), HasSubstr("quotes")));
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.mdl *]");
    // The earlier file survives byte for byte, so a save may not spoil it before the new contents
    // are written.
    EXPECT_EQ(test::ReadFile(path), bytes);
    EXPECT_EQ(recent.GetCount(), 1);
}

TEST_F(SceneFiles, AFileThatCannotBeReadLeavesSceneNameAndList)
{
    SaveWith(CreateCube, "good.mdl");
    const std::pair<const char*, const char*> cases[] = {
        {"MDLX44 old", "Zelto for DOS"}, {"MDLX99 new", "newer version"}, {"text", "Not a valid MDL file"}};
    for (const auto& [bytes, message] : cases) {
        test::WriteFile(app.Home().File("bad.mdl"), bytes);
        Open(app.Home().File("bad.mdl"));
        EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr(message)));
        EXPECT_EQ(app.Title(), "Zelto for Windows - [good.mdl]");
        EXPECT_TRUE(Has("Cube001"));
        EXPECT_EQ(recent.GetCount(), 1);
    }
}

TEST_F(SceneFiles, WhatIsRecoveredFromADamagedFileIsUntitled)
{
    const std::string bytes = test::ReadFile(SaveWith(CreateCube, "good.mdl"));
    // Keeps the file up to two bytes past the last LAYR: with the tag at offset 500, bytes 0 to
    // 505 remain. The cube can still be recovered from these.
    test::WriteFile(app.Home().File("cut.mdl"), bytes.substr(0, bytes.rfind("LAYR") + 6));
    Open(app.Home().File("cut.mdl"));
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("reading the file cut.mdl")));
    EXPECT_TRUE(Has("Cube001"));
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");
    EXPECT_EQ(recent.GetCount(), 1);
}

TEST_F(SceneFiles, TheStartupSceneOpensUntitledAndUnlisted)
{
    const std::string path = SaveWith(CreateCone, "start.mdl");
    // Saving has put the scene on the list. It is taken off so that the count of 0 at the end
    // shows that neither Open nor New listed it.
    recent.Remove(0);
    // The name differs in case from the saved start.mdl, and Open must still recognize the startup
    // scene.
    app.ChangeOptions([&](GlobalState& state) { state.StartupScene = app.Home().File("START.MDL"); });
    Open(path);
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");

    app.ChangeOptions([&](GlobalState& state) {
        state.StartupScene = path;
        state.LoadStartupOnNew = true;
    });
    app.Run(FileNew);
    EXPECT_TRUE(Has("Cone001"));
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");
    EXPECT_EQ(recent.GetCount(), 0);
}

TEST_F(SceneFiles, RecentFilesAreShownFromTheSceneFolderAndDroppedWhenGone)
{
    const std::string path = SaveWith(CreateCube, "MDL/salt & pepper.mdl");
    // The scene folder MDL is left out, and the ampersand is doubled because a single one marks
    // the shortcut key in a menu, as it does before the 1.
    EXPECT_EQ(app.State(FirstRecentFile).text, "&1 salt && pepper.mdl");
    EXPECT_FALSE(app.Frame().GetCommands().Query(FirstRecentFile + 1));
    app.ChangeOptions([](GlobalState& state) { state.LoadLastScene = true; });
    EXPECT_EQ(app.Frame().GetView().GetFileCommands().ChooseInitialScene(), path);

    std::filesystem::remove(path);
    // Choosing a scene passes over the missing file but leaves it on the list; running its
    // command, below, reports and removes it.
    EXPECT_EQ(app.Frame().GetView().GetFileCommands().ChooseInitialScene(),
              app.Services().preferences.Get().StartupScene);
    app.Run(FirstRecentFile);
    EXPECT_THAT(app.TakeMessages(), ElementsAre("File no longer exists. Removing from list."));
    EXPECT_EQ(recent.GetCount(), 0);
    EXPECT_TRUE(Has("Cube001"));
}

TEST_F(SceneFiles, MergingAddsObjectsAndAsksNothing)
{
    const std::string scene = SaveWith(CreateCube, "a.mdl");
    app.Create(CreateTorus);
    app.AnswerFile(app.Home().File("ring.mdl"));
    app.Run(FileSaveObject);
    app.AnswerFile(app.Home().File("ring.mdl"));
    app.Run(FileMergeObject);
    app.AnswerFile(scene);
    app.Run(FileMerge);
    // Cube001 and Torus001 were there, ring.mdl adds Torus002, and a.mdl, saved before the torus
    // existed, adds Cube002.
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 4);
    EXPECT_TRUE(Has("Torus002") && Has("Cube002"));
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.mdl *]");
}

TEST_F(SceneFiles, ASceneWithoutPluginsHasOnlyTheEndMarksOfTheirSections)
{
    using namespace std::string_literals;
    const std::string bytes = test::ReadFile(SaveWith(CreateCube, "a.mdl"));
    // The tag is followed by the length of the body, low byte first: 2 before two bytes here, 1
    // before a single one below. The s suffix keeps the zeros in the string.
    EXPECT_NE(bytes.find("PLUG\2\0\0\0\xdd\xee"s), std::string::npos);
    EXPECT_NE(bytes.find("DATA\1\0\0\0\0"s), std::string::npos);
}

TEST_F(SceneFiles, ASceneThatNeedsAMissingPluginOpensUntitled)
{
    using namespace std::string_literals;
    const std::string path = SaveWith(CreateCube, "a.mdl");
    const std::string plain = test::ReadFile(path);
    // Replaces an empty section by one with the given body and writes the new length after the
    // tag: the 20 bytes for withData give 20, 0, 0, 0. Only one byte takes the length, so a body
    // has to stay below 256 bytes. The empty section must be present, or replace throws.
    const auto withSection = [](std::string bytes, const std::string& empty, const std::string& body) {
        return bytes.replace(bytes.find(empty), empty.size(),
                             empty.substr(0, 4) + char(body.size()) + "\0\0\0"s + body);
    };
    const std::string withData = withSection(plain, "DATA\1\0\0\0\0"s, "\1floor-id\2\0\0\0hi\xcf\xdf\xef\xff\0"s);
    const std::string withBoth =
        withSection(withData, "PLUG\2\0\0\0\xdd\xee"s,
                    "\314\5Floor\10floor.so\1c\1m\1s\1d\335\314floor-id\0\0\314other-id\0\0\356"s);

    // With the PLUG section the notice can name the file of the plugin; with data alone it shows a
    // dash.
    for (const auto& [bytes, fileName] : {std::pair(withBoth, "floor.so"), std::pair(withData, "-")}) {
        test::WriteFile(path, bytes);
        QString shown;
        app.AnswerDialog([&](QDialog& notice) { shown = notice.findChild<QLabel*>("fileName")->text(); });
        Open(path);
        EXPECT_EQ(shown, fileName);
        EXPECT_TRUE(Has("Cube001"));
        app.Run(FileSave); // asks for a name, and is cancelled
        EXPECT_EQ(test::ReadFile(path), bytes);
    }
}

TEST_F(SceneFiles, UserObjectsComeByCommandOrDropAndKeepTheirDetail)
{
    const std::string solids = app.Home().File("UDO/Solids.udo");
    // Looked up anew on each call, since opening a file replaces the objects and a kept reference
    // would dangle.
    const auto octahedron = [&]() -> UserObject& {
        return dynamic_cast<UserObject&>(*app.Document().FindObjectByName("Octahedron"));
    };
    app.AnswerFile(solids);
    EXPECT_EQ(app.Create(CreateUserObject).GetName(), "Solids");
    Drop({solids});
    // The file brings two primitives each time, so command and drop make 4, and one Undo takes
    // back the whole drop.
    EXPECT_EQ(app.Document().CountScenePrimitives(), 4);
    app.Run(Undo);
    EXPECT_EQ(app.Document().CountScenePrimitives(), 2);

    app.Editor().SelectObject(&octahedron());
    app.Run(ModifyTab);
    app.Frame().findChild<QCheckBox*>("override")->click();
    app.Type("detail", "50");
    EXPECT_EQ(octahedron().GetShownEdgeCount(), 6);
    // SaveWith runs first, so the detail has to go through the file to be found again.
    Open(SaveWith(CreateCube, "a.mdl"));
    EXPECT_EQ(octahedron().GetShownEdgeCount(), 6);
}

TEST_F(SceneFiles, DroppedBlobsAreAddedAndADroppedSceneIsOpened)
{
    const std::string scene = SaveWith(CreateCube, "a.MDL");
    const std::string blob = app.Home().File("drop.blb");
    test::WriteFile(blob, "[Blob]\nSPHERE 0 0 0 1 1\n");
    app.Run(FileNew);
    app.ChangeOptions([](GlobalState& state) { state.AutoNameOnCreate = false; });
    Drop({app.Home().File("tips.txt"), blob});
    EXPECT_TRUE(Has("Blob001"));

    app.AnswerSavePrompt(MessageAnswer::Cancel);
    // The scene decides whatever its place in the list: after Cancel neither it nor the blob comes
    // in.
    Drop({blob, scene});
    EXPECT_TRUE(Has("Blob001"));
    EXPECT_FALSE(Has("Blob002")) << "beside a scene the rest is ignored";

    app.AnswerSavePrompt(MessageAnswer::No);
    Drop({scene, blob});
    EXPECT_EQ(app.Title(), "Zelto for Windows - [a.MDL]");
    EXPECT_FALSE(Has("Blob001"));
}

} // namespace
} // namespace zelto
