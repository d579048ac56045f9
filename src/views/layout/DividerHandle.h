#pragma once

#include <QWidget>

namespace zelto {

/// The strip over a divider's line by which the user drags it. It shows only under the mouse.
class DividerHandle : public QWidget {
    Q_OBJECT

public:
    DividerHandle(bool vertical, QWidget* parent);

    void CoverLine(const QRect& line);

signals:
    /// In percent of the parent's width or height.
    void draggedTo(int percent);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    bool m_vertical;
};

} // namespace zelto
