#pragma once

#include <cmath>

namespace vextral {

/// A point or a direction in a plane.
struct Point2 {
    double x = 0, y = 0;

    bool operator==(const Point2&) const = default;
    Point2 operator+(const Point2& p) const { return {x + p.x, y + p.y}; }
    Point2 operator-(const Point2& p) const { return {x - p.x, y - p.y}; }
    Point2 operator*(double s) const { return {x * s, y * s}; }

    double Dot(const Point2& p) const { return x * p.x + y * p.y; }
    /// Positive when `p` lies counter-clockwise of this one.
    double Cross(const Point2& p) const { return x * p.y - y * p.x; }
    double Length() const { return std::sqrt(Dot(*this)); }
};

/// 1 when a, b, c turn counter-clockwise, -1 when clockwise, 0 when they lie on one line. Rounding plays no part.
int Turn(const Point2& a, const Point2& b, const Point2& c);

} // namespace vextral
