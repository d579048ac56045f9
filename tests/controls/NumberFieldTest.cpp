#include "controls/Keyboard.h"
#include "controls/number/CFloatEdit.h"
#include "controls/number/CNumericSliderEdit.h"
#include "controls/number/CSlider.h"
#include "controls/number/NumberText.h"
#include "controls/number/ShownNumber.h"
#include "controls/spare/CPositiveFloatEdit.h"
#include "support/Waiting.h"
#include "support/window/FormDriver.h"

#include <QSignalSpy>
#include <QVBoxLayout>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

class NumberField : public testing::Test {
protected:
    template <class Editor>
    Editor& Show(Editor* editor)
    {
        editor->setObjectName("field");
        (new QVBoxLayout(&window))->addWidget(editor);
        ShowActive(window);
        return *editor;
    }
    std::string Text() const { return TextOf(window, "field"); }

    QWidget window;
};

TEST(ShownNumber, AZeroHasNoSign)
{
    const std::tuple<double, int, const char*> cases[] = {
        {-0.0, 3, "0.0"}, {-0.0004, 3, "0.0"}, {-0.4, 0, "0"}, {-0.001, 3, "-0.001"}, {-10, 0, "-10"}};
    for (const auto& [value, decimals, text] : cases)
        EXPECT_EQ(ShownNumber(value, decimals).toStdString(), text);
    EXPECT_EQ(WithoutMinusOfZero("-0.00e+00").toStdString(), "0.00e+00");
}

TEST_F(NumberField, OnlyLoadedValuesWidenALooseRange)
{
    auto& edit = Show(new CNumericEdit({1, 2, 2}));
    edit.SetValue(0.995);
    EXPECT_EQ(Text(), "1.0");
    EXPECT_EQ(edit.GetRange().minimum, 1);

    edit.SetValue(0.5);
    EXPECT_EQ(edit.GetRange().minimum, 0.5);
    Enter(window, "field", "1.5");
    Enter(window, "field", "0.3");
    EXPECT_EQ(edit.GetValue(), 0.5);

    edit.SetRange({1, 2, 2, 0, true});
    edit.SetValue(7);
    EXPECT_EQ(edit.GetValue(), 2);

    edit.SetRange({0, 0, 2});
    Enter(window, "field", "-1000000");
    EXPECT_EQ(edit.GetValue(), -1e6);
}

TEST_F(NumberField, TakesWhatIsTyped)
{
    const struct {
        double loaded;
        const char* typed;
        double value;
        const char* shown;
    } cases[] = {
        {1.5, "2,5", 2.5, "2.5"},
        {1.5, "1.50", 1.5, "1.5"},
        {1.5, "1-2", 1.5, "1.5"},
        {1.5, "", 1.5, "1.5"},
        {1.5, "x2e", 2, "2.0"},
        {0.1234567, "0.123", 0.1234567, "0.123"},
        {1.5, "0.1234567", 0.1234567, "0.123"},
        {1.5, "-0.0001", -0.0001, "0.0"},
    };
    auto& edit = Show(new CNumericEdit({-10, 10, 3}));
    for (const auto& each : cases) {
        SCOPED_TRACE(each.typed);
        const QSignalSpy edited(&edit, &CNumericEdit::valueEdited);
        edit.SetValue(each.loaded);
        Enter(window, "field", each.typed);
        EXPECT_EQ(edit.GetValue(), each.value);
        EXPECT_EQ(Text(), each.shown);
        EXPECT_EQ(edited.size(), each.value != each.loaded);
        EXPECT_TRUE(edit.hasFocus());
        EXPECT_EQ(edit.findChild<QLineEdit*>()->selectedText(), each.shown);
    }
}

TEST(Spin, StepsGrowWhileItIsHeld)
{
    for (const auto& [held, steps] : {std::pair{249, 1}, {2149, 20}, {2151, 30}, {5151, 370}, {8151, 2070}}) {
        CSpin spin(+1, 0, {1, 100, 1000});
        double value = 0;
        for (int time = 0; time <= held; time += spin.GetDelay())
            value = spin.Step(value, {});
        EXPECT_EQ(value, steps) << held;
    }
    EXPECT_EQ(CSpin(-1, 0, {1, 100, 1000}).Step(0, Qt::ControlModifier), -10);
}

TEST(Spin, DragsInWholeStepsWithoutJumps)
{
    CSpin spin(+1, 500, {1, 100, 1000});
    EXPECT_FALSE(spin.Drag(7, 502, {}));
    EXPECT_EQ(spin.Drag(7, 503, {}), 6) << "rounded down";
    EXPECT_EQ(spin.Drag(6, 491, {}), 7);
    EXPECT_EQ(spin.Drag(7, 400, {}), 17);
    EXPECT_EQ(spin.Drag(17, 400, Qt::ControlModifier), 17);
    EXPECT_EQ(spin.Drag(17, 390, Qt::ControlModifier), 27);
    EXPECT_EQ(spin.Drag(27, 390, Qt::ShiftModifier), 27);
    EXPECT_EQ(spin.Drag(27, 190, Qt::ShiftModifier), 29);
    EXPECT_EQ(spin.Drag(29, -10, Qt::ShiftModifier | Qt::ControlModifier), 31) << "the first key counts";
}

