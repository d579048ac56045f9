/*
 * Answers questions about keys and the focused field, so that shortcuts and typing do not get in
 * each other's way. `FieldKeepsKey` decides whether a key press stays with the field;
 * `CommitTyping` makes the field hand over its text before a command runs, and `TakeTyping`
 * extends that to the number fields of a dialog.
 */
#include "controls/Keyboard.h"

#include "controls/number/CFloatEdit.h"
#include "controls/number/CNumericEdit.h"
#include "controls/number/NumberText.h"
#include "controls/widgets/TextLinesEdit.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPlainTextEdit>
#include <QTextEdit>

#include <algorithm>

namespace zelto {

namespace {

// Whether a number field has a use for the key. Letters outside `kNumberMarks` are refused, which
// leaves them free for commands.
bool EditsNumber(const QKeyEvent& event)
{
    switch (event.key()) {
    case Qt::Key_Backspace:
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
    case Qt::Key_Space:
    case Qt::Key_Home:
    case Qt::Key_End:
    case Qt::Key_Delete:
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_Return:
    case Qt::Key_Enter: return true;
    case Qt::Key_Insert: return event.modifiers() & Qt::ShiftModifier; // pastes
    default: return event.text().size() == 1 && (event.text()[0].isDigit() || kNumberMarks.contains(event.text()[0]));
    }
}

} // namespace

bool IsShiftDown()
{
    // Asks the window system for the present state, not for the state at the last event Qt
    // handled.
    return QGuiApplication::queryKeyboardModifiers() & Qt::ShiftModifier;
}

bool IsCtrlDown()
{
    return QGuiApplication::queryKeyboardModifiers() & Qt::ControlModifier;
}

Qt::KeyboardModifiers KeysAfter(const QKeyEvent& event)
{
    // A press of Shift comes without the Shift flag and its release still with it, so the key's
    // own flag is set or cleared here.
    Qt::KeyboardModifiers keys = event.modifiers();
    const bool down = event.type() == QEvent::KeyPress;
    switch (event.key()) {
    case Qt::Key_Shift: return keys.setFlag(Qt::ShiftModifier, down);
    case Qt::Key_Control: return keys.setFlag(Qt::ControlModifier, down);
    case Qt::Key_Alt:
    case Qt::Key_Meta: return keys.setFlag(Qt::AltModifier, down); // X11 calls Alt so while Shift is held
    default: return keys;
    }
}

QLineEdit* LineEditOf(QWidget* widget)
{
    // A spin box is no line edit itself but has one as a child. Null gives null.
    return qobject_cast<QAbstractSpinBox*>(widget) ? widget->findChild<QLineEdit*>() : qobject_cast<QLineEdit*>(widget);
}

bool FieldKeepsKey(const QWidget* focus, const QKeyEvent& event)
{
    const bool functionKey = event.key() >= Qt::Key_F1 && event.key() <= Qt::Key_F35;
    if (functionKey || event.modifiers() & (Qt::ControlModifier | Qt::AltModifier))
        return false;
    // Number fields come before the general test, which would let a field keep letters too.
    if (qobject_cast<const QAbstractSpinBox*>(focus) || qobject_cast<const CFloatEdit*>(focus))
        return EditsNumber(event);
    return qobject_cast<const QLineEdit*>(focus) || qobject_cast<const QTextEdit*>(focus) ||
           qobject_cast<const QPlainTextEdit*>(focus);
}

bool CommitTyping()
{
    QWidget* focus = QApplication::focusWidget();
    if (auto* number = qobject_cast<CNumericEdit*>(focus))
        return number->CommitText();
    if (auto* number = qobject_cast<CFloatEdit*>(focus))
        return number->CommitText();
    // Sends what Enter or a loss of focus would send, so listeners take the text while the focus
    // stays where it is.
    if (auto* field = qobject_cast<QLineEdit*>(focus))
        emit field->editingFinished();
    else if (auto* lines = qobject_cast<TextLinesEdit*>(focus))
        lines->CommitText();
    // Only number fields can refuse; with other widgets in focus, or none, there is nothing to
    // report.
    return true;
}

bool TakeTyping(const QWidget& dialog)
{
    // The result is not needed: the search below asks the number fields themselves, which also
    // finds a refusal in a field that has lost the focus.
    CommitTyping();
    // Stops at the first field that reports a refusal; those after it are not asked.
    return std::ranges::none_of(dialog.findChildren<NumberText*>(), &NumberText::TakeRefusal);
}

} // namespace zelto
