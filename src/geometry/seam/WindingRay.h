#pragma once

#include "geometry/CsgOperand.h"
#include "geometry/DoublePoint.h"

namespace zelto {

/// Tells whether points lie in a closed operand: its surface winds around them an odd number of times.
class WindingRay {
public:
    explicit WindingRay(const CsgOperand& solid) : m_solid(solid) {}

    /// The tree of the operand must reach there. What lies on the surface may count as either.
    bool StartsInside(const DoublePoint& point);

private:
    int CountTurns(int triangle, const DoublePoint& point) const;

    const CsgOperand& m_solid;
    std::vector<int> m_candidates;
};

} // namespace zelto
