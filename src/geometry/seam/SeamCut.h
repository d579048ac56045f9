#pragma once

#include "geometry/CsgFlag.h"
#include "geometry/seam/CutFace.h"
#include "geometry/seam/FaceDivider.h"

#include <memory>

namespace zelto {

class SharedSides;

/// Two operands, cut along each other's surfaces.
///
/// `MeetingFinder` finds where these meet, `FaceDivider` cuts the triangles there, `PatchSorter` tells inside from
/// outside, and `NodeRemover` tidies up the pieces that are kept. Every point is worked out once for both operands, and
/// every triangle divided once, so what is made of closed ones is closed side by side.
class SeamCut {
public:
    /// Faces that are flush but for rounding count as flush, as long as that leads to a sound result. Null when an
    /// operand crosses itself where the other cuts it, since the cuts then cross as well.
    static std::unique_ptr<SeamCut> Make(CsgOperand& first, CsgOperand& second, bool atOnce);

    /// What lies nearer to each other than the tolerance touches.
    SeamCut(CsgOperand& first, CsgOperand& second, double tolerance, bool atOnce);

    /// Of the triangles of an operand. Only those with the standing `Seam` are cut.
    std::span<const Standing> GetStandings(int operand) const { return m_standings[operand]; }
    /// How the result shows what stands so to the other operand: 1, 0 for not at all, or -1 for turned inside out.
    int ShareOf(unsigned flags, int operand, Standing standing) const;
    /// The pieces that go into the result. `tagOf` answers a number for the tag of a triangle.
    std::vector<CutFace> MakeFaces(unsigned flags, CsgFaces faces,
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

    std::array<SeamSurface, 2> m_surfaces;
    std::vector<SeamNode> m_nodes;
    std::array<std::vector<SeamPiece>, 2> m_pieces;
    std::array<std::vector<Standing>, 2> m_pieceStandings;
    std::array<std::vector<Standing>, 2> m_standings;
    double m_thinnest;
    int m_faults = 0;
};

} // namespace zelto
