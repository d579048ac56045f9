#pragma once

#include <vector>

class QAbstractButton;
class QAbstractItemView;
class QAction;
class QComboBox;
class QMenu;
class QTabBar;
class QWidget;

namespace zelto::test {

class Dice;

/// Works the widgets of any window by their kind. It knows no page or dialog, so new ones are walked as they come.
class WidgetMoves {
public:
    explicit WidgetMoves(Dice& dice) : m_dice(dice) {}

    /// What is shown and enabled inside; without toolbars, panes and the buttons that end a dialog.
    static std::vector<QWidget*> FindControls(const QWidget& root);

    /// Each is false when there is nothing to work.
    bool WorkControlIn(const QWidget& root);
    bool TriggerActionOf(QWidget& window);
    bool ChooseFrom(QMenu& menu);

    /// For the widget that has the keyboard.
    void PressKeyIn(QWidget& window);
    /// Clicks, drags or turns the wheel anywhere on it.
    void Scribble(QWidget& widget);

    /// Brings down the counts that a dialog has worked out by itself.
    static void LimitCosts(const QWidget& dialog);

private:
    void Work(QWidget& control);
    void Push(QAbstractButton& button);
    void TypeNumber(QWidget& field);
    void TypeText(QWidget& field);
    void EndTyping(QWidget& field);
    void Choose(QComboBox& box);
    void WorkRows(QAbstractItemView& view);

    Dice& m_dice;
};

} // namespace zelto::test
