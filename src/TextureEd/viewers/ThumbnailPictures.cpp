/*
 * Makes the square pictures that stand in thumbnail cells. A file that loads is converted and
 * scaled to the cell; one that does not gives a drawn placeholder instead, so callers need no
 * error path of their own.
 */
#include "TextureEd/viewers/ThumbnailPictures.h"

#include "controls/DeviceBitmap.h"
#include "imaging/ImageFile.h"
#include "materials/library/Thumbnails.h"

#include <QCoreApplication>
#include <QPainter>

namespace zelto {

constexpr int kLongestSide = 8 * kThumbnailSize;

QImage MakePlaceholder(Placeholder kind)
{
    // In the order of `Placeholder`, whose number is the index below.
    constexpr const char* kCaptions[] = {"Loading...", "Not Rendered", "Render..."};
    constexpr double kBallRadius = 0.39 * kThumbnailSize;
    QImage picture(kThumbnailSize, kThumbnailSize, QImage::Format_RGB32);
    picture.fill(QColor(84, 90, 100));
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(QColor(140, 146, 156), 1.5, Qt::DashLine));
    painter.drawEllipse(QRectF(picture.rect()).center(), kBallRadius, kBallRadius);
    painter.setPen(Qt::white);
    painter.drawText(picture.rect(), Qt::AlignCenter, QCoreApplication::translate("Thumbnails", kCaptions[int(kind)]));
    return picture;
}

QImage LoadThumbnailImage(const std::string& path)
{
    const auto picture = LoadSmallPNG(path, kMostThumbnailBytes, kLongestSide);
    // The proportions are not kept: a picture of 2:1 is squeezed into the square, so the result
    // fills the cell.
    return picture ? ToDeviceBitmap(*picture).scaled(kThumbnailSize, kThumbnailSize, Qt::IgnoreAspectRatio,
                                                     Qt::SmoothTransformation)
                   : MakePlaceholder(Placeholder::NotRendered);
}

} // namespace zelto
