#include "TextureEd/viewers/ThumbnailPictures.h"

#include "foundation/text/QtText.h"
#include "materials/library/Thumbnails.h"

#include <QCoreApplication>
#include <QPainter>

namespace zelto {

QImage MakePlaceholder(Placeholder kind)
{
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
    const QImage picture = path.empty() ? QImage() : QImage(ToQString(path));
    return picture.isNull()
               ? MakePlaceholder(Placeholder::NotRendered)
               : picture.scaled(kThumbnailSize, kThumbnailSize, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

} // namespace zelto
