#pragma once

#include "renderer/draw/ScreenTarget.h"

namespace vextral {

/// Fills polygons as they come, and reports each pixel that the depth buffer does not hide.
class ZBufferTarget final : public ScreenTarget {
public:
    ZBufferTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks);

private:
    bool Rasterize(const ShapeTraits& shape, ScreenPolygon polygon) override;

    template <Shading shading>
    bool ScanConvertPolygon(const ShapeTraits& shape, ScreenPolygon polygon);
    template <Shading shading>
    bool FillSpan(const ShapeTraits& shape, const ScanSpan& span, int row, const SurfaceValues& flatValues);
    template <Shading shading>
    bool ShadeZBufferPixel(const ShapeTraits& shape, int column, int row, const SurfaceValues& values, double depth);
};

} // namespace vextral
