#pragma once

#include <cmath>

namespace vextral {

/// A point or a direction; a row vector to the matrices.
struct RtVector {
    double x = 0, y = 0, z = 0;

    double& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    double operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    bool operator==(const RtVector&) const = default;

    RtVector operator+(const RtVector& v) const { return {x + v.x, y + v.y, z + v.z}; }
    RtVector operator-(const RtVector& v) const { return {x - v.x, y - v.y, z - v.z}; }
    RtVector operator-() const { return {-x, -y, -z}; }
    RtVector operator*(double s) const { return {x * s, y * s, z * s}; }
    RtVector& operator+=(const RtVector& v) { return *this = *this + v; }
    RtVector& operator-=(const RtVector& v) { return *this = *this - v; }
    RtVector& operator*=(double s) { return *this = *this * s; }

    double Dot(const RtVector& v) const { return x * v.x + y * v.y + z * v.z; }
    RtVector Cross(const RtVector& v) const { return {y * v.z - z * v.y, z * v.x - x * v.z, x * v.y - y * v.x}; }
    double Length() const { return std::sqrt(Dot(*this)); }
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }

    /// Scales to unit length and returns the old length. The zero vector becomes (1, 0, 0).
    double Normalize()
    {
        const double length = Length();
        *this = length == 0 ? RtVector{1, 0, 0} : *this * (1 / length);
        return length;
    }

    RtVector Normalized() const
    {
        RtVector unit = *this;
        unit.Normalize();
        return unit;
    }
};

/// Borders included. Without a branch: which comparison fails cannot be foreseen.
inline bool IsBetween(const RtVector& p, const RtVector& lower, const RtVector& upper)
{
    return (p.x >= lower.x) & (p.x <= upper.x) & (p.y >= lower.y) & (p.y <= upper.y) & (p.z >= lower.z) &
           (p.z <= upper.z);
}

/// Axis by axis.
inline RtVector Min(const RtVector& a, const RtVector& b)
{
    return {b.x < a.x ? b.x : a.x, b.y < a.y ? b.y : a.y, b.z < a.z ? b.z : a.z};
}

inline RtVector Max(const RtVector& a, const RtVector& b)
{
    return {b.x > a.x ? b.x : a.x, b.y > a.y ? b.y : a.y, b.z > a.z ? b.z : a.z};
}

/// The compact vector of bounding ranges.
struct RtVectorF {
    float x = 0, y = 0, z = 0;

    static RtVectorF Rounded(const RtVector& v) { return {float(v.x), float(v.y), float(v.z)}; }
    /// So it serves wherever an RtVector is read.
    operator RtVector() const { return {x, y, z}; }

    float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
};

} // namespace vextral
