#pragma once

#include "geometry/StaticBoxTree.h"
#include "geometry/TriangleList.h"

namespace zelto {

/// Where a triangle of one operand stands to the other.
enum class Standing : uint8_t {
    Dropped,   ///< It is not finite.
    Undecided, ///< In the other's box, but clear of its surface.
    Near,      ///< It may touch the other's surface, or lie in it.
    Seam,      ///< It crosses the other's surface, and is to be cut.
    Inside,
    Outside,
};

/// The bare shape of one operand. Finds the few triangles that need cutting, and the side of all others.
///
/// Each step runs for both operands before the next; within a step they may be on two threads.
class CsgOperand {
public:
    /// The corners must outlive it.
    CsgOperand(std::vector<CsgPoint> positions, std::span<const CornerIndices> corners);

    /// Sorts those triangles into a tree which the other operand, or a ray from it, can meet.
    void BuildTree(const CsgOperand& other);
    static void FindSeam(CsgOperand& a, CsgOperand& b);
    /// Tells inside from outside for all but the seam: by the front of the plane, or without one by the other operand.
    void Classify(const CsgOperand& other, const CsgPlane* plane);

    std::span<const Standing> GetStandings() const { return m_standings; }

    /// Asks about many points whether they lie in an operand, or in front of a plane that stands for it.
    class InsideTest {
    public:
        InsideTest(const CsgOperand& solid, const CsgPlane* plane) : m_solid(solid), m_plane(plane) {}
        bool HoldsCentroidOf(const FacetPoints& points);
        bool WasDoubtful() const { return m_ray.IsDoubtful(); }

    private:
        const CsgOperand& m_solid;
        const CsgPlane* m_plane;
        UpwardRay m_ray;
        std::vector<int> m_candidates;
    };

private:
    FacetPoints PointsOf(int triangle) const
    {
        const auto& [a, b, c] = m_corners[triangle];
        return {m_positions[a], m_positions[b], m_positions[c]};
    }

    void ClassifyPatches(InsideTest& test);

    std::vector<CsgPoint> m_positions;
    std::span<const CornerIndices> m_corners;
    std::vector<Standing> m_standings;
    RangeBox m_bounds;
    bool m_closed = false; // side by side: each has one that runs the other way
    StaticBoxTree m_tree;
};

} // namespace zelto
