#include "controls/commands/KeyFilter.h"

#include "controls/Keyboard.h"
#include "controls/commands/CommandRouter.h"
#include "controls/number/NumberText.h"

#include <QApplication>
#include <QClipboard>
#include <QDockWidget>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QProxyStyle>

namespace zelto {
namespace {

/// After a number was entered, its field only has the keyboard left: the clipboard keys do what the menu does.
bool LeavesClipboard(const QLineEdit& field, const QKeyEvent& event)
{
    const auto* number = field.findChild<NumberText*>();
    if (!number || field.isModified())
        return false;
    if (event.matches(QKeySequence::Copy) || event.matches(QKeySequence::Cut))
        return !number->IsSelectedByUser();
    const QMimeData* held = event.matches(QKeySequence::Paste) ? QApplication::clipboard()->mimeData() : nullptr;
    return held && !held->hasText();
}

/// The clipboard keys and Select All are a field's. So is Undo, until what was typed has been entered.
bool EditsText(QWidget* focus, const QKeyEvent& event)
{
    const QLineEdit* line = LineEditOf(focus);
    const auto* lines = qobject_cast<const QPlainTextEdit*>(focus);
    if ((!line && !lines) || (line && LeavesClipboard(*line, event)))
        return false;
    const bool typed = line ? line->isModified() : lines->document()->isModified();
    return event.matches(QKeySequence::Cut) || event.matches(QKeySequence::Copy) ||
           event.matches(QKeySequence::Paste) || event.matches(QKeySequence::SelectAll) ||
           (event.matches(QKeySequence::Undo) && typed);
}

/// Qt's fields and boxes take Alt+M for an M: they write it over the text just entered, or choose an entry by it.
bool IsTypedWithAlt(const QKeyEvent& event)
{
    const Qt::KeyboardModifiers held = event.modifiers() & ~(Qt::ShiftModifier | Qt::KeypadModifier);
    return event.type() == QEvent::KeyPress && held == Qt::AltModifier && !event.text().isEmpty() &&
           event.text().front().isPrint();
}

/// Otherwise a tap on Alt, or Escape in a menu, would hand all further keys to the menu bar, without a sign of it.
class MenuBarStyle : public QProxyStyle {
public:
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* returned) const override
    {
        return hint == SH_MenuBar_AltKeyNavigation ? 0 : QProxyStyle::styleHint(hint, option, widget, returned);
    }
};

} // namespace

KeyFilter::KeyFilter(QMainWindow& window, CommandRouter& router) : QObject(&window), m_window(window), m_router(router)
{
    auto* style = new MenuBarStyle;
    style->setParent(window.menuBar());
    window.menuBar()->setStyle(style);
    qApp->installEventFilter(this);
}

bool KeyFilter::eventFilter(QObject* watched, QEvent* event)
{
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::ShortcutOverride;
    if (!isKey || !watched->isWidgetType())
        return false;
    auto& receiver = static_cast<QWidget&>(*watched);
    return IsInWindow(receiver) && FilterKey(receiver, static_cast<QKeyEvent&>(*event));
}

bool KeyFilter::IsInWindow(const QWidget& widget) const
{
    const QWidget* window = widget.window();
    return window == &m_window || (qobject_cast<const QDockWidget*>(window) && window->parent() == &m_window);
}

bool KeyFilter::FilterKey(QWidget& receiver, QKeyEvent& event)
{
    // An open menu shows its menu bar every letter before it looks for the item.
    if (QApplication::activePopupWidget())
        return false;
    // A key that a field leaves unused travels up to its parents, and is still the field's.
    QWidget* focus = receiver.window()->focusWidget();
    if (FieldKeepsKey(focus, event) || EditsText(focus, event))
        return false;

    const Shortcut shortcut = ShortcutOf(event);
    if (!m_router.WantsKey(shortcut) || (event.type() == QEvent::KeyPress && !m_router.ExecuteKey(shortcut)))
        return IsTypedWithAlt(event);
    event.accept(); // of a ShortcutOverride: no mnemonic takes the key, and its KeyPress follows
    return true;
}

} // namespace zelto
