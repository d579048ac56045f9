/*
 * Wraps a paint function in an icon engine, so that nothing is drawn until Qt asks for the icon at
 * some size. Both ways of asking, straight onto a painter or as a pixmap, end in that function.
 */
#include "TextureEd/viewers/PaintedIcon.h"

#include <QIconEngine>
#include <QPainter>

namespace zelto {

namespace {

class PaintedIconEngine : public QIconEngine {
public:
    explicit PaintedIconEngine(IconPainter paint) : m_paint(std::move(paint)) {}

    QIconEngine* clone() const override { return new PaintedIconEngine(m_paint); }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State) override
    {
        painter->save();
        m_paint(*painter, rect, mode);
        painter->restore();
    }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State) override
    {
        QPixmap picture(size);
        // A new pixmap has undefined contents, and the function may leave parts unpainted.
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        m_paint(painter, picture.rect(), mode);
        painter.end();
        return picture;
    }

private:
    IconPainter m_paint;
};

} // namespace

QIcon MakePaintedIcon(IconPainter paint)
{
    return QIcon(new PaintedIconEngine(std::move(paint)));
}

} // namespace zelto
