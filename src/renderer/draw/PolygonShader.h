#pragma once

#include "renderer/draw/ScreenPolygon.h"
#include "renderer/prims/Prim.h"
#include "renderer/trace/RayContext.h"

namespace vextral {

/// What all polygons of one shape have in common, for a render with these flags.
struct ShapeTraits {
    ShapeTraits(const Prim* shape, bool isCSGResult, int flags);

    /// Whether a CSG node above rejects this point of the surface.
    bool Rejects(const RtVector& point) const { return is_cut && !CSGAcceptHit(prim->Parent(), point); }

    const Prim* prim; ///< null for the caller's own triangles
    bool is_csg_result;
    const Texture* texture = nullptr;
    RtColor color = kWhite;
    bool has_image = false;
    bool calls_back = false; ///< its texture runs a function of the caller's
    bool is_member = false;  ///< of a CSG node
    bool is_cut = false;     ///< pixel by pixel
    bool has_reverse_normals = false;
    bool is_turned = false; ///< its polygons wind the other way: it is mirrored or inverted
    bool can_be_culled = false;
};

Shading ShadingFor(int flags);

/// Gives vertices and pixels of polygons their colors. Each thread needs a copy of its own.
class PolygonShader {
public:
    explicit PolygonShader(const RayContext& context) : m_context(context) {}

    RayContext& Context() { return m_context; }

    /// The light that a white surface would show at the vertex.
    RtColor LightVertex(const ShapeTraits& shape, const SurfaceVertex& vertex);
    /// The one color of a polygon that begins with this vertex.
    RtColor ShadeFlat(const ShapeTraits& shape, const SurfaceVertex& vertex);

    /// Whether the caller's texture function runs before the image is looked up, and so may move that place.
    enum class TextureTurn { BeforeImage, AfterImage };

    /// The record of a pixel, without fog.
    template <Shading shading>
    void ShadePixel(const ShapeTraits& shape, const SurfaceValues& values, double distance, TextureTurn turn,
                    PixelRecord& record);

    double DistanceFromEye(const RtVector& point) const;
    void ApplyFog(PixelRecord& record) const;

private:
    /// With the coordinates that rays find there, for an image or a texture function.
    static ShadingPoint PointOn(const ShapeTraits& shape, const SurfaceValues& values, const RtVector& ray = {0, 1, 0});
    /// Also tells the rays that will start there which shape they leave.
    ShadingPoint StandAt(const ShapeTraits& shape, const SurfaceValues& values);
    RtColor ShadeFully(const ShapeTraits& shape, const SurfaceValues& values);
    RtColor BaseColor(const ShapeTraits& shape, const SurfaceValues& values, TextureTurn turn) const;

    RayContext m_context;
};

/// On the side that rays find.
inline RtVector NormalOf(const ShapeTraits& shape, const SurfaceValues& values)
{
    return shape.has_reverse_normals ? -values.normal : values.normal;
}

inline SurfaceValues ValuesOf(const SurfaceVertex& vertex)
{
    return {kWhite, vertex.world_point, vertex.local_point, vertex.normal, vertex.u, vertex.v};
}

inline ShadingPoint ShadingPointOf(const SurfaceValues& values, const RtVector& ray = {0, 1, 0})
{
    return {values.world_point, values.normal, {values.u, values.v, 0}, values.world_point, ray, values.local_point};
}

} // namespace vextral
