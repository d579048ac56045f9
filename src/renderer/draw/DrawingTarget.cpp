#include "renderer/draw/DrawingTarget.h"

#include "renderer/scene/Scene.h"
#include "renderer/trace/BoundingTree.h"

#include <utility>

namespace vextral {
namespace {

std::shared_ptr<const BoundingTree> PrepareFor(Scene& scene, int flags)
{
    if (flags & kFlagsWithRays)
        return scene.PrepareTracing();
    return std::make_shared<const BoundingTree>(std::span<const Prim* const>());
}

} // namespace

DrawingTarget::DrawingTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
    : PolygonTarget(view.picture.projection, view.flags & RENDER_POLY_CSG), m_view(view), m_picture(view.picture),
      m_callbacks(callbacks), m_tree(PrepareFor(scene, view.flags)), m_shader(RayContext(scene, view, *m_tree)),
      m_clipper(view.picture.projection)
{
}

DrawingTarget::~DrawingTarget()
{
    m_view.counters += m_shader.Context().counters;
}

bool DrawingTarget::ScanPolygon(const Prim* prim, const SurfacePolygon& polygon)
{
    m_projected = polygon;
    for (int i = 0; i < polygon.n; ++i)
        Projection().Project(m_projected.v[i]);
    return ScanProjectedPolygon(prim, m_projected, true);
}

bool DrawingTarget::ScanProjectedPolygon(const Prim* prim, const SurfacePolygon& polygon, bool clip)
{
    const Vertices vertices(polygon.v, polygon.n);
    if (vertices.empty() || !AreFinite(vertices))
        return m_callbacks.WantsToStop();
    if (m_shapes.empty() || m_shapes.back().prim != prim || m_shapes.back().is_csg_result != polygon.is_csg_result)
        m_shapes.emplace_back(prim, polygon.is_csg_result, m_view.flags);
    return Draw(m_shapes.back(), vertices, clip);
}

RtColor DrawingTarget::LightVertex(const ShapeTraits& shape, const SurfaceVertex& vertex)
{
    if (vertex.shared_index < 0)
        return m_shader.LightVertex(shape, vertex);
    if (size_t(vertex.shared_index) >= m_lights.size())
        m_lights.resize(size_t(vertex.shared_index) + 1);
    VertexLight& light = m_lights[vertex.shared_index];
    if (light.shape != &shape)
        light = {&shape, m_shader.LightVertex(shape, vertex)};
    return light.color;
}

} // namespace vextral
