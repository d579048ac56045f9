#pragma once

#include "renderer/draw/DrawingTarget.h"

namespace vextral {

/// The way of a polygon to the raster in software: clipped, divided by w, culled, and shaded at its vertices.
class ScreenTarget : public DrawingTarget {
protected:
    ScreenTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks, Shading shading)
        : DrawingTarget(scene, view, callbacks), m_shading(shading)
    {
    }

    /// Under flat shading the first vertex has the values of all. True to stop.
    virtual bool Rasterize(const ShapeTraits& shape, ScreenPolygon polygon) = 0;

    const Shading m_shading;

private:
    bool Draw(const ShapeTraits& shape, Vertices vertices, bool clip) final;
    /// False when a vertex lies in the plane of the eye.
    bool DivideByW(Vertices vertices);
    void ShadeVertices(const ShapeTraits& shape, Vertices vertices);

    std::vector<ScreenVertex> m_polygon;
};

} // namespace vextral
