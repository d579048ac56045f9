#pragma once

#include <QImage>

#include <memory>
#include <string>

namespace zelto {

class CPixelBitmap;

/// An image file as Qt draws it, opaque; null when it cannot be read.
QImage LoadPicture(const std::string& path);
/// The picture in the middle of a bitmap of 24 bits, as large as fits, with that color around it.
std::unique_ptr<CPixelBitmap> CreateThumbnail(const QImage& picture, QSize size, QRgb background);

} // namespace zelto
