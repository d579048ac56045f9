#include "foundation/mesh/PointList.h"

#include <algorithm>
#include <array>
#include <bit>

namespace zelto {

namespace {

constexpr double kTolerance = 1e-7;
constexpr double kCellsPerUnit = 1e5;
/// From here on, neighbouring numbers differ by more than the tolerance.
constexpr double kCoarse = 0x1p30;

/// Round numbers lie in the middle of a cell, so most points need to look into one cell only.
uint64_t CellOf(double coordinate)
{
    if (std::abs(coordinate) < kCoarse)
        return static_cast<int64_t>(coordinate * kCellsPerUnit + std::copysign(0.5, coordinate));
    return std::bit_cast<uint64_t>(coordinate);
}

/// The one or two cells in which an equal coordinate may lie.
struct NearCells {
    explicit NearCells(double coordinate)
    {
        const double reach = std::abs(coordinate) < kCoarse / 2 ? kTolerance : 0.0;
        cells = {CellOf(coordinate - reach), CellOf(coordinate + reach)};
    }
    const uint64_t* begin() const { return cells.data(); }
    const uint64_t* end() const { return cells.data() + (cells[0] == cells[1] ? 1 : 2); }

    std::array<uint64_t, 2> cells;
};

uint64_t HashOf(uint64_t x, uint64_t y, uint64_t z)
{
    return MixHash(MixHash(MixHash(0, x), y), z);
}

bool IsSamePoint(const Vector3& a, const Vector3& b)
{
    return std::abs(a.x - b.x) < kTolerance && std::abs(a.y - b.y) < kTolerance && std::abs(a.z - b.z) < kTolerance;
}

} // namespace

int PointList::Add(const Vector3& point)
{
    int first = GetCount();
    const auto noteEqual = [&](int index) {
        if (index < first && IsSamePoint(m_points[index], point))
            first = index;
        return false;
    };
    const NearCells xs(point.x), ys(point.y), zs(point.z);
    for (const uint64_t x : xs) {
        for (const uint64_t y : ys) {
            for (const uint64_t z : zs)
                m_cells.Find(HashOf(x, y, z), noteEqual);
        }
    }
    if (first == GetCount()) {
        if (point.IsFinite())
            m_cells.Insert(HashOf(CellOf(point.x), CellOf(point.y), CellOf(point.z)), first);
        m_points.push_back(point);
    }
    return first;
}

void PointList::Prefetch(const Vector3& point) const
{
    __builtin_prefetch(m_cells.GetFirstSlot(HashOf(CellOf(point.x), CellOf(point.y), CellOf(point.z))));
}

void PointList::Reserve(size_t count)
{
    m_points.reserve(count);
    m_cells.Reserve(count);
}

std::vector<Vector3> PointList::Detach()
{
    return std::exchange(*this, {}).m_points;
}

} // namespace zelto
