/*
 * Loads image files as Qt images and makes framed, sharpened thumbnails from them, converting
 * between CPixelBitmap and QImage on the way.
 */
#include "views/overlay/Pictures.h"

#include "controls/DeviceBitmap.h"
#include "imaging/ImageFile.h"

#include <QPainter>

namespace zelto {

QImage LoadPicture(const std::string& path)
{
    const std::unique_ptr<CPixelBitmap> bitmap = LoadAnyImageFile(path);
    return bitmap ? ToDeviceBitmap(*bitmap) : QImage();
}

std::unique_ptr<CPixelBitmap> CreateThumbnail(const QImage& picture, QSize size, QRgb background)
{
    if (picture.isNull() || size.isEmpty())
        return nullptr;
    QImage small = picture.scaled(size, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    // At a ratio of 2, drawImage would show the picture at half its size, off center.
    small.setDevicePixelRatio(1.0);
    QImage framed(size, QImage::Format_RGB32);
    framed.fill(QColor::fromRgb(background));
    // The temporary painter ends with this statement, so framed is finished before its conversion.
    QPainter(&framed).drawImage((size.width() - small.width()) / 2, (size.height() - small.height()) / 2, small);

    std::unique_ptr<CPixelBitmap> thumbnail = FromDeviceBitmap(framed);
    thumbnail->Sharpen();
    return thumbnail;
}

} // namespace zelto
