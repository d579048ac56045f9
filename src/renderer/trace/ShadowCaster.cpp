/*
 * Follows a shadow ray from a shaded point towards a light and multiplies together what the
 * surfaces and volumes on its way let through. Filter settles the cases without shadows and
 * otherwise hands this caster to the light's Visibility. Cast does the tracing, and Transmittance
 * judges one surface at a time for it. An empty optional means full shadow. The last blocker is
 * kept in the LightState, so it outlives the caster and can be tried first by a later ray.
 */
#include "renderer/trace/ShadowCaster.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/BoundingTree.h"
#include "renderer/trace/MarchVolumes.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"

namespace vextral {
namespace {

constexpr int kMaxSurfaces = 10;
constexpr double kShortestRay = 0.001;

} // namespace

// Depths beyond the last slot share it: with 4 slots, depth 6 uses slot 3. The list must not be
// empty, or `size() - 1` wraps around.
ShadowCaster::ShadowCaster(RayContext& context, LightState& light, int flags, int depth)
    : m_context(context), m_light(*light.light),
      m_occluder(light.occluders[std::min(size_t(depth), light.occluders.size() - 1)]), m_flags(flags), m_depth(depth)
{
}

std::optional<RtColor> ShadowCaster::Filter(const RtColor& light, const LightPath& path) const
{
    if (!(m_flags & RENDER_SHADOWS) || m_light.Has(RT_NO_CAST_SHADOW))
        return light;
    if (const auto share = m_light.Visibility(*this, path))
        return light * *share;
    return std::nullopt;
}

bool ShadowCaster::IsBlockedByLastOccluder(const LightPath& path) const
{
    if (!m_occluder)
        return false;
    HitRecord hit;
    ++m_context.counters.tests;
    const double epsilon = m_context.view.settings.ray_epsilon;
    if (IntersectShape(*m_occluder, {m_context, RayQuery::AnyBlocker, path.ray, epsilon, path.distance}, hit)) {
        ++m_context.counters.hits;
        return true;
    }
    // After a miss the slot stays empty, and this test is skipped, until Cast finds another
    // blocker.
    m_occluder = nullptr;
    return false;
}

std::optional<RtColor> ShadowCaster::Cast(const LightPath& path) const
{
    const double epsilon = m_context.view.settings.ray_epsilon;
    // Without refraction the first hit reported blocks the light, whatever its surface; with it,
    // the surfaces are needed one by one, nearest first.
    const RayQuery query = m_flags & RENDER_REFRACT ? RayQuery::NearestFilter : RayQuery::AnyBlocker;
    const bool dimmed = !m_light.Has(RT_NO_ATTENUATION) && (m_context.view.flags & RENDER_VOLUMES);
    if (dimmed)
        m_context.shadow_inside = m_context.inside;

    RtColor share = kWhite;
    auto [ray, distance] = path;
    for (int surfaces = 0; surfaces < kMaxSurfaces && distance > kShortestRay; ++surfaces) {
        ++m_context.counters.rays;
        ++m_context.counters.shadow;
        // The remembered blocker is tested against the whole path, so this is done only before the
        // first surface.
        if (surfaces == 0 && IsBlockedByLastOccluder(path))
            return std::nullopt;

        HitRecord hit;
        const bool found = m_context.tree.IntersectBoundingTree(query, m_context, ray, epsilon, distance, hit);
        if (found && (query == RayQuery::AnyBlocker || hit.prim->IsOpaque())) {
            m_occluder = hit.prim;
            return std::nullopt;
        }
        // Must come before CrossSurface: this stretch ends at the surface, still in the media in
        // front of it.
        if (dimmed)
            share = share * ShadowTransmittance(m_context, ray, {epsilon, found ? hit.t : distance}, m_depth);
        if (!found)
            break;

        const auto passed = Transmittance(ray, hit);
        if (!passed)
            return std::nullopt;
        share = share * *passed;
        if (share.r * share.r + share.g * share.g + share.b * share.b < EPSILON)
            return std::nullopt;
        if (const Prim* owner = hit.prim->TextureOwner(); dimmed && owner)
            CrossSurface(m_context.shadow_inside, *owner);
        // Transmittance has filled in `world_point` by now. With 10 to go and a surface at 4, the
        // next round has 6 left.
        ray.origin = hit.world_point;
        distance -= hit.t;
    }
    return share;
}

std::optional<RtColor> ShadowCaster::Transmittance(const Ray& ray, HitRecord& hit) const
{
    CompleteHit(ray, hit, NeedsUv(*hit.prim));
    ShadingPoint point = ShadingPointOf(ray, hit, m_depth, 1);
    point.normal.Normalize();
    if (const Surface* surface = EvaluateSurface(*hit.prim, point)) {
        if (surface->transmission == 0)
            return std::nullopt;
        const bool tinted = surface->color_flags & SURFACE_TRANSMISSION_COLOR;
        return RtColor::FromArray(tinted ? surface->transmission_color : surface->color)
            .ScaledRgb(surface->transmission);
    }
    const RtColor& color = hit.prim->color;
    // Alpha is opacity here: at 0.25, a color that is not taken as opaque passes 0.75 of itself.
    return color.a > Prim::kOpaqueAlpha ? std::nullopt : std::optional(color.ScaledRgb(1 - color.a));
}

} // namespace vextral
