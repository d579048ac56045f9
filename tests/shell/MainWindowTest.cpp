#include "controls/commands/CommandTable.h"
#include "editing/ObjectKinds.h"
#include "foundation/settings/RegistryKey.h"
#include "shell/window/CZeltoStatusBar.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "views/layout/DividerHandle.h"
#include "views/layout/PaneArrangement.h"

#include <QListWidget>
#include <QMenuBar>
#include <QToolBar>

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::HasSubstr;
using enum CommandId;

struct MainWindow : testing::Test {
    std::string Shown(const QString& name) { return test::TextOf(app.Frame(), name); }
    bool IsBarShown(const QString& name) { return app.Frame().findChild<QToolBar*>(name)->isVisible(); }

    test::AppDriver app;
};

TEST_F(MainWindow, EveryMenuHasWorkingItemsWithDistinctMnemonics)
{
    std::vector<const QWidget*> menus{app.Frame().menuBar()};
    for (size_t index = 0; index < menus.size(); ++index) {
        std::set<QKeySequence> mnemonics;
        for (const QAction* item : menus[index]->actions()) {
            SCOPED_TRACE(item->text().toStdString());
            if (item->menu())
                menus.push_back(item->menu());
            else if (item->objectName().isEmpty())
                continue; // a separator, or a free place of the recent files
            EXPECT_TRUE(item->isVisible());
            if (item->objectName() == "ID_CONVERT_TO_MESH" || item->objectName() == "ID_RESET_POV_COMMS")
                continue; // they take turns with Copy and with Raytrace
            const QKeySequence mnemonic = QKeySequence::mnemonic(item->text());
            EXPECT_TRUE(mnemonic.isEmpty() || mnemonics.insert(mnemonic).second);
        }
    }
}

TEST_F(MainWindow, AKindThatIsAddedLaterShowsInMenuAndPalette)
{
    constexpr CommandId kCreate{28000};
    int created = 0;
    CommandSet plugin;
    plugin.Add(
        kCreate, [&] { ++created; }, [] { return CommandState{.text = "Gear"}; });
    CommandRouter& commands = app.Frame().GetCommands();
    commands.AddTarget(plugin);
    app.Editor().GetKinds().Add({.type = ObjectType::PluginObject, .command = kCreate, .icon = {}, .caption = "Gear"});

    const QMenu* kinds = app.Frame().menuBar()->actions().at(2)->menu()->actions().back()->menu();
    ASSERT_TRUE(kinds);
    EXPECT_EQ(kinds->title(), "Plugin Objects");
    kinds->actions().at(0)->trigger();
    app.Run(CreateTab);
    test::Click(app.Frame(), "Gear");
    EXPECT_EQ(created, 2);
    commands.RemoveTarget(plugin);
}

TEST_F(MainWindow, ToolbarButtonsFollowTheSceneByThemselves)
{
    CommandRouter& commands = app.Frame().GetCommands();
    app.Create(CreateCube);
    EXPECT_TRUE(commands.GetAction(Delete)->isEnabled());
    app.Click(ViewType::Top, {8, 8, 0}, Qt::ShiftModifier);
    EXPECT_FALSE(commands.GetAction(Delete)->isEnabled());

    app.PressKey(Qt::Key_R);
    EXPECT_TRUE(commands.GetAction(ModeRotate)->isChecked());
    EXPECT_FALSE(commands.GetAction(ModeTranslate)->isChecked());
    commands.GetAction(ModeRotate)->trigger();
    EXPECT_TRUE(commands.GetAction(ModeRotate)->isChecked());
}

TEST_F(MainWindow, ATabCommandDeclinesForTheShownTab)
{
    EXPECT_FALSE(app.Run(ModifyTab));
    app.PressKey(Qt::Key_S, Qt::AltModifier);
    EXPECT_FALSE(app.Run(SelectTab));
    EXPECT_TRUE(app.Run(ModifyTab));
}

TEST_F(MainWindow, WhatWasTypedIsEnteredBeforeTabOrWindowGo)
{
    const Object& cube = app.Create(CreateCube);
    test::TypeOnly(app.Frame(), "translateX", "3");
    app.Run(SelectTab);
    EXPECT_EQ(cube.GetTranslate().x, 3);

    app.AnswerFile(app.Home().File("a.mdl"));
    app.Run(FileSave);
    app.Run(ModifyTab);
    test::TypeOnly(app.Frame(), "translateY", "4");
    app.AnswerSavePrompt(MessageAnswer::Cancel);
    EXPECT_FALSE(app.Frame().close());
}

