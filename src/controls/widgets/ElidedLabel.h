#pragma once

#include <QLabel>

namespace zelto {

/// One line of plain text that never widens its window: what doesn't fit is shortened, and whole in the tip.
class ElidedLabel : public QLabel {
    Q_OBJECT

public:
    explicit ElidedLabel(QWidget* parent = nullptr);

    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QString GetShownText() const;
};

} // namespace zelto
