#pragma once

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

    /// The basis functions of the knot span that holds `t`. There are none before the first knot; beyond the last one,
    /// the last span goes on.
    std::vector<BasisValue> Basis(double t) const;

private:
    int m_order;
    std::vector<double> m_knots;
};

} // namespace vextral
