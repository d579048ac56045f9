/*
 * Packs 8-bit channels into 16-bit words and back, and reads and writes little-endian numbers byte
 * by byte, whatever the address or the byte order of the machine.
 */
#pragma once

#include <cstdint>

namespace zelto {

/// The channels of one pixel, 0 to 255 each.
struct PixelRgb {
    int red = 0;
    int green = 0;
    int blue = 0;
};

inline uint16_t Pack555(const PixelRgb& c)
{
    // Red lands in bits 10 to 14, green in 5 to 9 and blue in 0 to 4: a red of 255 becomes 0x7C00.
    return uint16_t((c.red & 0xF8) << 7 | (c.green & 0xF8) << 2 | (c.blue & 0xF8) >> 3);
}

inline uint16_t Pack565(const PixelRgb& c)
{
    return uint16_t((c.red & 0xF8) << 8 | (c.green & 0xFC) << 3 | (c.blue & 0xF8) >> 3);
}

inline PixelRgb Unpack555(uint16_t word)
{
    // The low three bits come back as 0, so 255 returns as 248. Bit 15 is masked away.
    return {word >> 7 & 0xF8, word >> 2 & 0xF8, word << 3 & 0xF8};
}

inline PixelRgb Unpack565(uint16_t word)
{
    return {word >> 8 & 0xF8, word >> 3 & 0xFC, word << 3 & 0xF8};
}

/// Little-endian, at any address.
inline uint16_t LoadWord(const uint8_t* bytes)
{
    return uint16_t(bytes[0] | bytes[1] << 8);
}

inline uint32_t LoadLong(const uint8_t* bytes)
{
    return LoadWord(bytes) | uint32_t(LoadWord(bytes + 2)) << 16;
}

inline void StoreWord(uint8_t* bytes, unsigned value)
{
    bytes[0] = uint8_t(value);
    bytes[1] = uint8_t(value >> 8);
}

inline void StoreLong(uint8_t* bytes, uint32_t value)
{
    StoreWord(bytes, value);
    StoreWord(bytes + 2, value >> 16);
}

inline int64_t RoundUpTo(int64_t value, int multiple)
{
    // For values from 0 on, and for multiples that are no power of two as well: 13 and 8 give 20 /
    // 8 * 8 = 16.
    return (value + multiple - 1) / multiple * multiple;
}

} // namespace zelto
