#pragma once

#include "geometry/CsgFacet.h"
#include "geometry/CsgOperand.h"

namespace zelto {

/// Asks about many points whether they lie in an operand, or in front of a plane that stands for it.
class InsideTest {
public:
    InsideTest(const CsgOperand& solid, const CsgPlane* plane) : m_solid(solid), m_plane(plane) {}

    /// By a point inside the triangle.
    bool Holds(const FacetPoints& triangle);
    bool WasDoubtful() const { return m_ray.IsDoubtful(); }

private:
    const CsgOperand& m_solid;
    const CsgPlane* m_plane;
    UpwardRay m_ray;
    std::vector<int> m_candidates;
};

/// Gives all triangles of both that cross the standing `Seam`.
void FindSeam(CsgOperand& a, CsgOperand& b);

/// Tells inside from outside for all but the seam.
void ClassifyUncut(CsgOperand& own, const CsgOperand& other, const CsgPlane* plane);

} // namespace zelto
