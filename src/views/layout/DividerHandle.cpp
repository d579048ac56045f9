/*
 * A strip laid over a divider's line that reports the mouse position as a percentage while the
 * left button is held. It moves nothing itself; its owner acts on `draggedTo` and places it by
 * `CoverLine`.
 */
#include "views/layout/DividerHandle.h"

#include "controls/user/ApplicationCursors.h"

#include <QMouseEvent>
#include <QPainter>

namespace zelto {
namespace {

QMargins Sideways(bool vertical, int pixels)
{
    return vertical ? QMargins(pixels, 0, pixels, 0) : QMargins(0, pixels, 0, pixels);
}

} // namespace

DividerHandle::DividerHandle(bool vertical, QWidget* parent) : QWidget(parent), m_vertical(vertical)
{
    // Repaints on entering and leaving, on which the highlight depends.
    setAttribute(Qt::WA_Hover);
    setCursor(ApplicationCursors::Get(vertical ? CursorKind::VerticalDivider : CursorKind::HorizontalDivider));
}

void DividerHandle::CoverLine(const QRect& line)
{
    // A vertical line one pixel wide gets a strip of five, of which three are painted.
    setGeometry(line + Sideways(m_vertical, 2));
}

void DividerHandle::mousePressEvent(QMouseEvent* event)
{
    event->accept();
}

void DividerHandle::mouseMoveEvent(QMouseEvent* event)
{
    if (!(event->buttons() & Qt::LeftButton))
        return;
    const QPoint point = mapToParent(event->position().toPoint());
    // Avoids a division by zero. At x 300 of 1200 the result is 25; outside the parent it may
    // leave 0 to 100.
    const QSize window = parentWidget()->size().expandedTo({1, 1});
    emit draggedTo(m_vertical ? point.x() * 100 / window.width() : point.y() * 100 / window.height());
}

void DividerHandle::paintEvent(QPaintEvent*)
{
    if (underMouse())
        QPainter(this).fillRect(rect() - Sideways(m_vertical, 1), palette().highlight());
}

} // namespace zelto
