/*
 * Serves icons from SVG resources whose ink is chosen when they are drawn. `Icon` wraps a resource
 * in an engine; Qt then asks that engine to paint or to give a pixmap, and both ways end in
 * `InColor`, which looks in the pixmap cache before it renders. The ink comes from the palette, or
 * from the painter's pen when `PaintIcon` marks the request with its special mode.
 */
#include "controls/Icons.h"

#include "foundation/text/QtText.h"

#include <QFile>
#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPalette>
#include <QPixmapCache>
#include <QSvgRenderer>

namespace zelto {

namespace {

/// Styles ask for pixmaps in this mode, but do not paint in it.
constexpr QIcon::Mode kPenColorMode = QIcon::Active;

class ThemedSvgIcon : public QIconEngine {
public:
    explicit ThemedSvgIcon(QString file) : m_file(std::move(file)) {}

    QIconEngine* clone() const override { return new ThemedSvgIcon(m_file); }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override
    {
        // Rendered in device pixels to stay sharp: a 16x16 place at a ratio of 2 gets a 32x32
        // picture.
        const QSize size = rect.size() * painter->device()->devicePixelRatio();
        painter->drawPixmap(rect, mode == kPenColorMode ? InColor(size, painter->pen().color(), false)
                                                        : pixmap(size, mode, state));
    }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State) override
    {
        const auto role = mode == QIcon::Selected ? QPalette::HighlightedText : QPalette::WindowText;
        return InColor(size, QGuiApplication::palette().color(QPalette::Active, role), mode == QIcon::Disabled);
    }

private:
    QPixmap InColor(const QSize& size, const QColor& text, bool disabled) const
    {
        // Very dark text is softened to a slate grey: black gives #383e48, while white stays
        // white.
        const QString ink = (text.lightness() < 64 ? QColor(0x38, 0x3e, 0x48) : text).name();
        // The key must hold everything that changes the picture. As the ink is part of it, a
        // change of palette leads to new entries and the cache need not be cleared.
        const QString key =
            QString("%1 %2x%3 %4 %5").arg(m_file).arg(size.width()).arg(size.height()).arg(ink).arg(disabled);
        QPixmap picture;
        if (!size.isEmpty() && !QPixmapCache::find(key, &picture)) {
            picture = QPixmap::fromImage(Draw(size, ink, disabled));
            QPixmapCache::insert(key, picture);
        }
        return picture;
    }

    QImage Draw(const QSize& size, const QString& ink, bool disabled) const
    {
        QFile file(m_file);
        QByteArray drawing = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
        // The color goes into the SVG text before it is parsed. A file that cannot be read leaves
        // the image transparent.
        QSvgRenderer svg(drawing.replace("currentColor", ink.toLatin1()));
        svg.setAspectRatioMode(Qt::KeepAspectRatio);

        QImage image(size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        svg.render(&painter);
        if (disabled) {
            // Keeps the shape, as the drawing's alpha, and replaces its colors with a translucent
            // grey.
            painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
            painter.fillRect(image.rect(), QColor(128, 128, 128, 110));
        }
        return image;
    }

    QString m_file;
};

} // namespace

QIcon Icon(std::string_view name)
{
    const QString file = ":/icons/" + ToQString(name) + ".svg";
    // Without this test a wrong name would give an icon that is not null but draws nothing. The
    // icon owns the engine.
    return QFile::exists(file) ? QIcon(new ThemedSvgIcon(file)) : QIcon();
}

void PaintIcon(QPainter& painter, const QIcon& icon, const QRect& place)
{
    icon.paint(&painter, place, Qt::AlignCenter, kPenColorMode);
}

} // namespace zelto
