/*
 * Carries each change of one colour form over to the other, where the form that was set keeps the
 * exact values it was given.
 */
#include "imaging/CColorModel.h"

namespace zelto {

void CColorModel::SetRGB(double newRed, double newGreen, double newBlue)
{
    red = newRed;
    green = newGreen;
    blue = newBlue;
    m_hls = RGBToHLS(GetColor());
}

void CColorModel::SetHLS(double hue, double lightness, double saturation)
{
    m_hls = {hue, lightness, saturation};
    RgbaColor color;
    HLSToRGB(m_hls, color);
    red = color.red;
    green = color.green;
    // Filter and transmit aren't taken from `color`, so the model keeps its own.
    blue = color.blue;
}

void CColorModel::SetRgbPart(double& part, double value, bool update)
{
    part = value;
    if (update)
        SetRGB(red, green, blue);
}

void CColorModel::SetHlsPart(double& part, double value, bool update)
{
    part = value;
    if (update)
        SetHLS(m_hls.hue, m_hls.lightness, m_hls.saturation);
}

} // namespace zelto
