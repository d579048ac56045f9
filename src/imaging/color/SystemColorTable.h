#pragma once

#include <array>
#include <cstdint>

namespace zelto {

/// What the color indices stand for, as 0x00RRGGBB: twenty named colors at the ends, and greys between them.
inline constexpr std::array<uint32_t, 256> SystemColorTable = [] {
    constexpr uint32_t first[] = {0x000000, 0x800000, 0x008000, 0x808000, 0x000080,
                                  0x800080, 0x008080, 0xC0C0C0, 0xC0DCC0, 0xA6CAF0};
    constexpr uint32_t last[] = {0x000022, 0xFFFBF0, 0xA0A0A4, 0x808080, 0xFF0000, 0x00FF00,
                                 0xFFFF00, 0x0000FF, 0xFF00FF, 0x00FFFF, 0xFFFFFF};
    std::array<uint32_t, 256> table{};
    for (uint32_t i = 0; i < table.size(); ++i)
        table[i] = i < 10 ? first[i] : i < 245 ? i * 0x010101 : last[i - 245];
    return table;
}();

} // namespace zelto
