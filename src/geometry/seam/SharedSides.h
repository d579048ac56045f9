#pragma once

#include "geometry/seam/FaceDivider.h"

namespace zelto {

/// The sides between two nodes that lie on both surfaces, with the pieces at each.
class SharedSides {
public:
    struct Use {
        int side;
        int operand; ///< 0 or 1.
        int piece;
        bool isForward; ///< The piece runs from the lower node to the higher.
        bool isLine;
    };

    SharedSides(std::span<const SeamNode> nodes, const std::array<std::vector<SeamPiece>, 2>& pieces, CsgWatch* watch);

    int Count() const { return m_count; }
    std::span<const Use> UsesOf(int side) const { return m_uses[side]; }

private:
    int m_count;
    GroupedItems<Use> m_uses;
};

} // namespace zelto
