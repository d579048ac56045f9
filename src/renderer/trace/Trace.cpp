/*
 * Finds the nearest surface on a ray, shades it, and lays first the volumes and then the fog over
 * its color. The hit is sought first because its distance bounds the march through the volumes.
 * ApplyFog comes last and works on the combined color.
 */
#include "renderer/trace/Trace.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/BoundingTree.h"
#include "renderer/trace/MarchVolumes.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"

namespace vextral {

RtColor Trace(RayContext& context, const Ray& ray, int depth, double weight, double ior, HitRecord* shown)
{
    const RenderSettings& settings = context.view.settings;
    ++context.counters.rays;
    if (depth >= settings.max_depth || depth >= kDeepestRecursion)
        return settings.background;

    HitRecord hit;
    const bool found =
        context.tree.IntersectBoundingTree(RayQuery::Nearest, context, ray, settings.ray_epsilon, kFarAway, hit);
    const double distance = found ? hit.t : kFarAway;
    std::optional<VolumeEffect> volumes;
    if (context.view.flags & RENDER_VOLUMES)
        volumes = MarchVolumes(context, ray, {settings.ray_epsilon, distance}, depth, weight);
    // This background is returned as it is, without fog.
    if (!found && !volumes)
        return settings.background;

    RtColor color = settings.background;
    if (found) {
        CompleteHit(ray, hit, shown || NeedsUv(*hit.prim));
        ShadingPoint point = ShadingPointOf(ray, hit, depth, weight);
        // Nothing shows through opaque volumes, so shading is skipped, and `point` keeps the
        // normal and coordinates from CompleteHit.
        color = volumes && volumes->IsOpaque() ? kBlack : Shade(context, *hit.prim, point, ior);
        if (shown)
            *shown = {hit.t, hit.prim, hit.local_point, hit.detail, point.world_point, point.normal, point.uv};
    }
    if (volumes) {
        color = color * volumes->Transmittance();
        color.AddRgb(volumes->light);
    }
    return ApplyFog(settings, distance, color);
}

RtColor ApplyFog(const RenderSettings& settings, double distance, const RtColor& color)
{
    if (settings.fog_total < EPSILON)
        return color;
    // With an exponent of 0.1 and a distance of 10, 0.37 of the color stays; a `fog_total` of 0.5
    // then adds 0.32 of the background.
    const double clear = std::exp(-settings.fog_exponent * distance);
    RtColor fogged = color.ScaledRgb(float(clear));
    fogged.AddRgb(settings.background * float(settings.fog_total * (1 - clear)));
    return fogged;
}

} // namespace vextral
