/*
 * Shows a colour as the face of a button and opens the modal colour dialog on a click. A choice
 * that differs from the present colour is cut to steps of 1/255, stored and then announced, so a
 * receiver already finds it in the button.
 */
#include "controls/colour/CColDispButton.h"

#include "controls/colour/CDlgColorPicker.h"
#include "controls/colour/Swatch.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kInset = 4;

int ShownByte(double component)
{
    // Rounds, since a component of k/255 times 255 may come out just below k, which a plain cast
    // would show as k - 1.
    return component > 0 ? static_cast<int>(std::min(component, 1.0) * 255 + 0.5) : 0;
}

} // namespace

double CutToByte(double component)
{
    // 0.5 becomes 127/255; nothing is clamped, so 2.0 stays 2.0.
    return std::trunc(component * 255) / 255;
}

CColDispButton::CColDispButton(QWidget* parent) : QPushButton(parent)
{
    setAutoDefault(false);
    connect(this, &QPushButton::clicked, this, &CColDispButton::AskColour);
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

void CColDispButton::SetColour(const CColorModel& colour)
{
    m_colour = colour;
    update();
}

void CColDispButton::AskColour()
{
    if (m_readOnly)
        return;
    CDlgColorPicker dialog(m_colour.GetColor(), m_showFilter, m_showTransmit, this);
    // An equal colour ends here, before the cut, which would otherwise change a component lying
    // between two steps.
    if (dialog.exec() != QDialog::Accepted || dialog.GetColor().IsEqual(m_colour.GetColor()))
        return;
    const RgbftColor& chosen = dialog.GetColor();
    const CColorModel colour({CutToByte(chosen.red), CutToByte(chosen.green), CutToByte(chosen.blue),
                              CutToByte(chosen.filter), CutToByte(chosen.transmit)});
    SetColour(colour);
    emit colourEdited(colour);
}

void CColDispButton::paintEvent(QPaintEvent* event)
{
    if (!m_readOnly)
        QPushButton::paintEvent(event);
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : 0.3);
    const int inset = m_readOnly ? 0 : kInset;
    PaintSwatch(painter, rect().adjusted(inset, inset, -inset, -inset),
                QColor(ShownByte(m_colour.GetRed()), ShownByte(m_colour.GetGreen()), ShownByte(m_colour.GetBlue())),
                palette());
}

} // namespace zelto
