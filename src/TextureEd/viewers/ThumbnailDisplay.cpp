/*
 * Copies the pixels of a thumbnail into the back buffer of the base class: a whole picture
 * followed by one request to repaint, or a single row of packed red, green, blue bytes followed by
 * an update of that row.
 */
#include "TextureEd/viewers/ThumbnailDisplay.h"

#include "materials/library/Thumbnails.h"

namespace zelto {

// The back buffer is a pixel larger than the size that it is given.
ThumbnailDisplay::ThumbnailDisplay(QWidget* parent)
    : CCtrlBitmapDisplay({kThumbnailSize - 1, kThumbnailSize - 1}, nullptr, parent)
{
    setObjectName("thumbnail");
    setFixedSize(QSize(kThumbnailSize, kThumbnailSize).grownBy(contentsMargins()));
}

void ThumbnailDisplay::DrawPicture(const QImage& picture)
{
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            const QRgb pixel = picture.pixel(x, y);
            SetPixel(x, y, qRed(pixel), qGreen(pixel), qBlue(pixel));
        }
    }
    update();
}

void ThumbnailDisplay::DrawLine(int line, std::span<const std::uint8_t> pixels)
{
    // Bytes that do not fill a whole pixel at the end are left out: 8 bytes set 2 pixels.
    for (size_t x = 0; x < pixels.size() / 3; ++x)
        SetPixel(int(x), line, pixels[3 * x], pixels[3 * x + 1], pixels[3 * x + 2]);
    UpdateRow(line);
}

} // namespace zelto
