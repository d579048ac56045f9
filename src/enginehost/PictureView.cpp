/*
 * Keeps the picture of a running render and repaints the widget after each row, centred and at
 * most in its own size.
 */
#include "enginehost/PictureView.h"

#include <QPainter>

namespace zelto {

PictureView::PictureView()
{
    setObjectName("picture");
    setMinimumHeight(48);
    hide();
}

void PictureView::Begin(const QSize& size)
{
    m_picture = RenderPicture(size);
    setVisible(!m_picture.GetImage().isNull());
    updateGeometry();
    update();
}

void PictureView::PutRow(const PixelRow& row)
{
    m_picture.PutRow(row);
    update();
}

void PictureView::paintEvent(QPaintEvent*)
{
    const QImage& image = m_picture.GetImage();
    // True only if both sides fit: 640x480 in a view of 800x400 is drawn as 533x400.
    const bool fits = image.size().boundedTo(size()) == image.size();
    QRect place({}, fits ? image.size() : image.size().scaled(size(), Qt::KeepAspectRatio));
    place.moveCenter(rect().center());

    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(place, image);
}

} // namespace zelto
