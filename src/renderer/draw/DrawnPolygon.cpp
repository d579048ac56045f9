#include "renderer/draw/DrawnPolygon.h"

#include "renderer/scene/Viewpoint.h"

namespace vextral {
namespace {

// Polygons of one plane differ a little: their depths are rounded, and their corners too.
constexpr double kRoundedShare = 1e-7, kRoundedPixels = 0.0001;

} // namespace

DrawnPolygon::DrawnPolygon(Viewpoint& view, ScreenPolygon corners) : m_view(view), m_corners(corners)
{
    const auto placeOf = [&](const ScreenVertex& corner) {
        return RtVector{corner.x, corner.y, view.picture.EvenDepth(corner.z / corner.iw)};
    };
    const RtVector origin = placeOf(corners.front());
    RtVector normal, before = placeOf(corners.back()) - origin;
    for (const ScreenVertex& corner : corners) {
        const RtVector side = placeOf(corner) - origin;
        normal += before.Cross(side);
        before = side;
        m_nearest = std::min(m_nearest, corner.z / corner.iw);
        m_farthest = std::max(m_farthest, corner.z / corner.iw);
    }
    if (normal.z != 0)
        m_slope = (std::fabs(normal.x) + std::fabs(normal.y)) / std::fabs(normal.z);
}

std::optional<double> DrawnPolygon::DepthAt(int column, int row) const
{
    std::optional<double> depth;
    ForEachSegment(m_corners, m_view.zbuffer.Height(), [&](const ScanSegment& segment) {
        if (row < segment.start || row >= segment.end)
            return false;
        const ScanSpan span(segment.first, segment.second, row, m_view.zbuffer.Width());
        const double t = span.PlaceOf(column);
        if (column >= span.First() && column < span.End())
            depth = span.DepthAt(t, span.WAt(t));
        return true;
    });
    return depth;
}

bool DrawnPolygon::Shows(int column, int row) const
{
    if (!m_view.zbuffer.Contains(column, row))
        return false;
    const double stored = m_view.zbuffer.At(column, row);
    // By its slope alone, a polygon that is seen almost from its edge could have any depth.
    if (stored < m_nearest * (1 - kRoundedShare) || stored > m_farthest * (1 + kRoundedShare))
        return false;
    const std::optional<double> own = DepthAt(column, row);
    if (!own)
        return false;
    const PictureFrame& picture = m_view.picture;
    const double even = picture.EvenDepth(*own);
    const double rounding = std::fabs(picture.EvenDepth(*own * (1 + kRoundedShare)) - even);
    return std::fabs(picture.EvenDepth(stored) - even) <= rounding + kRoundedPixels * m_slope;
}

} // namespace vextral
