#include "renderer/draw/OutlineTarget.h"

#include "renderer/draw/LinePainter.h"
#include "renderer/scene/Viewpoint.h"

namespace vextral {

bool OutlineTarget::Rasterize(const ShapeTraits& shape, ScreenPolygon polygon)
{
    if (!m_callbacks.segment && !m_callbacks.pixel)
        return m_callbacks.WantsToStop();

    const RtColor color = shape.prim ? shape.color : m_view.settings.foreground;
    float rgba[4];
    color.ToArray(rgba);
    const LinePainter painter(m_view, m_callbacks.pixel, m_callbacks.user_data, m_lineBias);
    const auto endAt = [&](const ScreenVertex& vertex) {
        return painter.EndAt(vertex.x, vertex.y, vertex.z / vertex.iw);
    };

    LinePainter::End from = endAt(polygon.back());
    for (const ScreenVertex& vertex : polygon) {
        const LinePainter::End to = endAt(vertex);
        if (!m_callbacks.segment)
            painter.DrawDepthTestedLine(from, to, color);
        else if (m_callbacks.segment(from.column, from.row, to.column, to.row, rgba, m_callbacks.user_data))
            return true;
        from = to;
    }
    return false;
}

} // namespace vextral
