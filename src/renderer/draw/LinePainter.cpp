#include "renderer/draw/LinePainter.h"

#include "renderer/draw/DrawnPolygon.h"
#include "renderer/draw/PointPainter.h"
#include "renderer/draw/PolygonClipper.h"
#include "renderer/draw/ScreenPolygon.h"
#include "renderer/scene/Viewpoint.h"

namespace vextral {
namespace {

/// How far behind a surface a line still shows.
constexpr double kBias = 1e-6f;

/// Whether the polygon shows in one of the two pixels that lie on either side of its edge, in a column when `along` is
/// 0, else in a row.
bool ShowsBeside(const DrawnPolygon& polygon, const RtVector& from, const RtVector& to, int along, int line)
{
    const int across = 1 - along;
    const double length = to[along] - from[along];
    const double share = length != 0 ? std::clamp((line + 0.5 - from[along]) / length, 0.0, 1.0) : 0;
    const int next = int(std::ceil(from[across] + (to[across] - from[across]) * share - 0.5));
    return along == 0 ? polygon.Shows(line, next) || polygon.Shows(line, next - 1)
                      : polygon.Shows(next, line) || polygon.Shows(next - 1, line);
}

} // namespace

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
    return {{x, y, m_view.picture.EvenDepth(depth)},
            ClampedToPixels(x, 0, raster.Width() - 1),
            ClampedToPixels(y, 0, raster.Height() - 1)};
}

void LinePainter::DrawDepthTestedLine(const End& from, const End& to, const RtColor& color,
                                      const DrawnPolygon* polygon) const
{
    if (!m_pixel)
        return;
    const PictureFrame& picture = m_view.picture;
    const int lengths[] = {std::abs(to.column - from.column), std::abs(to.row - from.row)};
    const int signs[] = {to.column < from.column ? -1 : 1, to.row < from.row ? -1 : 1};
    const int along = lengths[1] < lengths[0] ? 0 : 1, across = 1 - along, steps = lengths[along];
    const double change = steps ? (to.point.z - from.point.z) / steps : 0;

    int place[] = {from.column, from.row};
    for (int step = 0, error = 2 * lengths[across] - steps; step <= steps; ++step) {
        const double depth = picture.StoredDepth(place[0], place[1], picture.DepthOfEven(from.point.z + change * step));
        // Where a wall stands on a floor, the floor may hide the middle of the edge's pixel.
        if (depth < m_view.zbuffer.At(place[0], place[1]) + kBias ||
            (polygon && ShowsBeside(*polygon, from.point, to.point, along, place[along]))) {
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
