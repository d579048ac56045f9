/*
 * Holds the RGB form in its base class and the HLS form beside it. The base is private, so outside
 * code can read the colour but has to change it through the setters, which can keep both forms in
 * step. Reading never converts anything.
 */
#pragma once

#include "imaging/Colors.h"

namespace zelto {

/// A colour kept both as RGB and as HLS, so that a hue survives a trip through grey.
/// A setter with `update` recomputes the other form.
class CColorModel : private RgbftColor {
public:
    explicit CColorModel(const RgbftColor& color = {}) : RgbftColor(color), m_hls(RGBToHLS(color)) {}

    const RgbftColor& GetColor() const { return *this; }
    using RgbftColor::GetBlue;
    using RgbftColor::GetFilter;
    using RgbftColor::GetGreen;
    using RgbftColor::GetRed;
    using RgbftColor::GetTransmit;
    double GetHue() const { return m_hls.hue; }
    double GetLightness() const { return m_hls.lightness; }
    double GetSaturation() const { return m_hls.saturation; }

    void SetRGB(double newRed, double newGreen, double newBlue);
    void SetHLS(double hue, double lightness, double saturation);
    // Without `update` the HLS form stays as it was. To change all three at the cost of one
    // conversion, pass true only with the last.
    void SetRed(double value, bool update) { SetRgbPart(red, value, update); }
    void SetGreen(double value, bool update) { SetRgbPart(green, value, update); }
    void SetBlue(double value, bool update) { SetRgbPart(blue, value, update); }
    // Finish a series of these with `update` before setting an RGB part with it, which would
    // overwrite them.
    void SetHue(double value, bool update) { SetHlsPart(m_hls.hue, value, update); }
    void SetLightness(double value, bool update) { SetHlsPart(m_hls.lightness, value, update); }
    void SetSaturation(double value, bool update) { SetHlsPart(m_hls.saturation, value, update); }
    // HLS has no counterpart to this or to transmit, so there is nothing to recompute.
    void SetFilter(double value) { filter = value; }
    void SetTransmit(double value) { transmit = value; }

private:
    // `part` must be a member of this object, because the update reads the members again.
    void SetRgbPart(double& part, double value, bool update);
    void SetHlsPart(double& part, double value, bool update);

    HlsColor m_hls;
};

} // namespace zelto
