#pragma once

#include "imaging/color/CColorModel.h"

#include <QPushButton>

namespace zelto {

/// A color's component, cut towards 0 to a step of 1/255.
double CutToByte(double component);

/// A button filled with a color, which it lets the user change in the color dialog, in steps of 1/255.
class CColDispButton : public QPushButton {
    Q_OBJECT

public:
    explicit CColDispButton(QWidget* parent = nullptr);

    /// Which components the dialog offers besides red, green and blue.
    void SetOptions(bool filter, bool transmit);
    /// A read-only button is a plain swatch.
    void SetReadOnly(bool readOnly);

    /// Sends no `colorEdited`.
    void SetColour(const CColorModel& color);
    const CColorModel& GetColour() const { return m_color; }

    // ---- Called by no program so far.

    /// The user has chosen another color since the last `SetColour`.
    bool IsChanged() const { return m_changed; }
    void SetChanged(bool changed) { m_changed = changed; }

signals:
    void colorEdited(const zelto::CColorModel& color);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void AskColor();

    CColorModel m_color;
    bool m_showFilter = false;
    bool m_showTransmit = false;
    bool m_readOnly = false;
    bool m_changed = false;
};

} // namespace zelto
