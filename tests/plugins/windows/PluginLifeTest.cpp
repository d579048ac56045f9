/*
 * Runs the main window with small plugins written inside the tests and checks what passes between
 * host and plugin at the start, at the end, in saving and loading, on pasting and from other
 * threads. Tests that add or copy a plugin themselves do so before a restart of the application,
 * because the restart is what loads it. Plugin callbacks mostly capture locals of the test by
 * reference, so a test steers them by changing a variable and reads the result from a list.
 * Expected dialogs get their answer before the step that opens them.
 */
#include "editing/mesh/SystemClipboard.h"
#include "plugins/OpenDialog.h"
#include "plugins/PluginHost.h"
#include "plugins/windows/PluginsInWindow.h"
#include "shell/notices/CDlgUnknownPlugin.h"

#include <filesystem>
#include <fmt/core.h>
#include <future>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;

using PluginLife = PluginsInWindow;

TEST_F(PluginLife, WarningsComeInDialogsWhenTheWindowStands)
{
    // Each plugin earns one warning: a.so for an interface of type 9, b.so for repeating the id
    // "same" that a.so already holds, and c.so for an object interface of version 111.
    AddPlugin("a").AddScene("same").Add(9, 100, "ninth");
    AddPlugin("b").AddScene("same");
    AddPlugin("c").Add(ZELTO_INTERFACE_OBJECT, 111, "beta");
    std::vector<std::string> shown;
    // One answer is set per expected dialog, in order; the notice about duplicates keeps the file
    // name in newFileName. The field is captured by value because the answer runs after the loop
    // has moved on.
    for (const char* field : {"fileName", "newFileName", "fileName"}) {
        app.AnswerDialog([&, field](QDialog& notice) {
            EXPECT_TRUE(app.Frame().isVisible());
            shown.push_back(notice.windowTitle().toStdString() + ": " + TextOf(notice, field));
        });
    }
    app.Restart();
    EXPECT_THAT(shown, ElementsAre("Unknown Interface in Plugin: a.so", "Duplicate Interfaces in Plugins: b.so",
                                   "Incompatible Plugin: c.so"));
}

TEST_F(PluginLife, ThePluginHearsOfTheEndWhileTheSceneStandsAndGetsItsRecordsBackAfter)
{
    std::vector<std::string> heard;
    ZeltoPluginUndoRecord record{ZELTO_UNDO_VERSION, {'i', 'd'}, "Step"};
    AddPlugin("a").AddScene("id", [&](ZeltoSceneTable& table) {
        table.OnEvent = Entry([&](ZeltoObject, int event) {
            if (event == ZELTO_EVENT_STARTED || event == ZELTO_EVENT_CLOSING) {
                // The count taken during the event shows whether the scene is still filled: 1 at
                // closing means that the cube has not been removed yet.
                const int objects =
                    CallHost([](PluginHost& host) { return host.GetSession().GetDocument().CountTopLevelObjects(); });
                heard.push_back(fmt::format("{} with {}", event, objects));
            }
            return 0;
        });
        table.Undo = Entry([&](int code, ZeltoPluginUndoRecord*) {
            heard.push_back(fmt::format("undo {}", code));
            return 0;
        });
    });
    app.Restart();
    app.Create(CommandId::CreateCube);
    // The record carries the id "id" of the plugin's scene interface, and it is through that
    // interface's Undo that it comes back.
    app.Frame().GetPluginHost().PushPluginUndo(record);
    // Clears the mark left by the cube, so that the restart finds no unsaved changes.
    app.Document().SetModified(false);
    app.Restart();
    // 7 is the start and 8 the closing. The record is handed back between the closing and the next
    // start, so the plugin is still loaded when its Undo is called.
    EXPECT_THAT(heard, ElementsAre("7 with 0", "8 with 1", "undo 2", "7 with 0"));
}

