// From a shipped library to the rendered scene, with previews by the real POV-Ray.

#include "TextureEd/CDlgTextureEditor.h"
#include "controls/user/DesktopUserInterface.h"
#include "controls/widgets/CCtrlBitmapDisplay.h"
#include "foundation/text/QtText.h"
#include "materials/Trees.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/Thumbnails.h"
#include "materials/nodes/structure/TextNodes.h"
#include "support/window/AppDriver.h"
#include "support/window/MaterialEditorDriver.h"

#include <QDialogButtonBox>
#include <QFile>
#include <QProgressBar>

namespace zelto::test {

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Each test starts with the materials editor open beside the main window. The editor shows either
// the scene's materials or a library, and its commands work on whichever is shown. Scene() reaches
// the scene's materials in both cases, which lets the tests check that the other side stayed as it
// was.
class Libraries : public testing::Test {
protected:
    Libraries()
    {
        app.Run(CommandId::MaterialEditor);
        ShowActive(Editor());
    }

    CDlgTextureEditor& Editor() { return app.Frame().GetView().GetMaterialCommands().GetEditor(); }
    CTextureDoc& Scene() { return *AsTextureDoc(app.Document().GetMaterials()); }
    QTreeWidget& Tree() { return FindEditor<QTreeWidget>(Editor(), "materials"); }
    bool Run(CommandId command) { return Editor().GetCommands().Execute(command); }
    // The path is worked out at each call, because the folder goes with the scene's file: once the
    // scene is saved as Room.mdl, its thumbnails are in Room.thn.
    std::string ThumbnailOf(std::string_view material) { return ThumbnailFolder::Of(Scene()).PathOf(material); }

    std::string SelectFirstWood()
    {
        // Leaves the editor showing the library. The name is read from the tree, so the tests
        // don't depend on which wood comes first.
        ShowLibrary(Editor(), "Woods");
        Tree().setCurrentItem(Tree().topLevelItem(0));
        return Tree().currentItem()->text(0).toStdString();
    }

    void Rename(const QString& name)
    {
        app.AnswerDialog([&](QDialog& dialog) { Enter(dialog, "name", name); });
        Run(CommandId::MaterialRename);
    }

    // Serves as a condition to wait for: it holds once the picture is both stored and displayed.
    bool ShowsThumbnailOf(std::string_view material)
    {
        auto& viewer = FindEditor<CCtrlBitmapDisplay>(Editor(), "thumbnail");
        // The grab leaves out the widget's frame, so that its size can equal that of the stored
        // picture.
        const QImage shown = viewer.grab(viewer.contentsRect()).toImage();
        const QImage stored(ToQString(ThumbnailOf(material)));
        // A file that is missing or half written loads as a null image of size 0 by 0, which ends
        // here as false. Equal sizes also keep the pixel reads below in range.
        if (shown.size() != stored.size())
            return false;
        // pixel() gives a QRgb whatever the format of the image, whereas comparing the two images
        // with == would also demand the same format.
        for (int y = 0; y < shown.height(); ++y)
            for (int x = 0; x < shown.width(); ++x)
                if (shown.pixel(x, y) != stored.pixel(x, y))
                    return false;
        return true;
    }

