#pragma once

#include "geometry/RangeBox.h"

#include <cmath>

namespace zelto {

inline bool IsFinite(const CsgPoint& point)
{
    return std::isfinite(point[0]) && std::isfinite(point[1]) && std::isfinite(point[2]);
}

/// A point or a direction in double precision.
using DoublePoint = std::array<double, 3>;

inline DoublePoint ToDouble(const CsgPoint& p)
{
    return {p[0], p[1], p[2]};
}

inline CsgPoint ToSingle(const DoublePoint& p)
{
    return {static_cast<float>(p[0]), static_cast<float>(p[1]), static_cast<float>(p[2])};
}

inline DoublePoint operator+(const DoublePoint& a, const DoublePoint& b)
{
    return {a[0] + b[0], a[1] + b[1], a[2] + b[2]};
}

inline DoublePoint operator-(const DoublePoint& a, const DoublePoint& b)
{
    return {a[0] - b[0], a[1] - b[1], a[2] - b[2]};
}

inline DoublePoint operator*(const DoublePoint& p, double factor)
{
    return {p[0] * factor, p[1] * factor, p[2] * factor};
}

inline double Dot(const DoublePoint& a, const DoublePoint& b)
{
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

// The order counts: (1, 0, 0) with (0, 1, 0) gives (0, 0, 1), and swapped it gives (0, 0, -1). For
// two sides of a triangle the length is twice its area.
template <class Number>
std::array<Number, 3> Cross(const std::array<Number, 3>& a, const std::array<Number, 3>& b)
{
    return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}

inline double LengthOf(const DoublePoint& p)
{
    return std::sqrt(Dot(p, p));
}

} // namespace zelto
