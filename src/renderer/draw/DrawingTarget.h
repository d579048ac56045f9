#pragma once

#include "renderer/draw/PolygonClipper.h"
#include "renderer/draw/PolygonShader.h"
#include "renderer/scene/PictureFrame.h"
#include "renderer/scene/RenderCallbacks.h"

#include <deque>

namespace vextral {

/// One pass of polygons into a view's picture: what the rasterisers and the devices share.
class DrawingTarget : public PolygonTarget {
public:
    /// The view is set up. Only flags that send further rays have the trees built.
    DrawingTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);
    DrawingTarget(const DrawingTarget&) = delete;
    virtual ~DrawingTarget();

    bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) final;
    bool ScanProjectedPolygon(const Prim* prim, const SurfacePolygon& polygon, bool clip) final;

protected:
    /// Gets projected and finite vertices. The traits last as long as the target. True to stop.
    virtual bool Draw(const ShapeTraits& shape, Vertices vertices, bool clip) = 0;

    /// Lights a shared vertex only once.
    RtColor LightVertex(const ShapeTraits& shape, const SurfaceVertex& vertex);

    Viewpoint& m_view;
    const PictureFrame m_picture;
    const RenderCallbacks m_callbacks;
    const std::shared_ptr<const BoundingTree> m_tree;
    PolygonShader m_shader;
    PolygonClipper m_clipper;

private:
    struct VertexLight {
        const ShapeTraits* shape = nullptr;
        RtColor color;
    };

    std::deque<ShapeTraits> m_shapes;
    std::vector<VertexLight> m_lights; ///< by shared index
    SurfacePolygon m_projected;
};

} // namespace vextral
