#include "views/overlay/Pictures.h"

#include "imaging/ImageFile.h"

namespace zelto {

QImage LoadPicture(const std::string& path)
{
    const std::unique_ptr<CPixelBitmap> bitmap = LoadImageFile(path);
    if (!bitmap || !bitmap->IsValid())
        return {};
    const int depth = bitmap->GetBitsPerPixel();
    const QImage::Format format = depth == 24       ? QImage::Format_BGR888
                                  : depth == 32     ? QImage::Format_ARGB32
                                  : bitmap->Is565() ? QImage::Format_RGB16
                                                    : QImage::Format_RGB555;
    const QImage wrapped(bitmap->GetPixelBits(), bitmap->Width(), bitmap->Height(), bitmap->GetBufferWidth(), format);
    return wrapped.copy().mirrored(false, bitmap->IsBottomUp());
}

std::unique_ptr<CPixelBitmap> CreateThumbnail(const QImage& picture, QSize size, QRgb background)
{
    auto thumbnail = std::make_unique<CPixelBitmap>(size.width(), size.height(), 24);
    if (!thumbnail->IsValid() || picture.isNull())
        return nullptr;
    const QImage small = picture.scaled(size, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    const QPoint corner((size.width() - small.width()) / 2, (size.height() - small.height()) / 2);
    for (int y = 0; y < size.height(); ++y) {
        for (int x = 0; x < size.width(); ++x) {
            const QPoint source = QPoint(x, y) - corner;
            const QRgb color = small.valid(source) ? small.pixel(source) : background;
            thumbnail->SetPixelRGB(x, y, qRed(color), qGreen(color), qBlue(color));
        }
    }
    thumbnail->Sharpen();
    return thumbnail;
}

} // namespace zelto
