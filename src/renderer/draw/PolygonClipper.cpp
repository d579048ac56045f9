#include "renderer/draw/PolygonClipper.h"

#include <algorithm>

namespace vextral {
namespace {

constexpr double kBorder = 0.0001, kNearest = 0.001;

SurfaceVertex Between(const SurfaceVertex& a, const SurfaceVertex& b, double t)
{
    const auto mix = [t](const auto& from, const auto& to) { return from + (to - from) * t; };
    return {mix(a.world_point, b.world_point),
            mix(a.local_point, b.local_point),
            mix(a.normal, b.normal),
            mix(a.u, b.u),
            mix(a.v, b.v),
            mix(a.projected, b.projected),
            mix(a.w, b.w)};
}

} // namespace

bool AreFinite(Vertices vertices)
{
    return std::ranges::all_of(vertices,
                               [](const SurfaceVertex& v) { return v.projected.IsFinite() && std::isfinite(v.w); });
}

PolygonClipper::PolygonClipper(const ViewProjection& projection)
    : m_clipBox{{{0, -1, 0},
                 {0, 1, projection.width - kBorder},
                 {1, -1, 0},
                 {1, 1, projection.height - kBorder},
                 {2, -1, -kNearest}}}
{
}

unsigned PolygonClipper::PlanesPassed(const SurfaceVertex& vertex) const
{
    unsigned planes = 0;
    for (size_t plane = 0; plane < m_clipBox.size(); ++plane)
        planes |= unsigned(m_clipBox[plane].Distance(vertex) > 0) << plane;
    return planes;
}

Vertices PolygonClipper::ClipPolygonToBox(Vertices polygon)
{
    unsigned byAny = 0, byAll = ~0u;
    for (const SurfaceVertex& vertex : polygon) {
        const unsigned planes = PlanesPassed(vertex);
        byAny |= planes;
        byAll &= planes;
    }
    if (byAll)
        return {};
    for (int plane = 0, next = 0; byAny >> plane && !polygon.empty(); ++plane) {
        if (byAny >> plane & 1) {
            ClipPolygonToHalfSpace(polygon, m_clipBox[plane], m_results[next]);
            polygon = m_results[next];
            next = 1 - next;
        }
    }
    // Between corners near the end of the range of numbers, cutting overflows.
    return byAny && !AreFinite(polygon) ? Vertices() : polygon;
}

void PolygonClipper::ClipPolygonToHalfSpace(Vertices polygon, const HalfSpace& plane,
                                            std::vector<SurfaceVertex>& result)
{
    result.clear();
    const SurfaceVertex* previous = &polygon.back();
    double before = plane.Distance(*previous);
    for (const SurfaceVertex& vertex : polygon) {
        const double distance = plane.Distance(vertex);
        // From the inner end, so that both polygons at an edge get the very same point.
        if (before <= 0 && distance > 0) {
            result.push_back(Between(*previous, vertex, before / (before - distance)));
            result.back().starts_cut = true;
        } else if (before > 0 && distance <= 0) {
            result.push_back(Between(vertex, *previous, distance / (distance - before)));
            result.back().starts_cut = previous->starts_cut;
        }
        if (distance <= 0)
            result.push_back(vertex);
        previous = &vertex;
        before = distance;
    }
}

} // namespace vextral
