#pragma once

#include <QColor>

class QPainter;
class QPalette;
class QRect;

namespace zelto {

struct RgbftColor;

/// Red, green and blue, each brought into 0..1 and cut to a byte.
QColor SwatchColor(const RgbftColor& color);

/// Paints a patch of color with an outline that shows on light and dark grounds.
void PaintSwatch(QPainter& painter, const QRect& area, const QColor& color, const QPalette& palette);

/// Black or white, whichever can be read on that color.
QColor InkOn(const QColor& ground);

} // namespace zelto
