/*
 * Paints a small square button for an axis letter from the checked state of the action it is
 * given. `setDefaultAction` ties the two together, so a click toggles the action and a change made
 * elsewhere shows here as well.
 */
#include "shell/window/AxisLockButton.h"

#include <QPainter>

namespace zelto {
namespace {

constexpr QColor kFreeColor(0x80, 0xff, 0x80);
constexpr QColor kLockedColor(0xff, 0x80, 0x80);
// A percentage for `QColor::darker`: 160 divides the brightness of the fill by 1.6 for the
// outline.
constexpr int kBorderDarkness = 160;
constexpr qreal kCornerRadius = 3;

} // namespace

AxisLockButton::AxisLockButton(QChar letter, QAction* lock) : m_letter(letter)
{
    setObjectName(QString("lock%1").arg(letter));
    setDefaultAction(lock);
    setFocusPolicy(Qt::NoFocus);
}

QSize AxisLockButton::sizeHint() const
{
    const int side = fontMetrics().height() + 4;
    return {side, side};
}

void AxisLockButton::paintEvent(QPaintEvent*)
{
    const QColor color = isChecked() ? kLockedColor : kFreeColor;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(color.darker(kBorderDarkness));
    painter.setBrush(color);
    // Half a pixel inwards puts the one-pixel outline on pixel centers and keeps its right and
    // bottom edges inside the widget.
    painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), kCornerRadius, kCornerRadius);

    QFont letters = font();
    letters.setStrikeOut(isChecked()); // for those who cannot tell red from green
    painter.setFont(letters);
    painter.setPen(Qt::black);
    painter.drawText(rect(), Qt::AlignCenter, m_letter);
}

} // namespace zelto
