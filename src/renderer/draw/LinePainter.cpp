#include "renderer/draw/LinePainter.h"

#include "renderer/draw/PointPainter.h"
#include "renderer/draw/PolygonClipper.h"
#include "renderer/draw/ScreenPolygon.h"
#include "renderer/scene/Viewpoint.h"

namespace vextral {

std::optional<std::array<SurfaceVertex, 2>> ClipLine(const ViewProjection& projection, const RtVector& from,
                                                     const RtVector& to)
{
    std::array<SurfaceVertex, 2> ends;
    ends[0].world_point = from;
    ends[1].world_point = to;
    ends[1].u = 1;
    for (SurfaceVertex& end : ends)
        projection.Project(end);
    if (!AreFinite(ends))
        return std::nullopt;

    // The loop of two vertices comes back with its crossings twice; u tells which lie farthest apart.
    PolygonClipper clipper(projection);
    const Vertices loop = clipper.ClipPolygonToBox(ends);
    if (loop.empty())
        return std::nullopt;
    const auto [first, last] = std::ranges::minmax_element(loop, {}, &SurfaceVertex::u);
    if (!(first->w >= kSmallestW && last->w >= kSmallestW))
        return std::nullopt;
    return std::array{*first, *last};
}

LinePainter::End LinePainter::EndAt(double x, double y, double depth) const
{
    const DepthBuffer& raster = m_view.zbuffer;
    return {x, y, depth, ClampedToPixels(x, 0, raster.Width() - 1), ClampedToPixels(y, 0, raster.Height() - 1)};
}

double LinePainter::Even(double depth) const
{
    return m_view.picture.is_perspective ? 1 / depth : depth;
}

DepthSlope LinePainter::SlopeOf(std::span<const End> corners) const
{
    RtVector normal;
    DepthSlope slope{.lowest = HUGE_VAL, .highest = -HUGE_VAL};
    const auto placeOf = [&](const End& corner) { return RtVector{corner.x, corner.y, Even(corner.depth)}; };
    const RtVector origin = placeOf(corners.front());
    RtVector before = placeOf(corners.back()) - origin;
    for (const End& corner : corners) {
        const RtVector place = placeOf(corner) - origin;
        normal += before.Cross(place);
        before = place;
        slope.lowest = std::min(slope.lowest, place.z + origin.z);
        slope.highest = std::max(slope.highest, place.z + origin.z);
    }
    // What is seen from its edge has no slope to tell.
    if (normal.z != 0) {
        slope.per_column = -normal.x / normal.z;
        slope.per_row = -normal.y / normal.z;
    }
    return slope;
}

void LinePainter::DrawDepthTestedLine(const End& from, const End& to, const RtColor& color,
                                      const DepthSlope& slope) const
{
    if (!m_pixel)
        return;
    const int lengths[] = {std::abs(to.column - from.column), std::abs(to.row - from.row)};
    const int signs[] = {to.column < from.column ? -1 : 1, to.row < from.row ? -1 : 1};
    const int along = lengths[1] < lengths[0] ? 0 : 1, across = 1 - along, steps = lengths[along];
    const RtVector start{from.x, from.y, Even(from.depth)};
    const RtVector change = steps ? (RtVector{to.x, to.y, Even(to.depth)} - start) * (1.0 / steps) : RtVector();

    int place[] = {from.column, from.row};
    for (int step = 0, error = 2 * lengths[across] - steps; step <= steps; ++step) {
        const RtVector onLine = start + change * step;
        const double beside =
            slope.per_column * (place[0] + 0.5 - onLine.x) + slope.per_row * (place[1] + 0.5 - onLine.y);
        const double depth = m_view.picture.StoredDepth(
            place[0], place[1], Even(std::clamp(onLine.z + beside, slope.lowest, slope.highest)));
        if (depth < m_view.zbuffer.At(place[0], place[1]) + m_bias.fixed + m_bias.per_depth * depth) {
            const PixelRecord record = OverlayRecord(color, depth);
            m_pixel(place[0], place[1], &record, m_userData);
        }
        if (error >= 0) {
            place[across] += signs[across];
            error -= 2 * steps;
        }
        place[along] += signs[along];
        error += 2 * lengths[across];
    }
}

} // namespace vextral
