#pragma once

#include "controls/form/FormDialog.h"
#include "imaging/color/CColorModel.h"

namespace zelto {

/// Edits one color as RGB and as HLS, and when asked its filter and transmit.
class CDlgColorPicker : public FormDialog {
    Q_OBJECT

public:
    CDlgColorPicker(const RgbftColor& color, bool showFilter, bool showTransmit, QWidget* parent = nullptr);

    const RgbftColor& GetColor() const { return m_color.GetColor(); }

private:
    CColDispButton* MakeSwatch(std::function<RgbftColor()> color);
    void AddAmount(const QString& key, const QString& caption, Binding<double> amount);

    CColorModel m_color;
};

} // namespace zelto
