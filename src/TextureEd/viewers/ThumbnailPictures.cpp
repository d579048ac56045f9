#include "TextureEd/viewers/ThumbnailPictures.h"

#include "foundation/files/PlainFile.h"
#include "materials/library/Thumbnails.h"

#include <QCoreApplication>
#include <QImageReader>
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
    PlainFile file(path);
    QImage picture;
    if (!path.empty() && file.OpenToRead()) {
        // Of another format, which Qt would find out by itself, a small file may take very long to draw.
        QImageReader reader(&file, "png");
        reader.setAutoDetectImageFormat(false);
        picture = reader.read();
    }
    return picture.isNull()
               ? MakePlaceholder(Placeholder::NotRendered)
               : picture.scaled(kThumbnailSize, kThumbnailSize, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

} // namespace zelto
