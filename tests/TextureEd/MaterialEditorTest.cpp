#include "EditorWindowFixture.h"
#include "TextureEd/EditorSettings.h"
#include "TextureEd/viewers/ThumbnailPictures.h"
#include "controls/form/ScreenRoom.h"
#include "controls/number/CNumericSliderEdit.h"
#include "controls/number/CSlider.h"
#include "foundation/text/QtText.h"
#include "materials/CTexFabrik.h"
#include "materials/PlainMaterial.h"
#include "materials/library/Thumbnails.h"

#include <QColorDialog>
#include <QListWidget>
#include <QScreen>
#include <QScrollBar>

#include <filesystem>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum CommandId;

TEST_F(EditorWindow, MakesColorsAndAssignsAMaterialAndTakesItAllBack)
{
    Click(Editor(), "assign");
    EXPECT_THAT(user.messages, ElementsAre("Please select a material."));
    Create("Gold");
    Enter(Editor(), "green", "0.8");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_B, Qt::AltModifier);
    QTest::keyClicks(QApplication::focusWidget(), "0\r");
    Click(Editor(), "assign");
    EXPECT_TRUE(HasColor("Gold", {1, 0.8, 0}));
    EXPECT_EQ(ball->GetOwnTextureName(), "Gold");
    EXPECT_EQ(TextOf(Editor(), "target"), "Ball uses Gold.");

    session.RenameObject(*ball, "Globe");
    QTest::keyClick(&Tree(), Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(ball->GetOwnTextureName(), "");
    Run(MaterialUndo);
    EXPECT_TRUE(HasColor("Gold", {1, 0.8, 1}));
    EXPECT_EQ(TextOf(Editor(), "blue"), TextOf(Editor(), "red"));
    while (Run(MaterialUndo)) {
    }
    EXPECT_THAT(TopRows(), IsEmpty());
    EXPECT_THAT(TextOf(Editor(), "hint"), HasSubstr("no materials"));

    while (Run(MaterialRedo)) {
    }
    EXPECT_TRUE(HasColor("Gold", {1, 0.8, 0}));
    EXPECT_EQ(ball->GetOwnTextureName(), "Gold");
}

TEST_F(EditorWindow, ANewMaterialShowsNoPictureOfAnotherThatBoreItsName)
{
    const auto goldHas = [this] {
        const ThumbnailFolder pictures = ThumbnailFolder::Of(Materials());
        return pictures.Has("Gold") ? ReadFile(pictures.PathOf("Gold")) : "none";
    };
    const auto select = [this] { Model().SetCurrentPosition(*Model().FindPositionByName("Gold")); };
    Create("Gold");
    WriteFile(ThumbnailFolder::Of(Materials()).PathOf("Gold"), "first");
    select();
    Run(MaterialCut);
    Run(MaterialPasteTopLevel);
    EXPECT_EQ(goldHas(), "first") << "it is still the same";

    select();
    Run(MaterialDelete);
    Run(MaterialPasteTopLevel);
    EXPECT_EQ(goldHas(), "first") << "it looks the same";
    Run(MaterialUndo);
    Run(MaterialUndo);
    EXPECT_EQ(goldHas(), "first");

    select();
    Run(MaterialDelete);
    Create("Gold");
    EXPECT_NE(goldHas(), "first");
    Run(MaterialUndo);
    Run(MaterialUndo);
    EXPECT_EQ(goldHas(), "first");
}

TEST(ThumbnailPictures, OnlySmallPngFilesAreDrawn)
{
    const TempFolder folder;
    const std::string path = folder.File("a.png");
    for (const auto& [format, side, drawn] : {std::tuple{"png", 8, true}, {"png", 2000, false}, {"bmp", 8, false}}) {
        QImage red(side, 8, QImage::Format_RGB32);
        red.fill(Qt::red);
        ASSERT_TRUE(red.save(ToQString(path), format));
        EXPECT_EQ(LoadThumbnailImage(path).pixelColor(0, 0) == Qt::red, drawn) << format << side;
    }
    std::filesystem::resize_file(path, 5 << 20);
    EXPECT_NE(LoadThumbnailImage(path).pixelColor(0, 0), Qt::red);
}

TEST_F(EditorWindow, LongLabelsCanBeScrolledTo)
{
    Create("Short");
    EXPECT_EQ(Tree().horizontalScrollBar()->maximum(), 0);
    EXPECT_GE(Tree().columnWidth(0), Tree().viewport()->width()) << "so that a click beside a label selects it";
    Create(QString(100, 'w'));
    EXPECT_TRUE(WaitUntil([&] { return Tree().horizontalScrollBar()->maximum() > 0; }));
}

