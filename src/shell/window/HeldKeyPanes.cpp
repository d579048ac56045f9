/*
 * Shows which mouse gestures the held modifier keys select. An event filter on the application
 * passes each relevant event to `ShowKeys`, which enables or disables the labels, so a lit pane is
 * simply an enabled label.
 */
#include "shell/window/HeldKeyPanes.h"

#include "controls/Keyboard.h"
#include "controls/commands/MouseModeModifiers.h"

#include <QApplication>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>

namespace zelto {

HeldKeyPanes::HeldKeyPanes(const MouseModeModifiers& keys)
{
    auto* row = new QHBoxLayout(this);
    row->setContentsMargins(4, 0, 4, 0);
    row->setSpacing(8);
    AddPane(tr("SELECT"), keys.select);
    AddPane(tr("PAN"), keys.pan);
    AddPane(tr("ZOOM"), keys.zoom);
    ShowKeys(Qt::NoModifier);
    // On the application, because the panes never get the keyboard events of other widgets. Qt
    // drops the filter when this object is destroyed.
    qApp->installEventFilter(this);
}

void HeldKeyPanes::AddPane(const QString& text, Qt::KeyboardModifiers keys)
{
    auto* label = new QLabel(text);
    label->setObjectName("held" + text);
    layout()->addWidget(label);
    m_panes.push_back({label, keys});
}

void HeldKeyPanes::ShowKeys(Qt::KeyboardModifiers held)
{
    for (const Pane& pane : m_panes)
        pane.label->setEnabled(pane.keys && (held & pane.keys) == pane.keys);
}

bool HeldKeyPanes::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::KeyPress:
    case QEvent::KeyRelease: ShowKeys(KeysAfter(static_cast<const QKeyEvent&>(*event))); break;
    // The desktop, or a dialog that is coming up, may have taken the release of a key.
    case QEvent::MouseMove: ShowKeys(static_cast<const QMouseEvent&>(*event).modifiers()); break;
    case QEvent::WindowBlocked:
    case QEvent::ApplicationStateChange: ShowKeys(Qt::NoModifier); break;
    default: break;
    }
    // Only watches; returning true would swallow the event for the whole application.
    return false;
}

} // namespace zelto
