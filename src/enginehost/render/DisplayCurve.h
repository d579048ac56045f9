#pragma once

#include <array>
#include <cstdint>
#include <optional>

namespace zelto {

/// Turns the color values of a scene into the bytes that povray writes into its picture.
class DisplayCurve {
public:
    /// With the scene's `assumed_gamma` the bytes are sRGB; without one the values are only scaled.
    explicit DisplayCurve(std::optional<double> gamma);

    std::uint8_t ToByte(float value) const
    {
        if (!(value > 0))
            return 0;
        if (value >= 1)
            return kLargest;
        unsigned byte = m_guess[std::size_t(value * kGuesses)];
        while (byte < kLargest && value >= m_nextFrom[byte])
            ++byte;
        return std::uint8_t(byte);
    }

private:
    static constexpr unsigned kLargest = 255;
    static constexpr unsigned kGuesses = 4096;

    std::array<double, kLargest> m_nextFrom;    // the value at which each byte gives way to the next
    std::array<std::uint8_t, kGuesses> m_guess; // the lowest byte of each equal slice of the values
};

} // namespace zelto
