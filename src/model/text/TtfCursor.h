#pragma once

#include <cstdint>
#include <string_view>

namespace zelto {

/// Thrown where a font cannot be read on; it never leaves the font reader.
struct TtfDamage {
    enum Kind { CutShort, InvalidData } kind;
    int line = 0; ///< Of the read that failed.
    const char* source = "";
};

inline void ExpectValid(bool condition)
{
    if (!condition)
        throw TtfDamage{TtfDamage::InvalidData};
}

/// Reads the big-endian numbers of a font in memory, and never beyond its bytes.
class TtfCursor {
public:
    explicit TtfCursor(std::string_view bytes, size_t position = 0) : m_bytes(bytes), m_position(position) {}

    size_t GetPosition() const { return m_position; }
    TtfCursor& Skip(size_t count) { return m_position += count, *this; }

    std::string_view Bytes(size_t count)
    {
        if (m_position > m_bytes.size() || count > m_bytes.size() - m_position)
            throw TtfDamage{TtfDamage::CutShort, __LINE__, "TtfCursor.h"};
        m_position += count;
        return m_bytes.substr(m_position - count, count);
    }

    int Byte() { return static_cast<int>(Number(1)); }
    int SignedByte() { return static_cast<int8_t>(Number(1)); }
    int UShort() { return static_cast<int>(Number(2)); }
    int Short() { return static_cast<int16_t>(Number(2)); }
    uint32_t ULong() { return Number(4); }
    double F2Dot14() { return Short() / 16384.0; }

private:
    uint32_t Number(size_t size)
    {
        uint32_t number = 0;
        for (const char byte : Bytes(size))
            number = number << 8 | static_cast<uint8_t>(byte);
        return number;
    }

    std::string_view m_bytes;
    size_t m_position;
};

} // namespace zelto
