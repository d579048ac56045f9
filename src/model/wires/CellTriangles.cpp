/*
 * Works out how the surface cuts a cubic cell for each of the 256 sets of inner corners, once, and
 * then answers from that table. For one set, FindCuts draws directed cuts on the six sides,
 * TakeLoop chains them into closed loops, and ChooseFanCentre picks the point from which MakeTable
 * fans each loop into triangles.
 */
#include "model/wires/CellTriangles.h"

#include <algorithm>
#include <bit>

namespace zelto {

namespace {

using Loop = std::vector<CellEdge>;

struct Cut {
    CellEdge from;
    CellEdge to;
};

// Counter-clockwise from outside the cell.
constexpr int kSides[6][4] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}};

// The corners must differ in one bit. For 5 and 7, `a & b` is 5, the end nearer to corner 0, and
// `a ^ b` is 2, which gives axis 1.
CellEdge EdgeBetween(int a, int b)
{
    return {a & b, std::countr_zero(static_cast<unsigned>(a ^ b))};
}

/// On each side one cut round each run of inner corners. It depends on that side alone, so the neighbour agrees.
std::vector<Cut> FindCuts(unsigned insideCorners)
{
    std::vector<Cut> cuts;
    for (const auto& side : kSides) {
        const auto corner = [&](int index) { return side[index % 4]; };
        const auto inside = [&](int index) { return (insideCorners >> corner(index) & 1) != 0; };
        for (int before = 0; before < 4; ++before) {
            if (inside(before) || !inside(before + 1))
                continue;
            int last = before + 1;
            // Ends at `before` at the latest, which is outside. A side with four equal corners
            // never gets here and has no cut.
            while (inside(last + 1))
                ++last;
            cuts.push_back(
                {EdgeBetween(corner(before), corner(before + 1)), EdgeBetween(corner(last), corner(last + 1))});
        }
    }
    return cuts;
}

// Neighbouring sides run along their common edge in opposite directions, so an edge that ends one
// cut begins another. The loop is closed when the cut that would come next is the first one,
// already erased.
Loop TakeLoop(std::vector<Cut>& cuts)
{
    Loop loop;
    for (auto cut = cuts.begin(); cut != cuts.end();) {
        const CellEdge next = cut->to;
        loop.push_back(cut->from);
        cuts.erase(cut);
        cut = std::ranges::find(cuts, next, &Cut::from);
    }
    return loop;
}

bool ShareSide(const CellEdge& a, const CellEdge& b)
{
    // Edges share a side if they have the same place on an axis along which neither runs.
    for (int axis = 0; axis < 3; ++axis) {
        if (axis != a.axis && axis != b.axis && (a.corner >> axis & 1) == (b.corner >> axis & 1))
            return true;
    }
    return false;
}

/// Turns the loop until no diagonal from its first point runs in a side, where the neighbour could have it too.
void ChooseFanCentre(Loop& loop)
{
    const auto inSide = [&](const CellEdge& edge) { return ShareSide(loop.front(), edge); };
    // The second and the last point are neighbours of the first, so only those between them have
    // diagonals.
    for (size_t turns = 0; turns < loop.size() && std::any_of(loop.begin() + 2, loop.end() - 1, inSide); ++turns)
        std::ranges::rotate(loop, loop.begin() + 1);
}

std::array<std::vector<CellTriangle>, 256> MakeTable()
{
    std::array<std::vector<CellTriangle>, 256> table;
    for (unsigned insideCorners = 0; insideCorners < table.size(); ++insideCorners) {
        for (std::vector<Cut> cuts = FindCuts(insideCorners); !cuts.empty();) {
            Loop loop = TakeLoop(cuts);
            ChooseFanCentre(loop);
            for (size_t index = 2; index < loop.size(); ++index)
                table[insideCorners].push_back({loop[0], loop[index - 1], loop[index]});
        }
    }
    return table;
}

} // namespace

const std::vector<CellTriangle>& GetCellTriangles(unsigned insideCorners)
{
    static const auto table = MakeTable();
    return table.at(insideCorners);
}

} // namespace zelto
