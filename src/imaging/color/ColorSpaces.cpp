/*
 * Converts colors between RGB and HLS, does arithmetic on them and writes them as text for
 * POV-Ray. RGBToHLS finds the hue from the largest channel, and HLSToRGB goes back by reading one
 * curve, ChannelAt, at three places a third of a turn apart. The writers share RgbText and
 * FilterText, so numbers have three decimals throughout.
 */
#include "imaging/color/ColorSpaces.h"

#include "foundation/Maths.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

// Channels closer together than this count as grey.
constexpr double kGreySpread = 0.00001;

/// One channel along the color circle: it rises from `low` to `high`, stays, falls again and rests.
double ChannelAt(double degrees, double low, double high)
{
    // One turn is enough: a hue from 0 to 1, shifted by 120 degrees either way, lies between -120
    // and 480.
    if (degrees > 360)
        degrees -= 360;
    if (degrees < 0)
        degrees += 360;
    if (degrees < 60)
        return low + (high - low) * degrees / 60;
    if (degrees < 180)
        return high;
    // The way down: at 210 degrees the channel is halfway between `high` and `low`.
    if (degrees < 240)
        return low + (high - low) * (240 - degrees) / 60;
    return low;
}

std::string RgbText(const RgbftColor& color)
{
    return fmt::format("{:.3f}, {:.3f}, {:.3f}", color.red, color.green, color.blue);
}

std::string FilterText(const RgbftColor& color, bool wanted)
{
    // The comma belongs to the text, so a caller can insert the result without a test.
    return wanted ? fmt::format(", {:.3f}", color.filter) : std::string();
}

} // namespace

RgbaColor& RgbaColor::operator+=(const RgbaColor& other)
{
    return *this = {red + other.red, green + other.green, blue + other.blue, alpha + other.alpha};
}

RgbaColor& RgbaColor::operator-=(const RgbaColor& other)
{
    return *this = {red - other.red, green - other.green, blue - other.blue, alpha - other.alpha};
}

RgbaColor& RgbaColor::operator*=(double factor)
{
    return *this = {red * factor, green * factor, blue * factor, alpha * factor};
}

bool RgbftColor::IsEqual(const RgbftColor& other) const
{
    return NearlyEqual(red, other.red) && NearlyEqual(green, other.green) && NearlyEqual(blue, other.blue) &&
           NearlyEqual(filter, other.filter) && NearlyEqual(transmit, other.transmit);
}

HlsColor RGBToHLS(const RgbaColor& color)
{
    const double red = std::clamp(color.red, 0.0, 1.0);
    const double green = std::clamp(color.green, 0.0, 1.0);
    const double blue = std::clamp(color.blue, 0.0, 1.0);
    // Given a list, minmax returns copies, so the two names stay valid after this line.
    const auto [least, most] = std::minmax({red, green, blue});
    const double spread = most - least;
    const double lightness = (most + least) / 2;
    // Leaving here keeps the divisions below away from 0. Black and white end here too, where the
    // divisor of the saturation would be 0.
    if (spread < kGreySpread)
        return {0, lightness, 0};

    // The largest channel sets the base, 0, 2 or 4 sixths of a turn, and the other two shift it by
    // at most one. Red 1, green 0.5 and blue 0 give 0.5 sixths, a hue of 1/12.
    const double sixths = red == most     ? (green - blue) / spread
                          : green == most ? 2 + (blue - red) / spread
                                          : 4 + (red - green) / spread;
    // Reds that lean to blue come out negative and are moved up a turn: red 1, green 0 and blue
    // 0.5 give -0.5, then 5.5 sixths.
    return {(sixths < 0 ? sixths + 6 : sixths) / 6, lightness,
            spread / (lightness <= 0.5 ? most + least : 2 - most - least)};
}

HlsColor RGBToHLS(const RgbftColor& color)
{
    return RGBToHLS(RgbaColor{color.red, color.green, color.blue});
}

void HLSToRGB(const HlsColor& hls, RgbaColor& color)
{
    const auto [hue, lightness, saturation] = hls;
    // The hue means nothing for a grey, and alpha is left alone here as below.
    if (saturation == 0) {
        color.red = color.green = color.blue = lightness;
        return;
    }
    // `high` and `low` become the largest and the smallest channel, with the lightness midway.
    // Lightness 0.75 and saturation 1 give 1 and 0.5.
    const double high =
        lightness <= 0.5 ? lightness * (1 + saturation) : lightness + saturation - lightness * saturation;
    const double low = 2 * lightness - high;
    // At hue 0 red is read at 120 degrees and is high, while green at 0 and blue at 240 are low.
    color.red = ChannelAt(hue * 360 + 120, low, high);
    color.green = ChannelAt(hue * 360, low, high);
    color.blue = ChannelAt(hue * 360 - 120, low, high);
}

void WritePovColor(std::FILE* file, const RgbftColor& color)
{
    // One flag decides on both the "f" and the fourth number, so the keyword fits the length of
    // the vector.
    const bool filters = color.filter != 0;
    std::fputs(fmt::format("color rgb{}<{}{}>", filters ? "f" : "", RgbText(color), FilterText(color, filters)).c_str(),
               file);
}

void WritePovColorPair(std::FILE* file, const RgbftColor& first, const RgbftColor& second)
{
    // If one color filters, the other is written with its filter too, as 0.000, and both vectors
    // have four components.
    const bool filters = first.filter != 0 || second.filter != 0;
    const std::string text = fmt::format("<{}>{}, <{}>{}", RgbText(first), FilterText(first, filters), RgbText(second),
                                         FilterText(second, filters));
    std::fputs(text.c_str(), file);
}

void WritePovColorVector(std::FILE* file, const RgbftColor& color)
{
    std::fputs(fmt::format("<{}>", RgbText(color)).c_str(), file);
}

} // namespace zelto
