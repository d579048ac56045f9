#pragma once

#include <QPainter>
#include <QWidget>

namespace zelto {

/// A thin dividing line that shows on light and dark grounds alike.
class Hairline : public QWidget {
public:
    explicit Hairline(QWidget* parent = nullptr) : QWidget(parent) { setFixedHeight(1); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QColor ink = palette().color(QPalette::WindowText);
        ink.setAlpha(50);
        QPainter(this).fillRect(rect(), ink);
    }
};

} // namespace zelto
