#pragma once

#include <Qt>

class QKeyEvent;
class QLineEdit;
class QWidget;

namespace zelto {

/// Whether the key is held at this moment. Where an event is at hand, ask its modifiers instead.
bool IsShiftDown();
bool IsCtrlDown();

/// The modifiers that are held once the event has happened; that of a modifier key itself tells those before it.
Qt::KeyboardModifiers KeysAfter(const QKeyEvent& event);

/// The line edit that the widget is, or that a number field holds; else null.
QLineEdit* LineEditOf(QWidget* widget);

/// Whether a key belongs to the focused widget, so that it must not run a command. Text fields keep every key
/// without Ctrl or Alt but the function keys; number fields keep only what types or edits a number.
bool FieldKeepsKey(const QWidget* focus, const QKeyEvent& event);

/// Makes the focused field write what was typed into it, as Enter would. Call it before a command runs.
/// False when that was no number, and the field has its old one back.
bool CommitTyping();
/// The same at the OK of a dialog; false when a number was refused, whose field then has the keyboard.
bool TakeTyping(const QWidget& dialog);

} // namespace zelto
