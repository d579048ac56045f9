/*
 * Tests forms whose fields are bound to plain variables, from single editors up to dialogs and a
 * scrolling stack of pages. A field reads its variable on Reload; an entry goes back through
 * EditTarget::Edit, which runs the write, and the form then refreshes its fields and conditions.
 * Most tests therefore build fields, show the form, send input and compare both the variable and
 * the target's log. Typing alone writes nothing: Enter, loss of focus or CommitTyping does.
 */
#include "controls/Keyboard.h"
#include "controls/form/CDialogBaseNoObject.h"
#include "controls/form/CDlgCommonObject.h"
#include "controls/form/EditTarget.h"
#include "controls/form/FormDialog.h"
#include "controls/form/PathEdit.h"
#include "controls/widgets/CMenuButtonCtrl.h"
#include "controls/widgets/DialogButtons.h"
#include "controls/widgets/TextLinesEdit.h"
#include "foundation/settings/GlobalState.h"
#include "support/TestFiles.h"
#include "support/Waiting.h"
#include "support/window/FormDriver.h"

#include <QAccessible>
#include <QComboBox>
#include <QFileDialog>
#include <QMenu>
#include <QMessageBox>
#include <QPushButton>
#include <QScrollBar>
#include <QVBoxLayout>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

// Logs what kind of change a field announces and where live changes begin and end. Edit has to
// call write(), since otherwise no entry would ever reach the bound variable.
struct RecordingTarget : EditTarget {
    void Edit(Changes changes, const std::function<void()>& write) override
    {
        log += changes & Change::Shape ? "shape " : "value ";
        write();
    }
    void BeginLiveChange() override { log += "( "; }
    void EndLiveChange() override { log += ") "; }

    std::string log;
};

// The variables are declared before the form, because fields keep references to them and members
// are destroyed in reverse order. The number has more digits than its field shows, so a needless
// write of the shown text would lose some and be noticed.
class FormTest : public testing::Test {
protected:
    // Fields are added before this call, so that Reload fills them before the form appears.
    void Show()
    {
        form.Reload();
        ShowActive(form);
    }

    RecordingTarget target;
    double number = 0.1234567;
    int whole = 1;
    bool on = false;
    std::string text = "old";
    Form form{target};
};

// The soft limit of 20 stops the arrows but not the keyboard. Once 25 has been typed, a step up
// neither raises it nor pulls it back to 20. A number of 400 digits is beyond the range of a
// double and is refused.
TEST_F(FormTest, OnlyTypingWidensASoftRange)
{
    CNumericEdit& edit = *form.Integer("whole", "W", Range{1, 20}.Soft(), whole).Get();
    Show();
    edit.stepBy(100);
    EXPECT_EQ(whole, 20);
    Fill(form, "whole", "25");
    edit.stepBy(1);
    EXPECT_EQ(whole, 25);
    Fill(form, "whole", QString(400, u'9'));
    EXPECT_EQ(whole, 25);
}

TEST_F(FormTest, ChoicesFollowTheirEntriesAndRowsTheirConditions)
{
    std::vector<ChoiceEntry> entries{{"seven", 7}};
    // The entries are asked for again at each refresh, so the one added later appears without
    // rebuilding the box. At the start the value is 1, which no entry has, hence index -1.
    const auto choices = [&] { return entries; };
    QComboBox& box = *form.ValueChoice("choice", "C", choices, whole).Get();
    QWidget& note = *form.Note("Seven").ShownWhen([&] { return whole == 7; }).Get();
    form.Radio("radio", "R", 2, {"zero", "one"}, whole);
    Show();
    EXPECT_EQ(box.currentIndex(), -1);
    EXPECT_FALSE(note.isVisible());

    QTest::keyClick(&box, Qt::Key_Down);
    EXPECT_EQ(whole, 7);
    EXPECT_TRUE(note.isVisible());
    EXPECT_FALSE(IsChecked(form, "radio1"));

    entries.push_back({"none", 0});
    // Radio buttons and box share one variable. The click writes 0, and the refresh that follows
    // makes the box find its new entry for 0.
    Click(form, "radio0");
    EXPECT_EQ(box.currentText(), "none");
}

