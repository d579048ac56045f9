#include "controls/user/ApplicationCursors.h"

#include <QGuiApplication>
#include <QPainter>

namespace zelto {

namespace {

/// An arrow with a character at its foot, for the tools that no standard shape tells apart.
QCursor BadgedArrow(QChar badge)
{
    constexpr int kSize = 32;
    constexpr QPointF kArrow[] = {{1, 1}, {1, 17}, {5, 13.5}, {8, 20}, {10.5, 19}, {7.7, 12.5}, {13, 12.5}};
    constexpr QRectF kBadge(14.5, 15.5, 15, 15);

    const qreal ratio = qApp->devicePixelRatio();
    QPixmap picture(QSize(kSize, kSize) * ratio);
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::black);
    painter.setBrush(Qt::white);
    painter.drawPolygon(kArrow, std::size(kArrow));
    painter.drawRoundedRect(kBadge, 3, 3);
    QFont font = painter.font();
    font.setPixelSize(12);
    font.setBold(true);
    painter.setFont(font);
    painter.drawText(kBadge, Qt::AlignCenter, badge);
    painter.end();
    return QCursor(picture, 1, 1);
}

} // namespace

QCursor ApplicationCursors::Get(CursorKind kind)
{
    switch (kind) {
    case CursorKind::Arrow: break;
    case CursorKind::Wait: return Qt::WaitCursor;
    case CursorKind::Hand: return Qt::PointingHandCursor;
    case CursorKind::Scrollable: return Qt::OpenHandCursor;
    case CursorKind::DragScrolling: return Qt::ClosedHandCursor;
    case CursorKind::SpinDrag: return Qt::SizeVerCursor;
    case CursorKind::FirstSwatch: return BadgedArrow(u'1');
    case CursorKind::SecondSwatch: return BadgedArrow(u'2');
    case CursorKind::AddPoints: return BadgedArrow(u'+');
    case CursorKind::RemovePoints: return BadgedArrow(u'−');
    case CursorKind::TogglePoints: return BadgedArrow(u'±');
    case CursorKind::VerticalDivider: return Qt::SplitHCursor;
    case CursorKind::HorizontalDivider: return Qt::SplitVCursor;
    }
    return Qt::ArrowCursor;
}

WaitCursor::WaitCursor()
{
    QGuiApplication::setOverrideCursor(ApplicationCursors::Get(CursorKind::Wait));
}

WaitCursor::~WaitCursor()
{
    QGuiApplication::restoreOverrideCursor();
}

ArrowCursor::ArrowCursor() : m_set(QGuiApplication::overrideCursor())
{
    if (m_set)
        QGuiApplication::setOverrideCursor(Qt::ArrowCursor);
}

ArrowCursor::~ArrowCursor()
{
    if (m_set)
        QGuiApplication::restoreOverrideCursor();
}

} // namespace zelto
