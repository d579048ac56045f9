/*
 * Gathers the sides of both operands' pieces whose two ends are shared nodes, numbers them in one
 * common table, and groups their uses by that number, so that pieces of either operand along the
 * same side are found together.
 */
#include "geometry/seam/SharedSides.h"

namespace zelto {

SharedSides::SharedSides(std::span<const SeamNode> nodes, const std::array<std::vector<SeamPiece>, 2>& pieces,
                         CsgWatch* watch)
{
    CsgSteps steps(watch);
    SideTable sides;
    std::vector<Use> uses;
    uses.reserve(3 * (pieces[0].size() + pieces[1].size()));
    // With 100 pieces in each operand there are at most 600 uses, hence room for about 300 sides.
    sides.Reserve(uses.capacity() / 2); // two triangles share each side
    for (const int operand : {0, 1}) {
        for (int index = 0; index < std::ssize(pieces[operand]); ++index) {
            steps.Step();
            const SeamPiece& piece = pieces[operand][index];
            for (int corner = 0; corner < 3; ++corner) {
                const int from = piece.nodes[corner], to = piece.nodes[(corner + 1) % 3];
                if (nodes[from].isShared && nodes[to].isShared)
                    uses.push_back({sides.IndexOf(from, to), operand, index, from < to, piece.isLine[corner]});
            }
        }
    }
    // Grouping needs the final count, so it waits until both operands are through.
    m_count = sides.Count();
    m_uses = GroupedItems<Use>(uses, m_count, &Use::side);
}

} // namespace zelto
