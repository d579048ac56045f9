/*
 * Shows a color as a swatch on a button, and opens the color dialog on a click. A choice that
 * differs from the current color is cut to steps of 1/255, stored and announced by `colorEdited`;
 * setting the color from code only stores and repaints.
 */
#include "controls/color/CColDispButton.h"

#include "controls/color/CDlgColorPicker.h"
#include "controls/color/Swatch.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kSwatchInset = 4;

// Rounds for display, unlike `CutToByte`: 0.5 gives 128. Values above 1 show as 255; negative ones
// and NaN as 0.
int ShownByte(double component)
{
    return component > 0 ? static_cast<int>(std::min(component, 1.0) * 255 + 0.5) : 0;
}

} // namespace

double CutToByte(double component)
{
    // For 0.5, 127.5 is cut to 127, which gives about 0.498. Infinity and NaN come back unchanged.
    const double cut = std::trunc(component * 255) / 255;
    return std::isfinite(cut) ? cut : component;
}

CColDispButton::CColDispButton(QWidget* parent) : QPushButton(parent)
{
    // Otherwise Enter in a dialog could press this button.
    setAutoDefault(false);
    connect(this, &QPushButton::clicked, this, &CColDispButton::AskColor);
}

void CColDispButton::SetOptions(bool filter, bool transmit)
{
    m_showFilter = filter;
    m_showTransmit = transmit;
}

void CColDispButton::SetReadOnly(bool readOnly)
{
    m_readOnly = readOnly;
    setFocusPolicy(readOnly ? Qt::NoFocus : Qt::StrongFocus);
    update();
}

void CColDispButton::SetColour(const CColorModel& color)
{
    m_color = color;
    m_changed = false;
    update();
}

void CColDispButton::AskColor()
{
    // Being read-only takes away the focus but not the mouse, so clicks still arrive here.
    if (m_readOnly)
        return;
    CDlgColorPicker dialog(m_color.GetColor(), m_showFilter, m_showTransmit, this);
    // Compared before cutting, so that OK without a change leaves a color such as 0.5 exact.
    if (dialog.exec() != QDialog::Accepted || dialog.GetColor().IsEqual(m_color.GetColor()))
        return;
    const RgbftColor& chosen = dialog.GetColor();
    const CColorModel color({CutToByte(chosen.red), CutToByte(chosen.green), CutToByte(chosen.blue),
                             CutToByte(chosen.filter), CutToByte(chosen.transmit)});
    SetColour(color);
    // After `SetColour`, which clears the flag.
    m_changed = true;
    emit colorEdited(color);
}

void CColDispButton::paintEvent(QPaintEvent* event)
{
    if (!m_readOnly)
        QPushButton::paintEvent(event);
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : 0.3);
    const int inset = m_readOnly ? 0 : kSwatchInset;
    PaintSwatch(painter, rect().adjusted(inset, inset, -inset, -inset),
                QColor(ShownByte(m_color.GetRed()), ShownByte(m_color.GetGreen()), ShownByte(m_color.GetBlue())),
                palette());
}

} // namespace zelto
