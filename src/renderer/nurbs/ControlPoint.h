#pragma once

#include "renderer/math/RtVector.h"

#include <algorithm>
#include <vector>

namespace vextral {

/// The point is Cartesian: the weight multiplies it only inside a WeightedSum.
struct ControlPoint {
    RtVector point;
    double weight = 1;
};

/// Whether any weight differs from 1.
inline bool IsRational(const std::vector<ControlPoint>& points)
{
    return std::ranges::any_of(points, [](const ControlPoint& p) { return p.weight != 1; });
}

inline std::vector<RtVector> Positions(const std::vector<ControlPoint>& points)
{
    std::vector<RtVector> positions(points.size());
    std::ranges::transform(points, positions.begin(), &ControlPoint::point);
    return positions;
}

/// The numerator and the denominator of a rational curve or surface, or their derivatives.
struct WeightedSum {
    void Add(const ControlPoint& control, double share)
    {
        if (share != 0) {
            sum += control.point * (control.weight * share);
            weight += control.weight * share;
        }
    }

    RtVector Quotient() const { return sum * (1 / weight); }
    RtVector QuotientSlope(const WeightedSum& slope) const
    {
        return (slope.sum - Quotient() * slope.weight) * (1 / weight);
    }

    RtVector sum;
    double weight = 0;
};

} // namespace vextral
