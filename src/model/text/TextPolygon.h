#pragma once

#include "foundation/Maths.h"
#include "model/text/TtfGlyph.h"

#include <array>
#include <span>

namespace zelto {

/// An outline of a glyph, or a part of one, with some points on each curve.
class TextPolygon {
public:
    /// Each curve gets up to `mostSteps` lines, as many as it bends.
    TextPolygon(const TtfContour& contour, int mostSteps);
    explicit TextPolygon(std::vector<Vector3> points);

    const std::vector<Vector3>& GetPoints() const { return m_points; }
    /// Above 0 when it runs counter-clockwise.
    double GetArea() const { return m_area; }

    /// Takes in one of its holes, which run the other way, by the shortest bridge between corners that crosses neither
    /// outline nor any of the holes. False when there is none.
    bool MergeHole(const TextPolygon& hole, std::span<const TextPolygon> holes);
    std::vector<std::array<int, 3>> Triangulate() const;

private:
    bool IsOpenTowards(size_t corner, const Vector3& way) const;
    bool IsCrossedBy(const Vector3& from, const Vector3& to) const;

    std::vector<Vector3> m_points;
    double m_area = 0.0;
};

} // namespace zelto