    // Has to stay above woods, which is initialised from it.
    AppDriver app;
    const std::string woods = app.Home().File("TexLibs/Woods.ztx");
};

TEST_F(Libraries, AWoodBecomesTheScenesOwnWithItsPictureAndIsTakenBack)
{
    Object& floor = app.Create(CommandId::CreatePlane);
    const std::string library = ReadFile(woods), wood = SelectFirstWood();
    Click(Editor(), "assign");
    // Assigning copies the library's wood into the scene and gives it to the selected floor. The
    // editor then shows the scene's materials, so F9, renaming and undoing below concern the copy.
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_EQ(floor.GetOwnTextureName(), wood);

    // With the copied picture gone, the wait below can be ended only by one that was rendered
    // anew.
    QFile::remove(ToQString(ThumbnailOf(wood)));
    QTest::keyClick(&Tree(), Qt::Key_F9);
    ASSERT_TRUE(WaitUntil([&] { return ShowsThumbnailOf(wood); }));

    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    // Spells out the path instead of using ThumbnailOf, which checks the naming of the folder as
    // well.
    const auto has = [&](const std::string& name) {
        return QFile::exists(ToQString(app.Home().File("Thumbnails/Room.thn/" + name + ".png")));
    };
    EXPECT_TRUE(has(wood));
    Rename("Parquet");
    // Renaming moves the picture along: the new name has it, and nothing is left under the old
    // one.
    EXPECT_TRUE(has("Parquet") && !has(wood));

    Run(CommandId::MaterialUndo);
    EXPECT_TRUE(has(wood));
    // The first undo took back the renaming, this one the assignment, although the scene was saved
    // in between.
    Run(CommandId::MaterialUndo);
    EXPECT_THAT(Scene().GetMaterialNames(), IsEmpty());
    EXPECT_EQ(floor.GetOwnTextureName(), "");
    EXPECT_EQ(ReadFile(woods), library);
}

TEST_F(Libraries, TheStartScenesFloorShowsTheGrainOfAChangedWood)
{
    app.Editor().GetFiles().OpenScene(app.Home().File("MDL/ZeltoStart.mdl"));
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {120, 90}; });
    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    BaseObject* floor = app.Document().FindObjectByName("Floor");
    app.Editor().SelectObject(floor);
    // Kept for the end, where two undos have to lead back to these names and to the floor's first
    // material.
    const std::vector<std::string> before = Scene().GetMaterialNames();

    ShowLibrary(Editor(), "Woods");
    ClickPart(Editor(), "Oak");
    Click(Editor(), "assign");
    QFile::remove(ToQString(ThumbnailOf("Oak")));
    QTest::keyClick(&Tree(), Qt::Key_F9);
    ASSERT_TRUE(WaitUntil([&] { return ShowsThumbnailOf("Oak"); }));
    const QImage oak(ToQString(ThumbnailOf("Oak")));

    // The second to last pattern is wanted. With fewer than two, at() throws, since the unsigned
    // index is either out of range or wraps round to a huge one.
    const auto patterns = Scene().GetModel().CollectItemsOfKind(ColormapNoisePattern);
    Scene().SelectItem(*patterns.at(patterns.size() - 2), false); // the rings, below the pores
    Enter(Editor(), "blue", "1");
    QTest::keyClick(&Tree(), Qt::Key_F9);
    // Until the render is done the file still holds the old picture, which would satisfy
    // ShowsThumbnailOf by itself; hence the comparison with the one kept above.
    ASSERT_TRUE(WaitUntil([&] { return QImage(ToQString(ThumbnailOf("Oak"))) != oak && ShowsThumbnailOf("Oak"); }));

    const QImage picture(ToQString(app.Render().picture));
    // Walks along the last row but one, y = 88 of 90, and counts neighbours whose blue differs by
    // more than 8. Blue is the channel changed above, so a visible grain gives many such steps and
    // an even floor hardly one. A width of 120 has 119 pairs.
    int edges = 0;
    for (int x = 1, y = picture.height() - 2; x < picture.width(); ++x)
        edges += std::abs(qBlue(picture.pixel(x, y)) - qBlue(picture.pixel(x - 1, y))) > 8;
    EXPECT_GT(edges, 15);

    Run(CommandId::MaterialUndo);
    Run(CommandId::MaterialUndo);
    EXPECT_EQ(Scene().GetMaterialNames(), before);
    EXPECT_EQ(floor->AsObject()->GetOwnTextureName(), "Plaster");
}

TEST_F(Libraries, PasteAndExportUseTheScenesMaterialsWhileALibraryIsShown)
{
    app.Create(CommandId::CreateCamera);
    // The two shades, 0.125 and 0.375, are exact in binary and are written without rounding, so
    // the exported text shows which Gold is which.
    Scene().GetModel().AddTopItem(MakePlainMaterial("Gold", {.color = {0.125, 0, 0}}));
    app.Create(CommandId::CreateSphere).SetTexture("Gold");
    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    ASSERT_TRUE(app.Run(CommandId::Copy));
    // The sphere with the first Gold is in the clipboard now. The new one is added at the end and
    // the old one, at position 0, removed, so that pasting meets a different material of the same
    // name.
    Scene().GetModel().AddTopItem(MakePlainMaterial("Gold", {.color = {0.375, 0, 0}}));
    Scene().GetModel().RemoveItem(CTreePosition(0));

    ShowLibrary(Editor(), "Metals");
    const int metals = Tree().topLevelItemCount();
    ClickPart(Editor(), "Gold");
    // Changes the library's own Gold. Had pasting or exporting used the materials that are shown,
    // "Fool" would turn up in the exported text.
    Rename("Fool");
    ASSERT_TRUE(app.Run(CommandId::Paste));
    ASSERT_TRUE(app.Run(CommandId::Export));

    EXPECT_EQ(Tree().topLevelItemCount(), metals);
    // The pasted Gold differs from the scene's, so both are kept and the newcomer gets a number.
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre("Gold", "Gold_1"));
    const std::string text =
        ReadFile(app.Home().File("POVSCN/room.pov")) + ReadFile(app.Home().File("POVSCN/room.inc"));
    EXPECT_THAT(text, AllOf(HasSubstr("<0.375"), HasSubstr("<0.125"), Not(HasSubstr("Fool"))));
    Run(CommandId::MaterialUndo);
}

