#pragma once

#include <QToolButton>

namespace zelto {

/// The letter of an axis in the status bar: green while drags may move along it, red while it is locked.
class AxisLockButton : public QToolButton {
    Q_OBJECT

public:
    /// `lock` is checked while the axis is locked.
    AxisLockButton(QChar letter, QAction* lock);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QChar m_letter;
};

} // namespace zelto
