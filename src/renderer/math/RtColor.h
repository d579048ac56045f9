#pragma once

#include <cmath>

namespace vextral {

/// Red, green, blue and a fourth component, which is 1 unless given.
struct RtColor {
    float r = 0, g = 0, b = 0, a = 1;

    static RtColor FromRgb(double red, double green, double blue) { return {float(red), float(green), float(blue), 1}; }
    static RtColor FromArray(const float* rgba) { return {rgba[0], rgba[1], rgba[2], rgba[3]}; }

    void ToArray(float* rgba) const
    {
        rgba[0] = r;
        rgba[1] = g;
        rgba[2] = b;
        rgba[3] = a;
    }

    // The operators act on all four components.
    RtColor operator+(const RtColor& c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    RtColor operator-(const RtColor& c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    RtColor operator*(const RtColor& c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    RtColor operator*(float s) const { return {r * s, g * s, b * s, a * s}; }
    RtColor& operator+=(const RtColor& c) { return *this = *this + c; }

    /// Adds light; the fourth component stays.
    void AddRgb(const RtColor& c) { *this = {r + c.r, g + c.g, b + c.b, a}; }

    /// Red, green and blue times `s`; the fourth component stays.
    RtColor ScaledRgb(float s) const { return {r * s, g * s, b * s, a}; }

    bool IsBlack() const { return r == 0 && g == 0 && b == 0; }
};

constexpr RtColor kWhite{1, 1, 1, 1};
constexpr RtColor kBlack{0, 0, 0, 1};

/// The sum of the differences in red, green and blue.
inline double ColorDistance(const RtColor& p, const RtColor& q)
{
    return double(std::fabs(p.r - q.r)) + std::fabs(p.g - q.g) + std::fabs(p.b - q.b);
}

} // namespace vextral
