#pragma once

#include "geometry/IndexTable.h"
#include "geometry/outlines/PlanePoint.h"

namespace zelto {

/// The points at which sides begin, end or are cut. No two lie within the same small distance of each other.
class NodeTable {
public:
    explicit NodeTable(double distance) : m_distance(distance) {}

    /// The node that stands for this point: a new one when none is near.
    int Add(const PlanePoint& point);

    const PlanePoint& operator[](int node) const { return m_points[node]; }
    size_t GetCount() const { return m_points.size(); }

private:
    uint64_t HashCellOf(double x, double y) const;

    double m_distance;
    std::vector<PlanePoint> m_points;
    IndexTable m_cells;
};

} // namespace zelto
