#pragma once

#include <QColor>

class QPainter;
class QPalette;
class QRect;

namespace zelto {

struct RgbftColor;

/// Red, green and blue, each brought into 0..1 and cut to a byte.
QColor SwatchColor(const RgbftColor& color);

/// Paints a patch of colour with an outline that shows on light and dark grounds.
void PaintSwatch(QPainter& painter, const QRect& area, const QColor& colour, const QPalette& palette);

/// Black or white, whichever can be read on that colour.
QColor InkOn(const QColor& ground);

} // namespace zelto
