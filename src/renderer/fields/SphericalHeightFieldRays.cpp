// How rays meet a SphericalHeightFieldPrim.
//
// The corners of a cell lie on four lines from the centre, so the cell lies in a pyramid with plane sides. The ray is
// followed from one wedge between two meridians to the next, and within each wedge from pyramid to pyramid.
// A corner with a negative radius has sunk through the centre and out of its pyramid: such cells have a tree of boxes.

#include "renderer/fields/SphericalHeightFieldPrim.h"

#include "renderer/fields/Stretch.h"
#include "renderer/meshes/TriBagTriangle.h"
#include "renderer/tree/BoxTree.h"

namespace vextral {
namespace {

/// In radians: wedges and pyramids overlap by this much, so that rounding lets no ray slip between them.
constexpr double kAngleOverlap = 1e-7;

/// Visits the intervals of `steps` that lie between two angles, from the first angle on, until `visit` answers true.
template <class Visit>
void ForEachInterval(const AngleSteps& steps, double from, double to, Visit visit)
{
    const double overlap = from <= to ? kAngleOverlap : -kAngleOverlap;
    const double start = (from - overlap - steps.first) / steps.step, end = (to + overlap - steps.first) / steps.step;
    const double lastInterval = double(steps.points.size()) - 2;
    if (!std::isfinite(start + end) || std::max(start, end) < 0 || std::min(start, end) > lastInterval + 1)
        return;
    const int first = int(std::clamp(start, 0.0, lastInterval)), last = int(std::clamp(end, 0.0, lastInterval));
    for (int i = first; !visit(i) && i != last;)
        i += first < last ? 1 : -1;
}

} // namespace

class SphericalHeightFieldPrim::Walk {
public:
    Walk(const SphericalHeightFieldPrim& field, const LocalRay& ray, HitRecord& hit)
        : m_field(field), m_local(ray), m_hit(hit),
          m_nearest(-ray.origin.Dot(ray.direction)), m_ray{ray.PointAt(m_nearest), ray.direction},
          m_passing2(m_ray.origin.Dot(m_ray.origin)),
          m_outerRadius(std::max(-field.m_radii.low, field.m_radii.high) * (1 + TriBagTriangle::kOverlap)),
          m_halfWedge(std::cos(field.m_longitudes.step / 2))
    {
    }

    bool Run()
    {
        const double outer = HalfChord(m_outerRadius);
        const Stretch within{std::max(-outer, m_local.tmin - m_nearest), std::min(outer, m_local.tmax - m_nearest)};
        if (!(outer > 0) || within.IsEmpty())
            return false;
        if (m_halfWedge < 0.1)
            return SearchAllCells();
        // No triangle comes into this ball.
        const double halfCell = (std::fabs(m_field.m_longitudes.step) + std::fabs(m_field.m_latitudes.step)) / 2;
        const double inner = HalfChord(std::max(m_field.m_radii.low, 0.0) * std::max(std::cos(halfCell) - 1e-5, 0.0));
        if (inner > 0) {
            WalkWedges({within.from, std::min(within.to, -inner)});
            if (!HasHit())
                WalkWedges({std::max(within.from, inner), within.to});
        } else {
            WalkWedges(within);
        }
        if (m_field.m_sunkenCells)
            SearchSunkenCells(*m_field.m_sunkenCells);
        return HasHit();
    }

private:
    /// How far the ray runs in a ball about the centre, each way; no number when it passes by.
    double HalfChord(double radius) const { return std::sqrt(radius * radius - m_passing2); }

    bool HasHit() const { return m_hitAt < HUGE_VAL; }

    void WalkWedges(const Stretch& stretch)
    {
        if (stretch.IsEmpty())
            return;
        const RtVector a = m_ray.PointAt(stretch.from), b = m_ray.PointAt(stretch.to);
        const double start = std::atan2(a.z, a.x), sweep = std::remainder(std::atan2(b.z, b.x) - start, 2 * kPi);
        const double offAxis = std::fabs(a.x) + std::fabs(a.z) + std::fabs(b.x) + std::fabs(b.z);
        if (offAxis < kAngleOverlap * m_outerRadius || kPi - std::fabs(sweep) < kAngleOverlap) {
            Sweep(stretch, start, kPi); // on the axis the ray touches every wedge
            Sweep(stretch, start, -kPi);
        } else {
            Sweep(stretch, start, sweep);
        }
    }

