#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace zelto::test {

/// The bytes of a Targa file. `color` gives 0xRRGGBB for a column and a row, counted from the bottom.
inline std::string MakeTarga(int width, int height, const std::function<uint32_t(int x, int y)>& color)
{
    std::string bytes(18, '\0');
    bytes[2] = 2; // true color, not packed
    bytes.replace(12, 5, {char(width), char(width >> 8), char(height), char(height >> 8), 24});
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const uint32_t rgb = color(x, y);
            bytes += {char(rgb), char(rgb >> 8), char(rgb >> 16)};
        }
    }
    return bytes;
}

} // namespace zelto::test