TEST_F(MainWindow, TheStatusBarTellsPointLevelAndWhatADragDoes)
{
    app.Frame().GetStatusBar().UpdateCoordinatePanes({1, -0.5, 1234.56789});
    EXPECT_EQ(Shown("coordinateX") + ' ' + Shown("coordinateY") + ' ' + Shown("coordinateZ"), "1.0 -0.5 1234.5679");
    app.Run(VisibilityAll);
    EXPECT_THAT(Shown("visibilityLevel"), HasSubstr("999"));
    app.Create(CreateCube);
    app.Run(ModeRotate);
    EXPECT_THAT(Shown("statusLine"), HasSubstr("rotates Cube001"));
}

TEST_F(MainWindow, TheHintPromisesOnlyWhatADragWouldDo)
{
    Object& cube = app.Create(CreateCube);
    app.Run(LocalCoordinates);
    EXPECT_THAT(Shown("statusLine"), HasSubstr("changes the axes of Cube001"));
    app.Run(LocalCoordinates);
    test::Click(app.Frame(), "freeze");
    app.Drag(ViewType::Top, {0, 0, 0}, {3, 3, 0});
    EXPECT_EQ(cube.GetTranslate().x, 0);
    EXPECT_THAT(Shown("statusLine"), HasSubstr("Cube001 is frozen"));

    app.Create(CreateCamera);
    app.Run(CameraMoveLookAt);
    EXPECT_THAT(Shown("statusLine"), HasSubstr("aims Camera001"));
    BaseView& pane = app.Pane(ViewType::Perspective);
    QTest::mouseMove(&pane, pane.rect().center());
    EXPECT_TRUE(test::WaitUntil([&] { return Shown("statusLine").find("orbits") != std::string::npos; }));
}

TEST_F(MainWindow, NewsTakeThePlaceOfAButtonsTip)
{
    app.Frame().GetCommands().GetAction(Raytrace)->showStatusText(&app.Frame());
    ASSERT_NE(app.Frame().GetStatusBar().currentMessage(), "");
    app.Frame().GetStatusBar().ShowNews("Picture saved");
    EXPECT_EQ(Shown("statusLine"), "Picture saved");
}

TEST_F(MainWindow, AButtonsTipGoesWhenTheMouseIsOverAPane)
{
    app.Frame().GetCommands().GetAction(FileOpen)->showStatusText(&app.Frame());
    ASSERT_NE(app.Frame().GetStatusBar().currentMessage(), "");
    app.DragPixels(app.Pane(ViewType::Top), {50, 50}, {60, 60});
    EXPECT_EQ(app.Frame().GetStatusBar().currentMessage(), "");
}

TEST_F(MainWindow, ALongTipTakesThePlaceOfThePanes)
{
    QStatusBar& bar = app.Frame().GetStatusBar();
    const auto& level = test::FindEditor(app.Frame(), "visibilityLevel");
    bar.showMessage("Close the program");
    EXPECT_TRUE(level.isVisible());
    bar.showMessage(QString(bar.width() / bar.fontMetrics().averageCharWidth(), 'x'));
    EXPECT_FALSE(level.isVisible());
    bar.clearMessage();
    EXPECT_TRUE(level.isVisible());
}

TEST_F(MainWindow, HeldKeysShowWhereverTheMouseIs)
{
    const auto lit = [&] {
        return std::tuple(test::IsEnabled(app.Frame(), "heldSELECT"), test::IsEnabled(app.Frame(), "heldPAN"),
                          test::IsEnabled(app.Frame(), "heldZOOM"));
    };
    QTest::keyPress(&app.Frame(), Qt::Key_Control, Qt::ShiftModifier);
    EXPECT_EQ(lit(), std::tuple(true, true, false));
    QTest::keyRelease(&app.Frame(), Qt::Key_Control, Qt::ShiftModifier);
    EXPECT_EQ(lit(), std::tuple(false, false, false));
}

TEST_F(MainWindow, ADialogInTheMiddleOfADragEndsIt)
{
    const Object& cube = app.Create(CreateCube);
    BaseView& pane = app.Pane(ViewType::Top);
    QTest::mousePress(&pane, Qt::LeftButton, {}, pane.rect().center());
    test::DragTo(pane, pane.rect().center() + QPoint(30, 0));
    const double reached = cube.GetTranslate().x;
    ASSERT_GT(reached, 0);
    app.AnswerDialog([](QDialog&) {}); // the button is released over the dialog
    app.PressKey(Qt::Key_F2);
    test::DragTo(pane, pane.rect().center() + QPoint(90, 0));
    QTest::mouseRelease(&pane, Qt::LeftButton);
    EXPECT_EQ(cube.GetTranslate().x, reached);
}

TEST_F(MainWindow, TheArrowKeysWalkTheSelectTab)
{
    const Object& cube = app.Create(CreateCube);
    app.Create(CreateSphere);
    app.PressKey(Qt::Key_S, Qt::AltModifier);
    app.PressKey(Qt::Key_Down);
    EXPECT_EQ(app.Editor().GetSelectedObject(), &cube);
}

