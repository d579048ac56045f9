#pragma once

#include <QAbstractButton>

namespace zelto {

/// A small button whose whole face is a color, with its text in black or white.
class CCtrlColorButton : public QAbstractButton {
    Q_OBJECT

public:
    explicit CCtrlColorButton(const QString& text, QWidget* parent = nullptr);

    void SetColor(const QColor& color);
    const QColor& GetColor() const { return m_color; }

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QColor m_color;
};

} // namespace zelto