TEST_F(Libraries, APreviewAndARenderOfTheSceneGiveWayToEachOtherUnasked)
{
    app.Create(CommandId::CreateCamera);
    Scene().GetModel().AddTopItem(MakePlainMaterial("Good", {}));
    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    const auto pane = [&] { return app.Pane(ViewType::Perspective).GetBackdrop().GetPicture(); };

    // Set by the first progress signal, so that the preview is asked for while the picture is
    // partly drawn.
    bool hasLines = false;
    const QObject listener;
    QObject::connect(&app.Frame().GetView().GetRenderCommands(), &RenderCommands::renderProgress, &listener,
                     [&] { hasLines = true; });
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {2000, 1500}; });
    app.Run(CommandId::Raytrace);
    ASSERT_TRUE(WaitUntil([&] { return hasLines; }));
    ClickPart(Editor(), "Good");
    Click(Editor(), "preview");
    // A deep copy, so that anything drawn into the pane's picture later would show as a
    // difference.
    const QImage left = pane().copy();
    EXPECT_EQ(left.width(), 2000);
    ASSERT_TRUE(WaitUntil([&] { return ShowsThumbnailOf("Good"); }));
    EXPECT_EQ(pane(), left);

    const TreeItemPtr code = Node(DirectCode);
    // This loop has no end, so its preview is over only when something stops it, which the render
    // below has to do without a question.
    As<TextNode>(*code).text = "#while (1) #end";
    Scene().GetModel().AddTopItem(Node(Material, "Endless", {code}));
    ClickPart(Editor(), "Endless");
    Click(Editor(), "preview");
    Scene().GetModel().RemoveItem(CTreePosition(1)); // behind the editor's back, so the preview goes on
    // The small size tells the new picture from the one 2000 pixels wide that was left in the
    // pane.
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {64, 48}; });
    const RenderOutcome next = app.Render();
    ASSERT_TRUE(next.Succeeded());
    EXPECT_EQ(pane().size(), QImage(ToQString(next.picture)).size());
}

TEST_F(Libraries, ALibrarysCommandsLeaveTheSceneAloneAndQuittingAsksForIt)
{
    Object& ball = app.Create(CommandId::CreateSphere);
    const std::string wood = SelectFirstWood();
    Click(Editor(), "assign");
    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));

    // Assigning turned the editor to the scene, so the library has to be shown again for the
    // commands below to act on it.
    SelectFirstWood();
    EXPECT_FALSE(IsEnabled(Editor(), "clear") || IsEnabled(Editor(), "usedBy"));
    Rename("Mine");
    Run(CommandId::MaterialUndo);
    // The renaming is undone by now, and this deletion is the change that quitting asks about.
    Run(CommandId::MaterialDelete);
    EXPECT_EQ(ball.GetOwnTextureName(), wood);
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_FALSE(app.Document().IsModified());

    app.AnswerMessage(MessageAnswer::Cancel);
    EXPECT_FALSE(app.Frame().close());
    // The library is read from disk: cancelling has kept the window open and written nothing.
    EXPECT_TRUE(LoadTextureLibrary(woods)->FindMaterial(wood));
    app.AnswerMessage(MessageAnswer::Yes);
    app.Restart();
    EXPECT_FALSE(LoadTextureLibrary(woods)->FindMaterial(wood));
    // One question for the cancelled attempt and one for the restart, where Yes saved the library.
    EXPECT_EQ(app.TakeMessages().size(), 2u);
}

