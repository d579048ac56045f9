/*
 * Converts between the program's pixel bitmaps and Qt images, pixel by pixel on the way to Qt and
 * by whole rows on the way back.
 */
#include "controls/DeviceBitmap.h"

#include "imaging/CPixelBitmap.h"

#include <cstring>

namespace zelto {

QImage ToDeviceBitmap(const CPixelBitmap& bitmap)
{
    QImage image(bitmap.Width(), bitmap.Height(), QImage::Format_RGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x) {
            int red = 0, green = 0, blue = 0;
            bitmap.GetPixelRGB(x, y, red, green, blue);
            row[x] = qRgb(red, green, blue);
        }
    }
    return image;
}

std::unique_ptr<CPixelBitmap> FromDeviceBitmap(const QImage& image)
{
    // Blue comes first in memory here, as in the 24-bit bitmap, so that rows can be copied
    // unchanged.
    const QImage blueFirst = image.convertToFormat(QImage::Format_BGR888);
    auto bitmap = std::make_unique<CPixelBitmap>(blueFirst.width(), blueFirst.height(), 24);
    // Row by row, since the two may pad their rows differently.
    for (int y = 0; y < bitmap->Height(); ++y)
        std::memcpy(bitmap->PixelAddress(0, y), blueFirst.constScanLine(y), size_t(bitmap->Width()) * 3);
    return bitmap;
}

} // namespace zelto
