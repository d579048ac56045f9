/*
 * Turns each polygon into lit vertices in the order that Device asks for, clipping it first if the
 * device cannot.
 */
#include "renderer/devices/DeviceTarget.h"

#include "renderer/scene/Viewpoint.h"

namespace vextral {

bool DeviceTarget::Draw(const ShapeTraits& shape, Vertices vertices, bool)
{
    if (!m_device.Clips() && std::ranges::any_of(vertices, [](const SurfaceVertex& v) { return v.w <= kSmallestW; }))
        vertices = m_clipper.ClipPolygonToBox(vertices);

    const bool isOutline = m_view.mode == RenderMode::Outline;
    const RtColor base = shape.has_image ? kWhite : shape.color;
    m_polygon.clear();
    // Only the surface's address is kept, so the vertices must last until DrawPolygon returns.
    for (const SurfaceVertex& vertex : vertices)
        m_polygon.push_back({&vertex, isOutline ? m_view.settings.foreground : LightVertex(shape, vertex) * base});
    // A turn and a flip cancel each other; the remaining cases need reversing.
    if (shape.is_turned == m_picture.is_flipped)
        std::ranges::reverse(m_polygon);
    if (!m_polygon.empty())
        m_device.DrawPolygon(m_polygon, shape.has_image && !isOutline ? &shape.prim->images : nullptr);
    return m_callbacks.WantsToStop();
}

} // namespace vextral
