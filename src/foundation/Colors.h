#pragma once

#include <cstdint>

namespace zelto {

/// 0x00RRGGBB, or one of the two markers.
using Color = uint32_t;

inline constexpr Color kNoColor = 0xff000000;
/// Stands for the color scheme's default wireframe color.
inline constexpr Color kSchemeDefaultColor = 0xfe000000;

/// Each channel is reduced to its low byte.
constexpr Color MakeRGB(int red, int green, int blue)
{
    return static_cast<Color>((red & 0xff) << 16 | (green & 0xff) << 8 | (blue & 0xff));
}

constexpr void SplitRGB(Color color, int& red, int& green, int& blue)
{
    red = color >> 16 & 0xff;
    green = color >> 8 & 0xff;
    blue = color & 0xff;
}

constexpr Color GreyOf(Color color)
{
    int red = 0, green = 0, blue = 0;
    SplitRGB(color, red, green, blue);
    const int grey = (76 * red + 150 * green + 29 * blue) / 256;
    return MakeRGB(grey, grey, grey);
}

} // namespace zelto
