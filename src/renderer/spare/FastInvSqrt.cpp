#include "renderer/spare/FastInvSqrt.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

namespace vextral {
namespace {

/// The leading mantissa bits of the result, by the lowest exponent bit and six mantissa bits of the argument.
std::array<uint8_t, 128> MakeEstimates()
{
    std::array<uint8_t, 128> table;
    for (uint32_t i = 0; i < table.size(); ++i) {
        const float exact = 1 / std::sqrt(std::bit_cast<float>(i << 17 | 0x3F000000u));
        table[i] = uint8_t((std::bit_cast<uint32_t>(exact) + 0x2000) >> 15);
    }
    table[64] = 255;
    return table;
}

} // namespace

float FastInvSqrt(float x)
{
    static const auto estimates = MakeEstimates();
    const auto bits = std::bit_cast<uint32_t>(x);
    const uint32_t exponent = (380 - (bits >> 23 & 0xFF)) >> 1;
    float y = std::bit_cast<float>(exponent << 23 | uint32_t(estimates[bits >> 17 & 0x7F]) << 15);
    for (int step = 0; step < 3; ++step)
        y = float(y * (3.0 - double(y) * y * x) * 0.5);
    return y;
}

} // namespace vextral
