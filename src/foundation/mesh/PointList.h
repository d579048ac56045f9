#pragma once

#include "foundation/Maths.h"
#include "geometry/IndexTable.h"

#include <vector>

namespace zelto {

/// A list of points that holds each only once.
class PointList {
public:
    /// The index of the first point whose coordinates each differ by less than 1e-7; a new point is appended.
    int Add(const Vector3& point);
    /// Speeds up an `Add` of that point which comes a few points later.
    void Prefetch(const Vector3& point) const;
    int GetCount() const { return static_cast<int>(m_points.size()); }
    const Vector3& GetAt(int index) const { return m_points[index]; }
    void Reserve(size_t count);
    /// Hands the points over; the list is empty afterwards.
    std::vector<Vector3> Detach();

private:
    std::vector<Vector3> m_points;
    IndexTable m_cells;
};

} // namespace zelto
