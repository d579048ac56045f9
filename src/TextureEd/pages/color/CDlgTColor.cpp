/*
 * Connects the shared color rows to a solid color node. The page keeps its own color model beside
 * the node's plain color, and SetColor writes both so that they agree.
 */
#include "TextureEd/pages/color/CDlgTColor.h"

#include "materials/nodes/surface/tdSolidColor.h"

namespace zelto {

CDlgTColor::CDlgTColor(const PageHost& host) : ColorPage(tr("Color"), host)
{
    AddColorRows(FineMarks::Rgb, [] { return true; });
}

tdSolidColor& CDlgTColor::GetNode() const
{
    return static_cast<tdSolidColor&>(GetWorkingCopy());
}

void CDlgTColor::OnWorkingCopyChanged()
{
    // A model rebuilt from a grey has no hue or saturation, so m_color is replaced only when the
    // node's color really differs from it.
    if (HasWorkingCopy() && !GetNode().color.IsEqual(m_color.GetColor()))
        m_color = CColorModel(GetNode().color);
}

void CDlgTColor::SetColor(const CColorModel& color)
{
    m_color = color;
    // Assigns the color part alone; the slider limits in the same object stay.
    static_cast<RgbftColor&>(GetNode().color) = color.GetColor();
}

ColorRanges CDlgTColor::GetRanges() const
{
    const CTexColor& color = GetNode().color;
    return {color.colorMin, color.colorMax, color.filterTransmitMin, color.filterTransmitMax};
}

void CDlgTColor::SetRanges(const ColorRanges& ranges)
{
    CTexColor& color = GetNode().color;
    color.colorMin = ranges.rgbMinimum;
    color.colorMax = ranges.rgbMaximum;
    color.filterTransmitMin = ranges.filterTransmitMinimum;
    color.filterTransmitMax = ranges.filterTransmitMaximum;
}

bool CDlgTColor::UsesFilterTransmit() const
{
    return GetNode().UsesFilterTransmit();
}

} // namespace zelto
