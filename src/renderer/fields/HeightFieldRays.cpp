// How rays meet a HeightFieldPrim.

#include "renderer/fields/HeightFieldPrim.h"

#include <algorithm>

namespace vextral {
namespace {

/// Cells overlap by this much, so that rounding lets no ray slip between them.
constexpr double kOverlap = 1e-7;

/// One of a cell's triangles, in coordinates that start at the cell's first corner.
struct HeightTriangle {
    double height_at_start; ///< of its plane
    double slope_x;
    double slope_z;

    double HeightAt(double x, double z) const { return height_at_start + slope_x * x + slope_z * z; }
};

/// The heights at a cell's corners; the first digit counts along x.
struct Cell {
    double h00, h10, h01, h11;

    template <class Sample>
    static Cell At(Sample* const* rows, int column, int row)
    {
        const Sample *near = rows[row] + column, *far = rows[row + 1] + column;
        return {HeightOf(near[0]), HeightOf(near[1]), HeightOf(far[0]), HeightOf(far[1])};
    }

    static Cell At(const HeightSamples& samples, int column, int row)
    {
        return samples.WithRows([&](auto rows) { return At(rows, column, row); });
    }

    HeightTriangle Half(int half) const
    {
        return half == 0 ? HeightTriangle{h00, h10 - h00, h01 - h00}
                         : HeightTriangle{h10 + h01 - h11, h11 - h01, h11 - h10};
    }

    static bool HalfHolds(int half, double x, double z)
    {
        return (half == 0 ? std::min({x, z, 1 - x - z}) : std::min({1 - x, 1 - z, x + z - 1})) >= -kOverlap;
    }
};

/// A ray's way along one axis of a level.
struct AxisWalk {
    AxisWalk(double origin, double direction, double inverse, double t, double span, int first, int end)
        : index(int(std::clamp((origin + direction * t) * (1 / span), double(first), end - 1.0))),
          step(inverse < 0 ? -1 : 1), last(inverse < 0 ? first : end - 1), delta(span * std::fabs(inverse)),
          exit(std::isfinite(inverse) ? ((index + (inverse > 0)) * span - origin) * inverse : HUGE_VAL)
    {
    }

    /// False at the end of the area.
    bool Advance()
    {
        if (index == last)
            return false;
        index += step;
        exit += delta;
        return true;
    }

    int index, step, last;
    double delta; ///< the distance from one border to the next
    double exit;  ///< where the ray leaves the present column or row
};

/// Walks a ray from the top level down to the cells, and offers it the crossings in their order.
template <class Sample, class Offer>
class HeightWalk {
public:
    HeightWalk(Sample* const* rows, const HeightLevels& levels, const Ray& ray, const Offer& offer)
        : m_rows(rows), m_levels(levels), m_origin(ray.origin),
          m_direction(ray.direction), m_inverse{1 / ray.direction.x, 1 / ray.direction.y, 1 / ray.direction.z},
          m_offer(offer)
    {
    }

    /// True when an offer was taken.
    bool WalkBlocks(int level, const GridArea& area, double from, double to) const
    {
        return Cross(m_levels[level].span, area, from, to, [&](int column, int row, double enter, double leave) {
            if (!NarrowToHeights(m_levels.RangeOf(level, column, row), enter, leave))
                return false;
            const GridArea below = m_levels.Below(level, column, row);
            return level > 1 ? WalkBlocks(level - 1, below, enter, leave) : WalkCells(below, enter, leave);
        });
    }

private:
    /// Visits the squares of an area that the ray passes over, until `visit` answers true.
    template <class Visit>
    bool Cross(double span, const GridArea& area, double from, double to, Visit visit) const
    {
        AxisWalk x(m_origin.x, m_direction.x, m_inverse.x, from, span, area.first_column, area.end_column);
        AxisWalk z(m_origin.z, m_direction.z, m_inverse.z, from, span, area.first_row, area.end_row);
        for (double enter = from;;) {
            const double leave = std::min(std::min(x.exit, z.exit), to);
            if (visit(x.index, z.index, enter, leave))
                return true;
            if (!(leave < to) || !(x.exit < z.exit ? x.Advance() : z.Advance()))
                return false;
            enter = leave;
        }
    }

    /// For a level ray the two distances are infinite, which works out too.
    bool NarrowToHeights(const HeightRange& range, double& enter, double& leave) const
    {
        const double atLow = (range.low - EPSILON - m_origin.y) * m_inverse.y;
        const double atHigh = (range.high + EPSILON - m_origin.y) * m_inverse.y;
        enter = std::max(enter, m_inverse.y > 0 ? atLow : atHigh);
        leave = std::min(leave, m_inverse.y > 0 ? atHigh : atLow);
        return enter <= leave;
    }

