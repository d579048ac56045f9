/*
 * Carries a change of one form of a color over to the other, RGB to HLS or back.
 */
#include "imaging/color/CColorModel.h"

namespace zelto {

void CColorModel::SetRGB(double red, double green, double blue)
{
    m_color.red = red;
    m_color.green = green;
    m_color.blue = blue;
    m_hls = RGBToHLS(m_color);
}

void CColorModel::SetHLS(double hue, double lightness, double saturation)
{
    m_hls = {hue, lightness, saturation};
    RgbaColor color;
    HLSToRGB(m_hls, color);
    // Copied one by one, so that filter and transmit stay as they are.
    m_color.red = color.red;
    m_color.green = color.green;
    m_color.blue = color.blue;
}

void CColorModel::SetRgbPart(double& part, double value, bool update)
{
    // `part` refers into m_color, so the conversion below already sees the new value.
    part = value;
    if (update)
        m_hls = RGBToHLS(m_color);
}

void CColorModel::SetHlsPart(double& part, double value, bool update)
{
    part = value;
    if (update)
        SetHLS(m_hls.hue, m_hls.lightness, m_hls.saturation);
}

} // namespace zelto
