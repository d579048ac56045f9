#pragma once

#include "renderer/prims/Prim.h"

namespace vextral {

/// Whether shading `prim` reads the surface coordinates, which can be costly to find.
inline bool NeedsUv(const Prim& prim)
{
    const Texture* texture = prim.GetEffectiveTexture();
    return prim.images.Head() || (texture && texture->CallsBack());
}

/// Fills in what the search for the nearest hit left out.
inline void CompleteHit(const Ray& ray, HitRecord& hit, bool withUv)
{
    hit.world_point = ray.PointAt(hit.t);
    hit.normal = hit.prim->NormalAt(hit);
    if (withUv)
        hit.uv = hit.prim->UvAt(hit);
}

inline ShadingPoint ShadingPointOf(const Ray& ray, const HitRecord& hit, int depth, double weight)
{
    return {hit.world_point, hit.normal,      hit.uv,        hit.world_point,
            ray.direction,   hit.local_point, double(depth), weight};
}

/// The surface of `prim` at `point`; null when it has none there. A caller's texture may change the point.
inline const Surface* EvaluateSurface(const Prim& prim, ShadingPoint& point)
{
    point.texture_point = point.world_point;
    Texture* texture = prim.GetEffectiveTexture();
    return texture ? texture->EvaluateFromOutside(point) : nullptr;
}

/// The color of a hit on `prim`, reached through a medium of index `ior`. Leaves the normal as shading used it.
RtColor Shade(RayContext& context, const Prim& prim, ShadingPoint& point, double ior);

/// The color of a point that belongs to no primitive, with render flags of its own.
RtColor Shade(RayContext& context, const Surface& surface, int flags, ShadingPoint point);

/// Only the light that arrives at a vertex of `prim`, as a white surface would show it.
RtColor LightVertex(RayContext& context, const Prim& prim, int flags, ShadingPoint& point);

} // namespace vextral
