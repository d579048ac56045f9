#pragma once

#include <algorithm>
#include <cmath>

namespace vextral {

/// A part of a ray, between two distances.
struct Stretch {
    double from, to;

    bool IsEmpty() const { return !(from <= to); }

    /// Keeps the part where `value + rate * t` is not negative.
    void KeepAbove(double value, double rate)
    {
        if (rate > 0)
            from = std::max(from, -value / rate);
        else if (rate < 0)
            to = std::min(to, -value / rate);
        else if (value < 0)
            to = -HUGE_VAL;
    }
};

} // namespace vextral
