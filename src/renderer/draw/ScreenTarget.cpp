#include "renderer/draw/ScreenTarget.h"

namespace vextral {
namespace {

/// Whether it runs clockwise in the picture. The whole area decides, since vertices may coincide.
bool PolygonOrientation(ScreenPolygon polygon)
{
    const ScreenVertex& origin = polygon[0];
    double area = 0;
    for (size_t i = 2; i < polygon.size(); ++i) {
        const ScreenVertex &a = polygon[i - 1], &b = polygon[i];
        area += (a.x - origin.x) * (b.y - origin.y) - (a.y - origin.y) * (b.x - origin.x);
    }
    return area > 0;
}

/// Rounding errors must not decide to which side of a pixel's middle an edge belongs.
double OnFineGrid(double coordinate)
{
    constexpr double kStepsPerPixel = 1 << 16;
    return std::nearbyint(coordinate * kStepsPerPixel) / kStepsPerPixel;
}

} // namespace

bool ScreenTarget::Draw(const ShapeTraits& shape, Vertices vertices, bool clip)
{
    if (clip)
        vertices = m_clipper.ClipPolygonToBox(vertices);
    if (vertices.empty() || !DivideByW(vertices))
        return m_callbacks.WantsToStop();
    const ScreenPolygon polygon(m_polygon.data(), vertices.size());
    if (shape.can_be_culled && (PolygonOrientation(polygon) != m_picture.is_flipped) != shape.is_turned)
        return false;
    ShadeVertices(shape, vertices);
    return Rasterize(shape, polygon) || m_callbacks.WantsToStop();
}

bool ScreenTarget::DivideByW(Vertices vertices)
{
    if (m_polygon.size() < vertices.size())
        m_polygon.resize(vertices.size());
    ScreenVertex* divided = m_polygon.data();
    for (const SurfaceVertex& vertex : vertices) {
        if (!(vertex.w >= kSmallestW))
            return false;
        divided->iw = 1 / vertex.w;
        divided->x = OnFineGrid(vertex.projected.x * divided->iw);
        divided->y = OnFineGrid(vertex.projected.y * divided->iw);
        divided->z = vertex.projected.z * divided->iw;
        divided->shared_index = vertex.shared_index;
        divided->starts_cut = vertex.starts_cut;
        ++divided;
    }
    return true;
}

void ScreenTarget::ShadeVertices(const ShapeTraits& shape, Vertices vertices)
{
    if (m_shading == Shading::DepthOnly)
        return;
    if (m_shading == Shading::Flat) {
        m_polygon[0].values = ValuesOf(vertices[0]);
        m_polygon[0].values.color = m_shader.ShadeFlat(shape, vertices[0]);
        return;
    }
    for (size_t i = 0; i < vertices.size(); ++i) {
        SurfaceValues values = ValuesOf(vertices[i]);
        if (m_shading == Shading::Gouraud)
            values.color = LightVertex(shape, vertices[i]);
        m_polygon[i].values = Scaled(values, m_polygon[i].iw);
    }
}

} // namespace vextral