TEST_F(FormTest, LinesAreWrittenOnceAndOnlyWhenTyped)
{
    text = "a\r\nb";
    TextLinesEdit& edit = *form.TextLines("text", "T", 3, text).Get();
    Show();
    edit.setFocus();
    // Nothing has been typed, so the text must keep its "\r\n"; writing back the editor's text
    // would turn it into "\n".
    CommitTyping();
    EXPECT_EQ(text, "a\r\nb");
    // In a field of several lines the Enter key starts a new line and does not commit. The text is
    // written once, when the focus leaves, which gives a single "value ".
    Enter(form, "text", "one");
    QTest::keyClicks(&edit, "two");
    edit.clearFocus();
    EXPECT_EQ(text, "one\ntwo");
    EXPECT_EQ(target.log, "value ");
}

TEST_F(FormTest, WritesOnlyWhatTheUserChanged)
{
    form.Number("number", "N", {0, 1}, number, Change::Shape);
    form.Check("on", "On", on);
    form.Text("text", "T", text);
    form.Choice("choice", "C", {"a", "b", "c"}, whole);
    Show();
    // This is what the field already shows for 0.1234567, so entering it is no change and the
    // hidden digits survive.
    Fill(form, "number", "0.123");
    Fill(form, "text", "old");
    EXPECT_EQ(target.log, "");

    Click(form, "on");
    Fill(form, "text", "new");
    QTest::keyClick(&FindEditor(form, "choice"), Qt::Key_Down);
    EXPECT_EQ(std::tuple(number, on, text, whole), std::tuple(0.1234567, true, "new", 2));

    auto& edit = FindEditor<CNumericEdit>(form, "number");
    // A click on an arrow is a live change, so its write is logged between parentheses. It is a
    // "shape " because the field was created with Change::Shape.
    QTest::mouseClick(&edit, Qt::LeftButton, {}, UpperArrowOf(edit));
    EXPECT_EQ(target.log, "value value value ( shape ) ");
}

TEST_F(FormTest, ShowsWhatWasReallyStored)
{
    // The setter stores only even numbers: 7 / 2 * 2 gives 6. The field must read the value back
    // after writing, and the label that depends on it must follow with 12.
    form.Number("even", "N", {0, 10, 0}, {[&] { return whole; }, [&](double value) { whole = int(value) / 2 * 2; }});
    form.Label("twice", "L", [&] { return QString::number(2 * whole); });
    Show();
    Enter(form, "even", "7");
    EXPECT_EQ(TextOf(form, "even"), "6");
    EXPECT_EQ(TextOf(form, "twice"), "12");
}

// A text field is announced by its caption without the mnemonic sign. A label is announced by its
// own text, because its caption alone would leave the value unheard.
TEST_F(FormTest, AScreenReaderNamesFieldsByTheirCaptionAndReadsTheTextOfLabels)
{
    form.Text("text", "&Name:", text);
    form.Label("label", "Type:", [] { return QString("Sphere"); });
    Show();
    const auto heard = [&](const char* key) {
        return QAccessible::queryAccessibleInterface(&FindEditor(form, key))->text(QAccessible::Name).toStdString();
    };
    EXPECT_EQ(heard("text"), "Name:");
    EXPECT_EQ(heard("label"), "Sphere");
}

TEST_F(FormTest, IntegerFieldsCutFractions)
{
    form.Integer("field", "I", -9, 9, whole);
    Show();
    // Fractions are cut toward zero, so -2.7 becomes -2 and not -3.
    for (const auto& [typed, value] : {std::pair{"2.7", 2}, {"-2.7", -2}}) {
        Enter(form, "field", typed);
        EXPECT_EQ(whole, value) << typed;
    }
}

TEST_F(FormTest, AllConditionsOfARowMustHold)
{
    form.Section(
            "S",
            [&] { form.Line("L", [&] { form.Float("inner", "X", number).EnabledWhen([&] { return whole > 0; }); }); })
        .EnabledWhen([&] { return on; });
    for (const auto& [section, row] : {std::pair{false, 1}, {true, 0}, {true, 1}}) {
        // The variables are set behind the form's back, so the conditions are evaluated again only
        // by Reload.
        on = section;
        whole = row;
        form.Reload();
        EXPECT_EQ(IsEnabled(form, "inner"), section && row);
    }
}

