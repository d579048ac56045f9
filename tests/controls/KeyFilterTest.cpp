#include "controls/commands/KeyFilter.h"

#include "controls/commands/CommandList.h"
#include "controls/commands/CommandRouter.h"
#include "controls/commands/CommandSet.h"
#include "controls/number/CFloatEdit.h"
#include "support/window/FormDriver.h"

#include <QComboBox>
#include <QMainWindow>
#include <QMenuBar>

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum CommandId;

struct WindowKeys : testing::Test {
    WindowKeys()
    {
        router.AddTarget(commands);
        window.setCentralWidget(field);
        new KeyFilter(window, router);
        test::ShowActive(window);
        window.setFocus();
    }

    void Bind(CommandId id, const char* keys)
    {
        list.AddCommand({.id = id, .name = std::to_string(int(id)), .first = ParseShortcut(keys), .second = {}});
        commands.Add(
            id, [this, id] { ran.push_back(id); }, [this, id] { return CommandState{.enabled = id != disabled}; });
    }

    void Press(Qt::Key key, Qt::KeyboardModifiers modifiers = {})
    {
        QTest::keyClick(QApplication::focusWidget(), key, modifiers);
    }

    void OpenMenu()
    {
        QMenuBar& bar = *window.menuBar();
        QTest::mouseClick(&bar, Qt::LeftButton, {}, bar.actionGeometry(menu->menuAction()).center());
        ASSERT_TRUE(menu->isVisible());
    }

    CommandList list;
    CommandSet commands;
    CommandRouter router{list};
    QMainWindow window;
    QLineEdit* field = new QLineEdit;
    QMenu* menu = window.menuBar()->addMenu("&View");
    CommandId disabled = None;
    std::vector<CommandId> ran;
};

TEST_F(WindowKeys, ASharedKeyGoesToTheFirstCommandThatTakesIt)
{
    Bind(MaterialUndo, "Ctrl+Z");
    Bind(Undo, "Ctrl+Z");
    Press(Qt::Key_Z, Qt::ControlModifier);
    disabled = MaterialUndo;
    Press(Qt::Key_Z, Qt::ControlModifier);
    router.GetAction(MaterialUndo)->trigger(); // a menu item offers only its own command
    EXPECT_THAT(ran, ElementsAre(MaterialUndo, Undo));
}

TEST_F(WindowKeys, TheNumberPadHasKeysOfItsOwn)
{
    Bind(PaneEnable, "Add");
    Bind(Visibility1, "1");
    Bind(Visibility2, "Numpad1");
    Press(Qt::Key_Plus);
    Press(Qt::Key_Plus, Qt::KeypadModifier);
    Press(Qt::Key_1, Qt::KeypadModifier);
    Press(Qt::Key_1);
    EXPECT_THAT(ran, ElementsAre(PaneEnable, Visibility2, Visibility1));
}

TEST(Shortcut, GoesByTheKeysPlaceWhereTheLayoutHasNoDigitOrLatinLetterThere)
{
    const struct {
        int key;
        Qt::KeyboardModifiers modifiers;
        quint32 scanCode;
        const char* shortcut;
    } cases[] = {
        {Qt::Key_Ampersand, Qt::AltModifier, 10, "Alt-1"}, // French
        {Qt::Key_Exclam, Qt::ShiftModifier, 10, "Shift-1"},
        {0x415, {}, 28, "T"},            // Russian
        {Qt::Key_Z, {}, 29, "Z"},        // German, in the place of Y
        {Qt::Key_Semicolon, {}, 52, ""}, // Dvorak, in the place of Z
    };
    for (const auto& [key, modifiers, scanCode, shortcut] : cases)
        EXPECT_EQ(FormatShortcut(ShortcutOf(QKeyEvent(QEvent::KeyPress, key, modifiers, scanCode, 0, 0))), shortcut);
}

TEST_F(WindowKeys, AFieldKeepsTheKeysThatEditItsText)
{
    Bind(ModeTranslate, "T");
    Bind(Delete, "Delete");
    Bind(Cut, "Ctrl+X");
    Bind(Undo, "Ctrl+Z");
    Bind(Raytrace, "F9");
    field->setFocus();
    Press(Qt::Key_T);
    Press(Qt::Key_Delete);
    Press(Qt::Key_X, Qt::ControlModifier);
    EXPECT_EQ(field->text(), "t");
    Press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(field->text(), "");
    EXPECT_THAT(ran, IsEmpty());

    field->setText("entered");
    Press(Qt::Key_Z, Qt::ControlModifier);
    Press(Qt::Key_F9);
    EXPECT_THAT(ran, ElementsAre(Undo, Raytrace));
}

