#include "geometry/outlines/NodeTable.h"

#include <initializer_list>
#include <optional>

namespace zelto {

uint64_t NodeTable::HashCellOf(double x, double y) const
{
    constexpr double kCellSize = 16.0; // in distances: few points have to look into more than one cell
    const auto cell = [&](double value) {
        return std::bit_cast<uint64_t>(std::floor(value / (kCellSize * m_distance)) + 0.0);
    };
    return MixHash(MixHash(0, cell(x)), cell(y));
}

int NodeTable::Add(const PlanePoint& point)
{
    std::optional<uint64_t> searched;
    for (const double x : {point.x - m_distance, point.x + m_distance}) {
        for (const double y : {point.y - m_distance, point.y + m_distance}) {
            const uint64_t cell = HashCellOf(x, y);
            if (std::exchange(searched, cell) == cell)
                continue;
            const int near =
                m_cells.Find(cell, [&](int node) { return (m_points[node] - point).Length() <= m_distance; });
            if (near != IndexTable::kNone)
                return near;
        }
    }
    m_cells.Insert(HashCellOf(point.x, point.y), static_cast<int>(m_points.size()));
    m_points.push_back(point);
    return static_cast<int>(m_points.size()) - 1;
}

} // namespace zelto
