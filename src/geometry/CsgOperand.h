#pragma once

#include "geometry/CsgWatch.h"
#include "geometry/StaticBoxTree.h"
#include "geometry/TriangleList.h"

namespace zelto {

/// Where a triangle of one operand stands to the other.
enum class Standing : uint8_t {
    Dropped,   ///< It isn't finite, or has two corners at one position.
    Undecided, ///< In the other's box, but clear of its surface.
    Near,      ///< It may touch the other's surface, or lie in it.
    Seam,      ///< It meets the other's surface, and is to be cut.
    Inside,
    Outside,
    FlushAlike,    ///< In a face of the other that looks the same way, and stands for both.
    FlushOpposite, ///< In one that looks the other way, and stands for both.
    Covered,       ///< In a face of the other that stands for both.
};

/// How a surface meets itself, the worst last.
enum class SelfContact {
    None,
    Overlap,  ///< Triangles that look the same way cover each other in one plane.
    Crossing, ///< One clearly reaches through another.
};

/// The bare shape of one operand, with a tree of those triangles which the other can meet.
class CsgOperand {
public:
    /// The corners must outlive it.
    CsgOperand(std::vector<CsgPoint> positions, std::span<const CornerIndices> corners, CsgWatch* watch);

    /// Null when nobody wants to stop what is done with it.
    CsgWatch* GetWatch() const { return m_watch; }

    std::span<const CsgPoint> GetPositions() const { return m_positions; }
    std::span<const CornerIndices> GetCorners() const { return m_corners; }
    FacetPoints PointsOf(int triangle) const
    {
        const auto& [a, b, c] = m_corners[triangle];
        return {m_positions[a], m_positions[b], m_positions[c]};
    }
    /// Side by side: each has one that runs the other way.
    bool IsClosed() const { return m_closed; }
    /// For one that is to tell inside from outside as well as it can.
    void CountAsClosed() { m_closed = true; }
    /// Some of its triangles have no area, but for rounding, though their corners lie apart.
    bool HasNeedles() const { return m_hasNeedles; }
    double GetNeedleHeight() const;
    const RangeBox& GetBounds() const { return m_bounds; }
    /// The largest coordinate, whatever its sign.
    float GetReach() const;
    /// Closed, but with its faces to the inside.
    bool IsInsideOut() const { return m_insideOut; }

    /// Names the triangles that only close it. They give way to a flush one of the other that looks the same way.
    void SetClosing(std::vector<bool> byTriangle) { m_closing = std::move(byTriangle); }
    bool IsClosing(int triangle) const { return !m_closing.empty() && m_closing[triangle]; }

    /// Of the vertices at one position, the one that stands for all of them.
    int Weld(int vertex);
    /// The same, or -1 for a vertex that nobody asked `Weld` about.
    int FindWelded(int vertex) const { return m_welded[vertex]; }

    /// Takes what lies in the other's box, or in the way of a ray upwards from there, with so much room around it. All
    /// else is outside.
    void BuildTree(const CsgOperand& other, float room);
    const StaticBoxTree& GetTree() const { return m_tree; }
    /// Of the triangles in the tree.
    SelfContact FindSelfContact() const;

    std::span<Standing> GetStandings() { return m_standings; }
    std::span<const Standing> GetStandings() const { return m_standings; }

private:
    CsgWatch* m_watch;
    std::vector<CsgPoint> m_positions;
    std::vector<uint64_t> m_hashes; // by vertex, of its position
    std::span<const CornerIndices> m_corners;
    std::vector<Standing> m_standings;
    std::vector<bool> m_closing; // empty when none does
    RangeBox m_bounds;
    bool m_closed = false;
    bool m_insideOut = false;
    bool m_hasNeedles = false;
    StaticBoxTree m_tree;
    std::vector<int> m_welded;
    IndexTable m_positionTable;
};

} // namespace zelto
