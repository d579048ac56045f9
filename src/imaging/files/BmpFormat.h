#pragma once

#include <cstdint>
#include <vector>

namespace zelto {

class CPixelBitmap;

/// Empty for a bitmap without RGB pixels.
std::vector<uint8_t> EncodeBMP(const CPixelBitmap& bitmap);

} // namespace zelto
