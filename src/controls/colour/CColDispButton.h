#pragma once

#include "imaging/CColorModel.h"

#include <QPushButton>

namespace zelto {

/// A color's component, cut towards 0 to a step of 1/255.
double CutToByte(double component);

/// A button filled with a colour, which it lets the user change in the colour dialog, in steps of 1/255.
class CColDispButton : public QPushButton {
    Q_OBJECT

public:
    explicit CColDispButton(QWidget* parent = nullptr);

    /// Which components the dialog offers besides red, green and blue.
    void SetOptions(bool filter, bool transmit);
    /// A read-only button is a plain swatch.
    void SetReadOnly(bool readOnly);

    /// Sends no `colourEdited`.
    void SetColour(const CColorModel& colour);
    const CColorModel& GetColour() const { return m_colour; }

signals:
    void colourEdited(const zelto::CColorModel& colour);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void AskColour();

    CColorModel m_colour;
    bool m_showFilter = false;
    bool m_showTransmit = false;
    bool m_readOnly = false;
};

} // namespace zelto