TEST_F(EditorWindow, PlusAndMinusLeaveALibraryWhatItIs)
{
    auto& libraries = FindEditor<QTreeWidget>(Editor(), "libraries");
    QTreeWidgetItem* scene = libraries.topLevelItem(0);
    const QImage icon = scene->icon(0).pixmap(16).toImage();
    libraries.setCurrentItem(scene);
    for (const Qt::Key key : {Qt::Key_Plus, Qt::Key_Minus}) {
        QTest::keyClick(&libraries, key, Qt::KeypadModifier);
        EXPECT_EQ(scene->icon(0).pixmap(16).toImage(), icon) << key;
    }
}

TEST_F(EditorWindow, TheHintForTextIsReadableOnAnyGround)
{
    QPalette dark;
    dark.setColor(QPalette::Base, QColor(20, 20, 20));
    dark.setColor(QPalette::Text, Qt::white);
    dark.setColor(QPalette::PlaceholderText, Qt::black); // as some desktops give it
    Editor().setPalette(dark);
    const QColor hint = FindEditor(Editor(), "povText").palette().color(QPalette::PlaceholderText);
    EXPECT_GT(hint.lightnessF() * hint.alphaF(), 0.5);
}

TEST_F(EditorWindow, FollowsTheSceneThroughSaveNewAndOpen)
{
    Create("Gold");
    Click(Editor(), "assign");
    ASSERT_TRUE(session.GetFiles().SaveScene(home.File("a.mdl")));
    EXPECT_FALSE(session.GetDocument().IsModified());
    Enter(Editor(), "blue", "0.25");
    EXPECT_TRUE(session.GetDocument().IsModified());
    ASSERT_TRUE(session.GetFiles().SaveScene(home.File("a.mdl")));

    TypeOnly(Editor(), "red", "0.5");
    session.GetFiles().NewScene();
    EXPECT_THAT(TopRows(), IsEmpty());
    EXPECT_FALSE(Run(MaterialUndo) || session.GetDocument().IsModified());

    ASSERT_EQ(session.GetFiles().OpenScene(home.File("a.mdl")), OpenResult::Opened);
    EXPECT_THAT(TopRows(), ElementsAre("Gold"));
    session.SelectObject(session.GetDocument().FindObjectByName("Ball"));
    SelectColor();
    EXPECT_EQ(TextOf(Editor(), "blue"), "0.25");
}

TEST_F(EditorWindow, RefusesNamesThatAreEmptyOrTaken)
{
    Create("Material1");
    InNextDialog([](QDialog& dialog) {
        EXPECT_EQ(TextOf(dialog, "name"), "Material2");
        for (const char* name : {"  ", " Material1", "Ball"})
            Enter(dialog, "name", name);
    });
    Run(MaterialCreate);
    EXPECT_THAT(user.messages,
                ElementsAre("Please enter a name.", "Material1 already exists. Please enter another name.",
                            "The name Ball is already used as an object name."));
    EXPECT_THAT(TopRows(), ElementsAre("Material1"));
}

TEST(EditorSettings, AWindowFromALargerScreenFitsThisOne)
{
    const EditorSettings settings{"Materials"};
    QWidget window;
    const QRect room = GetScreenRoom(*window.screen());
    window.setGeometry(room.translated(100, 100));
    settings.SavePlacement("Place", window);
    settings.RestorePlacement("Place", window);
    EXPECT_EQ(window.geometry(), room);
}

TEST_F(EditorWindow, AfterCreateTheKeysGoToTheTree)
{
    InNextDialog([](QDialog& dialog) { CreatePlain(dialog, "Gold"); });
    FindEditor(Editor(), "create").setFocus();
    Click(Editor(), "create");
    EXPECT_EQ(Editor().focusWidget(), &Tree());
}

TEST_F(EditorWindow, ATypedValueGoesToTheMaterialItWasTypedFor)
{
    Create("First");
    Create("Second");
    TypeOnly(Editor(), "red", "0.5");
    Materials().GetModel().SetCurrentPosition(CTreePosition(0));
    SelectColor();
    TypeOnly(Editor(), "green", "0.25");
    ClickRow(Tree().topLevelItem(1));
    SelectColor();
    EXPECT_TRUE(HasColor("First", {1, 0.25, 1}));
    EXPECT_TRUE(HasColor("Second", {0.5, 1, 1}));
    EXPECT_EQ(TextOf(Editor(), "red"), "0.5");

    changed.clear();
    Run(MaterialUndo);
    EXPECT_THAT(changed, ElementsAre("First"));
}

TEST_F(EditorWindow, OnlyUsersOfALostMaterialHearOfItsUndo)
{
    for (const char* name : {"Kept", "Lost"}) {
        Create(name);
        session.AssignMaterial(*session.CreateNewObject(ObjectType::Cube, {.mayAskName = false}), name);
    }
    changed.clear();
    Run(MaterialUndo);
    EXPECT_THAT(changed, ElementsAre("", "Lost"));
}

