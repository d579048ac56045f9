#pragma once

#include <cmath>
#include <ranges>
#include <vector>

namespace vextral {

/// The share of one control point at some parameter.
struct BasisValue {
    int index;
    double value;
    double slope;
};

/// The B-spline basis of a curve, or of one direction of a surface.
class KnotVector {
public:
    /// The order must lie between 2 and the count. The knots, if given, must be finite and never fall.
    static bool IsValid(int order, int count, const double* knots);

    /// Of order + count knots. Without any they are 0, 1, 2 ..., with the first and last repeated `order` times.
    KnotVector(int order, int count, const double* knots);

    int Order() const { return m_order; }
    /// Of control points.
    int Count() const { return int(m_knots.size() - m_order); }
    const std::vector<double>& Knots() const { return m_knots; }
    double Start() const { return m_knots.front(); }
    double End() const { return m_knots.back(); }
    /// The place half-way between a control point and the next one. Where the points rise and fall in turn, the slope
    /// is greatest there.
    double Halfway(int point) const { return m_halfways[point]; }
    /// Those that lie between two parameters, by their points; none when there is but one.
    std::ranges::iota_view<int, int> HalfwaysBetween(double a, double b) const;

    /// The basis functions of the knot span that holds `t`. There are none before the first knot; beyond the last one,
    /// the last span goes on.
    std::vector<BasisValue> Basis(double t) const;

private:
    int m_order;
    std::vector<double> m_knots;
    std::vector<double> m_halfways;
    double m_leastStep = HUGE_VAL; ///< from one of them to the next
};

} // namespace vextral
