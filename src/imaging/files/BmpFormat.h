#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace zelto {

class CPixelBitmap;

/// Where the picture lies in the bytes of a BMP file.
struct BmpLayout {
    int width = 0;
    int height = 0;
    int bitsPerPixel = 0;
    bool bottomUp = true;
    bool is565 = false;
    size_t rowBytes = 0;
    std::span<const uint8_t> colorTable;
    /// Holds all rows.
    std::span<const uint8_t> pixels;
};

/// Nothing for a file that is damaged, compressed, or of fewer than 8 bits a pixel.
std::optional<BmpLayout> ParseBMP(std::span<const uint8_t> file);

/// Empty for a bitmap without RGB pixels.
std::vector<uint8_t> EncodeBMP(const CPixelBitmap& bitmap);

} // namespace zelto
