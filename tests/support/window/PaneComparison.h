#pragma once

#include "views/BaseView.h"
#include "views/ViewController.h"
#include "views/paint/GeometryCache.h"

#include <QImage>
#include <QOpenGLContext>
#include <QOpenGLExtraFunctions>
#include <QOpenGLFramebufferObject>
#include <QPainter>
#include <gtest/gtest.h>

namespace zelto::test {

/// The picture without the frame rate, which no two frames have in common.
inline QImage WithoutFrameRate(const QImage& frame)
{
    constexpr QSize kFrameRate(170, 20);
    QImage picture = frame.convertToFormat(QImage::Format_RGB32);
    const double left = picture.deviceIndependentSize().width() - kFrameRate.width();
    QPainter(&picture).fillRect(QRectF(QPointF(left, 0), kFrameRate), Qt::black);
    return picture;
}

/// The pane's picture, drawn for it.
inline QImage GrabLasting(BaseView& pane)
{
    return WithoutFrameRate(pane.grabFramebuffer());
}

/// The picture that stands in the pane already.
inline QImage GrabPresent(BaseView& pane)
{
    pane.makeCurrent();
    QOpenGLExtraFunctions gl(QOpenGLContext::currentContext());
    const QSize size = pane.size() * pane.devicePixelRatio();
    QOpenGLFramebufferObject copy(size); // of one sample for each pixel
    gl.glBindFramebuffer(GL_READ_FRAMEBUFFER, pane.defaultFramebufferObject());
    gl.glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.handle());
    gl.glBlitFramebuffer(0, 0, size.width(), size.height(), 0, 0, size.width(), size.height(), GL_COLOR_BUFFER_BIT,
                         GL_NEAREST);
    gl.glBindFramebuffer(GL_FRAMEBUFFER, pane.defaultFramebufferObject());
    QImage picture = copy.toImage();
    pane.doneCurrent();
    picture.setDevicePixelRatio(pane.devicePixelRatio());
    return WithoutFrameRate(picture);
}

/// Fails when the pictures differ. ZELTO_WALK_KEEP names a folder for such pictures.
inline void ExpectSamePicture(const QImage& shown, const QImage& right, const QString& name)
{
    if (shown == right)
        return;
    int count = 0;
    QRect box;
    for (int y = 0; y < shown.height(); ++y) {
        for (int x = 0; x < shown.width(); ++x) {
            if (!right.valid(x, y) || shown.pixel(x, y) != right.pixel(x, y)) {
                box |= QRect(x, y, 1, 1);
                ++count;
            }
        }
    }
    ADD_FAILURE() << name.toStdString() << ": " << count << " pixels differ around " << box.center().x() << ", "
                  << box.center().y() << " within " << box.width() << " x " << box.height();
    if (const QString folder = qEnvironmentVariable("ZELTO_WALK_KEEP"); !folder.isEmpty()) {
        shown.save(QString("%1/%2-shown.png").arg(folder, name));
        right.save(QString("%1/%2-right.png").arg(folder, name));
    }
}

/// Fails when a pane's shortcuts can be seen.
inline void ExpectShortcutsNotToShow(ViewController& panes)
{
    for (int index = 0; index < panes.GetViewCount(); ++index) {
        BaseView& pane = panes.GetViewByIndex(index);
        if (!pane.isVisible())
            continue;
        const QImage shown = GrabLasting(pane);
        const Shortcuts usual = pane.GetShortcuts();
        pane.SetShortcuts(Shortcuts::Never);
        panes.GetGeometryCache() = GeometryCache();
        const QImage whole = GrabLasting(pane);
        pane.SetShortcuts(usual);
        ExpectSamePicture(shown, whole, QString("shortcuts of pane %1").arg(index));
    }
}

/// Fails when a pane shows a picture of what was before. Call it once the windows have painted what they should.
inline void ExpectPanesToBeRenewed(ViewController& panes)
{
    for (int index = 0; index < panes.GetViewCount(); ++index) {
        BaseView& pane = panes.GetViewByIndex(index);
        if (!pane.isVisible() || !pane.isValid())
            continue;
        const QImage present = GrabPresent(pane);
        ExpectSamePicture(present, GrabLasting(pane), QString("present picture of pane %1").arg(index));
    }
}

} // namespace zelto::test
