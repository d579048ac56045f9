#pragma once

#include "geometry/CsgRequest.h"
#include "geometry/seam/CutFace.h"
#include "geometry/seam/FaceDivider.h"
#include "geometry/seam/FlatParts.h"

#include <memory>

namespace zelto {

class SharedSides;

/// Two operands, cut along each other's surfaces. To read this folder, begin here, and take the steps in their order:
///
/// 1. `MeetingFinder` finds the points where the surfaces meet. Each becomes a *node* of both operands. Two that a pair
///    of triangles has in common give a *line* in both (`LineFinder`); of flush ones the lines run round an outline.
///    The inside of flat parts that are flush stays uncut (`FlushFaces`).
/// 2. `FaceDivider` cuts each *face*, a triangle that comes near the other operand, into *pieces* along its lines.
/// 3. `PatchSorter` finds the *patches*, which hang together without a line between, and the `Standing` of each: inside
///    the other operand, outside, or flush with it.
/// 4. `MakeFaces` keeps the pieces that the set operation wants, and has `NodeRemover` tidy them up.
/// 5. `SeamWriter` gives them vertices, and adds the triangles that were never cut.
///
/// Every point is worked out once for both operands, and every triangle divided once, so what is made of closed ones is
/// closed side by side.
class SeamCut {
public:
    /// Faces that are flush but for rounding count as flush, as long as that leads to a sound result. For the distance
    /// see `CsgRequest`.
    static std::unique_ptr<SeamCut> Make(CsgOperand& first, CsgOperand& second, bool atOnce, double distance);

    /// What lies nearer to each other than the tolerance touches.
    SeamCut(CsgOperand& first, CsgOperand& second, double tolerance, FlatParts flatParts, bool atOnce);

    /// An operand crosses itself where the other cuts it. Then the cuts cross as well, and the result isn't sound.
    bool HasCrossedCuts() const { return m_hasCrossedCuts; }

    /// Else what two closed operands make may have cracks.
    bool IsSound() const { return m_faults == 0; }

    /// Of the triangles of an operand. Only those with the standing `Seam` are cut.
    std::span<const Standing> GetStandings(int operand) const { return m_standings[operand]; }
    /// How the result shows what stands so to the other operand: 1, 0 for not at all, or -1 for turned inside out.
    int SignOf(unsigned flags, int operand, Standing standing) const;
    /// The pieces that go into the result. `tagOf` answers a number for the tag of a triangle.
    std::vector<CutFace> MakeFaces(const CsgRequest& request,
                                   const std::function<size_t(int operand, int triangle)>& tagOf) const;

    int TriangleOf(const FaceOrigin& origin) const { return m_surfaces[origin.operand].faces[origin.face].triangle; }
    CsgPoint PositionOf(int node) const { return ToSingle(m_nodes[node].position); }
    /// Of a vertex of an operand.
    CsgPoint PositionOf(int operand, int vertex) const;

    /// A place in a triangle.
    struct Spot {
        int corner = -1;    ///< When it is there. Otherwise the place lies
        float toThird = 0;  ///< so far from the first corner to the third, and from there
        float toSecond = 0; ///< so far to the second.
    };
    Spot FindSpot(const FaceOrigin& origin, int node) const;

private:
    int CountFaults(const SharedSides& sides) const;
    /// Makes pieces of those that weren't cut, so that they are tidied up as well.
    void TakeFlushTriangles();

    std::vector<SeamNode> m_nodes;
    // By operand
    std::array<SeamSurface, 2> m_surfaces;
    std::array<std::vector<SeamPiece>, 2> m_pieces;
    std::array<std::vector<Standing>, 2> m_pieceStandings;
    std::array<std::vector<Standing>, 2> m_standings; // of the triangles
    double m_thinnest;
    int m_faults = 0;
    bool m_hasCrossedCuts = false;
};

} // namespace zelto
