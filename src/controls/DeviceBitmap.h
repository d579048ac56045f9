#pragma once

#include <QImage>

#include <memory>

namespace zelto {

class CPixelBitmap;

/// The same picture, opaque, as Qt paints it.
QImage ToDeviceBitmap(const CPixelBitmap& bitmap);
/// The same picture at 24 bits a pixel.
std::unique_ptr<CPixelBitmap> FromDeviceBitmap(const QImage& image);

} // namespace zelto
