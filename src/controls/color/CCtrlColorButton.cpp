/*
 * Paints a button as a swatch of its color, darker while it is held down, with the caption
 * centered on it and underlined while it has the focus.
 */
#include "controls/color/CCtrlColorButton.h"

#include "controls/color/Swatch.h"

#include <QPainter>

namespace zelto {

CCtrlColorButton::CCtrlColorButton(const QString& text, QWidget* parent)
    : QAbstractButton(parent), m_color(palette().color(QPalette::Button))
{
    setText(text);
    setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Fixed);
}

void CCtrlColorButton::SetColor(const QColor& color)
{
    // The exchange stores the new color and returns the old one, so setting an equal color causes
    // no repaint.
    if (std::exchange(m_color, color) != color)
        update();
}

QSize CCtrlColorButton::sizeHint() const
{
    return fontMetrics().size(0, text()) + QSize(8, 6);
}

void CCtrlColorButton::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : 0.3);
    PaintSwatch(painter, rect(), isDown() ? m_color.darker(130) : m_color, palette());
    QFont face = font();
    face.setUnderline(hasFocus());
    painter.setFont(face);
    // Chosen from the plain color, so the text keeps its ink while the face is darkened.
    painter.setPen(InkOn(m_color));
    painter.drawText(rect(), Qt::AlignCenter, text());
}

} // namespace zelto
