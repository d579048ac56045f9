#pragma once

#include "TextureEd/pages/CDlgTexData.h"
#include "controls/color/CDlgColorRange.h"
#include "imaging/color/CColorModel.h"

namespace zelto {

/// The base of the two color pages: swatches, eight sliders, Pick and Range for one color.
class ColorPage : public CDlgTexData {
    Q_OBJECT

protected:
    /// Which sliders keep their minor marks in a range between 5 and 15 wide.
    enum class FineMarks { Rgb, FilterTransmit };

    using CDlgTexData::CDlgTexData;

    void AddColorRows(FineMarks fineMarks, const Form::Condition& enabled);

    virtual CColorModel GetColor() const = 0;
    virtual void SetColor(const CColorModel& color) = 0;
    virtual ColorRanges GetRanges() const = 0;
    virtual void SetRanges(const ColorRanges& ranges) = 0;
    virtual bool UsesFilterTransmit() const { return true; }

private:
    using Getter = double (CColorModel::*)() const;
    using Setter = std::function<void(CColorModel&, double)>;

    CColDispButton* AddSwatch(const QString& key, const QString& caption, std::function<RgbftColor()> color);
    Form::Row<CNumericSliderEdit> AddSlider(const QString& key, const QString& caption, Getter get, Setter set,
                                            const QString& tip);
    void AddSwatches(const Form::Condition& enabled);
    void AddSliders(const Form::Condition& enabled);
    /// For a color that was set as a whole.
    void KeepInRange(CColorModel& color) const;
    void OnPick();
    void OnRange();

    std::vector<CNumericSliderEdit*> m_rgbSliders;
    std::vector<CNumericSliderEdit*> m_filterTransmitSliders;
};

} // namespace zelto
