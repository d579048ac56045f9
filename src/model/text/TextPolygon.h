#pragma once

#include "foundation/Maths.h"
#include "model/text/TtfGlyph.h"

#include <array>

namespace zelto {

/// A contour of a glyph as a polygon, with some points on each curve.
class TextPolygon {
public:
    explicit TextPolygon(const TtfContour& contour);

    const std::vector<Vector3>& GetPoints() const { return m_points; }
    /// Above 0 when it runs counter-clockwise.
    double GetArea() const { return m_area; }
    void Reverse();

    bool ContainsPoint(const Vector3& point) const;
    /// Takes in a hole, which runs the other way, by a bridge between their nearest points.
    void MergeHole(const TextPolygon& hole);
    std::vector<std::array<int, 3>> Triangulate() const;

private:
    double MeasureOpening(size_t corner, const Vector3& bridge) const;

    std::vector<Vector3> m_points;
    double m_area = 0.0;
};

} // namespace zelto
