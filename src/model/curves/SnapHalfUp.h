#pragma once

#include <cmath>

namespace zelto {

/// The nearest multiple of the step, the larger of two equally near. A step of 0 or less leaves the value.
inline double SnapHalfUp(double value, double step)
{
    const double snapped = step > 0.0 ? step * std::floor(value / step + 0.5) : value;
    return std::isfinite(snapped) ? snapped : value;
}

} // namespace zelto