TEST_F(PluginLife, ASceneOpensWithoutTheObjectsOfAMissingPlugin)
{
    const std::string library = app.Home().File("Plugins/star.so"), path = app.Home().File("a.mdl");
    // The library is copied into the test's own plugin folder so that it can be removed later
    // without touching the built one.
    WriteFile(library, ReadFile(BuildFile("examples/plugins/star.so")));
    app.Restart();
    app.Create(CommandId::FirstPluginCreate);
    app.Create(CommandId::CreateCube).SetTranslate({1, 2, 3});
    // The cube stands between two plugin objects, so the reader has to skip one before it and one
    // after it.
    app.Create(CommandId::FirstPluginCreate);
    app.Editor().GetFiles().SaveScene(path);
    std::filesystem::remove(library);
    app.Restart();

    // A single answer is set although two objects of the missing library are in the file.
    app.AnswerDialog([](QDialog& notice) {
        EXPECT_EQ(notice.windowTitle(), "Unknown Plugin");
        EXPECT_EQ(TextOf(notice, "fileName"), "star.so");
    });
    app.Editor().GetFiles().OpenScene(path);
    ASSERT_EQ(app.Document().CountTopLevelObjects(), 1);
    EXPECT_EQ(app.Document().FindObjectByName("Cube001")->GetTranslate(), Vector3(1, 2, 3));
    // The title does not take over a.mdl, since what was opened is less than what that file holds.
    EXPECT_EQ(app.Title(), "Zelto for Windows - [Untitled]");
}

TEST_F(PluginLife, AWrongAmountOfDataIsToldInADialogThatMayCorrectIt)
{
    // DataSize announces 4 bytes. These two say how many the plugin really writes and reads, and
    // any other number is the wrong amount under test.
    int written = 2, asked = 4;
    ZeltoSceneTable& scene = StartWithScenePlugin();
    scene.DataSize = [](ZeltoObject) { return 4; };
    scene.SaveData =
        Entry([&](ZeltoObject, ZeltoWriteFunction write, ZeltoStream out) { return write(out, "data", written); });
    scene.LoadData = Entry([&](int, ZeltoReadFunction read, ZeltoStream stream) {
        // The buffer is as large as the announced data, so asked must not exceed 4.
        char buffer[4];
        return read(stream, buffer, asked);
    });
    const std::string path = app.Home().File("a.mdl");
    std::string shown;
    const auto answer = [&](QDialog::DialogCode code) {
        app.AnswerDialog([&, code](QDialog& notice) {
            shown = notice.windowTitle().toStdString() + ": " + TextOf(notice, "fileName");
            notice.done(code);
        });
    };

    answer(QDialog::Accepted);
    EXPECT_TRUE(app.Editor().GetFiles().SaveScene(path));
    // Emptying shown here keeps an old text from satisfying a later expectation when no dialog
    // comes.
    EXPECT_EQ(std::exchange(shown, ""), "Plugin I/O Error: scene.so");
    // Accepting the dialog lets the scene be saved, but without the plugin's data.
    EXPECT_EQ(ReadFile(path).find("\1scene-id"), std::string::npos);

    // Now 4 of 4 bytes are written, which leaves a good file for the two openings below. Each of
    // them reads only 2 bytes: accepting the dialog opens the scene, rejecting it reports the file
    // as damaged.
    written = 4;
    EXPECT_TRUE(app.Editor().GetFiles().SaveScene(path));
    asked = 2;
    answer(QDialog::Accepted);
    EXPECT_EQ(app.Editor().GetFiles().OpenScene(path), OpenResult::Opened);
    EXPECT_EQ(std::exchange(shown, ""), "Plugin I/O Error: scene.so");
    answer(QDialog::Rejected);
    EXPECT_EQ(app.Editor().GetFiles().OpenScene(path), OpenResult::Damaged);
    EXPECT_EQ(shown, "Plugin I/O Error: scene.so");
    EXPECT_EQ(app.TakeMessages().size(), 1U);
}

