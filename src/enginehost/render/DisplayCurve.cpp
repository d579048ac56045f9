/*
 * Tabulates the value at which each byte ends, halfway to the next, and a first guess for each
 * slice, which spares ToByte a pow per pixel.
 */
#include "enginehost/render/DisplayCurve.h"

#include <algorithm>
#include <cmath>

namespace zelto {
namespace {

double SrgbToLinear(double encoded)
{
    return encoded < 0.0031308 * 12.92 ? encoded / 12.92 : std::pow((encoded + 0.055) / 1.055, 2.4);
}

} // namespace

DisplayCurve::DisplayCurve(std::optional<double> gamma)
{
    for (unsigned byte = 0; byte < kLargest; ++byte) {
        const double encoded = (byte + 0.5) / kLargest;
        m_nextFrom[byte] = gamma ? std::pow(SrgbToLinear(encoded), 1 / *gamma) : encoded;
    }
    // Without a gamma, slice 2048 begins at 0.5, where byte 128 begins.
    for (unsigned slice = 0; slice < kGuesses; ++slice)
        m_guess[slice] =
            std::uint8_t(std::ranges::upper_bound(m_nextFrom, double(slice) / kGuesses) - m_nextFrom.begin());
}

} // namespace zelto
