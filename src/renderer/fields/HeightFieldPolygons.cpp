// How a HeightFieldPrim is drawn: block by block, each as finely as the view needs it. Who collects gets it whole.

#include "renderer/fields/HeightFieldPrim.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vextral {

class HeightFieldPrim::BlockPainter {
public:
    BlockPainter(const HeightFieldPrim& field, PolygonTarget& target)
        : m_field(field), m_levels(*field.m_levels), m_columns(m_levels[1].columns), m_rows(m_levels[1].rows),
          m_target(target)
    {
        m_decisions.reserve(size_t(m_columns) * m_rows);
        for (int row = 0; row < m_rows; ++row)
            for (int column = 0; column < m_columns; ++column)
                m_decisions.push_back(Decide(column, row));
    }

    /// True when the target asked to stop.
    bool Paint() const
    {
        for (int row = 0; row < m_rows; ++row) {
            for (int column = 0; column < m_columns; ++column) {
                const auto [detail, clip] = DecisionAt(column, row);
                if (detail == Detail::OneQuad ? PaintQuad(m_levels.Below(1, column, row), clip)
                                              : detail == Detail::Cells && PaintCells(column, row, clip))
                    return true;
            }
        }
        return false;
    }

private:
    enum class Detail : uint8_t { None, OneQuad, Cells };

    struct Decision {
        Detail detail;
        bool clip;
    };

    /// The box of a block in the picture.
    struct Footprint {
        RtVector lower{HUGE_VAL, HUGE_VAL, HUGE_VAL};
        RtVector upper = -lower;
        int corners_behind = 0; ///< these have no place in the picture
    };

    Footprint FootprintOf(const GridArea& cells, const HeightRange& heights) const
    {
        const BoundingBox box = BoundingBox::Between({double(cells.first_column), heights.low, double(cells.first_row)},
                                                     {double(cells.end_column), heights.high, double(cells.end_row)});
        Footprint footprint;
        for (int corner = 0; corner < 8; ++corner) {
            SurfaceVertex vertex;
            vertex.world_point = m_field.ToWorldPoint(box.Corner(corner));
            m_target.Projection().Project(vertex);
            footprint.corners_behind += !(vertex.w > 1e-6);
            const RtVector seen{vertex.projected.x / vertex.w, vertex.projected.y / vertex.w, vertex.projected.z};
            footprint.lower = Min(footprint.lower, seen);
            footprint.upper = Max(footprint.upper, seen);
        }
        return footprint;
    }

    Decision Decide(int column, int row) const
    {
        const HeightRange heights = m_levels.RangeOf(1, column, row);
        const auto [lower, upper, cornersBehind] = FootprintOf(m_levels.Below(1, column, row), heights);
        const int width = m_target.Projection().width, height = m_target.Projection().height;
        const bool clip =
            cornersBehind > 0 || lower.x < 0 || lower.y < 0 || lower.z < 0 || upper.x > width || upper.y > height;
        if (cornersBehind > 0 && cornersBehind < 8)
            return {Detail::Cells, true};
        if (1e-4 * std::min(std::fabs(heights.low), std::fabs(heights.high)) > std::fabs(heights.high - heights.low))
            return {Detail::OneQuad, clip};
        if (cornersBehind > 0 || upper.x < 0 || upper.y < 0 || upper.z < 0 || lower.x > width || lower.y > height)
            return {Detail::None, clip};
        const RtVector size = upper - lower;
        const bool large =
            std::min(size.x, size.y) >= m_field.lod_min_size || std::max(size.x, size.y) >= m_field.lod_max_size;
        return {large ? Detail::Cells : Detail::OneQuad, clip};
    }

    Decision DecisionAt(int column, int row) const
    {
        const bool exists = column >= 0 && column < m_columns && row >= 0 && row < m_rows;
        return exists ? m_decisions[size_t(row) * m_columns + column] : Decision{Detail::None, false};
    }

    bool PaintQuad(const GridArea& cells, bool clip) const
    {
        const auto corner = [&](int column, int row) {
            return m_field.FillSurfaceVertex({column, row}, m_field.SurfacePoint({column, row}), m_target.Projection());
        };
        const auto [left, right, top, bottom] = cells;
        return m_field.EmitCellTriangles(
            m_target, {corner(left, top), corner(right, top), corner(left, bottom), corner(right, bottom)}, clip);
    }

