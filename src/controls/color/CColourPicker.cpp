#include "controls/color/CColourPicker.h"

#include "controls/color/ColourPickerPopup.h"
#include "controls/color/Swatch.h"

#include <QStyleOptionButton>
#include <QStylePainter>

namespace zelto {

namespace {

constexpr int kInset = 4;

} // namespace

CColourPicker::CColourPicker(const ColorTable& table, QWidget* parent) : QPushButton(parent), m_table(table)
{
    setAutoDefault(false);
    connect(this, &QPushButton::clicked, this, &CColourPicker::Open);
}

void CColourPicker::SetColour(Color color)
{
    if (std::exchange(m_color, color) != color)
        update();
}

void CColourPicker::Open()
{
    auto* popup = new ColourPickerPopup(m_color, m_table, m_automaticText, m_customText, this);
    connect(popup, &ColourPickerPopup::hovered, this, [this](Color color) {
        if (m_tracking)
            SetColour(color);
        emit hovered(color);
    });
    connect(popup, &ColourPickerPopup::accepted, this, [this](Color color) {
        SetColour(color);
        emit accepted(color);
    });
    connect(popup, &ColourPickerPopup::rejected, this, [this, initial = m_color] {
        SetColour(initial);
        emit rejected();
    });
    popup->Open();
    emit opened();
}

void CColourPicker::paintEvent(QPaintEvent*)
{
    QStylePainter painter(this);
    QStyleOptionButton option;
    initStyleOption(&option);
    option.features |= QStyleOptionButton::HasMenu;
    option.text.clear();
    painter.drawControl(QStyle::CE_PushButton, option);

    const int arrow = style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, this);
    const QRect face = rect().adjusted(kInset, kInset, -kInset - arrow - 2, -kInset);
    const bool filled = isEnabled() && m_color != kNoColor;
    if (filled)
        PaintSwatch(painter, face, QColor(m_color), palette());
    painter.setPen(filled ? InkOn(QColor(m_color)) : palette().color(QPalette::ButtonText));
    painter.drawText(face, Qt::AlignCenter | Qt::TextDontClip, text());
}

} // namespace zelto
