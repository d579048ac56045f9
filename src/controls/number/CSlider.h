#pragma once

#include "controls/number/Range.h"

#include <QAbstractSlider>

namespace zelto {

/// A horizontal slider from 0 with two rows of marks, whose thumb jumps to where it is clicked.
class CSlider : public QAbstractSlider {
    Q_OBJECT

public:
    explicit CSlider(int maximum, QWidget* parent = nullptr);

    /// In positions.
    void SetTicks(Ticks ticks);
    /// Moves the thumb without `valueChanged`.
    void SetPos(int position);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    int GetTrackWidth() const;
    double PixelOf(double position) const;
    void PaintMarks(QPainter& painter, double start, double spacing, double top, double length) const;

    Ticks m_ticks;
};

} // namespace zelto
