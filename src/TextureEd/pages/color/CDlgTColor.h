#pragma once

#include "TextureEd/pages/color/ColorPage.h"

namespace zelto {

class tdSolidColor;

/// The page of the color nodes.
class CDlgTColor final : public ColorPage {
public:
    explicit CDlgTColor(const PageHost& host);

private:
    void OnWorkingCopyChanged() override;
    CColorModel GetColor() const override { return m_color; }
    void SetColor(const CColorModel& color) override;
    ColorRanges GetRanges() const override;
    void SetRanges(const ColorRanges& ranges) override;
    bool UsesFilterTransmit() const override;
    tdSolidColor& GetNode() const;

    /// The working copy's color, with the hue and saturation that a grey would lose.
    CColorModel m_color;
};

} // namespace zelto
