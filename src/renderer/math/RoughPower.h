#pragma once

#include "renderer/tree/Float4.h"

namespace vextral {

/// Four powers of numbers that are not negative, with positive exponents. A tenth of the cost of std::pow, and right to
/// 0.00001 times the exponent, or to that if the exponent is less than 1.
inline Float4 RoughPower(Float4 base, Float4 exponent)
{
    using Int4 = int __attribute__((vector_size(16)));
    constexpr float kSmallest = 0x1p-126f;

    // The base is 2^whole m, with m between the roots of 1/2 and 2.
    const Int4 bits = reinterpret_cast<Int4>(base), whole = (bits - 0x3f3504f3) >> 23;
    const Float4 m = reinterpret_cast<Float4>(bits - (whole << 23));
    const Float4 s = (m - 1) / (m + 1), s2 = s * s;
    const Float4 log = __builtin_convertvector(whole, Float4) + s * (2.885390f + s2 * (0.961797f + s2 * 0.577078f));

    const Float4 power = Min(Max(log * exponent, Splat(-126)), Splat(126));
    const Int4 nearest = __builtin_convertvector(power + 126.5f, Int4) - 126;
    const Float4 f = power - __builtin_convertvector(nearest, Float4);
    const Float4 rest = 1 + f * (0.693147f + f * (0.240227f + f * (0.055504f + f * (0.009618f + f * 0.001333f))));
    return base < kSmallest ? Splat(0) : reinterpret_cast<Float4>((nearest + 127) << 23) * rest;
}

} // namespace vextral
