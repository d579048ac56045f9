/*
 * Turns deeds such as a click, a drag or typed text into Qt events for one widget and prints each
 * deed before it is done. Every event passes through Send, which checks again whether the widget
 * still exists and is visible, so the rest of a sequence is dropped once an earlier event has
 * closed it.
 */
#include "journey/walk/Hands.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QKeySequence>
#include <QTest>

#include <chrono>
#include <cstdio>

namespace zelto::test {
namespace {

constexpr int kLongestNarratedText = 40;

QString NameOf(QPoint point)
{
    return QString("(%1, %2)").arg(point.x()).arg(point.y());
}

QString NameOf(Qt::KeyboardModifiers keys)
{
    // A key sequence needs a key, so A is added and its letter cut off again: Ctrl gives "Ctrl+A"
    // and then "Ctrl+".
    return keys ? QKeySequence(keys | Qt::Key_A).toString().chopped(1) : QString();
}

} // namespace

void Narrate(const QString& deed)
{
    constexpr std::chrono::seconds kSlow(4);
    static auto last = std::chrono::steady_clock::now();
    const auto now = std::chrono::steady_clock::now();
    // The time runs from the previous call, so the remark is about the deed printed just above it.
    if (const auto took = now - std::exchange(last, now); took > kSlow)
        std::printf("(that took %d s)\n", static_cast<int>(took / std::chrono::seconds(1)));
    std::puts(qPrintable(deed));
    std::fflush(stdout);
}

QString Describe(const QWidget& widget)
{
    const QWidget* named = &widget;
    // Climbs to the nearest ancestor with a name of its own, skipping Qt's internal ones. It stops
    // at the window, so the parent is not null.
    while (!named->isWindow() && (named->objectName().isEmpty() || named->objectName().startsWith("qt_")))
        named = named->parentWidget();
    const QString shown = widget.isWindow() ? widget.windowTitle() : widget.property("text").toString();
    return QString("%1 %2 \"%3\"")
        .arg(QString(widget.metaObject()->className()).remove("zelto::"), named->objectName(),
             shown.left(kLongestNarratedText).simplified());
}

void Hands::Send(QEvent&& event) const
{
    // Only such events move the focus and tell the application which keys are held.
    QSpontaneKeyEvent::setSpontaneous(&event);
    // QCoreApplication::sendEvent would clear the spontaneous mark, so notify is called directly.
    if (IsInReach())
        qApp->notify(m_widget, &event);
}

void Hands::Stroke(const MouseStroke& stroke) const
{
    if (!IsInReach())
        return;
    const char* button = stroke.button == Qt::LeftButton    ? "left"
                         : stroke.button == Qt::RightButton ? "right"
                                                            : "middle";
    Narrate("    " + NameOf(stroke.keys) + button + (stroke.twice ? " twice " : " ") + NameOf(stroke.from) +
            (stroke.to == stroke.from ? "" : " to " + NameOf(stroke.to)));

    // Taken before the first event, since the widget may be gone by the later ones.
    const QPoint corner = m_widget->mapToGlobal(QPoint());
    const auto send = [&](QEvent::Type type, QPoint point, Qt::MouseButton changed, Qt::MouseButtons held) {
        Send(QMouseEvent(type, point, corner + point, changed, held, stroke.keys));
    };
    send(QEvent::MouseButtonPress, stroke.from, stroke.button, stroke.button);
    if (stroke.to != stroke.from) {
        // A drag from (10, 10) to (30, 50) passes (20, 30), where halfway runs with the button
        // still down.
        send(QEvent::MouseMove, (stroke.from + stroke.to) / 2, Qt::NoButton, stroke.button);
        if (stroke.halfway)
            stroke.halfway();
        send(QEvent::MouseMove, stroke.to, Qt::NoButton, stroke.button);
    }
    send(QEvent::MouseButtonRelease, stroke.to, stroke.button, Qt::NoButton);
    if (stroke.twice) {
        // In Qt's order, the double click event stands in for the second press, after a full first
        // click.
        send(QEvent::MouseButtonDblClick, stroke.to, stroke.button, stroke.button);
        send(QEvent::MouseButtonRelease, stroke.to, stroke.button, Qt::NoButton);
    }
}

void Hands::OpenContextMenu(QPoint point) const
{
    Stroke({.from = point, .button = Qt::RightButton});
    // Sent only if the right click has not already opened a popup. The check also guards
    // mapToGlobal, which runs before Send.
    if (IsInReach() && !QApplication::activePopupWidget())
        Send(QContextMenuEvent(QContextMenuEvent::Mouse, point, m_widget->mapToGlobal(point)));
}

void Hands::Wheel(QPoint point, int notches) const
{
    Narrate(QString("    wheel %1").arg(notches));
    if (IsInReach())
        Send(QWheelEvent(point, m_widget->mapToGlobal(point), {}, {0, notches * QWheelEvent::DefaultDeltasPerStep}, {},
                         {}, Qt::NoScrollPhase, false));
}

void Hands::Press(Qt::Key key, Qt::KeyboardModifiers keys) const
{
    Narrate("    key " + QKeySequence(keys | key).toString());
    // Only plain keys up to the tilde carry text: Key_A gives "a", while Return or any key with a
    // modifier gives none.
    const QString text = key <= Qt::Key_AsciiTilde && !keys ? QString(QChar(int(key)).toLower()) : QString();
    Send(QKeyEvent(QEvent::KeyPress, key, keys, text));
    Send(QKeyEvent(QEvent::KeyRelease, key, keys, text));
}

void Hands::Type(const QString& text) const
{
    Narrate(QString("    type \"%1\" (%2 characters)").arg(text.left(kLongestNarratedText)).arg(text.size()));
    // Selects everything, so that the next event replaces it in one go. With an empty text,
    // Backspace deletes the selection instead.
    Send(QKeyEvent(QEvent::KeyPress, Qt::Key_A, Qt::ControlModifier));
    Send(QKeyEvent(QEvent::KeyPress, text.isEmpty() ? Qt::Key_Backspace : Qt::Key_unknown, {}, text));
}

} // namespace zelto::test
