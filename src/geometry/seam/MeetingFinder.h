#pragma once

#include "geometry/seam/FlatParts.h"
#include "geometry/seam/LineFinder.h"
#include "geometry/seam/MeetingTable.h"

#include <optional>

namespace zelto {

/// Finds the points that lie on both surfaces, and the lines between them along which the faces are to be cut.
///
/// Two triangles meet in the simplest way that holds: corner on corner, corner on side, corner in face, side on side,
/// side through face. Each answer depends only on the two parts, never on the pair of triangles at hand, and is worked
/// out once. So neighbours always agree.
class MeetingFinder {
public:
    /// What lies nearer to each other than `tolerance` meets.
    MeetingFinder(SeamSurface& first, SeamSurface& second, std::vector<SeamNode>& nodes, double tolerance);

    void Run(FlatParts flatParts);

private:
    using Distances = std::array<double, 3>;

    struct FacePair {
        int first, second;
        Distances ofFirst, ofSecond; ///< Of the corners, from the other's plane.
    };

    /// One face of the pair at hand.
    struct Partner {
        SeamSurface& surface;
        int index;
        const SeamFace& face;
        const Distances& distances;
        bool isFirst;
        std::array<bool, 3> hasMet{}; ///< By side: it meets the other in a simpler way than through its face.
    };

    using Kind = MeetingTable::Kind;

    void FindPairs(FlatParts flatParts);
    /// Those that `FlushFaces` spared, but that share a side with a face that is cut there.
    void AddCutFlushFaces(SeamSurface& surface);
    /// For all triangles that are to be cut.
    void AddCornerNodes(SeamSurface& surface);
    bool IsApart(const Distances& distances) const;
    /// Corners at one place become one node, at the first operand's.
    void JoinCorners(const FacePair& pair);
    void Meet(const FacePair& pair);
    void MeetCorners(Partner& own, Partner& other);
    bool MeetCorner(Partner& own, int corner, Partner& other);
    void MeetSideOrFace(Partner& own, int corner, Partner& other);
    void MeetSides(Partner& first, Partner& second);
    void MeetSides(Partner& first, int side, Partner& second, int other);
    void PierceFace(const Partner& own, const Partner& other);
    int AddPiercing(const Partner& own, int side, const Partner& other);

    bool IsNear(const DoublePoint& a, const DoublePoint& b) const;
    /// How far along the side the point lies, when it does.
    std::optional<double> FindPlace(const SeamSurface& surface, int side, const DoublePoint& point) const;
    bool Reaches(const Partner& partner, int side) const;
    static bool Passes(const Partner& own, int side, const Partner& other);

    int AddNode(const DoublePoint& position);
    void AddCommon(int node);
    void NoteEnds(Partner& own, int corner, Partner& other, int otherSide);

    SeamSurface& m_first;
    SeamSurface& m_second;
    std::vector<SeamNode>& m_nodes;
    double m_tolerance;
    std::vector<FacePair> m_pairs;
    MeetingTable m_meetings;
    LineFinder m_lineFinder;

    // Of the pair at hand
    std::vector<int> m_common;
    std::array<std::array<bool, 3>, 3> m_ended; // whether this side of the first and this of the second meet in an end
};

} // namespace zelto