TEST_F(Libraries, ChangesThatAreDroppedGiveBackTheThumbnails)
{
    const ThumbnailFolder pictures = ThumbnailFolder::OfLibrary(woods);
    const std::string wood = SelectFirstWood();
    // Plain text in place of a picture: it tells whether the very same file comes back, and not
    // one rendered anew.
    WriteFile(pictures.PathOf(wood), "a picture");
    Rename("Mine");
    ASSERT_TRUE(pictures.Has("Mine"));
    app.AnswerMessage(MessageAnswer::No);
    app.Restart();
    EXPECT_EQ(app.TakeMessages().size(), 1u);
    EXPECT_EQ(ReadFile(pictures.PathOf(wood)), "a picture");
    EXPECT_FALSE(pictures.Has("Mine"));
}

TEST_F(Libraries, AnObjectWithoutAMaterialLeavesNoneCurrent)
{
    Object& bare = app.Create(CommandId::CreateCube);
    // Created last, so this one is selected and gets the wood, while the cube stays without a
    // material.
    app.Create(CommandId::CreateSphere);
    SelectFirstWood();
    Click(Editor(), "assign");
    // Without a current position here, the last check would hold for the wrong reason.
    ASSERT_TRUE(Scene().GetModel().HasCurrentPosition());
    app.Editor().SelectObject(&bare);
    EXPECT_FALSE(Scene().GetModel().HasCurrentPosition());
}

TEST_F(Libraries, AltAOpensTheAddMenuAlthoughAssignHasThatLetter)
{
    app.Create(CommandId::CreateSphere);
    ShowActive(Editor());
    // Both want Alt+A, so the button has to be enabled for the test to mean anything.
    ASSERT_TRUE(IsEnabled(Editor(), "assign"));
    Scene().GetModel().AddTopItem(MakePlainMaterial("Gold", {}));
    ClickPart(Editor(), "Gold");
    QMenu* add = Editor().findChild<QMenu*>("addMenu");
    // The second round shows that closing the menu leaves the key working.
    for (int press = 0; press < 2; ++press) {
        QTest::keyClick(&Tree(), Qt::Key_A, Qt::AltModifier);
        EXPECT_TRUE(add->isVisible());
        EXPECT_TRUE(add->activeAction()) << "for Enter";
        add->close();
    }
}

TEST_F(Libraries, ADamagedOneIsToldAndTriedAgain)
{
    const std::string whole = ReadFile(woods);
    WriteFile(woods, whole.substr(0, whole.size() / 2));
    ShowLibrary(Editor(), "Woods");
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Error loading " + woods));
    EXPECT_EQ(Tree().topLevelItemCount(), 0);
    WriteFile(woods, whole);
    // The library is asked for by the same name again; a remembered failure or an empty model
    // would leave the tree empty.
    ShowLibrary(Editor(), "Woods");
    EXPECT_GT(Tree().topLevelItemCount(), 0);
}

TEST_F(Libraries, WhatIsExportedCanBeMergedIntoTheScene)
{
    const std::string wood = SelectFirstWood();
    const auto pictures = ThumbnailFolder::OfLibrary(app.Home().File("Own.ztx"));
    // A leftover under the same name, which the export has to replace with the picture from Woods.
    WriteFile(pictures.PathOf(wood), "of the library that is replaced");
    app.AnswerFile(app.Home().File("Own.ztx"));
    app.AnswerDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(0);
        Click(dialog, "export");
    });
    Run(CommandId::MaterialExport);
    EXPECT_TRUE(pictures.Read(wood) == ThumbnailFolder::OfLibrary(woods).Read(wood));

    app.AnswerFile(app.Home().File("Own.ztx"));
    app.AnswerMessage(MessageAnswer::Ok);
    Run(CommandId::MaterialImportMerge);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("'merge'")));
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_EQ(Tree().topLevelItemCount(), 1);
    EXPECT_TRUE(app.Document().IsModified());
}

TEST_F(Libraries, OneIsFoundWithoutItsExtension)
{
    DesktopUserInterface user;
    // Questions go to the real interface here, so that a real file dialog opens. Inside it they
    // are handed back to the driver, which answers the message that follows and no longer refers
    // to the local object when the test ends.
    app.LeaveQuestionsTo(&user);
    InNextDialog([&](QDialog& files) {
        app.LeaveQuestionsTo(nullptr);
        files.findChild<QLineEdit*>("fileNameEdit")->setText("Woods");
        files.findChild<QDialogButtonBox*>()->buttons().front()->click();
    });
    app.AnswerMessage(MessageAnswer::Ok);
    Run(CommandId::MaterialImportMerge);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("'merge'")));
    EXPECT_THAT(Scene().GetMaterialNames(), Not(IsEmpty()));
}