TEST_F(FormTest, TypedTextIsWrittenBeforeACommandButNotByAnInactiveForm)
{
    form.Float("number", "N", number);
    Show();
    // TypeOnly leaves the text uncommitted, the state in which a command may find the form.
    TypeOnly(form, "number", "2");
    CommitTyping();
    EXPECT_EQ(number, 2);

    form.SetActive(false);
    Fill(form, "number", "3");
    EXPECT_EQ(number, 2);
}

// Shows one field of each kind before every test. The number and float fields are bound to the
// same variable, so an entry in one also changes the other.
class EachField : public FormTest {
protected:
    void SetUp() override
    {
        form.Number("number", "N", {0, 10}, number);
        form.Float("float", "F", number);
        form.Text("text", "T", text);
        Show();
    }

    static constexpr const char* kKeys[] = {"number", "float", "text"};
};

// The news of one entry arrives when a quick typist is already in the next field.
TEST_F(EachField, KeepsWhatIsBeingTypedThroughAReload)
{
    for (const char* key : kKeys) {
        // "2." is unfinished on purpose: a reload that refreshed this field would replace it with
        // a formatted number.
        TypeOnly(form, key, "2.");
        form.Reload();
        EXPECT_EQ(TextOf(form, key), "2.") << key;
    }
}

// While a field counts as modified, Undo is its own and not the scene's.
TEST_F(EachField, IsSelectedAndNoLongerModifiedOnceItsTextIsEntered)
{
    for (const char* key : kKeys) {
        // The second 2.5 changes nothing and so causes no write, yet the field must be selected
        // and unmodified after it too.
        for (const char* typed : {"2.5", "2.5", "1.5"}) {
            Enter(form, key, typed);
            EXPECT_FALSE(LineEditOf(&FindEditor(form, key))->isModified()) << key << typed;
            EXPECT_EQ(LineEditOf(&FindEditor(form, key))->selectedText(), typed) << key;
        }
    }
}

// Nothing here lets the program look after other events: the user types while it is busy.
TEST_F(EachField, WhatIsTypedAfterADoubleClickReplacesTheWholeNumber)
{
    // Each entry is what the hand does between the double click and the typing: nothing, a move of
    // one pixel, or a third click, which would usually just place the caret.
    const std::pair<const char*, std::function<void(QLineEdit&, QPoint)>> hands[] = {
        {"still", [](QLineEdit&, QPoint) {}},
        {"shaking", [](QLineEdit& field, QPoint point) { DragTo(field, point + QPoint(1, 1)); }},
        {"clicking once more",
         [](QLineEdit& field, QPoint point) { QTest::mouseClick(&field, Qt::LeftButton, {}, point); }},
    };
    for (const char* key : {"number", "float"}) {
        for (const auto& [hand, work] : hands) {
            Enter(form, key, "2.5");
            QLineEdit& field = *LineEditOf(&FindEditor(form, key));
            const QPoint point(10, field.height() / 2);
            QTest::mouseDClick(&field, Qt::LeftButton, {}, point);
            work(field, point);
            // The keys go to the widget that has the focus, as real typing would, and not straight
            // to the field.
            QTest::keyClicks(QApplication::focusWidget(), "7");
            EXPECT_EQ(TextOf(form, key), "7") << key << " " << hand;
        }
    }
}

TEST_F(FormTest, SelectsOnClickWhenTheUserWantsIt)
{
    GlobalState options;
    options.SelectOnClick = true;
    form.UseOptions(options);
    form.Check("on", "On", on);
    form.Float("float", "F", number);
    form.Number("number", "N", {0, 10}, number);
    Show();
    for (const char* key : {"float", "number"}) {
        QLineEdit& field = *LineEditOf(&FindEditor(form, key));
        const QPoint start(3, field.height() / 2);
        QTest::mouseClick(&field, Qt::LeftButton, {}, start);
        EXPECT_EQ(field.selectedText(), field.text()) << key;
        QTest::mouseClick(&field, Qt::LeftButton, {}, start);
        EXPECT_EQ(field.selectedText(), "") << "the next one places the caret";

        // Moving the focus away makes the next press a first click again. Dragging over three
        // characters must then select just these and not the whole text.
        FindEditor(form, "on").setFocus();
        QTest::mousePress(&field, Qt::LeftButton, {}, start);
        DragTo(field, start + QPoint(field.fontMetrics().horizontalAdvance(field.text().left(3)), 0));
        QTest::mouseRelease(&field, Qt::LeftButton);
        EXPECT_EQ(field.selectedText(), field.text().left(3)) << "a drag selects what it crosses";
    }
}

