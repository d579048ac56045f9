#pragma once

#include "geometry/DisjointSets.h"
#include "geometry/seam/SharedSides.h"
#include "geometry/seam/WindingRay.h"

namespace zelto {

/// Tells where the triangles and pieces of one operand stand to the other, which is closed.
///
/// Those that hang together without a line between them stand on one side, so one ray is enough for the whole patch.
class PatchSorter {
public:
    /// The pieces are those of the operand, 0 or 1. What lies nearer to a face than `tolerance` lies in it.
    PatchSorter(std::array<SeamSurface, 2>& surfaces, int operand, std::span<const SeamNode> nodes,
                std::span<const SeamPiece> pieces, double tolerance);

    /// Decides the undecided triangles, and answers the standing of each piece.
    std::vector<Standing> Run(const SharedSides& sides);

private:
    void JoinAtVertices();
    void JoinAtSides(const SharedSides& sides);
    /// By patch; -1 for those that have a vertex clear of the other surface. One of a flat part may lie in that.
    std::vector<int> FindLargestPieces();
    /// By its middle.
    Standing FindStanding(const SeamPiece& piece);
    /// For a piece whose middle lies in the other's face.
    bool AreFlush(const SeamPiece& piece, int otherFace) const;
    /// In a face of the other.
    Standing FindFlushStanding(int ownFace, int otherFace) const;
    /// Of two flush faces the first operand's stands for both, unless it only closes that.
    bool IsCovered(int ownFace, int otherFace, bool looksAlike) const;
    Standing AskRay(const DoublePoint& point);

    int PatchOf(int piece) { return m_patches.RootOf(m_vertexCount + piece); }
    std::array<DoublePoint, 3> PointsOf(const SeamPiece& piece) const;

    CsgSteps m_steps;
    int m_operand;
    SeamSurface& m_own;
    const SeamSurface& m_other;
    std::span<const SeamNode> m_nodes;
    std::span<const SeamPiece> m_pieces;
    double m_tolerance;
    GroupedItems<SeamSurface::FlushPair> m_flushPairs;
    WindingRay m_ray;
    std::vector<int> m_candidates;
    int m_vertexCount;
    DisjointSets m_patches; ///< Of the welded vertices, then the pieces.
};

} // namespace zelto