    /// Goes on after a hit while the wedges begin before it. A ray along the seam or the axis lies in several at once,
    /// and their samples need not agree there.
    void Sweep(const Stretch& stretch, double start, double sweep)
    {
        for (const double lap : {2 * kPi, 0.0, -2 * kPi}) {
            const double from = (start < 0 ? start + 2 * kPi : start) + (sweep >= 0 ? lap : -lap);
            ForEachInterval(m_field.m_longitudes, from, from + sweep, [&](int column) {
                const Stretch part = InWedge(column, {stretch.from, std::min(stretch.to, m_hitAt)});
                if (!part.IsEmpty())
                    WalkRows(column, part);
                return part.IsEmpty() && HasHit();
            });
        }
    }

    Stretch InWedge(int column, Stretch stretch) const
    {
        const CirclePoint &first = m_field.m_longitudes.points[column], &next = m_field.m_longitudes.points[column + 1];
        const double turn = m_field.m_longitudes.step > 0 ? 1 : -1;
        for (const RtVector& inwards :
             {RtVector{-first.sin, 0, first.cos} * turn, RtVector{next.sin, 0, -next.cos} * turn})
            stretch.KeepAbove(m_ray.origin.Dot(inwards) + kAngleOverlap * m_outerRadius, m_ray.direction.Dot(inwards));
        return stretch;
    }

    void WalkRows(int column, const Stretch& stretch)
    {
        const CirclePoint &first = m_field.m_longitudes.points[column], &next = m_field.m_longitudes.points[column + 1];
        // The angle that is the same all over the plane between two rows of this wedge, and equals their latitude.
        const RtVector outwards = RtVector{first.cos + next.cos, 0, first.sin + next.sin} * (0.5 / m_halfWedge);
        const auto latitudeAt = [&](double t) {
            const RtVector p = m_ray.PointAt(t);
            return std::atan2(p.y * m_halfWedge, std::fabs(p.Dot(outwards)));
        };
        const double lowest = std::clamp(0.0, stretch.from, stretch.to), lowest2 = m_passing2 + lowest * lowest;
        ForEachInterval(m_field.m_latitudes, latitudeAt(stretch.from), latitudeAt(stretch.to), [&](int row) {
            return Reaches({column, row}, lowest2) && RecordCellHits({column, row});
        });
    }

    /// Whether the cell lies in its pyramid and has a corner so far from the centre; the distance comes squared.
    bool Reaches(GridPoint cell, double distance2) const
    {
        const auto [low, high] = m_field.RadiiOfCell(cell);
        return low >= 0 && high * high * (1 + TriBagTriangle::kOverlap) >= distance2;
    }

    void SearchSunkenCells(const BoxTree& cells)
    {
        const auto width = uint32_t(m_field.Samples().GetWidth());
        const auto reach = [&] { return std::min(m_hitAt + m_nearest, m_local.tmax); };
        double limit = reach();
        cells.Walk(m_local, limit, [&](uint32_t place, uint32_t) {
            const uint32_t cell = cells.Order()[place];
            RecordCellHits({int(cell % width), int(cell / width)});
            limit = reach();
            return false;
        });
    }

    /// For a field of so few columns that they make no wedges.
    bool SearchAllCells()
    {
        bool stored = false;
        for (int row = 0; row + 1 < m_field.Samples().GetLength(); ++row)
            for (int column = 0; column + 1 < m_field.Samples().GetWidth(); ++column)
                stored |= RecordCellHits({column, row});
        return stored;
    }

    bool RecordCellHits(GridPoint cell)
    {
        bool stored = false;
        for (int half = 0; half < 2; ++half) {
            const auto [a, b, c] = CellTriangle(cell, half);
            const TriBagTriangle triangle(m_field.SurfacePoint(a), m_field.SurfacePoint(b), m_field.SurfacePoint(c), 0);
            if (TriangleHit found; triangle.Intersect(m_ray, TriBagTriangle::kOverlap, found)) {
                const double t = m_nearest + found.t;
                if (t > m_local.tmin && t < m_local.tmax &&
                    m_field.RecordHit(m_local, t, m_hit, {half, double(cell.column), double(cell.row)})) {
                    m_hitAt = found.t;
                    stored = true;
                }
            }
        }
        return stored;
    }

    const SphericalHeightFieldPrim& m_field;
    const LocalRay& m_local;
    HitRecord& m_hit;
    double m_nearest; ///< where the local ray comes nearest to the centre
    Ray m_ray;        ///< starts there
    double m_passing2;
    double m_outerRadius;
    double m_halfWedge; ///< the cosine of half a wedge's angle
    double m_hitAt = HUGE_VAL;
};

bool SphericalHeightFieldPrim::Intersect(const RaySearch& search, HitRecord& hit) const
{
    const LocalRay ray = ToLocalRay(search);
    return m_boundsValid && !m_radii.IsEmpty() && Walk(*this, ray, hit).Run();
}

} // namespace vextral
