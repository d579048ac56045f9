#pragma once

#include "geometry/seam/CutFace.h"
#include "geometry/seam/SeamSurface.h"

namespace zelto {

/// Takes out the nodes that don't shape the surface, such as where a cut crosses the line between two triangles of a
/// flat face. Otherwise each cut would cross the slivers that the last one left, and their number grow without end.
class NodeRemover {
public:
    /// No triangle gets less high than `thinnest`.
    NodeRemover(std::vector<CutFace>& faces, const std::array<SeamSurface, 2>& surfaces,
                std::span<const SeamNode> nodes, double thinnest);

    void Run();

private:
    struct Corner {
        int face;
        int index;
    };
    /// A neighbour of the node at hand, with the faces on both sides of the way there.
    struct Neighbour {
        int node;
        int faceAfter = -1;
        int faceBefore = -1;
    };

    const DoublePoint& PositionOf(int node) const { return m_nodes[node].position; }
    /// Those around a node.
    const std::vector<Corner>& CornersAt(int node);
    /// The nodes after a corner and before it.
    std::pair<int, int> OthersAt(const Corner& corner) const;
    /// In one plane, with one tag.
    bool AreAlike(int face, int other) const;

    /// Makes the faces of flat places stouter.
    void TurnSides();
    /// Puts the other diagonal of the two faces there in the place of the side, when that is shorter.
    bool TurnLongestSide(int face);
    /// Calls `visit` with each face that has both nodes.
    template <class Visit>
    void VisitFacesAt(int start, int end, Visit visit);
    /// Gives the corner the node of another, and what belongs to that.
    void Move(const Corner& corner, const Corner& goal);

    bool TakeOut(int node);
    /// False when the faces don't close a ring around the node.
    bool FindNeighbours(int node);
    /// The neighbours that the node may be pulled into: all in a flat place, and the two ends where it lies on a
    /// straight fold.
    std::vector<int> FindTargets(int node);
    /// For a face that looks along the normal.
    bool IsHighEnough(const std::array<int, 3>& nodes, const DoublePoint& normal) const;
    bool CanPull(int node, int target);
    void Pull(int node, int target);

    CsgSteps m_steps;
    std::vector<CutFace>& m_faces;
    std::span<const SeamNode> m_nodes;
    double m_thinnest;
    std::vector<DoublePoint> m_normals; // by face
    std::vector<bool> m_isGone;         // by face
    std::vector<std::vector<Corner>> m_cornersAt;
    bool m_isHeldUp = false; // a node that shapes nothing found no neighbour to be pulled into
    std::vector<Neighbour> m_neighbours;
    std::vector<int> m_placeAmongNeighbours; // by node; -1 for all others
};

} // namespace zelto
