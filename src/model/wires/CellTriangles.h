#pragma once

#include <array>
#include <vector>

namespace zelto {

/// An edge of a cubic cell, from a corner along an axis. Corner x + 2y + 4z lies at (x, y, z).
struct CellEdge {
    int corner;
    int axis;

    bool operator==(const CellEdge&) const = default;
};

using CellTriangle = std::array<CellEdge, 3>;

/// The triangles that part the inner corners of a cell (bit n: corner n is inside) from the others, counter-clockwise
/// from outside. Those of neighbouring cells fit together without a gap.
const std::vector<CellTriangle>& GetCellTriangles(unsigned insideCorners);

} // namespace zelto