TEST_F(FormTest, AFolderComesBackWithItsSeparatorAndOnlyWhenItIsNew)
{
    const TempFolder folder;
    form.Path("path", "P", new CFolderNameCtrl("Folder"), text);
    Show();
    // The second round picks the same folder again and must not write, so the log holds one "value
    // ".
    for (int round = 0; round < 2; ++round) {
        InNextDialog([&](QDialog& dialog) {
            // fileNameEdit is the object name of the line edit in Qt's own file dialog.
            dialog.findChild<QLineEdit*>("fileNameEdit")->setText(QString::fromStdString(folder.Path()));
            dialog.accept();
        });
        FindEditor<PathEdit>(form, "path").Browse();
    }
    EXPECT_EQ(text, folder.Path());
    EXPECT_EQ(target.log, "value ");
}

TEST_F(FormTest, AFileToWriteThatExistsNeedsAYes)
{
    const TempFolder folder;
    WriteFile(folder.File("old.txt"), "old");
    form.Path("path", "P", new CFileNameCtrl(CFileNameCtrl::Mode::FileToWrite, "File", "Texts (*.txt)"), text);
    Show();
    for (const auto answer : {QMessageBox::No, QMessageBox::Yes}) {
        InNextDialog([&](QDialog& dialog) {
            dialog.findChild<QLineEdit*>("fileNameEdit")->setText(QString::fromStdString(folder.File("old.txt")));
            dialog.accept();
            // The handler for the question is set once the file dialog has been accepted, so that
            // it is the next dialog to be answered. After No one more dialog is expected; its
            // handler chooses nothing, and the text stays as it was.
            InNextDialog([&](QDialog& question) {
                EXPECT_TRUE(question.property("text").toString().endsWith("Replace existing file?"));
                static_cast<QMessageBox&>(question).button(answer)->click();
                if (answer == QMessageBox::No)
                    InNextDialog([](QDialog&) {});
            });
        });
        FindEditor<PathEdit>(form, "path").Browse();
        EXPECT_EQ(text == folder.File("old.txt"), answer == QMessageBox::Yes);
    }
}

TEST(FormDialogTest, StartsInTheFirstFieldAndTakesTheLastEntryAtOk)
{
    double value = 1;
    FormDialog dialog("Title");
    dialog.GetForm().Number("value", "V", {0, 10}, value);
    ShowActive(dialog);
    EXPECT_TRUE(FindEditor(dialog, "value").hasFocus());
    EXPECT_EQ(TextOf(dialog, "value"), "1.0");
    TypeOnly(dialog, "value", "4");
    // click() does not move the focus, so the dialog has to commit the typed 4 itself before it
    // closes.
    dialog.GetButtons().button(QDialogButtonBox::Ok)->click();
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    EXPECT_EQ(value, 4);
}

TEST(FormDialogTest, StaysOpenOnceOnANumberThatWasRefused)
{
    for (const char* key : {"number", "float"}) {
        for (const bool byMouse : {false, true}) {
            SCOPED_TRACE(key + std::string(byMouse ? " by mouse" : " by Enter"));
            double value = 1;
            FormDialog dialog("Title");
            dialog.GetForm().Number("number", "N", {0, 10}, value);
            dialog.GetForm().Float("float", "F", value);
            ShowActive(dialog);
            QPushButton* ok = dialog.GetButtons().button(QDialogButtonBox::Ok);
            // "3-2" is no number. Return leaves the focus in the field, while a mouse click may
            // move it to the button first; either way the dialog must stay open, with the field
            // focused and its text selected.
            if (TypeOnly(dialog, key, "3-2"); byMouse)
                QTest::mouseClick(ok, Qt::LeftButton);
            else
                QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
            ASSERT_TRUE(dialog.isVisible());
            QLineEdit* field = LineEditOf(&FindEditor(dialog, key));
            EXPECT_TRUE(field->hasFocus());
            EXPECT_EQ(field->selectedText(), field->text());

            // This time the bad text is left by Tab before OK is clicked. The refusal then lies in
            // the past, so the dialog closes and the value is still 1.
            TypeOnly(dialog, key, "6-");
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            QTest::mouseClick(ok, Qt::LeftButton);
            EXPECT_FALSE(dialog.isVisible()) << "the user went on with the old number";
            EXPECT_EQ(value, 1);
        }
    }
}

