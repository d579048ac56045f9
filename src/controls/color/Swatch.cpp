/*
 * Turns colors into bytes, paints a rounded patch of one, and picks black or white for what is
 * drawn on it.
 */
#include "controls/color/Swatch.h"

#include "foundation/Colors.h"

#include "imaging/color/ColorSpaces.h"

#include <QPainter>
#include <QPalette>

namespace zelto {

QColor SwatchColor(const RgbftColor& color)
{
    // The cast cuts, so 0.5 gives 127; a part that is not a number fails the comparison and gives
    // 0.
    const auto byte = [](double part) { return part > 0 ? int(std::min(part, 1.0) * 255) : 0; };
    return {byte(color.red), byte(color.green), byte(color.blue)};
}

void PaintSwatch(QPainter& painter, const QRect& area, const QColor& color, const QPalette& palette)
{
    QColor outline = palette.color(QPalette::WindowText);
    outline.setAlpha(90);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(outline);
    painter.setBrush(color);
    // Half a pixel inwards, the thin pen runs along pixel centers and stays inside the area.
    painter.drawRoundedRect(QRectF(area).adjusted(0.5, 0.5, -0.5, -0.5), 2, 2);
    painter.restore();
}

QColor InkOn(const QColor& ground)
{
    constexpr int kDarkestForBlack = 127;
    return qBlue(GreyOf(ground.rgb())) >= kDarkestForBlack ? Qt::black : Qt::white;
}

} // namespace zelto
