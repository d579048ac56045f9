/*
 * Drives a tabbed sheet and a plain dialog through key presses and clicks, then checks what
 * reached the bound variables. The pages of ThreePages and the sheet itself append to one log
 * string, so a single comparison proves which pages were built, which calls they got and in what
 * order. HighSheet and FormDialog share one filler with 100 rows to check scrolling.
 */
#include "controls/form/Sheet.h"
#include "controls/form/FormDialog.h"
#include "controls/form/ScreenRoom.h"
#include "controls/widgets/TextLinesEdit.h"
#include "support/window/FormDriver.h"

#include <QScreen>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

struct LoggingPage : SheetPage {
    LoggingPage(std::string& log, std::string name) : log(log), name(std::move(name)) {}
    void Apply() override { log += "apply-" + name + ' '; }
    void Cancel() override { log += "cancel-" + name + ' '; }

    std::string& log;
    std::string name;
};

struct ThreePages : Sheet {
    ThreePages() : Sheet("Sheet", {30, 8}, nullptr)
    {
        for (const HelpTopic topic : {HelpTopic::Fog, HelpTopic::Media, HelpTopic::Snap}) {
            // The callback runs when a page is first opened, so the current index names the page
            // being built. A page that was not opened leaves no trace in the log.
            AddPage("Page", topic, [this] {
                auto* page = new LoggingPage(log, std::to_string(GetCurrentPage()));
                page->Number("number", "N", {0, 10}, number);
                page->TextLines("text", "T", 2, text);
                return page;
            });
        }
    }
    void Commit() override { log += "commit "; }

    std::string log;
    std::string text;
    double number = 0;
};

TEST(Sheet, EnterAppliesTheOpenedPagesAndCommitsOnce)
{
    ThreePages sheet;
    sheet.SetCurrentPage(2);
    ShowActive(sheet);
    // Return belongs to the text in a field of several lines: it ends up as the newline in
    // "line\n", and the sheet stays open.
    Enter(sheet, "text", "line");
    EXPECT_TRUE(sheet.isVisible());
    // Page 2 is the last, so Ctrl+Tab wraps round to page 0, whose topic is Fog.
    QTest::keyClick(sheet.focusWidget(), Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_EQ(HelpTopicOf(&FindEditor(sheet, "ok")), HelpTopic::Fog);
    // This dialog has no topic of its own and gets the one of its parent's current page.
    const QDialog openedByIt(&sheet);
    EXPECT_EQ(HelpTopicOf(&openedByIt), HelpTopic::Fog);
    Enter(sheet, "number", "3");
    EXPECT_FALSE(sheet.isVisible());
    EXPECT_EQ(sheet.log, "apply-0 apply-2 commit ");
    EXPECT_EQ(sheet.text, "line\n");
    EXPECT_EQ(sheet.number, 3);
}

TEST(Sheet, ApplyIsAvailableAfterAnEntry)
{
    ThreePages sheet;
    // An index beyond the three pages must do no harm; the log below shows that page 0 was opened.
    sheet.SetCurrentPage(9);
    ShowActive(sheet);
    EXPECT_FALSE(IsEnabled(sheet, "apply"));
    Fill(sheet, "number", "3");
    Click(sheet, "apply");
    EXPECT_FALSE(IsEnabled(sheet, "apply"));
    Click(sheet, "cancel");
    EXPECT_EQ(sheet.log, "apply-0 commit cancel-0 ");
}

struct HighSheet : Sheet {
    HighSheet() : Sheet("Sheet", {30, 200}, nullptr) {}
    using Sheet::AddPage;
    void Commit() override {}
};

TEST(Sheet, WhatIsHigherThanTheScreenScrollsAboveTheButtons)
{
    double number = 0;
    const auto fill = [&number](Form& form) {
        for (int row = 0; row < 100; ++row)
            form.Number(QString::number(row), "N", {0, 10}, number);
    };
    const auto expectFitting = [](QDialog& dialog) {
        ShowActive(dialog);
        EXPECT_LE(dialog.height(), GetScreenRoom(*dialog.screen()).height());
        // Backtab moves the keyboard from row 99 to the row before it. The last row must still be
        // in view then, not hidden behind the buttons.
        QWidget& last = TypeOnly(dialog, "99", "7");
        QTest::keyClick(&last, Qt::Key_Backtab);
        EXPECT_FALSE(last.visibleRegion().isEmpty());
    };
    HighSheet sheet;
    sheet.AddPage("Page", HelpTopic::Fog, [&fill] {
        auto* page = new SheetPage;
        fill(*page);
        return page;
    });
    expectFitting(sheet);
    FormDialog dialog("Dialog");
    fill(dialog.GetForm());
    expectFitting(dialog);

    dialog.hide();
    dialog.setContentsMargins(0, 100, 0, 0); // as if the screen were less high now
    dialog.show();
    EXPECT_TRUE(dialog.isVisible());
}

} // namespace
} // namespace zelto::test
