#pragma once

#include <cstdio>

namespace zelto {

/// Red, green, blue and a fourth component that the conversions leave alone.
struct RgbaColor {
    double red = 0;
    double green = 0;
    double blue = 0;
    double alpha = 0;

    RgbaColor& operator+=(const RgbaColor& other);
    RgbaColor& operator-=(const RgbaColor& other);
    RgbaColor& operator*=(double factor);
};

/// The hue is a fraction of a turn: 0 red, 1/3 green, 2/3 blue.
struct HlsColor {
    double hue = 0;
    double lightness = 0;
    double saturation = 0;
};

/// A color as POV-Ray knows it. Nothing limits the components to 0..1.
struct RgbftColor {
    double red = 0;
    double green = 0;
    double blue = 0;
    double filter = 0;
    double transmit = 0;

    /// All five components are `NearlyEqual`.
    bool IsEqual(const RgbftColor& other) const;
};

/// Components outside 0..1 count as 0 or 1.
HlsColor RGBToHLS(const RgbaColor& color);
HlsColor RGBToHLS(const RgbftColor& color);
/// Sets red, green and blue of `color`.
void HLSToRGB(const HlsColor& hls, RgbaColor& color);

// ---- Called by no program so far.

/// "color rgb<...>" or "color rgbf<...>", with three decimals. Transmit is never written.
void WritePovColor(std::FILE* file, const RgbftColor& color);
/// Two vectors, each followed by its filter when either has one.
void WritePovColorPair(std::FILE* file, const RgbftColor& first, const RgbftColor& second);
void WritePovColorVector(std::FILE* file, const RgbftColor& color);

} // namespace zelto
