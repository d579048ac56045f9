/*
 * Drives the colour widgets as a user would, typing into editors or sending mouse and key events,
 * then reads back the resulting colour and signals. The handler for a modal dialog is handed to
 * InNextDialog before the click or key that opens the dialog, since that call does not return
 * until the dialog closes. The picker tests share a fixture that resets the colour and opens the
 * popup for each key sequence.
 */
#include "controls/color/CColDispButton.h"
#include "controls/color/CColourPicker.h"
#include "controls/color/CDlgColorPicker.h"
#include "controls/color/Swatch.h"
#include "foundation/settings/ColorScheme.h"
#include "support/window/FormDriver.h"

#include <QColorDialog>
#include <QSignalSpy>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

// Pure red has lightness 0.5, and hue 0.5 turns it into cyan, {0, 1, 1}. The filter of 0.25 has no
// editor here but must survive the edits. Red may go up to 1.5; cut to 1 that colour is white,
// hence saturation 0.0.
TEST(ColorDialog, KeepsRgbAndHlsInStep)
{
    CDlgColorPicker dialog({1, 0, 0, 0.25, 0}, false, true);
    ShowActive(dialog);
    EXPECT_EQ(TextOf(dialog, "lightness"), "0.5");
    EXPECT_THROW(FindEditor(dialog, "filter"), std::runtime_error);
    Fill(dialog, "hue", "0.5");
    Fill(dialog, "transmit", "-0.5");
    EXPECT_TRUE(dialog.GetColor().IsEqual({0, 1, 1, 0.25, -0.5}));
    Fill(dialog, "red", "1.5");
    EXPECT_EQ(dialog.GetColor().red, 1.5) << "brighter than white";
    EXPECT_EQ(TextOf(dialog, "saturation"), "0.0");
    Fill(dialog, "hue", "1.5");
    EXPECT_EQ(TextOf(dialog, "hue"), "1.0");
}

TEST(ColorButton, CutsToBytesWithoutLosingAHugeNumber)
{
    // 0.5 * 255 is 127.5, which is cut to 127, not rounded to 128. Scaling -1e308 by 255 would
    // overflow to infinity, so that number must come back unchanged.
    EXPECT_EQ(CutToByte(0.5), 127 / 255.0);
    EXPECT_EQ(CutToByte(-1e308), -1e308);
}

TEST(ColorButton, ReportsOnlyARealChangeInWholeBytes)
{
    CColDispButton button;
    // 0.3 * 255 is 76.5, no whole byte, so accepting the untouched dialog must neither turn red
    // into 76 / 255 nor emit a signal.
    button.SetColour(CColorModel({0.3, 51 / 255.0, 1}));
    const QSignalSpy edited(&button, &CColDispButton::colorEdited);
    InNextDialog([](QDialog& dialog) { dialog.accept(); });
    button.click();
    InNextDialog([](QDialog& dialog) { Fill(dialog, "red", "0.5"); });
    button.click();
    EXPECT_EQ(edited.size(), 0);
    EXPECT_EQ(button.GetColour().GetRed(), 0.3);
    EXPECT_FALSE(button.IsChanged());

    InNextDialog([](QDialog& dialog) { Enter(dialog, "red", "0.5"); });
    button.click();
    EXPECT_EQ(edited.size(), 1);
    EXPECT_TRUE(button.GetColour().GetColor().IsEqual({127 / 255.0, 51 / 255.0, 1}));
    EXPECT_TRUE(button.IsChanged());
    button.SetColour(CColorModel());
    EXPECT_FALSE(button.IsChanged());
}

TEST(Swatch, InkTurnsWhiteBelowMiddleGrey)
{
    EXPECT_EQ(InkOn({128, 128, 128}), QColor(Qt::black));
    EXPECT_EQ(InkOn({127, 127, 127}), QColor(Qt::white));
}

class ColorPicker : public testing::Test {
protected:
    static constexpr Color kInitial = 0x123456;

