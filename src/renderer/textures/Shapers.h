#pragma once

#include "renderer/math/Constants.h"

#include <cmath>

namespace vextral {

/// Bends 0 ... 1 so that 0.5 becomes `b`.
inline double Bias(double b, double t)
{
    if (b == 0 || t == 0)
        return 0;
    const double divisor = (1 / b - 2) * (1 - t) + 1;
    return std::fabs(divisor) >= EPSILON ? t / divisor : 1;
}

/// Bends the halves of 0 ... 1 apart or together; `g` = 0.5 changes nothing.
inline double Gain(double g, double t)
{
    if (g == 0 || t == 0)
        return 0;
    const double d = (1 - t) * (1 / g - 2);
    if (t < 0.5)
        return d == -1 ? 1 : t / (d + 1);
    return d == t || d == 1 ? 0 : (d - t) / (d - 1);
}

/// Rises from 0 to 1 between two integers.
inline double Ramp(double x)
{
    if (std::fabs(x) < EPSILON)
        return 0;
    const double rest = std::fmod(x, 1.0);
    return rest >= 0 ? rest : rest + 1;
}

/// 0 at the integers, 1 half-way between them.
inline double Sawtooth(double x)
{
    const double fraction = x - std::floor(x);
    return 2 * (fraction >= 0.5 ? 1 - fraction : fraction);
}

} // namespace vextral
