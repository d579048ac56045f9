/*
 * Shows a background and a text color on a button and lets the user change one of them in a popup.
 * Each opening makes a new popup, whose signals the button passes on: a hover may show a color for
 * a while, accepting sets it, and rejecting brings back the color from before the opening.
 * `SetColour` and `GetColour` work on the color that the role selects.
 */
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
    if (m_role == Role::Text)
        SetTextColour(color);
    else
        SetBkColour(color);
}

void CColourPicker::SetBkColour(Color color)
{
    // Repaints only on a real change, as tracking may set the same color again and again.
    if (std::exchange(m_background, color) != color)
        update();
}

void CColourPicker::SetTextColour(Color color)
{
    if (std::exchange(m_textColor, color) != color)
        update();
}

void CColourPicker::Open()
{
    auto* popup = new ColourPickerPopup(GetColour(), m_table, m_automaticText, m_customText, this);
    connect(popup, &ColourPickerPopup::hovered, this, [this](Color color) {
        // Listeners hear of the hover even when the button itself does not follow it.
        if (m_tracking)
            SetColour(color);
        emit hovered(color);
    });
    connect(popup, &ColourPickerPopup::accepted, this, [this](Color color) {
        SetColour(color);
        emit accepted(color);
    });
    // The color is captured now, at the opening, because tracking may overwrite it before the
    // popup closes.
    connect(popup, &ColourPickerPopup::rejected, this, [this, initial = GetColour()] {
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
    // Lets the style draw its menu arrow. The text is cleared from the option because it is
    // painted below, in a color that fits the swatch.
    option.features |= QStyleOptionButton::HasMenu;
    option.text.clear();
    painter.drawControl(QStyle::CE_PushButton, option);

    const int arrow = style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, this);
    // Leaves room for the arrow and a gap of 2: with a width of 100 and an arrow of 12, the face
    // starts at 4 and is 78 wide.
    const QRect face = rect().adjusted(kInset, kInset, -kInset - arrow - 2, -kInset);
    painter.setPen(palette().color(QPalette::ButtonText));
    // A background wins over the text color, since the ink must be readable on it. A disabled
    // button shows neither, just the palette's text color.
    if (isEnabled() && m_background != kNoColor) {
        PaintSwatch(painter, face, QColor(m_background), palette());
        painter.setPen(InkOn(QColor(m_background)));
    } else if (isEnabled() && m_textColor != kNoColor) {
        painter.setPen(QColor(m_textColor));
    }
    painter.drawText(face, Qt::AlignCenter | Qt::TextDontClip, text());
}

} // namespace zelto
