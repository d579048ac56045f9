#pragma once

#include "TextureEd/CDlgTexData.h"
#include "imaging/CColorModel.h"

namespace zelto {

class tdSolidColor;

/// The page of the colour nodes.
class CDlgTColor final : public CDlgTexData {
    Q_OBJECT

public:
    explicit CDlgTColor(CItemViewer& host);

    bool Edits(NodeKind kind) const override;

private:
    using Getter = double (CColorModel::*)() const;
    using Setter = std::function<void(CColorModel&, double)>;

    void OnSetData() override;
    tdSolidColor& GetNode() const;
    void SetColor(const CColorModel& color);
    void AddSwatch();
    void OnPick();
    Form::Row<CNumericSliderEdit> AddSlider(const QString& key, const QString& caption, Getter get, Setter set);

    /// The working copy's colour, with the hue and saturation that a grey would lose.
    CColorModel m_color;
    std::vector<CNumericSliderEdit*> m_rgbSliders;
    std::vector<CNumericSliderEdit*> m_filterTransmitSliders;
};

} // namespace zelto
