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
    return {ClampedToPixels(x, 0, raster.Width() - 1), ClampedToPixels(y, 0, raster.Height() - 1), depth};
}

void LinePainter::DrawDepthTestedLine(const End& from, const End& to, const RtColor& color) const
{
    if (!m_pixel)
        return;
    // What runs evenly along a line in the picture: its inverse depth in perspective, else the depth itself.
    const auto even = [&](double depth) { return m_view.picture.is_perspective ? 1 / depth : depth; };
    const int lengths[] = {std::abs(to.column - from.column), std::abs(to.row - from.row)};
    const int signs[] = {to.column < from.column ? -1 : 1, to.row < from.row ? -1 : 1};
    const int along = lengths[1] < lengths[0] ? 0 : 1, across = 1 - along, steps = lengths[along];
    const double start = even(from.depth), change = steps ? (even(to.depth) - start) / steps : 0;

    int place[] = {from.column, from.row};
    for (int step = 0, error = 2 * lengths[across] - steps; step <= steps; ++step) {
        const double depth = m_view.picture.StoredDepth(place[0], place[1], even(start + change * step));
        if (depth < m_view.zbuffer.At(place[0], place[1]) + m_bias) {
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
