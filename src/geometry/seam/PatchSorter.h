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
    /// What lies nearer to a face than `tolerance` lies in it.
    PatchSorter(SeamSurface& own, const SeamSurface& other, std::span<const SeamNode> nodes,
                std::span<const SeamPiece> pieces, double tolerance);

    /// `operand` is the number by which the sides know the own pieces. Decides the undecided triangles, and answers
    /// the standing of each piece.
    std::vector<Standing> Run(const SharedSides& sides, int operand);

private:
    void JoinAtVertices();
    void JoinAtSides(const SharedSides& sides, int operand);
    /// By patch; -1 for those that have a vertex clear of the other surface.
    std::vector<int> FindLargestPieces();
    /// By its middle.
    Standing FindStanding(const SeamPiece& piece, int operand);
    /// Of two flush faces the first operand's stands for both, unless it only closes that.
    bool IsCovered(int ownFace, int otherFace, bool looksAlike, int operand) const;
    Standing AskRay(const ExactPoint& point);

    int PatchOf(int piece) { return m_patches.RootOf(m_vertexCount + piece); }
    std::array<ExactPoint, 3> PointsOf(const SeamPiece& piece) const;

    SeamSurface& m_own;
    const SeamSurface& m_other;
    std::span<const SeamNode> m_nodes;
    std::span<const SeamPiece> m_pieces;
    double m_tolerance;
    GroupedItems<SeamSurface::FlushPair> m_flushPairs;
    WindingRay m_ray;
    int m_vertexCount;
    DisjointSets m_patches; ///< Of the welded vertices, then the pieces.
};

} // namespace zelto