    bool WalkCells(const GridArea& area, double from, double to) const
    {
        return Cross(1, area, from, to, [&](int column, int row, double enter, double leave) {
            const Sample *near = m_rows[row] + column, *far = m_rows[row + 1] + column;
            const double first = HeightAt(enter), last = HeightAt(leave);
            const Sample highest = Larger(Larger(near[0], near[1]), Larger(far[0], far[1]));
            if (std::min(first, last) - EPSILON > HeightOf(highest) ||
                std::max(first, last) + EPSILON < HeightOf(std::min({near[0], near[1], far[0], far[1]})))
                return false;
            return RecordCellHits(Cell::At(m_rows, column, row), column, row);
        });
    }

    static Sample Larger(Sample a, Sample b) { return a > b ? a : b; }

    bool RecordCellHits(const Cell& cell, int column, int row) const
    {
        const double x = m_origin.x - column, z = m_origin.z - row;
        const double distances[] = {IntersectTriangle(cell, 0, x, z), IntersectTriangle(cell, 1, x, z)};
        const auto offer = [&](int half) {
            return distances[half] < HUGE_VAL && m_offer(distances[half], {half, double(column), double(row)});
        };
        const int nearer = distances[1] < distances[0];
        return offer(nearer) || offer(1 - nearer);
    }

    /// `x` and `z` are those of the ray's origin, counted from the cell. Infinite for a miss.
    double IntersectTriangle(const Cell& cell, int half, double x, double z) const
    {
        const HeightTriangle plane = cell.Half(half);
        const double t = (plane.HeightAt(x, z) - m_origin.y) /
                         (m_direction.y - plane.slope_x * m_direction.x - plane.slope_z * m_direction.z);
        return std::isfinite(t) && Cell::HalfHolds(half, x + m_direction.x * t, z + m_direction.z * t) ? t : HUGE_VAL;
    }

    double HeightAt(double t) const { return m_origin.y + m_direction.y * t; }

    Sample* const* m_rows;
    const HeightLevels& m_levels;
    RtVector m_origin;
    RtVector m_direction;
    RtVector m_inverse;
    const Offer& m_offer;
};

} // namespace

bool HeightFieldPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const Ray ray = AtWorldPace(search.ray);
    double enter = search.tmin, leave = search.tmax;
    if (!m_levels || m_localBox.IsEmpty() || !RayBoxClip(ray, m_localBox.corner, m_localBox.Upper(), enter, leave))
        return false;
    // The walk counts from the box, so that it is as exact from far as from near.
    const double reach = leave - enter;
    const Ray inBox{ray.PointAt(enter), ray.direction};
    if (!inBox.PointAt(reach).IsFinite())
        return false;
    const auto offer = [&](double t, const HitDetail& detail) {
        return t > 0 && t < reach && (enter + t) * ray.direction.Length() >= EPSILON &&
               RecordWorldHit(search.ray, enter + t, hit, detail);
    };
    const int level = m_levels->LevelForWay(reach * std::max(std::fabs(ray.direction.x), std::fabs(ray.direction.z)));
    return Samples().WithRows([&](auto rows) {
        return HeightWalk(rows, *m_levels, inBox, offer).WalkBlocks(level, m_levels->Whole(level), 0, reach);
    });
}

RtVector HeightFieldPrim::NormalAt(const HitRecord& hit) const
{
    const int half = hit.detail.index, column = int(hit.detail.u), row = int(hit.detail.v);
    if (!IsSmooth()) {
        const HeightTriangle plane = Cell::At(Samples(), column, row).Half(half);
        return ToWorldNormal({-plane.slope_x, 1, -plane.slope_z});
    }
    // Along the triangle's edge that runs in x, and from there towards the corner opposite.
    const double x = hit.local_point.x - column, z = hit.local_point.z - row, away = half == 0 ? z : 1 - z;
    const RtVector onEdge = VertexNormal({column, row + half}) * (1 - x) + VertexNormal({column + 1, row + half}) * x;
    const RtVector opposite = VertexNormal({column + half, row + 1 - half});
    return ToWorldNormal((onEdge.Normalized() * (1 - away) + opposite * away).Normalized());
}

RtVector HeightFieldPrim::UvAt(const HitRecord& hit) const
{
    return {hit.local_point.x / (Samples().GetWidth() - 1), hit.local_point.z / (Samples().GetLength() - 1), 0};
}

bool HeightFieldPrim::Inside(const RtVector& point) const
{
    const RtVector p = ToLocalPoint(point);
    if (!(p.x >= 0 && p.x < Samples().GetWidth() - 1 && p.z >= 0 && p.z < Samples().GetLength() - 1))
        return false;
    const int column = int(p.x), row = int(p.z);
    const double x = p.x - column, z = p.z - row;
    return p.y < Cell::At(Samples(), column, row).Half(x + z > 1).HeightAt(x, z);
}

} // namespace vextral
