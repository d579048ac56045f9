#pragma once

#include "geometry/RangeBox.h"

#include <cmath>

namespace zelto {

/// A point or a direction in a plane.
struct PlanePoint {
    double x = 0.0;
    double y = 0.0;

    bool operator==(const PlanePoint&) const = default;
    PlanePoint operator+(const PlanePoint& other) const { return {x + other.x, y + other.y}; }
    PlanePoint operator-(const PlanePoint& other) const { return {x - other.x, y - other.y}; }
    PlanePoint operator*(double factor) const { return {x * factor, y * factor}; }

    double Dot(const PlanePoint& other) const { return x * other.x + y * other.y; }
    /// Above 0 when `other` lies counter-clockwise of this direction.
    double Cross(const PlanePoint& other) const { return x * other.y - y * other.x; }
    double Length() const { return std::sqrt(Dot(*this)); }
};

/// The point at this share of the way, exact at both ends.
inline PlanePoint Between(const PlanePoint& from, const PlanePoint& to, double share)
{
    return {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
}

/// The box around both, widened by a margin on each side.
inline RangeBox BoxAround(const PlanePoint& a, const PlanePoint& b, double margin = 0.0)
{
    const auto low = [&](double one, double other) { return static_cast<float>(std::min(one, other) - margin); };
    const auto high = [&](double one, double other) { return static_cast<float>(std::max(one, other) + margin); };
    return {{low(a.x, b.x), low(a.y, b.y), 0.0f}, {high(a.x, b.x), high(a.y, b.y), 0.0f}};
}

} // namespace zelto
