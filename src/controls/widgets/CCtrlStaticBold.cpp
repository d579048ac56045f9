/*
 * Sets up a label in a bold, italic font whose size is offset from the inherited one.
 */
#include "controls/widgets/CCtrlStaticBold.h"

namespace zelto {

CCtrlStaticBold::CCtrlStaticBold(const QString& text, int sizeDelta, QWidget* parent) : QLabel(text, parent)
{
    QFont heading = font();
    // Taken from fontInfo because QFont::pixelSize gives -1 for a font set in points.
    heading.setPixelSize(fontInfo().pixelSize() + sizeDelta);
    heading.setBold(true);
    heading.setItalic(true);
    setFont(heading);
}

} // namespace zelto