TEST_F(EditorWindow, ADragIsOneStep)
{
    Create("Gold");
    CSlider& slider = FindEditor<CNumericSliderEdit>(Editor(), "blue").GetSlider();
    const int y = slider.height() / 2;
    QTest::mousePress(&slider, Qt::LeftButton, {}, {slider.width() - 5, y});
    for (const int x : {slider.width() / 2, slider.width() / 4, 0})
        DragTo(slider, {x, y});
    QTest::mouseRelease(&slider, Qt::LeftButton, {}, {0, y});
    EXPECT_TRUE(HasColor("Gold", {1, 1, 0}));
    Run(MaterialUndo);
    EXPECT_TRUE(HasColor("Gold", {1, 1, 1}));
}

TEST_F(EditorWindow, HueAndSaturationSurviveWhite)
{
    Create("Sky");
    Enter(Editor(), "hue", "0.5");
    Enter(Editor(), "saturation", "1");
    EXPECT_EQ(Materials().GetForeman().GetUndoName(), "Create Material");
    Enter(Editor(), "lightness", "0.5");
    Enter(Editor(), "filter", "0.75");
    EXPECT_TRUE(HasColor("Sky", {0, 1, 1, 0.75}));
}

TEST_F(EditorWindow, PickingChangesRedGreenAndBlueOnlyWhenAnotherColorWasChosen)
{
    const auto pick = [this](QColor color) {
        InNextDialog([color](QDialog& dialog) {
            if (color.isValid())
                dynamic_cast<QColorDialog&>(dialog).setCurrentColor(color);
            dialog.accept();
        });
        Click(Editor(), "pick");
        ShowActive(Editor());
    };
    Create("Glass");
    Enter(Editor(), "green", "0.123");
    Enter(Editor(), "filter", "0.5");
    pick({});
    EXPECT_TRUE(HasColor("Glass", {1, 0.123, 1, 0.5}));
    pick({51, 0, 255});
    EXPECT_TRUE(HasColor("Glass", {0.2, 0, 1, 0.5}));
}

TEST_F(EditorWindow, ShowsThePageThatFitsTheNode)
{
    const TreeItemPtr material = MakePlainMaterial("Glow", {});
    material->GetChild(0).GetChild(1).AddChild(CTexFabrik::CreateItem(NodeKind::AmbientColor));
    Materials().GetModel().AddTopItem(material);
    Tree().topLevelItem(0)->setExpanded(true);
    QTreeWidgetItem* finish = Tree().topLevelItem(0)->child(0)->child(1);

    ClickRow(finish);
    EXPECT_THROW(FindEditor(Editor(), "red"), std::runtime_error);
    ClickRow(finish->child(0));
    EXPECT_EQ(TextOf(Editor(), "red"), "0.1");
    EXPECT_FALSE(IsEnabled(Editor(), "filter"));
}

TEST_F(EditorWindow, DeletesOnlyWhatNothingUses)
{
    Create("Gold");
    Click(Editor(), "assign");
    ClickRow(Tree().topLevelItem(0));
    Run(MaterialDelete);
    EXPECT_THAT(user.messages, ElementsAre("Cannot delete material  'Gold',\n since it is still used by 1 objects."));

    Click(Editor(), "clear");
    Run(MaterialDelete);
    EXPECT_THAT(TopRows(), IsEmpty());
    Run(MaterialUndo);
    EXPECT_THAT(TopRows(), ElementsAre("Gold"));
}

TEST_F(EditorWindow, NoStepOfTheHistoryTakesAMaterialThatIsUsed)
{
    const auto refusal = ElementsAre("Cannot delete material  'Gold',\n since it is still used by 1 objects.");
    Create("Gold");
    session.AssignMaterial(*ball, "Gold");
    Run(MaterialUndo);
    EXPECT_THAT(TopRows(), ElementsAre("Gold"));
    EXPECT_THAT(std::exchange(user.messages, {}), refusal);

    session.AssignMaterial(*ball, "");
    ClickRow(Tree().topLevelItem(0));
    Run(MaterialDelete);
    Run(MaterialUndo);
    session.AssignMaterial(*ball, "Gold");
    Run(MaterialRedo);
    EXPECT_THAT(TopRows(), ElementsAre("Gold"));
    EXPECT_THAT(std::exchange(user.messages, {}), refusal);

    session.AssignMaterial(*ball, "");
    Run(MaterialRedo);
    EXPECT_THAT(TopRows(), IsEmpty());
}