TEST_F(NumberField, APressIsOneLiveChangeThatStartsFromTheTypedText)
{
    auto& edit = Show(new CNumericEdit({0, 100, 0}));
    QStringList log;
    QObject::connect(&edit, &CNumericEdit::dragStarted, [&] { log << "begin"; });
    QObject::connect(&edit, &CNumericEdit::valueEdited, [&](double value) { log << QString::number(value); });
    QObject::connect(&edit, &CNumericEdit::dragFinished, [&] { log << "end"; });

    TypeOnly(window, "field", "5");
    const QPoint arrow = UpperArrowOf(edit);
    QTest::mousePress(&edit, Qt::LeftButton, {}, arrow);
    DragTo(edit, arrow - QPoint(0, 10000));
    window.hide(); // in place of the release, which then never comes
    EXPECT_EQ(log.join(' ').toStdString(), "5 begin 6 100 end");
}

TEST_F(NumberField, ADragEndsWhenADialogTakesTheKeyboard)
{
    auto& field = Show(new CNumericSliderEdit({0, 100, 0}));
    CNumericEdit& edit = field.GetEdit();
    const std::pair<QWidget*, QPoint> handles[] = {{&edit, UpperArrowOf(edit)}, {&field.GetSlider(), {0, 5}}};
    for (const auto& [handle, point] : handles) {
        ShowActive(window);
        const QSignalSpy finished(&edit, &CNumericEdit::dragFinished);
        QTest::mousePress(handle, Qt::LeftButton, {}, point);
        QDialog dialog(&window);
        ShowActive(dialog);
        EXPECT_EQ(finished.size(), 1);

        const double value = edit.GetValue();
        DragTo(*handle, {1000, -1000});
        EXPECT_EQ(edit.GetValue(), value);
        QTest::mouseRelease(handle, Qt::LeftButton);
    }
}

TEST_F(NumberField, StepsLeaveNoRoundingNoiseAndKeepFinerDigits)
{
    auto& edit = Show(new CNumericEdit({-1, 1, 1}));
    for (const int steps : {1, 1, 1, -1, -1, -1})
        edit.stepBy(steps);
    EXPECT_EQ(edit.GetValue(), 0);
    edit.SetValue(0.125);
    edit.stepBy(1);
    EXPECT_DOUBLE_EQ(edit.GetValue(), 0.225);
}

TEST_F(NumberField, RepeatsWhileHeld)
{
    auto& edit = Show(new CNumericEdit({0, 100, 0}));
    QTest::mousePress(&edit, Qt::LeftButton, {}, UpperArrowOf(edit));
    EXPECT_TRUE(WaitUntil([&] { return edit.GetValue() >= 3; }));
    QTest::mouseRelease(&edit, Qt::LeftButton, {}, UpperArrowOf(edit));
}

TEST_F(NumberField, TheSliderJumpsToTheClickAndFollowsTheValue)
{
    auto& field = Show(new CNumericSliderEdit({0, 10, 0}));
    CSlider& slider = field.GetSlider();
    const QSignalSpy finished(&field.GetEdit(), &CNumericEdit::dragFinished);
    QTest::mouseClick(&slider, Qt::LeftButton, {}, slider.rect().center() - QPoint(1, 0));
    EXPECT_EQ(field.GetEdit().GetValue(), 5) << "whole, as it is shown";
    EXPECT_EQ(finished.size(), 1);

    field.GetEdit().SetValue(20);
    field.GetEdit().SetValue(5);
    EXPECT_EQ(slider.value(), slider.maximum() / 4);

    field.GetEdit().SetRange({3, 3});
    QTest::mouseClick(&slider, Qt::LeftButton);
    EXPECT_EQ(field.GetEdit().GetValue(), 5);
}

TEST(Slider, EachRowOfMarksHasItsOwnStart)
{
    CSlider slider(100);
    slider.resize(214, 22);
    slider.SetTicks({100, 50, 0, 25});
    const QImage picture = slider.grab().toImage();
    std::string marks;
    for (const int position : {0, 25, 50, 75, 100})
        marks += picture.pixel(7 + 2 * position, 17) == picture.pixel(30, 17) ? '.' : '|';
    EXPECT_EQ(marks, "||.||");
}

TEST_F(NumberField, APlainFieldWritesOnlyWhatShows)
{
    const struct {
        const char* typed;
        double value;
        const char* shown;
    } cases[] = {
        {"1.5", 1, "1.0"}, {"0.999999", 0.999999, "1.0"}, {"0.5000001", 0.5, "0.5"},
        {"", 0.5, "0.5"},  {"1-2", 0.5, "1-2"},
    };
    auto& edit = Show(new CFloatEdit);
    edit.SetLimits(0, 1);
    for (const auto& each : cases) {
        SCOPED_TRACE(each.typed);
        const QSignalSpy edited(&edit, &CFloatEdit::valueEdited);
        edit.SetValue(0.5);
        Enter(window, "field", each.typed);
        EXPECT_EQ(edit.GetValue(), each.value);
        EXPECT_EQ(edit.selectedText(), each.shown);
        EXPECT_EQ(edited.size(), each.value != 0.5);
    }
    edit.clearFocus();
    EXPECT_EQ(Text(), "0.5") << "rejected text doesn't stay";
}

