// The library manager, opened from the materials editor, with thumbnails by the real POV-Ray.

#include "TextureEd/CDlgTextureEditor.h"
#include "TextureEd/library/CDlgTextureLibManager.h"
#include "TextureEd/viewers/MaterialList.h"
#include "TextureEd/viewers/ThumbnailPictures.h"
#include "foundation/text/QtText.h"
#include "materials/LibraryFixture.h"
#include "support/FullDisk.h"
#include "support/window/AppDriver.h"
#include "support/window/MaterialEditorDriver.h"

#include <QDir>
#include <QFile>

namespace zelto::test {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Each test starts with two small libraries on disk and the materials editor open. A test does its
// work inside InManager, while the dialog is up, and then compares the files, the scene and the
// messages with what it expects.
class Manager : public testing::Test {
protected:
    // Name and shade in the order of the file. The names run backwards on purpose: the panes list
    // them alphabetically, so a save that followed the list would be noticed.
    static constexpr char kFive[] = "e:0 d:1 c:2 b:3 a:4";

    Manager()
    {
        Store("Five", {{"e", 0}, {"d", 1}, {"c", 2}, {"b", 3}, {"a", 4}});
        Store("One", {{"a", 7}});
        app.Run(CommandId::MaterialEditor);
        ShowActive(Editor());
    }

    CDlgTextureEditor& Editor() { return app.Frame().GetView().GetMaterialCommands().GetEditor(); }
    CTextureDoc& Scene() { return *AsTextureDoc(app.Document().GetMaterials()); }
    std::string PathOf(const std::string& library) { return app.Home().File("TexLibs/" + library + ".ztx"); }
    // Reads the file anew, so it tells what was saved and not what a pane holds.
    std::string Stored(const std::string& library) { return Listed(*LoadTextureLibrary(PathOf(library))); }
    ThumbnailFolder Thumbnails(const std::string& library) { return ThumbnailFolder::OfLibrary(PathOf(library)); }

    /// In the place of a picture, each material's file holds its name.
    void Store(const std::string& library, const Shades& shades)
    {
        CTextureModel model;
        Fill(model, shades);
        WriteTextureLibrary(PathOf(library), model);
        // The text inside makes a picture traceable: when b is renamed to a, the file of a must
        // contain "b".
        for (const auto& shade : shades)
            WriteFile(Thumbnails(library).PathOf(shade.first), shade.first);
    }

    void ExpectFiveAsAtFirst()
    {
        EXPECT_EQ(Stored("Five"), kFive);
        for (const char* name : {"a", "b", "c", "d", "e"})
            EXPECT_EQ(ReadFile(Thumbnails("Five").PathOf(name)), name);
    }

    // Returns when the dialog has been closed, which happens after the work is done. An answer set
    // as the last step of the work is therefore for the question that closing asks. The manager
    // pointer is set anew for each dialog and is meant for use within the work.
    void InManager(const std::function<void()>& work)
    {
        app.AnswerDialog([&](QDialog& dialog) {
            // The cast to a reference throws if another dialog has come up instead.
            manager = &dynamic_cast<CDlgTextureLibManager&>(dialog);
            work();
        });
        QTest::keyClick(&FindEditor(Editor(), "materials"), Qt::Key_F7);
    }

    QWidget& Left() { return FindEditor(*manager, "left"); }
    QWidget& Right() { return FindEditor(*manager, "right"); }
    static MaterialList& List(QWidget& pane) { return FindEditor<MaterialList>(pane, "materials"); }
    void Undo() { manager->findChild<QAction*>("undo")->trigger(); }

    // The visible names in the order of the list, joined by blanks; an empty pane gives an empty
    // string.
    static std::string Rows(QWidget& pane)
    {
        QStringList rows;
        for (int row = 0; row < List(pane).count(); ++row)
            rows << List(pane).item(row)->text();
        return rows.join(' ').toStdString();
    }

    static void Select(QWidget& pane, const QStringList& names)
    {
        List(pane).clearSelection();
        // at(0) demands that the name is listed, so a misspelt one can't pass as an empty
        // selection.
        for (const QString& name : names)
            List(pane).findItems(name, Qt::MatchExactly).at(0)->setSelected(true);
    }

    static void Open(QWidget& pane, const QString& library)
    {
        // Prepared before the click, as the browser is opened by it.
        InNextDialog([&](QDialog& browser) {
            ShowLibrary(browser, library);
            ShowLibrary(browser, " [ Texture Library ]"); // a folder leaves the choice as it is
            Click(browser, "select");
        });
        Click(pane, "open");
    }

    static void Name(QWidget& pane, const QString& button, const QStringList& tries)
    {
        InNextDialog([&](QDialog& dialog) {
            // A refused name leaves the dialog open for the next one, so the tries go from bad to
            // good and the last is to be accepted.
            for (const QString& name : tries)
                Enter(dialog, "name", name);
        });
        Click(pane, button);
    }