TEST_F(MainWindow, AClickOnAnAxisLocksItAndTurnsItRed)
{
    const auto isRed = [&] {
        const QImage button = test::FindEditor(app.Frame(), "lockX").grab().toImage();
        const QColor color = button.pixelColor(2, button.height() / 4);
        return color.red() > color.green();
    };
    const Object& cube = app.Create(CreateCube);
    test::Click(app.Frame(), "lockX");
    EXPECT_TRUE(isRed());
    app.Drag(ViewType::Top, {0, 0, 0}, {3, 3, 0});
    EXPECT_EQ(cube.GetTranslate().x, 0);
    EXPECT_NEAR(cube.GetTranslate().y, 3, 0.2);
    app.Run(LockX);
    EXPECT_FALSE(isRed());
}

TEST_F(MainWindow, AKeyMayTakeTheObjectAwayInTheMiddleOfADrag)
{
    BaseView& pane = app.Pane(ViewType::Top);
    const QPoint start = pane.rect().center();
    for (const CommandId command : {Delete, Cut, FileNew}) {
        app.Create(CreateCube);
        QTest::mousePress(&pane, Qt::LeftButton, {}, start);
        test::DragTo(pane, start + QPoint(30, 0));
        ASSERT_TRUE(app.Editor().IsLiveChange());
        if (command == FileNew)
            app.AnswerSavePrompt(MessageAnswer::No);
        EXPECT_TRUE(app.Run(command));
        test::DragTo(pane, start + QPoint(60, 0));
        QTest::mouseRelease(&pane, Qt::LeftButton, {}, start + QPoint(60, 0));
        EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
    }
    EXPECT_FALSE(app.Document().IsModified());
}

TEST_F(MainWindow, TheLevelOfLocalAxesGoesRound)
{
    for (const int level : {2, 3, 0, 1}) {
        app.PressKey(Qt::Key_A, Qt::ControlModifier | Qt::ShiftModifier);
        EXPECT_EQ(app.Editor().GetState().ShowLocalAxis, level);
    }
}

TEST_F(MainWindow, TheChosenLayoutAndItsDividersOutliveARestart)
{
    const auto panes = [&]() -> ViewController& { return app.Frame().GetView().GetMainViewController(); };
    app.AnswerDialog([&](QDialog& dialog) {
        auto& list = test::FindEditor<QListWidget>(dialog, "layouts");
        list.setCurrentItem(list.findItems("Two Columns", Qt::MatchEndsWith).value(0));
        dialog.accept();
    });
    app.Run(WindowLayout);
    auto& divider = *panes().findChild<DividerHandle*>();
    emit divider.draggedTo(25);

    app.Restart();
    EXPECT_FALSE(app.Pane(ViewType::Front).isVisible());
    EXPECT_NEAR(app.Pane(ViewType::Top).width(), panes().width() / 4, 2);

    for (const char* unusable : {"", "50:No Such Layout", "500 x:Two Columns"}) {
        panes().GetArrangement().Restore(unusable);
        EXPECT_NEAR(app.Pane(ViewType::Top).width(), panes().width() / 4, 2) << unusable;
    }
}

TEST_F(MainWindow, ComesBackAsItWasLeft)
{
    const QRect place(40, 50, 900, 600);
    app.Frame().setGeometry(place);
    ASSERT_TRUE(test::WaitUntil([&] { return app.Frame().geometry() == place; }));
    app.Run(ShowObjectBar);
    app.Run(ShowMaterialProxies);
    app.Restart();
    EXPECT_EQ(app.Frame().geometry(), place);
    EXPECT_FALSE(app.Frame().isMaximized());
    EXPECT_TRUE(IsBarShown("Toolbar"));
    EXPECT_FALSE(IsBarShown("Objectbar"));
    EXPECT_FALSE(app.State(ShowMaterialProxies).checked);
}

TEST_F(MainWindow, OpensMaximisedWithoutAUsablePlacement)
{
    for (const char* stored : {"", "1 2 3", "20000 20000 20800 20600", "500 500 100 100"}) {
        SCOPED_TRACE(stored);
        RegistryKey key;
        key.Create(RegistryKeyPath("Config"));
        key.WriteString("Placement", stored);
        CMainFrame frame(app.Services());
        frame.ActivateFrame();
        EXPECT_TRUE(frame.isMaximized());
        EXPECT_TRUE(frame.statusBar()->isVisible());
        EXPECT_EQ(frame.normalGeometry(), QRect(10, 10, 620, 460));
    }
}

} // namespace
} // namespace zelto