TEST_F(NumberField, ATypedNumberReplacesAMeanAlsoWhenItIsTheSame)
{
    auto& edit = Show(new CFloatEdit);
    for (const bool isMean : {false, true}) {
        edit.SetIsMean(isMean);
        for (const char* typed : {"0", "0.0"}) {
            const QSignalSpy edited(&edit, &CFloatEdit::valueEdited);
            edit.SetValue(1e-9);
            edit.setFocus();
            for (const auto key : {Qt::Key_Return, Qt::Key_End, Qt::Key_1, Qt::Key_Backspace})
                QTest::keyClick(&edit, key);
            edit.clearFocus();
            EXPECT_EQ(edited.size(), 0) << "nothing was typed, or it was erased";
            Enter(window, "field", typed);
            edit.clearFocus();
            EXPECT_EQ(edited.size(), isMean) << typed;
            EXPECT_TRUE(edited.empty() || edited[0][0] == 0.0) << typed;
        }
        const QSignalSpy edited(&edit, &CFloatEdit::valueEdited);
        edit.SetValue(1e-9);
        TypeOnly(window, "field", "0");
        edit.clearFocus();
        EXPECT_EQ(edited.size(), isMean) << "also without Enter";
    }
}

TEST_F(NumberField, IsSelectedWhenItsWindowHasTheKeyboardAgain)
{
    auto* layout = new QVBoxLayout(&window);
    const std::pair<const char*, QWidget*> fields[] = {{"plain", new CFloatEdit},
                                                       {"arrows", new CNumericEdit({0, 100, 3})}};
    for (const auto& [key, editor] : fields) {
        editor->setObjectName(key);
        layout->addWidget(editor);
    }
    const auto visitDialog = [&] {
        {
            QDialog dialog(&window);
            ShowActive(dialog);
        }
        ShowActive(window);
    };
    ShowActive(window);
    for (const auto& [key, editor] : fields) {
        SCOPED_TRACE(key);
        const QLineEdit& text = *LineEditOf(editor);
        for (const bool isEntered : {true, false}) {
            QWidget& typed = TypeOnly(window, key, "15");
            if (isEntered)
                QTest::keyClick(&typed, Qt::Key_Return);
            visitDialog();
            EXPECT_EQ(text.selectedText(), "15.0") << "Delete would take a digit";
            QTest::keyClick(editor, Qt::Key_Delete);
            EXPECT_EQ(text.text(), "");
        }

        Enter(window, key, "15");
        QTest::keyClick(editor, Qt::Key_Home);
        visitDialog();
        EXPECT_FALSE(text.findChild<NumberText*>()->IsSelectedByUser()) << "Ctrl-C copies the object";
        QTest::keyClick(editor, Qt::Key_Home);
        QTest::keyClick(editor, Qt::Key_Right, Qt::ShiftModifier);
        visitDialog();
        EXPECT_EQ(text.selectedText(), "1") << "what the user has selected";
    }
}

TEST_F(NumberField, APlainFieldTakesOnlyAFormatForOneNumber)
{
    auto& edit = Show(new CFloatEdit);
    for (const auto& [format, shown] : {std::pair{"%s", "100.125"}, {"%.1f", "100.1"}, {"%.0f", "100"}}) {
        edit.SetFormat(format);
        edit.SetValue(100.125);
        EXPECT_EQ(Text(), shown);
    }
}

TEST_F(NumberField, APositiveFieldRefusesTheMinusSign)
{
    auto& edit = Show(new CPositiveFloatEdit);
    Enter(window, "field", "-2,5");
    EXPECT_EQ(edit.GetValue(), 2.5);
}

TEST(Keyboard, FieldsKeepTheKeysTheyNeed)
{
    const CNumericEdit number;
    const QLineEdit text;
    const struct {
        const QWidget* focus;
        int key;
        Qt::KeyboardModifiers modifiers;
        const char* typed;
        bool kept;
    } cases[] = {
        {&number, Qt::Key_5, {}, "5", true},
        {&number, Qt::Key_Minus, {}, "-", true},
        {&number, Qt::Key_Delete, {}, "", true},
        {&number, Qt::Key_Insert, {}, "", false},
        {&number, Qt::Key_Insert, Qt::ShiftModifier, "", true},
        {&number, Qt::Key_S, {}, "s", false},
        {&text, Qt::Key_S, Qt::ShiftModifier, "S", true},
        {&text, Qt::Key_S, Qt::ControlModifier, "", false},
        {&text, Qt::Key_F9, {}, "", false},
        {nullptr, Qt::Key_5, {}, "5", false},
    };
    for (const auto& each : cases)
        EXPECT_EQ(FieldKeepsKey(each.focus, QKeyEvent(QEvent::KeyPress, each.key, each.modifiers, each.typed)),
                  each.kept)
            << each.key;
}

} // namespace
} // namespace zelto::test
