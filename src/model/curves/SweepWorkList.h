#pragma once

#include "model/curves/SectionCurve.h"
#include "model/polygons/OutlineFill.h"

namespace zelto {

/// A sample of a section, with the normals before and behind it. They differ at a corner.
struct SweepPoint {
    Vector3 point;
    Vector3 normalIn{0.0, 0.0, 1.0};
    Vector3 normalOut{0.0, 0.0, 1.0};
};

/// The closed outline of a section, as builders and writers sample it.
class SweepWorkList {
public:
    SweepWorkList() = default;
    /// `steps` samples of each piece, without duplicates.
    SweepWorkList(const SectionCurve& curve, SplineType type, int steps);

    void AddPoint(const Vector3& point) { m_points.push_back({.point = point}); }
    /// Drops each point that equals the one before it, and a last one that equals the first.
    void RemoveDuplicates();

    int GetCount() const { return static_cast<int>(m_points.size()); }
    /// The index wraps, from -1 upwards.
    const SweepPoint& operator[](int index) const { return m_points[(index + GetCount()) % GetCount()]; }

    /// 1 for a counter-clockwise outline, -1 for a clockwise one.
    double GetOrientation() const;
    /// Where the wall stands that has a bevel of that width: to the right of the outline.
    Vector3 GetBevelPoint(int index, double width) const;
    /// The triangles of a cap, running as the outline does.
    OutlineFill MakeCap() const;

private:
    std::vector<Vector3> ListPlaces() const;

    std::vector<SweepPoint> m_points;
};

} // namespace zelto