// Desktops order dialog buttons differently, so the Tab order has to follow the positions on the
// screen and not the order of creation. Layout -1 stands for the desktop's own order; the other
// two are forced by a style sheet on the same dialog.
TEST(DialogButtons, TheTabKeyGoesAlongThemWhereverTheDesktopPutsThem)
{
    const auto expectInOrder = [](QDialog& dialog, const QDialogButtonBox& buttons) {
        for (const int layout : {-1, int(QDialogButtonBox::KdeLayout), int(QDialogButtonBox::GnomeLayout)}) {
            if (layout >= 0)
                dialog.setStyleSheet(QString("QDialogButtonBox { button-layout: %1 }").arg(layout));
            ShowActive(dialog);
            FindEditor(dialog, "name").setFocus();
            for (int place = -1, count = 0; count < buttons.buttons().size(); ++count) {
                QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
                const QWidget& reached = *QApplication::focusWidget();
                EXPECT_EQ(reached.parentWidget(), &buttons) << layout;
                // std::exchange hands back the previous x and stores the new one, so each Tab must
                // land further right than the last. Starting at -1 lets the first button be at 0.
                EXPECT_GT(reached.x(), std::exchange(place, reached.x())) << layout;
            }
        }
    };
    std::string name;
    FormDialog form("Title");
    form.GetForm().Text("name", "N", name);
    form.GetButtons().addButton("Reset", QDialogButtonBox::ResetRole);
    expectInOrder(form, form.GetButtons());

    QDialog plain;
    auto* rows = new QVBoxLayout(&plain);
    auto* buttons = new DialogButtons(QDialogButtonBox::Close);
    buttons->addButton("Detach", QDialogButtonBox::ActionRole);
    auto* field = new QLineEdit;
    // The check starts from the editor called "name", so the plain dialog needs one as well.
    field->setObjectName("name");
    rows->addWidget(field);
    rows->addWidget(buttons);
    expectInOrder(plain, *buttons);
}

TEST(MenuButton, OpensItsMenuBelowItsMiddle)
{
    QWidget window;
    window.resize(600, 100);
    CMenuButtonCtrl button(
        "Limits", [](QMenu& menu) { menu.addAction("An item that is much wider than the button"); }, &window);
    button.move(250, 10);
    ShowActive(window);
    QRect menu;
    QTimer watch;
    // The timer finds the menu even if the click does not return until the menu has closed. It
    // notes the geometry first and then closes the popup.
    QObject::connect(&watch, &QTimer::timeout, [&] {
        if (QWidget* popup = QApplication::activePopupWidget()) {
            menu = popup->geometry();
            popup->close();
        }
    });
    watch.start(5);
    QTest::mouseClick(&button, Qt::LeftButton);
    ASSERT_TRUE(WaitUntil([&] { return menu.isValid(); }));
    const QRect place(button.mapToGlobal(QPoint()), button.size());
    // Only a menu wider than its button shows whether it is centred or merely aligned at one side.
    EXPECT_GT(menu.width(), place.width());
    EXPECT_NEAR(menu.center().x(), place.center().x(), 1);
    EXPECT_NEAR(menu.top(), place.bottom(), 2);
}

// Puts pages into a scrolling stack. The rows of a page are all bound to the same number and are
// named after the page's key, such as "page0". ShowPages handles pending events, so that the
// layout is settled before positions are read.
class PageStack : public FormTest {
protected:
    CDialogBaseNoObject* MakePage(const QString& key, int rows)
    {
        auto* page = new CDialogBaseNoObject(key, target);
        for (int row = 0; row < rows; ++row)
            page->GetForm().Number(key + QString::number(row), "N", {}, number);
        return page;
    }
    void ShowPages(const QWidgetList& pages)
    {
        stack.SetDialogs(pages);
        stack.resize(300, 200);
        ShowActive(stack);
        QApplication::processEvents();
    }

