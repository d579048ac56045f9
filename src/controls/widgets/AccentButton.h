#pragma once

#include <QPainter>
#include <QPushButton>

namespace zelto {

/// A push button that is tinted while it is checked, which some styles hardly show.
class AccentButton : public QPushButton {
public:
    using QPushButton::QPushButton;

protected:
    void paintEvent(QPaintEvent* event) override
    {
        QPushButton::paintEvent(event);
        if (!isChecked() || !isEnabled())
            return;
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        QColor accent = palette().color(QPalette::Active, QPalette::Highlight);
        painter.setPen(accent);
        accent.setAlpha(50);
        painter.setBrush(accent);
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 2, 2);
    }
};

} // namespace zelto