TEST_F(WindowKeys, WithAltNothingIsTyped)
{
    struct : CommandTarget {
        std::optional<CommandState> Query(CommandId) const override { return CommandState{}; }
        bool Execute(CommandId) override { return false; }
    } tabInFront;
    router.AddTarget(tabInFront);
    list.AddCommand({.id = ModifyTab, .name = "Modify", .first = ParseShortcut("Alt+M"), .second = {}});
    QComboBox box(&window);
    box.addItems({"Difference", "Merge"});
    box.show();
    field->setText("entered");
    field->selectAll();
    for (QWidget* focus : {static_cast<QWidget*>(&box), static_cast<QWidget*>(field)}) {
        focus->setFocus();
        Press(Qt::Key_M, Qt::AltModifier);
        Press(Qt::Key_5, Qt::AltModifier | Qt::KeypadModifier);
    }
    EXPECT_EQ(box.currentText(), "Difference");
    EXPECT_EQ(field->text(), "entered");
}

TEST_F(WindowKeys, OfAnEmptiedNumberUndoTakesBackNoMoreThanThat)
{
    Bind(Undo, "F2");
    CFloatEdit number(&window);
    number.show();
    number.setFocus();
    const std::function<void()> ways[] = {[&] { router.GetAction(Undo)->trigger(); }, [&] { Press(Qt::Key_F2); }};
    for (const auto& undo : ways) {
        ran.clear();
        number.selectAll();
        Press(Qt::Key_Delete);
        undo();
        EXPECT_EQ(number.text(), "0.0");
        EXPECT_THAT(ran, IsEmpty());
        undo();
        EXPECT_THAT(ran, ElementsAre(Undo));
    }
}

TEST_F(WindowKeys, AnEnabledCommandWinsOverAMnemonic)
{
    QMenu* menu = window.menuBar()->addMenu("&Create");
    menu->addAction("Item");
    window.menuBar()->show();
    Bind(CreateTab, "Alt+C");
    Press(Qt::Key_C, Qt::AltModifier);
    EXPECT_THAT(ran, ElementsAre(CreateTab));
    EXPECT_FALSE(menu->isVisible());

    disabled = CreateTab;
    Press(Qt::Key_C, Qt::AltModifier);
    EXPECT_TRUE(menu->isVisible());
}

TEST_F(WindowKeys, AnOpenMenuKeepsItsKeys)
{
    bool chosen = false;
    menu->addAction("&Window Layout", [&] { chosen = true; });
    Bind(PaneMaximize, "W");
    Bind(Delete, "Delete");
    OpenMenu();
    QTest::keyClick(menu, Qt::Key_Delete);
    QTest::keyClick(menu, Qt::Key_W);
    EXPECT_TRUE(chosen);
    EXPECT_THAT(ran, IsEmpty());
}

TEST_F(WindowKeys, NoKeyIsLostToTheMenuBar)
{
    menu->addAction("&Window Layout");
    Bind(PaneMaximize, "W");
    OpenMenu();
    QTest::keyClick(menu, Qt::Key_Escape);
    Press(Qt::Key_W);
    Press(Qt::Key_Alt);
    Press(Qt::Key_W);
    EXPECT_THAT(ran, ElementsAre(PaneMaximize, PaneMaximize));
}

TEST_F(WindowKeys, ADialogsKeysAreNotTheWindows)
{
    Bind(Delete, "Delete");
    QDialog dialog(&window);
    test::ShowActive(dialog);
    QTest::keyClick(&dialog, Qt::Key_Delete);
    EXPECT_THAT(ran, IsEmpty());
}

TEST_F(WindowKeys, AnActionShowsKeyAndStateAndHidesWithoutATarget)
{
    Bind(FileOpen, "Ctrl+O");
    const QAction* open = router.GetAction(FileOpen);
    EXPECT_EQ(open->text(), "&Open Scene...\tCtrl-O");
    EXPECT_EQ(open->toolTip(), "Open Scene (Ctrl-O)");
    disabled = FileOpen;
    router.UpdateActions();
    EXPECT_FALSE(open->isEnabled());
    EXPECT_FALSE(router.GetAction(FileSave)->isVisible());
}

} // namespace
} // namespace zelto
