/*
 * Watches the window's events and compares the width of its top toolbars with its own. When they
 * don't fit, the object bar moves to a new last row, and m_addedRow remembers that this break is
 * not the user's, so that only such a break is taken back.
 */
#include "shell/window/ToolBarRows.h"

#include <QEvent>
#include <QMainWindow>
#include <QToolBar>

#include <utility>

namespace zelto {

ToolBarRows::ToolBarRows(QMainWindow& window, QToolBar& mainBar, QToolBar& objectBar)
    : QObject(&window), m_window(window), m_mainBar(mainBar), m_objectBar(objectBar)
{
    window.installEventFilter(this);
}

void ToolBarRows::DockToolBar(QToolBar& bar)
{
    // The break is lifted during the insertion, so that the new bar ends the row above instead of
    // opening the object bar's row.
    const bool ownRow = m_window.toolBarBreak(&m_objectBar);
    m_window.removeToolBarBreak(&m_objectBar);
    m_window.insertToolBar(&m_objectBar, &bar);
    if (ownRow)
        m_window.insertToolBarBreak(&m_objectBar);
}

void ToolBarRows::Release()
{
    if (std::exchange(m_addedRow, false))
        m_window.removeToolBarBreak(&m_objectBar);
}

bool ToolBarRows::eventFilter(QObject*, QEvent* event)
{
    const bool laidOut = event->type() == QEvent::LayoutRequest && m_window.isVisible();
    if (laidOut || event->type() == QEvent::Resize || event->type() == QEvent::Show)
        Arrange();
    return false;
}

bool ToolBarRows::AllFit() const
{
    int width = 0;
    for (QToolBar* bar : m_window.findChildren<QToolBar*>(Qt::FindDirectChildrenOnly)) {
        // Other hidden bars still count, which keeps their room free.
        const bool switchedOff = bar->isHidden() && (bar == &m_mainBar || bar == &m_objectBar);
        if (!switchedOff && m_window.toolBarArea(bar) == Qt::TopToolBarArea)
            width += bar->sizeHint().width();
    }
    return width <= m_window.width();
}

void ToolBarRows::Arrange()
{
    if (AllFit())
        return Release();
    if (m_addedRow || m_window.toolBarBreak(&m_objectBar))
        return;
    // As the last row, wherever it stood among the others.
    m_addedRow = true;
    m_window.addToolBarBreak();
    m_window.addToolBar(&m_objectBar);
}

} // namespace zelto
