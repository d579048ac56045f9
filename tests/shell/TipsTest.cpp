/*
 * Checks how tips are cut out of a text and how the dialog goes on to the next one each time it
 * opens.
 */
#include "shell/help/CDlgTips.h"
#include "support/TestFiles.h"
#include "support/window/FormDriver.h"

#include <QCheckBox>

#include <gmock/gmock.h>

namespace zelto {
namespace {

TEST(TipReader, ReadsOneTipAndAlwaysEnds)
{
    // The position is an offset into the content: in the fourth case the first tip and its end
    // mark fill offsets 0 to 7, so 8 is the S of Second. With no tip left after it, or with 999,
    // reading starts again from the top.
    const struct {
        const char* content;
        int position;
        const char* heading;
        const char* text;
    } cases[] = {
        {"!Saving\nSave often.\n#\nNext\n#\n", 0, "Saving", "Save often. "},
        {"; note\r\nOne\r\n two\r\n  \r\nThree\r\n#", 0, "", "One  two \n\nThree "},
        {"No end mark, no line end", 0, "", "No end mark, no line end "},
        {"First\n#\nSecond\n#\n", 8, "", "Second "},
        {"First\n#\n\n; the end\n", 8, "", "First "},
        {"First\n#\n", 999, "", "First "},
        {"", 0, "", ""},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.content);
        const Tip tip = TipReader(expected.content, expected.position).Next();
        EXPECT_EQ(tip.heading.toStdString(), expected.heading);
        EXPECT_EQ(tip.text.toStdString(), expected.text);
    }
}

TEST(CDlgTips, GoesOnAfterTheLastTipShownAndCanBeSwitchedOff)
{
    const test::TempFolder home;
    test::WriteFile(home.File("tips.txt"), "!One\na\n#\nb\n#\n");
    EXPECT_TRUE(CDlgTips::IsShownAtStartup());
    for (const char* heading : {"One", "Did you know...", "One"}) {
        CDlgTips dialog(home.Path(), nullptr);
        EXPECT_EQ(test::TextOf(dialog, "heading"), heading);
        dialog.findChild<QCheckBox*>()->setChecked(false);
        // The place reached and the check box are kept although the dialog is rejected.
        dialog.reject();
    }
    EXPECT_FALSE(CDlgTips::IsShownAtStartup());
}

} // namespace
} // namespace zelto
