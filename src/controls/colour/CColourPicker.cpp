/*
 * Shows a colour on a push button and opens a popup to choose another. The popup answers by
 * signals: a hovered colour is shown at once while tracking is on, an accepted one is kept, and a
 * rejection brings back the colour from before. The button's own colour is set before each of
 * these signals is passed on.
 */
#include "controls/colour/CColourPicker.h"

#include "controls/colour/ColourPickerPopup.h"
#include "controls/colour/Swatch.h"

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

void CColourPicker::SetColour(Color colour)
{
    if (std::exchange(m_colour, colour) != colour)
        update();
}

void CColourPicker::Open()
{
    auto* popup = new ColourPickerPopup(m_colour, m_table, m_automaticText, m_customText, this);
    connect(popup, &ColourPickerPopup::hovered, this, [this](Color colour) {
        if (m_tracking)
            SetColour(colour);
        emit hovered(colour);
    });
    connect(popup, &ColourPickerPopup::accepted, this, [this](Color colour) {
        SetColour(colour);
        emit accepted(colour);
    });
    // The colour is copied while the popup is being connected, before hovering can change
    // `m_colour`.
    connect(popup, &ColourPickerPopup::rejected, this, [this, initial = m_colour] {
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
    // Cleared because the style would draw the text beneath the swatch; it is drawn last, in an
    // ink that suits the colour.
    option.text.clear();
    painter.drawControl(QStyle::CE_PushButton, option);

    const int arrow = style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, this);
    const QRect face = rect().adjusted(kInset, kInset, -kInset - arrow - 2, -kInset);
    const bool filled = isEnabled() && m_colour != kNoColor;
    if (filled)
        PaintSwatch(painter, face, QColor(m_colour), palette());
    painter.setPen(filled ? InkOn(QColor(m_colour)) : palette().color(QPalette::ButtonText));
    painter.drawText(face, Qt::AlignCenter | Qt::TextDontClip, text());
}

} // namespace zelto
