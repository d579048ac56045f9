#include "renderer/draw/OutlineTarget.h"

#include "renderer/draw/DrawnPolygon.h"
#include "renderer/scene/Viewpoint.h"

namespace vextral {

bool OutlineTarget::Rasterize(const ShapeTraits& shape, ScreenPolygon polygon)
{
    if (!m_callbacks.segment && !m_callbacks.pixel)
        return false;

    const RtColor color = shape.prim ? shape.color : m_view.settings.foreground;
    float rgba[4];
    color.ToArray(rgba);
    const LinePainter painter(m_view, m_callbacks.pixel, m_callbacks.user_data);
    const auto endAt = [&](const ScreenVertex& vertex) {
        return painter.EndAt(vertex.x, vertex.y, vertex.z / vertex.iw);
    };

    m_ends.clear();
    for (const ScreenVertex& vertex : polygon)
        m_ends.push_back(endAt(vertex));
    const DrawnPolygon drawn(m_view, polygon);

    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        if (polygon[before].starts_cut)
            continue;
        const LinePainter::End &from = m_ends[before], &to = m_ends[i];
        if (m_callbacks.segment) {
            if (m_callbacks.segment(from.column, from.row, to.column, to.row, rgba, m_callbacks.user_data))
                return true;
        } else {
            // From the same end as for the polygon beyond the edge, so that both take the same pixels.
            const bool isForward = std::pair(from.column, from.row) < std::pair(to.column, to.row);
            painter.DrawDepthTestedLine(isForward ? from : to, isForward ? to : from, color, &drawn);
        }
    }
    return false;
}

} // namespace vextral
