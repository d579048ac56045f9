/*
 * Holds one color in two forms that are stored side by side, not derived on demand. SetRGB and
 * SetHLS bring both into line at once. A setter of a single part with `update` false changes its
 * own form alone, so the RGB and HLS getters can disagree until a later call converts.
 */
#pragma once

#include "imaging/color/ColorSpaces.h"

namespace zelto {

/// A color kept both as RGB and as HLS, so that a hue survives a trip through grey.
/// A setter with `update` recomputes the other form.
class CColorModel {
public:
    explicit CColorModel(const RgbftColor& color = {}) : m_color(color), m_hls(RGBToHLS(color)) {}

    const RgbftColor& GetColor() const { return m_color; }
    double GetRed() const { return m_color.red; }
    double GetGreen() const { return m_color.green; }
    double GetBlue() const { return m_color.blue; }
    double GetFilter() const { return m_color.filter; }
    double GetTransmit() const { return m_color.transmit; }
    double GetHue() const { return m_hls.hue; }
    double GetLightness() const { return m_hls.lightness; }
    double GetSaturation() const { return m_hls.saturation; }

    void SetRGB(double red, double green, double blue);
    void SetHLS(double hue, double lightness, double saturation);
    void SetRed(double value, bool update) { SetRgbPart(m_color.red, value, update); }
    void SetGreen(double value, bool update) { SetRgbPart(m_color.green, value, update); }
    void SetBlue(double value, bool update) { SetRgbPart(m_color.blue, value, update); }
    void SetHue(double value, bool update) { SetHlsPart(m_hls.hue, value, update); }
    void SetLightness(double value, bool update) { SetHlsPart(m_hls.lightness, value, update); }
    void SetSaturation(double value, bool update) { SetHlsPart(m_hls.saturation, value, update); }
    // HLS has no counterpart for filter and transmit, so nothing needs converting.
    void SetFilter(double value) { m_color.filter = value; }
    void SetTransmit(double value) { m_color.transmit = value; }

private:
    // `part` must be red, green or blue of m_color, and in SetHlsPart a field of m_hls, because
    // the conversion reads the whole member.
    void SetRgbPart(double& part, double value, bool update);
    void SetHlsPart(double& part, double value, bool update);

    RgbftColor m_color;
    // A saturation of 0 set here leaves the hue in place, ready for when the saturation rises
    // again. A grey set through RGB resets the hue to 0.
    HlsColor m_hls;
};

} // namespace zelto
