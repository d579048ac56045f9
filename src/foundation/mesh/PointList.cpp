#include "foundation/mesh/PointList.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

constexpr double kTolerance = 1e-7;
constexpr double kCellSize = 1e-5;

/// Round numbers lie in the middle of a cell, so most points need to look into one cell only.
int64_t CellOf(double coordinate)
{
    return std::isnan(coordinate) ? 0 : std::llround(std::clamp(coordinate / kCellSize, -1e18, 1e18));
}

uint64_t KeyOf(uint64_t x, uint64_t y, uint64_t z)
{
    return x * 0x9e3779b97f4a7c15 + y * 0xc2b2ae3d27d4eb4f + z * 0x165667b19e3779f9;
}

bool IsSamePoint(const Vector3& a, const Vector3& b)
{
    return std::abs(a.x - b.x) < kTolerance && std::abs(a.y - b.y) < kTolerance && std::abs(a.z - b.z) < kTolerance;
}

} // namespace

int PointList::Add(const Vector3& point)
{
    const Vector3 low = point - Vector3(kTolerance), high = point + Vector3(kTolerance);
    int first = GetCount();
    for (int64_t x = CellOf(low.x), lastX = CellOf(high.x); x <= lastX; ++x) {
        for (int64_t y = CellOf(low.y), lastY = CellOf(high.y); y <= lastY; ++y) {
            for (int64_t z = CellOf(low.z), lastZ = CellOf(high.z); z <= lastZ; ++z) {
                for (auto [entry, end] = m_cells.equal_range(KeyOf(x, y, z)); entry != end; ++entry) {
                    if (IsSamePoint(m_points[entry->second], point))
                        first = std::min(first, entry->second);
                }
            }
        }
    }
    if (first == GetCount()) {
        m_cells.emplace(KeyOf(CellOf(point.x), CellOf(point.y), CellOf(point.z)), first);
        m_points.push_back(point);
    }
    return first;
}

std::vector<Vector3> PointList::Detach()
{
    m_cells.clear();
    return std::exchange(m_points, {});
}

} // namespace zelto