TEST_F(EditorWindow, AnObjectKeepsTheNameOfAMaterialThatIsGone)
{
    Create("Gold");
    session.AssignMaterial(*ball, "Gold");
    session.DeleteObject(*ball);
    ClickRow(Tree().topLevelItem(0));
    Run(MaterialDelete);
    session.Undo();
    ASSERT_TRUE(session.GetFiles().SaveScene(home.File("a.mdl")));
    ASSERT_EQ(session.GetFiles().OpenScene(home.File("a.mdl")), OpenResult::Opened);
    session.SelectObject(session.GetDocument().FindObjectByName("Ball"));
    EXPECT_EQ(TextOf(Editor(), "target"), "Ball uses Gold, which is missing.");

    Create("Gold");
    EXPECT_EQ(TextOf(Editor(), "target"), "Ball uses Gold.");
    EXPECT_THAT(user.messages, IsEmpty());
}

TEST_F(EditorWindow, OpensOnNoMaterialForAnObjectThatHasNone)
{
    Create("Gold");
    commands.Execute(CommandId::MaterialEditor);
    EXPECT_TRUE(Model().HasCurrentPosition()) << "it was open already";
    Editor().close();
    commands.Execute(CommandId::MaterialEditor);
    EXPECT_THAT(Tree().selectedItems(), IsEmpty());
    EXPECT_EQ(Editor().focusWidget(), &Tree());
    EXPECT_THAT(TextOf(Editor(), "hint"), HasSubstr("Create"));
}

TEST_F(EditorWindow, PassesOnTheKeysThatSaveAndExportButNoneThatChangeTheScene)
{
    std::vector<CommandId> heard;
    CommandSet mainWindow;
    for (const CommandId command : {Raytrace, Export, FileSave, Undo, Delete})
        mainWindow.Add(command, [&heard, command] { heard.push_back(command); });
    mainCommands.AddTarget(mainWindow);

    QTest::keyClick(&Tree(), Qt::Key_Delete);
    QTest::keyClick(&Tree(), Qt::Key_Z, Qt::ControlModifier);
    QTest::keyClick(&Tree(), Qt::Key_F9);
    Create("Gold");
    TypeOnly(Editor(), "blue", "0.5");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_F9, Qt::ControlModifier);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_S, Qt::ControlModifier);
    QCoreApplication::sendPostedEvents();
    EXPECT_THAT(heard, ElementsAre(Export, FileSave));
    EXPECT_TRUE(HasColor("Gold", {1, 1, 0.5}));
    mainCommands.RemoveTarget(mainWindow);
}

TEST_F(EditorWindow, TheMainWindowAssignsFromAList)
{
    Editor().close();
    commands.Execute(AssignMaterial);
    EXPECT_TRUE(Editor().isVisible()) << "with no materials to choose from";

    Create("Gold");
    Create("Silver");
    ClickRow(Tree().topLevelItem(0));
    InNextDialog([this](QDialog& dialog) {
        Click(dialog, "assign");
        EXPECT_THAT(user.messages, ElementsAre("Please select a texture."));
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(1);
        Click(dialog, "assign");
    });
    commands.Execute(AssignMaterial);
    EXPECT_EQ(ball->GetOwnTextureName(), "Silver");
    EXPECT_EQ(Tree().currentItem()->text(0), "Silver");

    InNextDialog([](QDialog& dialog) { Click(dialog, "clear"); });
    commands.Execute(AssignMaterial);
    EXPECT_EQ(ball->GetOwnTextureName(), "");

    session.SelectObject(session.CreateNewObject(ObjectType::Camera, {.mayAskName = false}));
    EXPECT_FALSE(commands.Query(AssignMaterial)->enabled || IsEnabled(Editor(), "assign"));
}

TEST_F(EditorWindow, OthersPickSelectAndRefreshAmongTheScenesMaterialsWhileALibraryIsShown)
{
    Create("Gold");
    ShowLibrary(Editor(), "Woods");
    InNextDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(0);
        Click(dialog, "assign");
    });
    EXPECT_EQ(commands.PickMaterial(), "Gold");
    InNextDialog([this](QDialog& dialog) {
        commands.CancelPick();
        QCoreApplication::sendPostedEvents();
        EXPECT_FALSE(dialog.isVisible());
    });
    EXPECT_EQ(commands.PickMaterialSelected("Gold"), std::nullopt);
    commands.CancelPick();

    Model().AddTopItem(MakePlainMaterial("Silver", {}));
    commands.SelectMaterial("Silver");
    ShowLibrary(Editor(), " < Textures");
    EXPECT_EQ(Tree().currentItem()->text(0), "Silver");
    Model().GetRoot().AddChild(MakePlainMaterial("Lead", {}));
    commands.RefreshTree();
    EXPECT_THAT(TopRows(), ElementsAre("Gold", "Silver", "Lead"));
}

} // namespace
} // namespace zelto::test