TEST_F(Libraries, AMistakeInAPreviewIsToldAndARunGoesOnPastIt)
{
    const TreeItemPtr code = Node(DirectCode);
    As<TextNode>(*code).text = "texture { nonsense }";
    Scene().GetModel().AddTopItem(Node(Material, "Bad", {code}));
    Scene().GetModel().AddTopItem(MakePlainMaterial("Good", {}));
    ClickPart(Editor(), "Bad");
    Click(Editor(), "preview");
    std::vector<std::string> told;
    // TakeMessages empties the list, so the first catch is kept in told and isn't overwritten by a
    // later, empty one.
    ASSERT_TRUE(WaitUntil([&] { return !told.empty() || !(told = app.TakeMessages()).empty(); }));
    EXPECT_THAT(told, ElementsAre(HasSubstr("nonsense")));

    const auto runToTheEnd = [](QDialog& dialog) {
        Click(dialog, "start");
        EXPECT_TRUE(WaitUntil([&] { return !dialog.isVisible(); }));
    };
    app.AnswerDialog(runToTheEnd);
    Run(CommandId::MaterialRenderThumbnails);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("for: Bad")));
    // Good comes after Bad in the tree, so the run has gone on after the mistake.
    EXPECT_TRUE(ShowsThumbnailOf("Good"));
    EXPECT_FALSE(Tree().topLevelItem(1)->isExpanded());

    ClickPart(Editor(), "Bad");
    Run(CommandId::MaterialDelete);
    // Removed so that it can serve as a sign: were a render asked for in the second run, the file
    // would be written again. Bad is deleted and Good has its picture, so nothing is left to do.
    const std::string request = app.Home().File("POVSCN/POVTXTR2.INI");
    ASSERT_TRUE(QFile::remove(ToQString(request)));
    app.AnswerDialog(runToTheEnd);
    Run(CommandId::MaterialRenderThumbnails);
    EXPECT_FALSE(QFile::exists(ToQString(request))) << "all have their thumbnails";
}

TEST_F(Libraries, APreviewOfAnUndoneChangeWaitsForRedo)
{
    const TreeItemPtr slow = Node(DirectCode), gold = MakePlainMaterial("Gold", {});
    // The high iteration count makes the preview slow enough for the undo to arrive while it runs.
    As<TextNode>(*slow).text = "texture { pigment { mandel 500000 color_map { [0 rgbt .5] [1 rgbt .5] } } }";
    gold->AddChild(slow);
    Scene().GetModel().AddTopItem(gold);
    ASSERT_TRUE(app.Editor().GetFiles().SaveScene(app.Home().File("Room.mdl")));
    WriteFile(ThumbnailOf("Gold"), "gold");
    Scene().GetModel().SetCurrentPosition(CTreePosition(0).Child(0).Child(0).Child(0));
    Enter(Editor(), "red", ".5");

    auto& progress = *Editor().findChild<QProgressBar*>();
    bool undone = false;
    // The first report of progress triggers the undo; std::exchange makes the later ones do
    // nothing.
    QObject::connect(&progress, &QProgressBar::valueChanged, &Tree(), [&] {
        if (!std::exchange(undone, true))
            Run(CommandId::MaterialUndo);
    });
    Click(Editor(), "preview");
    // QProgressBar::reset() puts the value one below the minimum, so a negative value tells that
    // the run is over.
    ASSERT_TRUE(WaitUntil([&] { return undone && progress.value() < 0; }));
    // The finished picture belongs to the undone state, so the file keeps the text. Redo brings
    // that state back and its picture with it, which is why nothing is waited for below.
    EXPECT_EQ(ReadFile(ThumbnailOf("Gold")), "gold");
    Run(CommandId::MaterialRedo);
    EXPECT_FALSE(QImage(ToQString(ThumbnailOf("Gold"))).isNull());
    EXPECT_TRUE(ShowsThumbnailOf("Gold"));
}

TEST_F(Libraries, CreateMakesAnEmptyTextureOfTheChosenKind)
{
    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "kind3");
        Click(dialog, "interior");
        dialog.accept();
    });
    Run(CommandId::MaterialCreate);
    // Compares the whole tree: the layered kind comes with two standard textures, and the interior
    // follows as a second child of the material.
    EXPECT_TRUE(Scene().GetModel().GetRoot().GetChild(0).Equals(
        *Node(Material, "Material1",
              {Node(LayeredTexture, "", {Node(StandardTexture), Node(StandardTexture)}), Node(Interior)})));
}

} // namespace

} // namespace zelto::test
