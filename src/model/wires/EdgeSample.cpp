/*
 * Picks indices in a scattered but repeatable order by stepping a shift register through the
 * values from 1 to `count` and taking 1 off each.
 */
#include "model/wires/EdgeSample.h"

#include <bit>

namespace zelto {

namespace {

/// By width: the taps with which a Galois shift register runs through all its values but 0.
constexpr uint32_t kTapMasks[] = {0x1,       0x1,        0x3,        0x6,        0xC,       0x14,      0x30,
                                  0x60,      0xB8,       0x110,      0x240,      0x500,     0xCA0,     0x1B00,
                                  0x3500,    0x6000,     0xB400,     0x12000,    0x20400,   0x72000,   0x90000,
                                  0x140000,  0x300000,   0x420000,   0xD80000,   0x1200000, 0x3880000, 0x7200000,
                                  0x9000000, 0x14000000, 0x32800000, 0x48000000, 0xA3000000};

} // namespace

std::vector<int32_t> SampleEdges(int32_t count, int percent)
{
    const auto highest = static_cast<uint32_t>(count);
    // The narrowest register that can hold `count`, so that fewer values are skipped than used.
    const uint32_t taps = kTapMasks[std::bit_width(highest)];
    std::vector<int32_t> indices(int64_t{count} * percent / 100);
    uint32_t value = 1;
    for (int32_t& index : indices) {
        index = static_cast<int32_t>(value - 1);
        // Skips values beyond the range. With a count of 5 the register runs 1, 6, 3, 7, 5, 4, 2,
        // which gives the indices 0, 2, 4, 3, 1.
        do
            value = value >> 1 ^ (value & 1 ? taps : 0);
        while (value > highest);
    }
    return indices;
}

} // namespace zelto