    static void Delete(QWidget& pane, const QStringList& names)
    {
        Select(pane, names);
        Click(pane, "delete");
    }

    static std::string Question(const std::string& library)
    {
        return "Texture Library [" + library + "] has changed.\nSave changes?";
    }

    AppDriver app;
    CDlgTextureLibManager* manager = nullptr;
};

TEST_F(Manager, AMaterialOfTheSceneGoesIntoANewLibraryWithItsPicture)
{
    Fill(Scene().GetModel(), {{"Ruby", 1}});
    ShowLibrary(Editor(), "Five");
    InManager([&] {
        // The editor shows Five, yet the left pane starts with the scene's materials.
        EXPECT_EQ(Rows(Left()), "Ruby");
        EXPECT_EQ(List(Left()).palette().color(QPalette::Base), QColor(255, 255, 192));
        EXPECT_FALSE(IsEnabled(Left(), "save") || IsEnabled(Left(), "delete") || IsEnabled(Right(), "renderAll") ||
                     IsEnabled(*manager, "copy-right"));

        // Three are refused: the blank one, the one with a slash, and " one ", which without its
        // blanks and regardless of case is the existing One. " Mine " is accepted and stored as
        // Mine.
        Name(Right(), "new", {" ", "a/b", " one ", " Mine "});
        EXPECT_THAT(app.TakeMessages(), ElementsAre("Please enter a name.", HasSubstr("/"), "Library exists already."));
        EXPECT_EQ(TextOf(Right(), "library"), " Mine.ztx");
        EXPECT_FALSE(IsEnabled(*manager, "move-right"));
        Select(Left(), {"Ruby"});
        Click(*manager, "copy-right");

        InNextDialog([](QDialog& dialog) {
            EXPECT_EQ(TextOf(dialog, "progress"), "0 of 1");
            Click(dialog, "start");
            // The options are locked while the run is on.
            EXPECT_FALSE(IsEnabled(dialog, "floor"));
            EXPECT_TRUE(WaitUntil([&] { return !dialog.isVisible(); }));
        });
        Click(Right(), "renderAll");
        const QImage stored(ToQString(Thumbnails("Mine").PathOf("Ruby")));
        ASSERT_FALSE(stored.isNull());
        // One pixel of the list's icon is compared with the stored file, which shows that the list
        // took over the new picture.
        EXPECT_EQ(List(Right()).item(0)->icon().pixmap(kThumbnailSize).toImage().pixel(80, 80), stored.pixel(80, 80));
        Click(Right(), "save");
    });
    EXPECT_EQ(Stored("Mine"), "Ruby:1");

    InManager([&] {
        // The right pane still has the library it held when the manager was closed.
        EXPECT_EQ(TextOf(Right(), "library"), " Mine.ztx");
        // Three refusals: the library is in this pane already, it is in the other one, and the
        // scene itself is in the left pane.
        Open(Right(), "Mine");
        Open(Left(), "Mine");
        Open(Right(), " < Textures");
    });
    EXPECT_THAT(app.TakeMessages(),
                ElementsAre("Already loaded", "Already in right pane loaded", "Already in left pane loaded"));
}

TEST_F(Manager, UndoBringsBackOrderAndPicturesAndSoDoesNotSaving)
{
    InManager([&] {
        Open(Left(), "Five");
        // Picked out of order and with neighbours among them, so the undo has to put each back in
        // its own place for the file to match.
        Delete(Left(), {"b", "d", "c"});
        EXPECT_EQ(Rows(Left()), "a e");
        Undo();
        Click(Left(), "save");
        ExpectFiveAsAtFirst();

        Select(Left(), {"a", "b"});
        Click(Left(), "rename");
        // Now b takes over the name of a deleted material, and its picture the file of that one.
        // Dropping the changes has to restore both files, although one was overwritten on the way.
        Delete(Left(), {"a"});
        Select(Left(), {"b"});
        Name(Left(), "rename", {"a"});
        EXPECT_EQ(ReadFile(Thumbnails("Five").PathOf("a")), "b");
        app.AnswerMessage(MessageAnswer::No);
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Please select a single texture only", Question("Five")));
    ExpectFiveAsAtFirst();
}

TEST_F(Manager, DroppedCopiesTakeTheirPicturesWithThemAndRendersStay)
{
    // The library's own a starts without a picture, so one that turns up later can't be taken for
    // an old file.
    QFile::remove(ToQString(Thumbnails("One").PathOf("a")));
    InManager([&] {
        Open(Left(), "Five");
        Open(Right(), "One");
        Select(Left(), {"a", "b"});
        Click(*manager, "copy-right");
        // One has an a already, so the copy becomes a_1 and gets its own picture.
        EXPECT_EQ(Rows(Right()), "a a_1 b");
        EXPECT_TRUE(Thumbnails("One").Has("b"));
        WriteFile(Thumbnails("One").PathOf("a"), "rendered meanwhile");
        app.AnswerMessage(MessageAnswer::No);
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre(Question("One")));
    // The pictures of a_1 and b go with the dropped copies. The one written for a meanwhile
    // belongs to a material that stays, so it is kept.
    EXPECT_EQ(QDir(ToQString(Thumbnails("One").GetPath())).entryList(QDir::Files), QStringList("a.png"));
}

TEST_F(Manager, EachPaneRemembersItsOwnChanges)
{
    InManager([&] {
        Open(Left(), "Five");
        Open(Right(), "One");
        Select(Left(), {"a"});
        Click(*manager, "move-right");
        EXPECT_EQ(Rows(Right()), "a a_1");
        Click(Left(), "save");
        // No question comes up here, as the left pane has just been saved; the unsaved copy in the
        // right one is not its concern.
        Open(Left(), "Woods");
        Open(Left(), "Five");
        // No answer was prepared, which counts as cancelling, so the manager has to stay open.
        manager->close();
        EXPECT_TRUE(manager->isVisible());
        EXPECT_THAT(app.TakeMessages(), ElementsAre(Question("One")));
        Click(Right(), "save");

        // A saved state that can't be reached any more concerns only its pane.
        Delete(Left(), {"b"});
        // The file now lacks b. The undo brings b back and the next deletion takes c, so no step
        // of undoing leads to what the file holds, and the pane must still count as changed.
        Click(Left(), "save");
        Undo();
        Delete(Left(), {"c"});
        app.AnswerMessage(MessageAnswer::Yes);
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre(Question("Five")));
    // The a was moved away, c was deleted, and b is there again through the undo.
    EXPECT_EQ(Stored("Five"), "e:0 d:1 b:3");
    EXPECT_EQ(Stored("One"), "a:7 a_1:4");
}

TEST_F(Manager, ADamagedLibraryOrAFullDiskCostsNothing)
{
    WriteFile(PathOf("One"), "ZTEX67C");
    InManager([&] {
        Open(Left(), "Five");
        Delete(Left(), {"a"});
        app.AnswerMessage(MessageAnswer::No);
        Open(Left(), "One");
        // Opening fails after the question was answered with No, and the pane keeps Five with its
        // deletion, which is what the save below tries to write.
        EXPECT_THAT(app.TakeMessages(), ElementsAre(Question("Five"), "Error loading " + PathOf("One")));
        {
            // The disk is full only within this block; the save after it has to succeed.
            const FullDisk full(4);
            // Retry and the first Abort belong to the save, which fails twice; the second Abort is
            // for the new library. That makes three questions, and each of the two actions adds a
            // final notice.
            for (const MessageAnswer answer : {MessageAnswer::Retry, MessageAnswer::Abort, MessageAnswer::Abort})
                app.AnswerMessage(answer);
            Click(Left(), "save");
            Name(Right(), "new", {"Mine"});
        }
        const std::string failure = "Could not save Texture Library.?";
        EXPECT_THAT(app.TakeMessages(), ElementsAre(failure, failure, "Could not save texture library.", failure,
                                                    "Could not create " + PathOf("Mine") + " \n"));
        // A failed save leaves the old file whole.
        EXPECT_EQ(Stored("Five"), kFive);
        Undo();
        Click(Left(), "save");
    });
    ExpectFiveAsAtFirst();

    QFile::remove(ToQString(PathOf("Five")));
    // The manager tries to load the library it held last, which is gone, and the pane is left with
    // nothing to save.
    InManager([&] { EXPECT_FALSE(IsEnabled(Left(), "save")); });
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Error loading " + PathOf("Five")));
}

TEST_F(Manager, WhatItDoesToTheSceneCanBeUndoneInTheEditor)
{
    Fill(Scene().GetModel(), {{"Gold", 1}});
    Object& ball = app.Create(CommandId::CreateSphere);
    ball.SetTexture("Gold");
    InManager([&] {
        Open(Right(), "One");
        Select(Left(), {"Gold"});
        Name(Left(), "rename", {"Brass"});
        Select(Right(), {"a"});
        Click(*manager, "move-left");
        // Takes back the move alone: a returns to the right pane, while the earlier renaming
        // stays.
        Undo();
        EXPECT_EQ(Rows(Left()) + ", " + Rows(Right()), "Brass, a");
        Select(Right(), {"a"});
        // Sends the signal of a double click, which brings the material to the other pane, here
        // the scene.
        emit List(Right()).itemDoubleClicked(List(Right()).item(0));
    });
    EXPECT_EQ(Listed(Scene().GetModel()), "Brass:1 a:7");
    EXPECT_EQ(ball.GetOwnTextureName(), "Brass");
    // Execute returns false when nothing is left to undo, which ends the loop.
    while (Editor().GetCommands().Execute(CommandId::MaterialUndo)) {
    }
    EXPECT_EQ(Listed(Scene().GetModel()), "Gold:1");
    EXPECT_EQ(ball.GetOwnTextureName(), "Gold");
}

TEST_F(Manager, AnUndoThatTheSceneRefusesCanBeHadLater)
{
    Object& ball = app.Create(CommandId::CreateSphere);
    // The object names a material before the scene has it. Once b is moved in, it is in use and
    // can't be deleted.
    ball.SetTexture("b"); // which the scene lacks
    InManager([&] {
        Open(Right(), "Five");
        for (const char* name : {"a", "b"}) {
            Select(Right(), {name});
            Click(*manager, "move-left");
        }
        const auto rows = [&] { return Rows(Left()) + ", " + Rows(Right()); };
        // Undoing the move would delete b from the scene, which is refused. The step must stay in
        // the list, so that the same undo works as soon as the sphere lets go of b.
        Undo();
        EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("Cannot delete material  'b'")));
        EXPECT_EQ(rows(), "a b, c d e");
        ball.SetTexture("");
        Undo();
        EXPECT_EQ(rows(), "a, b c d e");
        Undo();
        // The left pane is empty, so the text begins with the comma.
        EXPECT_EQ(rows(), ", a b c d e");
    });
}

TEST_F(Manager, ItAndTheEditorNeverSaveOverEachOther)
{
    auto& tree = FindEditor<QTreeWidget>(Editor(), "materials");
    ShowLibrary(Editor(), "Five");
    ClickPart(Editor(), "e");
    Editor().GetCommands().Execute(CommandId::MaterialDelete);
    Click(Editor(), "manager"); // the question is cancelled, and it stays shut
    // The deletion in the editor is saved before the manager opens, which is why Five has no e
    // there.
    app.AnswerMessage(MessageAnswer::Yes);
    InManager([&] {
        Open(Right(), "Five");
        EXPECT_EQ(Rows(Right()), "a b c d");
        Delete(Right(), {"a"});
        Click(Right(), "save");
    });
    EXPECT_THAT(app.TakeMessages(), ElementsAre(Question("Five"), Question("Five")));
    ShowLibrary(Editor(), "Five");
    // Five less e and a leaves three: the editor has read the file again instead of showing its
    // earlier copy.
    EXPECT_EQ(tree.topLevelItemCount(), 3);
}

TEST_F(Manager, ShiftRendersAtOnceAndStopLetsThatOneFinish)
{
    InManager([&] {
        Open(Left(), "Five");
        Select(Left(), {"b", "d"});
        Click(Left(), "thumbnails");
        // A press without a release, so that Shift counts as held down.
        QTest::keyPress(manager->windowHandle(), Qt::Key_Shift, Qt::ShiftModifier);
        InNextDialog([&](QDialog& dialog) {
            // The run is on without a click on "start": Shift has done that.
            ASSERT_TRUE(WaitUntil([&] { return TextOf(dialog, "name") == "b"; }));
            EXPECT_EQ(TextOf(dialog, "progress"), "1 of 2");
            EXPECT_EQ(List(Left()).item(1)->icon().pixmap(kThumbnailSize).toImage(),
                      MakePlaceholder(Placeholder::Render));
            // During a run the same button stops it. The material in work, b, is still finished,
            // so b gets a real picture while the file of d keeps its text.
            Click(dialog, "start");
            EXPECT_EQ(TextOf(dialog, "start"), "One moment please..");
            EXPECT_TRUE(WaitUntil([&] { return !dialog.isVisible(); }));
        });
        Click(Left(), "render", Qt::ShiftModifier);
    });
    EXPECT_FALSE(QImage(ToQString(Thumbnails("Five").PathOf("b"))).isNull());
    EXPECT_EQ(ReadFile(Thumbnails("Five").PathOf("d")), "d");
}

TEST_F(Manager, ChoosingALibraryToDeleteDeletesNothing)
{
    InManager([&] {
        InNextDialog([](QDialog& browser) {
            EXPECT_EQ(browser.windowTitle(), "Delete Texture Lib");
            EXPECT_EQ(FindEditor<QTreeWidget>(browser, "libraries").topLevelItemCount(), 1);
            ShowLibrary(browser, "Five");
            Click(browser, "select");
        });
        // Called directly; the browser it opens is answered by the lambda above, and the library
        // and its pictures must be the same afterwards.
        manager->OnDeleteLibrary();
    });
    ExpectFiveAsAtFirst();
}

} // namespace

} // namespace zelto::test
