#include "renderer/draw/SurfaceGrid.h"

#include "renderer/math/TrigTables.h"

#include <algorithm>
#include <vector>

namespace vextral {

int ClampSteps(int steps)
{
    return std::clamp(steps, 1, kMaxTrigSteps);
}

bool ScanGrid(PolygonTarget& target, const Prim& prim, const SurfaceGrid& grid,
              const std::function<SurfaceVertex(double u, double v)>& evaluate)
{
    const int columns = ClampSteps(grid.u_steps), rows = ClampSteps(grid.v_steps);
    std::vector<SurfaceVertex> left(rows + 1), right(rows + 1);
    const auto fillRight = [&](int column) {
        for (int row = 0; row <= rows; ++row)
            right[row] = evaluate(double(column) / columns, double(row) / rows);
    };

    SurfacePolygon polygon;
    fillRight(0);
    for (int column = 0; column < columns; ++column) {
        left.swap(right);
        fillRight(column + 1);
        for (int row = 0; row < rows; ++row) {
            const bool atStart = grid.pole_at_start && row == 0;
            const bool atEnd = grid.pole_at_end && row == rows - 1 && !atStart;
            polygon.n = 0;
            polygon.v[polygon.n++] = left[row];
            if (!atEnd)
                polygon.v[polygon.n++] = left[row + 1];
            polygon.v[polygon.n++] = right[row + 1];
            if (!atStart)
                polygon.v[polygon.n++] = right[row];
            if (grid.reversed)
                std::reverse(polygon.v + 1, polygon.v + polygon.n);
            if (target.ScanPolygon(&prim, polygon))
                return true;
        }
    }
    return false;
}

} // namespace vextral
