#include "renderer/draw/ZBufferTarget.h"

#include "renderer/scene/Viewpoint.h"

#include <optional>

namespace vextral {

ZBufferTarget::ZBufferTarget(Scene& scene, Viewpoint& view, const RenderCallbacks& callbacks)
    : ScreenTarget(scene, view, callbacks, ShadingFor(view.flags))
{
}

bool ZBufferTarget::Rasterize(const ShapeTraits& shape, ScreenPolygon polygon)
{
    switch (m_shading) {
    case Shading::DepthOnly: return ScanConvertPolygon<Shading::DepthOnly>(shape, polygon);
    case Shading::Flat: return ScanConvertPolygon<Shading::Flat>(shape, polygon);
    case Shading::Gouraud: return ScanConvertPolygon<Shading::Gouraud>(shape, polygon);
    case Shading::Phong: break;
    }
    return ScanConvertPolygon<Shading::Phong>(shape, polygon);
}

template <Shading shading>
bool ZBufferTarget::ScanConvertPolygon(const ShapeTraits& shape, ScreenPolygon polygon)
{
    return ForEachSegment(polygon, Projection().height, [&](const ScanSegment& segment) {
        for (int row = segment.start; row < segment.end; ++row)
            if (FillSpan<shading>(shape, {segment.first, segment.second, row, Projection().width}, row,
                                  polygon[0].values))
                return true;
        return false;
    });
}

template <Shading shading>
bool ZBufferTarget::FillSpan(const ShapeTraits& shape, const ScanSpan& span, int row, const SurfaceValues& flatValues)
{
    float* const depths = &m_view.zbuffer.At(0, row);
    std::optional<std::pair<SurfaceValues, SurfaceValues>> ends; // worked out for the first pixel that shows
    for (int column = span.First(); column < span.End(); ++column) {
        const double t = span.PlaceOf(column), w = span.WAt(t);
        double depth = span.DepthAt(t, w);
        if constexpr (shading != Shading::Phong)
            depth = m_picture.StoredDepth(column, row, depth);
        if constexpr (shading == Shading::DepthOnly) {
            depths[column] = std::min(depths[column], float(depth));
        } else if (shading == Shading::Phong || float(depth) <= depths[column]) {
            if constexpr (shading == Shading::Flat) {
                if (ShadeZBufferPixel<shading>(shape, column, row, flatValues, depth))
                    return true;
            } else {
                if (!ends)
                    ends = span.Ends<shading>();
                if (ShadeZBufferPixel<shading>(shape, column, row,
                                               Scaled(Mix<shading>(ends->first, ends->second, t), w), depth))
                    return true;
            }
        }
    }
    return false;
}

template <Shading shading>
bool ZBufferTarget::ShadeZBufferPixel(const ShapeTraits& shape, int column, int row, const SurfaceValues& values,
                                      double depth)
{
    float& stored = m_view.zbuffer.At(column, row);
    const bool fromEye = shading == Shading::Phong || (shading == Shading::Gouraud && shape.is_member);
    const double distance = fromEye ? m_shader.DistanceFromEye(values.world_point) : depth;
    // All depths of one picture are of one kind, whatever this pixel reports.
    if constexpr (shading == Shading::Phong) {
        if (m_picture.keeps_distances)
            depth = distance;
        if (!(float(depth) <= stored))
            return false;
    }
    if (shading != Shading::Flat && shape.Rejects(values.world_point))
        return false;

    PixelRecord record;
    m_shader.ShadePixel<shading>(shape, values, distance, PolygonShader::TextureTurn::BeforeImage, record);
    m_shader.ApplyFog(record);
    stored = float(depth);
    return m_callbacks.ReportPixel(column, row, record);
}

} // namespace vextral
