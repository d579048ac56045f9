#pragma once

#include "geometry/StaticBoxTree.h"
#include "geometry/outlines/NodeTable.h"

namespace zelto {

/// A piece of an outline's side between two nodes.
struct SidePiece {
    int from;
    int to;
    int outline;        ///< Whose side it is,
    int side;           ///< and which, counted through all outlines.
    double start = 0.0; ///< The shares of the side at which the piece begins and ends.
    double end = 1.0;
};

/// Cuts sides where they cross or touch, so that the pieces meet in nodes only. What comes closer than the distance
/// touches.
class SideCutter {
public:
    SideCutter(NodeTable& nodes, std::vector<SidePiece>& pieces, double distance)
        : m_nodes(nodes), m_pieces(pieces), m_distance(distance)
    {
    }

    void Cut();

private:
    struct Place {
        int piece;
        double share;
        int node;

        auto operator<=>(const Place&) const = default;
    };

    void CutWhereTheyMeet(int a, int b);
    /// Whether the piece lies wholly on one side of the other's line, too far away to touch it.
    bool LiesBeside(const SidePiece& piece, const SidePiece& other) const;
    /// False when the node lies at an end of the piece, or not on it.
    bool CutAt(int piece, int node);
    /// Puts the parts of all pieces that are cut behind the others, and tells where they start.
    size_t Divide();

    NodeTable& m_nodes;
    std::vector<SidePiece>& m_pieces;
    double m_distance;
    std::vector<Place> m_places;
};

} // namespace zelto
