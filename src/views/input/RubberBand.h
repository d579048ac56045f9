#pragma once

#include <QPainter>
#include <QWidget>

namespace zelto {

/// The rectangle that the user draws over a pane. Unlike the style's, it lets the scene be seen.
class RubberBand : public QWidget {
public:
    explicit RubberBand(QWidget* pane) : QWidget(pane) { setAttribute(Qt::WA_TransparentForMouseEvents); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QColor color = palette().highlight().color().lighter(140);
        QPainter painter(this);
        painter.setPen(color);
        color.setAlpha(36);
        painter.setBrush(color);
        painter.drawRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5));
    }
};

} // namespace zelto
