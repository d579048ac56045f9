#pragma once

#include <cstdint>

namespace vextral {

/// The linear congruential generator behind noise tables, lens samples and area-light jitter.
class Random {
public:
    static constexpr int kMax = 0x7FFF;

    explicit Random(uint32_t seed = 1) : m_state(seed) {}

    /// A generator of its own for each index: neighbouring indices give unrelated sequences.
    static Random ForIndex(uint32_t index)
    {
        index = (index ^ index >> 16) * 0x7FEB352Du;
        index = (index ^ index >> 15) * 0x846CA68Bu;
        return Random(index ^ index >> 16);
    }

    /// 0 to kMax.
    int Next()
    {
        m_state = m_state * kFactor + kIncrement;
        return int(m_state >> 16) & kMax;
    }

    /// -1 to 1.
    float NextSigned() { return (float(Next()) / kMax - 0.5f) * 2; }

    /// As `count` calls of Next, in logarithmic time.
    void Skip(uint64_t count)
    {
        for (uint32_t factor = kFactor, increment = kIncrement; count; count >>= 1) {
            if (count & 1)
                m_state = m_state * factor + increment;
            increment *= factor + 1;
            factor *= factor;
        }
    }

private:
    static constexpr uint32_t kFactor = 214013, kIncrement = 2531011;

    uint32_t m_state;
};

} // namespace vextral
