/*
 * A button filled with one colour, darker while pressed, fainter while disabled, with its text
 * underlined while it has the focus.
 */
#include "controls/colour/CCtrlColorButton.h"

#include "controls/colour/Swatch.h"

#include <QPainter>

namespace zelto {

CCtrlColorButton::CCtrlColorButton(const QString& text, QWidget* parent)
    : QAbstractButton(parent), m_colour(palette().color(QPalette::Button))
{
    setText(text);
    setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Fixed);
}

void CCtrlColorButton::SetColor(const QColor& colour)
{
    if (std::exchange(m_colour, colour) != colour)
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
    PaintSwatch(painter, rect(), isDown() ? m_colour.darker(130) : m_colour, palette());
    QFont face = font();
    face.setUnderline(hasFocus());
    painter.setFont(face);
    // Chosen for the colour as set, not the darkened one, so the text does not switch between
    // black and white during a press.
    painter.setPen(InkOn(m_colour));
    painter.drawText(rect(), Qt::AlignCenter, text());
}

} // namespace zelto