TEST_F(PluginLife, FacesThatArePastedAsAnObjectAreHeardAsAPaste)
{
    ZeltoSceneTable& scene = StartWithScenePlugin();
    CopiedFaces faces;
    faces.mesh.vertices = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    faces.mesh.AddFace(0, 1, 2);
    PutFacesOnClipboard(faces);
    // Pending work is finished before the callbacks are set, so that only the paste is heard.
    app.Settle();
    std::vector<int> heard;
    // Both callbacks add to the same list, so an event sent through both would show up twice. The
    // comma makes each of them return 0.
    scene.OnEvent = Entry([&](ZeltoObject, int event) { return heard.push_back(event), 0; });
    scene.OnEventEx = Entry([&](ZeltoObject, int event, auto*, auto*) { return heard.push_back(event), 0; });
    app.Run(CommandId::Paste);
    std::erase_if(heard, [](int event) { return event == ZELTO_EVENT_TRANSFORMED || event == ZELTO_EVENT_MODIFIED; });
    EXPECT_THAT(heard, ElementsAre(ZELTO_EVENT_PASTING, ZELTO_EVENT_ADDED, ZELTO_EVENT_PASTED, ZELTO_EVENT_SELECTED));
}

TEST_F(PluginLife, ThreadsThatExportAtOnceGetTheirOwnFiles)
{
    ZeltoSceneTable* scene = nullptr;
    AddPlugin("a").AddScene("id", [&](ZeltoSceneTable& table) {
        scene = &table;
        // The text is printed only in the end phase, so a file that ends with it has been written
        // completely.
        table.WritePov = [](ZeltoFile file, int phase, ZeltoPrintFunction print) {
            print(file, phase == ZELTO_PHASE_END ? "// the plugin's last word" : "");
            return 0;
        };
    });
    app.Restart();
    const auto exportAs = [&](const char* name) { return scene->ExportScene(app.Home().File(name).c_str()); };
    // The async policy gives each export its own thread; the default policy could put the call off
    // until get().
    auto first = std::async(std::launch::async, exportAs, "first.mdl");
    auto second = std::async(std::launch::async, exportAs, "second.mdl");
    for (const char* name : {"first.pov", "second.pov"})
        EXPECT_TRUE(WaitUntil([&] { return ReadFile(app.Home().File(name)).ends_with("last word"); })) << name;
    EXPECT_EQ(first.get(), ZELTO_OK);
    EXPECT_EQ(second.get(), ZELTO_OK);
}

TEST_F(PluginLife, AThreadWaitsForOurDialogsButNotForThePluginsOwn)
{
    int runs = 0;
    const auto request = [&] {
        // The wait ends the thread, but not necessarily the request: RequestOfHost returns before
        // the function has run, as the count of 0 below shows.
        std::async(std::launch::async, [&] {
            RequestOfHost(HostRequest::Update, [&](PluginHost&) { return ++runs; });
        }).wait();
    };
    // While a dialog of the host is open the request is held back even though events are handled;
    // it runs after the dialog closes.
    app.AnswerDialog([&](QDialog&) {
        request();
        app.Settle();
        EXPECT_EQ(runs, 0);
    });
    CDlgUnknownPlugin({}, &app.Frame()).exec();
    EXPECT_TRUE(WaitUntil([&] { return runs == 1; }));

    // A plain QDialog stands for one that a plugin opens, and requests are carried out behind it.
    app.AnswerDialog([&](QDialog&) {
        request();
        EXPECT_TRUE(WaitUntil([&] { return runs == 2; }));
    });
    QDialog(&app.Frame()).exec();

    // The same kind of host dialog as in the first case, but LetThreadsWorkBehind lifts the hold
    // for it.
    app.AnswerDialog([&](QDialog& dialog) {
        LetThreadsWorkBehind(dialog);
        request();
        EXPECT_TRUE(WaitUntil([&] { return runs == 3; }));
    });
    CDlgUnknownPlugin({}, &app.Frame()).exec();
}

} // namespace
} // namespace zelto::test
