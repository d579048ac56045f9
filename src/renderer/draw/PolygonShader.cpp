#include "renderer/draw/PolygonShader.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/Shade.h"
#include "renderer/trace/Trace.h"

#include <cstring>

namespace vextral {

ShapeTraits::ShapeTraits(const Prim* shape, bool isCSGResult, int flags) : prim(shape), is_csg_result(isCSGResult)
{
    if (!shape)
        return;
    const bool polygonCSG = flags & RENDER_POLY_CSG;
    const Transform* transform = shape->CurrentTransform();
    texture = shape->GetEffectiveTexture();
    color = shape->color;
    has_image = shape->images.Head();
    calls_back = texture && texture->CallsBack();
    has_reverse_normals = shape->SendsReverseNormals();
    is_member = shape->Parent();
    is_cut = is_member && !polygonCSG;
    is_turned = !isCSGResult && (transform && transform->IsFlipped()) != (!polygonCSG && shape->Has(RT_INVERTED));
    can_be_culled = (flags & RENDER_CULL) && transform;
}

Shading ShadingFor(int flags)
{
    if (flags & RENDER_DEPTH_ONLY)
        return Shading::DepthOnly;
    return !(flags & RENDER_SMOOTH) ? Shading::Flat : flags & RENDER_PHONG ? Shading::Phong : Shading::Gouraud;
}

double PolygonShader::DistanceFromEye(const RtVector& point) const
{
    return m_context.view.picture.DistanceTo(point);
}

ShadingPoint PolygonShader::PointOn(const ShapeTraits& shape, const SurfaceValues& values, const RtVector& ray)
{
    ShadingPoint point = ShadingPointOf(values, ray);
    if ((shape.has_image || shape.calls_back) && shape.prim->HasUvByPoint()) {
        HitRecord hit;
        hit.local_point = values.local_point;
        hit.world_point = values.world_point;
        point.uv = shape.prim->UvAt(hit);
    }
    return point;
}

ShadingPoint PolygonShader::StandAt(const ShapeTraits& shape, const SurfaceValues& values)
{
    ShadingPoint point = PointOn(shape, values, m_context.view.picture.SightTo(values.world_point));
    point.normal = NormalOf(shape, values);
    // A result's normal points outwards already, and shading will turn that of an inverted shape.
    if (shape.is_csg_result && shape.prim->IsInverted())
        point.normal = -point.normal;
    m_context.facet = {shape.prim->IsCurved() ? shape.prim : nullptr, point.world_point, point.normal};
    return point;
}

RtColor PolygonShader::LightVertex(const ShapeTraits& shape, const SurfaceVertex& vertex)
{
    if (!shape.prim)
        return kWhite;
    ShadingPoint point = StandAt(shape, ValuesOf(vertex));
    return vextral::LightVertex(m_context, *shape.prim, m_context.view.flags, point);
}

RtColor PolygonShader::ShadeFully(const ShapeTraits& shape, const SurfaceValues& values)
{
    if (!shape.prim)
        return kWhite;
    ShadingPoint point = StandAt(shape, values);
    return Shade(m_context, *shape.prim, point, 1);
}

RtColor PolygonShader::ShadeFlat(const ShapeTraits& shape, const SurfaceVertex& vertex)
{
    const SurfaceValues values = ValuesOf(vertex);
    const RtColor color = ShadeFully(shape, values);
    return shape.has_image ? color * shape.prim->images.Sample(PointOn(shape, values)) : color;
}

RtColor PolygonShader::BaseColor(const ShapeTraits& shape, const SurfaceValues& values, TextureTurn turn) const
{
    ShadingPoint point = PointOn(shape, values);
    if (shape.calls_back) {
        ShadingPoint changed = point;
        if (shape.is_member)
            changed.ray = m_context.view.picture.SightTo(point.world_point);
        EvaluateSurface(*shape.prim, changed);
        if (turn == TextureTurn::BeforeImage)
            point = changed;
    }
    return shape.has_image ? shape.prim->images.Sample(point) : shape.color;
}

template <Shading shading>
void PolygonShader::ShadePixel(const ShapeTraits& shape, const SurfaceValues& values, double distance, TextureTurn turn,
                               PixelRecord& record)
{
    std::memset(&record, 0, sizeof record); // with its padding: equal pixels are equal bytes
    if constexpr (shading == Shading::Flat)
        values.color.ToArray(record.rgba);
    else if constexpr (shading == Shading::Gouraud)
        (values.color * (shape.has_image || shape.calls_back ? BaseColor(shape, values, turn) : shape.color))
            .ToArray(record.rgba);
    else
        ShadeFully(shape, values).ToArray(record.rgba);

    const RtVector normal = NormalOf(shape, values).Normalized();
    record.distance = float(distance);
    for (int axis = 0; axis < 3; ++axis) {
        record.local[axis] = float(values.local_point[axis]);
        record.normal[axis] = float(normal[axis]);
    }
    record.uv[0] = float(values.u);
    record.uv[1] = float(values.v);
    record.kind = PIXEL_HIT;
    record.prim = ToHandle(shape.prim);
    record.texture = ToHandle(shape.texture);
}

template void PolygonShader::ShadePixel<Shading::Flat>(const ShapeTraits&, const SurfaceValues&, double, TextureTurn,
                                                       PixelRecord&);
template void PolygonShader::ShadePixel<Shading::Gouraud>(const ShapeTraits&, const SurfaceValues&, double, TextureTurn,
                                                          PixelRecord&);
template void PolygonShader::ShadePixel<Shading::Phong>(const ShapeTraits&, const SurfaceValues&, double, TextureTurn,
                                                        PixelRecord&);

void PolygonShader::ApplyFog(PixelRecord& record) const
{
    vextral::ApplyFog(m_context.view.settings, record.distance, RtColor::FromArray(record.rgba)).ToArray(record.rgba);
}

} // namespace vextral