    /// A border with a block that is one quad is made as straight as that quad's edge: no crack shows.
    bool PaintCells(int column, int row, bool clip) const
    {
        const auto isQuad = [&](int across, int down) {
            return DecisionAt(column + across, row + down).detail == Detail::OneQuad;
        };
        const bool left = isQuad(-1, 0), right = isQuad(1, 0), top = isQuad(0, -1), bottom = isQuad(0, 1);
        const GridArea cells = m_levels.Below(1, column, row);
        const auto [first, end, above, below] = cells;
        return m_field.EmitCells(m_target, cells, clip, [&](GridPoint p) {
            const bool onSide = (left && p.column == first) || (right && p.column == end);
            if ((bottom && p.row == below) || (top && p.row == above && !onSide))
                return Between({first, p.row}, {end, p.row}, double(p.column - first) / (end - first));
            if (onSide)
                return Between({p.column, above}, {p.column, below}, double(p.row - above) / (below - above));
            return m_field.SurfacePoint(p);
        });
    }

    /// Exact at both ends.
    RtVector Between(GridPoint from, GridPoint to, double share) const
    {
        const RtVector a = m_field.SurfacePoint(from), b = m_field.SurfacePoint(to);
        return {std::lerp(a.x, b.x, share), std::lerp(a.y, b.y, share), std::lerp(a.z, b.z, share)};
    }

    const HeightFieldPrim& m_field;
    const HeightLevels& m_levels;
    int m_columns;
    int m_rows;
    PolygonTarget& m_target;
    std::vector<Decision> m_decisions;
};

bool HeightFieldPrim::Tesselate(PolygonTarget& target, int) const
{
    if (!m_levels)
        return false;
    return target.MostCells() ? EmitWhole(target) : BlockPainter(*this, target).Paint();
}

bool HeightFieldPrim::EmitWhole(PolygonTarget& target) const
{
    const GridArea cells{0, Samples().GetWidth() - 1, 0, Samples().GetLength() - 1};
    const double most = target.MostCells().value_or(HUGE_VAL);
    int step = 1;
    while (std::ceil(double(cells.end_column) / step) * std::ceil(double(cells.end_row) / step) > most)
        ++step;
    return EmitCells(
        target, cells, true, [this](GridPoint point) { return SurfacePoint(point); }, step);
}

template <class PlaceOf>
bool HeightFieldPrim::EmitCells(PolygonTarget& target, const GridArea& cells, bool clip, PlaceOf placeOf,
                                int step) const
{
    const auto vertexAt = [&](GridPoint point) {
        return FillSurfaceVertex(point, placeOf(point), target.Projection());
    };
    std::array<SurfaceVertex, 4> corners;
    for (int row = cells.first_row; row < cells.end_row; row += step) {
        const int nextRow = std::min(row + step, cells.end_row);
        corners[1] = vertexAt({cells.first_column, row});
        corners[3] = vertexAt({cells.first_column, nextRow});
        for (int column = cells.first_column; column < cells.end_column; column += step) {
            const int nextColumn = std::min(column + step, cells.end_column);
            corners[0] = std::exchange(corners[1], vertexAt({nextColumn, row}));
            corners[2] = std::exchange(corners[3], vertexAt({nextColumn, nextRow}));
            if (EmitCellTriangles(target, corners, clip))
                return true;
        }
    }
    return false;
}

SurfaceVertex HeightFieldPrim::FillSurfaceVertex(GridPoint point, const RtVector& place,
                                                 const ViewProjection& projection) const
{
    SurfaceVertex vertex = MakeVertex(place, IsSmooth() ? VertexNormal(point) : RtVector{},
                                      double(point.column) / (Samples().GetWidth() - 1), DrawnV(point.row));
    projection.Project(vertex);
    return vertex;
}

bool HeightFieldPrim::EmitCellTriangles(PolygonTarget& target, const std::array<SurfaceVertex, 4>& corners,
                                        bool clip) const
{
    SurfacePolygon polygon;
    polygon.n = 3;
    const auto emit = [&](const SurfaceVertex& a, const SurfaceVertex& b, const SurfaceVertex& c) {
        const RtVector face = (b.local_point - a.local_point).Cross(c.local_point - a.local_point);
        if (!face.IsFinite())
            return false;
        polygon.v[0] = a;
        polygon.v[1] = b;
        polygon.v[2] = c;
        if (!IsSmooth())
            polygon.v[0].normal = polygon.v[1].normal = polygon.v[2].normal = ToWorldNormal(face);
        return target.ScanProjectedPolygon(this, polygon, clip);
    };
    return emit(corners[0], corners[2], corners[1]) || emit(corners[1], corners[2], corners[3]);
}

} // namespace vextral