    void Choose(const std::vector<Qt::Key>& keys)
    {
        picker.SetColour(kInitial);
        picker.click();
        QWidget* popup = QApplication::activePopupWidget();
        for (const Qt::Key key : keys)
            QTest::keyClick(popup, key);
    }
    void SetUp() override { ShowActive(picker); }

    ColorTable table;
    CColourPicker picker{table};
};

TEST_F(ColorPicker, ChoosesOnlyTheColorOfItsRole)
{
    picker.SetBkColour(0xABCDEF);
    picker.SetColourRole(CColourPicker::Role::Text);
    Choose({Qt::Key_Down, Qt::Key_Right, Qt::Key_Return});
    EXPECT_EQ(picker.GetTextColour(), 0xA52A00u);
    EXPECT_EQ(picker.GetBkColour(), 0xABCDEFu);
}

TEST_F(ColorPicker, ADoubleClickLeavesItOpen)
{
    const QPoint middle = picker.mapToGlobal(picker.rect().center());
    const auto click = [&] {
        // On a real display an open popup gets whatever the mouse does.
        const QWidget* popup = QApplication::activePopupWidget();
        QWindow* window = (popup ? popup : &picker)->windowHandle();
        QTest::mouseClick(window, Qt::LeftButton, {}, window->mapFromGlobal(middle));
    };
    click();
    // QTest spaces its clicks so that two never join; taking the interval back makes the next one
    // the second half of a double click. The third click keeps its spacing and closes the popup.
    QTest::lastMouseTimestamp -= QTest::mouseDoubleClickInterval; // which it has added
    click();
    ASSERT_TRUE(QApplication::activePopupWidget());
    click();
    EXPECT_FALSE(QApplication::activePopupWidget());
}

TEST_F(ColorPicker, KeysWalkTheBuiltInColors)
{
    using enum Qt::Key;
    // Down enters the grid at its first cell, black, and Up from there reaches the automatic
    // entry, kNoColor. Escape must give kInitial even though tracking is on and the selection has
    // moved.
    const std::pair<std::vector<Qt::Key>, Color> cases[] = {
        {{Key_Return}, kInitial},
        {{Key_Down, Key_Space}, 0x000000},
        {{Key_Down, Key_Down, Key_Right, Key_Return}, 0xFF6820},
        {{Key_Down, Key_Up, Key_Return}, kNoColor},
        {{Key_Up, Key_Return}, kNoColor},
        {{Key_Down, Key_Left, Key_Left, Key_Up, Key_Return}, 0xFFFFFF},
        {{Key_Down, Key_Right, Key_Escape}, kInitial},
    };
    picker.SetTracking(true);
    for (const auto& [keys, color] : cases) {
        Choose(keys);
        EXPECT_EQ(picker.GetColour(), color);
        EXPECT_FALSE(QApplication::activePopupWidget());
    }
}

TEST_F(ColorPicker, TheCustomEntryAsksAndMayBeCancelled)
{
    // With one cell and no automatic entry, both Up and Down lead from that cell to the custom
    // entry. The picker was built earlier, so it has to notice the new table.
    table = {{{"Only", 0xFF0000}}, 0};
    picker.SetAutomaticEntryText({});
    const QSignalSpy rejected(&picker, &CColourPicker::rejected);
    InNextDialog([](QDialog&) {});
    Choose({Qt::Key_Down, Qt::Key_Up, Qt::Key_Return});
    EXPECT_EQ(rejected.size(), 1);

    InNextDialog([](QDialog& dialog) {
        static_cast<QColorDialog&>(dialog).setCurrentColor({1, 2, 3});
        dialog.accept();
    });
    Choose({Qt::Key_Down, Qt::Key_Down, Qt::Key_Return});
    EXPECT_EQ(picker.GetColour(), 0x010203u);
    EXPECT_EQ(rejected.size(), 1);
}

} // namespace
} // namespace zelto::test
