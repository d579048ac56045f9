#pragma once

#include "renderer/draw/LinePainter.h"
#include "renderer/draw/ScreenTarget.h"

namespace vextral {

/// Draws the edges of polygons: as segments, or else as pixels that the depth buffer does not hide.
class OutlineTarget final : public ScreenTarget {
public:
    OutlineTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
        : ScreenTarget(scene, view, callbacks, Shading::DepthOnly)
    {
    }

private:
    bool Rasterize(const ShapeTraits& shape, ScreenPolygon polygon) override;

    std::vector<LinePainter::End> m_ends; ///< of the polygon at hand
};

} // namespace vextral
