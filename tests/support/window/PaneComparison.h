#pragma once

#include "views/BaseView.h"
#include "views/ViewController.h"
#include "views/paint/GeometryCache.h"

#include <QImage>
#include <QPainter>
#include <gtest/gtest.h>

namespace zelto::test {

/// The pane's picture without the frame rate, which no two frames have in common.
inline QImage GrabLasting(BaseView& pane)
{
    constexpr QSize kFrameRate(170, 20);
    QImage picture = pane.grabFramebuffer().convertToFormat(QImage::Format_RGB32);
    QPainter(&picture).fillRect(QRect(QPoint(picture.width() - kFrameRate.width(), 0), kFrameRate), Qt::black);
    return picture;
}

/// Fails when a pane's shortcuts can be seen. ZELTO_WALK_KEEP names a folder for such pictures.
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
        if (shown == whole)
            continue;

        int count = 0;
        QRect box;
        for (int y = 0; y < shown.height(); ++y) {
            for (int x = 0; x < shown.width(); ++x) {
                if (shown.pixel(x, y) != whole.pixel(x, y)) {
                    box |= QRect(x, y, 1, 1);
                    ++count;
                }
            }
        }
        ADD_FAILURE() << "the shortcuts of pane " << index << " change " << count << " pixels around "
                      << box.center().x() << ", " << box.center().y() << " within " << box.width() << " x "
                      << box.height();
        if (const QString folder = qEnvironmentVariable("ZELTO_WALK_KEEP"); !folder.isEmpty()) {
            shown.save(folder + QString("/pane%1-shortcuts.png").arg(index));
            whole.save(folder + QString("/pane%1-whole.png").arg(index));
        }
    }
}

} // namespace zelto::test
