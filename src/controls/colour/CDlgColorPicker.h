#pragma once

#include "controls/form/FormDialog.h"
#include "imaging/CColorModel.h"

namespace zelto {

/// Edits one colour as RGB and as HLS, and when asked its filter and transmit.
class CDlgColorPicker : public FormDialog {
    Q_OBJECT

public:
    CDlgColorPicker(const RgbftColor& colour, bool showFilter, bool showTransmit, QWidget* parent = nullptr);

    const RgbftColor& GetColor() const { return m_colour.GetColor(); }

private:
    CColDispButton* MakeSwatch(std::function<RgbftColor()> colour);
    void AddAmount(const QString& key, const QString& caption, Binding<double> amount);

    CColorModel m_colour;
};

} // namespace zelto