    CDlgCommonObject stack;
    QScrollBar& bar = *stack.verticalScrollBar();
};

// The scroll position outlives only a SetDialogs with the same pages. Expanding the first page,
// changing the height and showing another list each bring it back to 0.
TEST_F(PageStack, KeepsItsPlaceAndWhatIsCollapsed)
{
    CDialogBaseNoObject* first = MakePage("first", 3);
    CDialogBaseNoObject* second = MakePage("second", 20);
    ShowPages({first, second});
    const int top = second->y();
    Click(*first, "title");
    EXPECT_TRUE(WaitUntil([&] { return second->y() < top; }));

    bar.setValue(50);
    stack.SetDialogs({first, second});
    EXPECT_EQ(bar.value(), 50);
    first->Expand();
    EXPECT_EQ(bar.value(), 0);
    first->Collapse();
    bar.setValue(50);
    stack.resize(300, 220);
    EXPECT_EQ(bar.value(), 0);
    bar.setValue(50);
    stack.SetDialogs({second});
    EXPECT_EQ(bar.value(), 0);
    // A page that drops out of the list is hidden, not destroyed. It can be put back later and is
    // still collapsed.
    EXPECT_FALSE(first->isVisible());
    stack.SetDialogs({second, first});
    EXPECT_TRUE(first->IsCollapsed());
    EXPECT_FALSE(first->GetForm().isVisible());
}

TEST_F(PageStack, ScrollsWhenItsBackgroundIsDragged)
{
    CDialogBaseNoObject* page = MakePage("page", 20);
    ShowPages({page});
    // The point lies close to the left edge, on the form's background beside the fields. Dragging
    // from 100 up to 60 scrolls down by 40.
    QTest::mousePress(&page->GetForm(), Qt::LeftButton, {}, {2, 100});
    DragTo(page->GetForm(), {2, 60});
    EXPECT_EQ(bar.value(), 40);
    QTest::mouseRelease(&page->GetForm(), Qt::LeftButton);
}

TEST_F(PageStack, ScrollsAsFarForANotchOfTheWheelAsForItsParts)
{
    ShowPages({MakePage("page", 20)});
    const auto turn = [&](int angle) {
        QWheelEvent event({2, 2}, {}, {}, {0, angle}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(stack.viewport(), &event);
    };
    turn(-120);
    EXPECT_EQ(bar.value(), 25);
    // Sixty parts of -2 make one notch of -120, worth 25 pixels. Each part is worth less than half
    // a pixel, so the remainders have to be added up; rounding each one alone would never move the
    // bar.
    for (int part = 0; part < 60; ++part)
        turn(-2);
    EXPECT_EQ(bar.value(), 50);
    // Three notches up would be 75 pixels, but only 50 are left, so the bar stops at 0.
    turn(360);
    EXPECT_EQ(bar.value(), 0);
}

TEST_F(PageStack, TheWheelPassesTheFieldThatHasTheKeyboard)
{
    CDialogBaseNoObject* page = MakePage("page", 1);
    page->GetForm().Choice("choice", "C", {"a", "b", "c"}, whole);
    ShowPages({page});
    for (const char* key : {"page0", "choice"}) {
        QWidget& field = FindEditor(stack, key);
        field.setFocus();
        QWheelEvent event({9, 9}, {}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&field, &event);
        // An event left unaccepted is free to travel on to the stack and scroll it. Neither field
        // may use it to change its value, even while it has the focus.
        EXPECT_FALSE(event.isAccepted()) << key;
    }
    EXPECT_EQ(whole, 1);
    EXPECT_EQ(number, 0.1234567);
}

TEST_F(PageStack, TabGoesFromTopToBottom)
{
    QWidget* lower = MakePage("lower", 1);
    QWidget* upper = MakePage("upper", 2);
    // The lower page is shown first and the upper one is added above it later, so following the
    // order of insertion would send Tab the wrong way. The "title" on the way belongs to the lower
    // page.
    ShowPages({lower});
    ShowPages({upper, lower});
    FindEditor(stack, "upper0").setFocus();
    for (const char* next : {"upper1", "title", "lower0"}) {
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(QApplication::focusWidget()->objectName().toStdString(), next);
    }
}

} // namespace
} // namespace zelto::test
