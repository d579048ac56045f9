/*
 * Steps along a stretch of a ray and adds up what the volumes there emit, scatter and absorb.
 * MediumAround picks the volumes of the innermost object, or the global ones, and settles their
 * combined flags and step length. March then samples that medium at regular steps, dimming the
 * light of each by the optical depth gathered in front of it. Eye rays and shadow rays share this
 * loop but read different inside lists, and shadow rays keep only the opacity flag.
 */
#include "renderer/trace/MarchVolumes.h"

#include "renderer/scene/Scene.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/ShadowCaster.h"

#include <algorithm>

namespace vextral {
namespace {

/// The volumes that fill the space around a ray, taken together.
struct Medium {
    const VolumeList* volumes = nullptr;
    const Transform* space = nullptr;
    unsigned flags = 0;
    double stepLength = HUGE_VAL;
};

// The volumes come from the resolved texture, but the transform from the one the object wears.
// Without a resolved texture the flags stay 0, which makes March return nothing.
Medium MediumAround(const RayContext& context, const InsideList& inside)
{
    Medium medium;
    if (inside.empty()) {
        medium.volumes = &context.scene.global_volumes;
    } else {
        Texture* worn = inside.front()->GetTexture();
        const Texture* resolved = worn ? worn->Resolve() : nullptr;
        if (!resolved)
            return medium;
        medium.volumes = &resolved->Volumes();
        medium.space = worn->GetTransform();
    }
    // The finest demand wins: a resolution of 0.5 with volumes asking for 0.2 and 0.8 gives steps
    // of 0.2.
    if (context.view.volume_resolution > 0)
        medium.stepLength = context.view.volume_resolution;
    medium.volumes->ForEach([&](const Volume& volume) {
        medium.flags |= volume.Flags();
        medium.stepLength = std::min<double>(medium.stepLength, volume.StepLength());
    });
    return medium;
}

/// The part of `stretch` that some light may reach; reversed when there is none.
Interval LitPart(const Scene& scene, const Ray& ray, Interval stretch)
{
    // Starts reversed, so that the first light replaces both ends. Lights reaching 1 to 4 and 6 to
    // 8 give 1 to 8, gap included; a stretch from 2 to 10 is then cut to 2 to 8.
    Interval lit{HUGE_VAL, -HUGE_VAL};
    for (const auto& light : scene.Lights())
        if (light->Has(RT_ACTIVE) || light->Has(RT_VOLUMETRIC))
            if (const auto own = light->LitInterval(ray))
                lit = {std::min(lit.t0, own->t0), std::max(lit.t1, own->t1)};
    return {std::max(stretch.t0, lit.t0), std::min(stretch.t1, lit.t1)};
}

/// What one light brings to a point in a volume.
std::optional<RtColor> VolumeLight(RayContext& context, LightState& state, const RtVector& point)
{
    if (!state.light->Has(RT_VOLUMETRIC))
        return std::nullopt;
    const LightPath path = state.light->DirectionToLight(point);
    const auto light = state.light->Illuminate(path);
    // Light too faint to matter is dropped here, before the cost of a shadow ray.
    if (!light || std::max({std::fabs(light->r), std::fabs(light->g), std::fabs(light->b)}) < EPSILON)
        return std::nullopt;
    return ShadowCaster(context, state, context.view.flags, 0).Filter(*light, path);
}

/// What the medium does at one point, per unit of length.
VolumeEffect SampleMedium(RayContext& context, const Medium& medium, const ShadingPoint& point)
{
    ++context.counters.volume;
    VolumeEffect sample;
    // The medium's flags decide, not those of the single volumes. A shadow ray's medium has lost
    // this flag, so marching it sends out no further shadow rays.
    if (medium.flags & VOLUME_DIFFUSE) {
        for (LightState& state : context.lights) {
            const auto light = VolumeLight(context, state, point.world_point);
            if (!light || light->IsBlack())
                continue;
            medium.volumes->ForEach([&](const Volume& volume) {
                if (volume.Flags() & VOLUME_DIFFUSE)
                    sample.light.AddRgb(volume.Evaluate(point).scatter * *light);
            });
        }
    }
    medium.volumes->ForEach([&](const Volume& volume) {
        const VolumeSample own = volume.Evaluate(point);
        if (medium.flags & VOLUME_OPACITY)
            sample.depth.AddRgb(own.absorb);
        if (medium.flags & VOLUME_AMBIENT)
            sample.light.AddRgb(own.ambient);
    });
    return sample;
}

std::optional<VolumeEffect> March(RayContext& context, const Medium& medium, const Ray& ray, Interval stretch,
                                  int depth, double weight)
{
    // Holds only for a medium that scatters and does nothing else: its unlit parts add nothing.
    // One that also glows or absorbs has to be marched through the dark as well.
    if (medium.flags == VOLUME_DIFFUSE)
        stretch = LitPart(context.scene, ray, stretch);
    const double length = stretch.t1 - stretch.t0;
    // The negated test also catches the reversed stretch that LitPart returns when no light
    // reaches the ray.
    if (!medium.flags || !(length > 0))
        return std::nullopt;
    // Short stretches get finer steps: a length of 10 with at least 5 steps caps the step at 2,
    // even if the medium would allow 4.
    const double step = std::min(medium.stepLength, length / std::max(context.view.volume_min_steps, 1));

    VolumeEffect total;
    for (int i = 0; i < context.view.volume_max_steps && !total.IsOpaque(); ++i) {
        // Computed from the index, so that rounding errors do not pile up. A length of 1 with
        // steps of 0.3 is sampled at 0, 0.3, 0.6 and 0.9, the last covering 0.1; a sliver left by
        // rounding is skipped.
        const double rest = length - i * step;
        if (rest < step * EPSILON)
            break;
        const RtVector world = ray.PointAt(stretch.t0 + i * step);
        // Volumes are evaluated in the texture's own space, while lights need the world point, so
        // the shading point carries both.
        const RtVector own = medium.space ? medium.space->InverseTransformPoint(world) : world;
        const ShadingPoint point{own, {0, 1, 0}, {own.x, own.z, 0}, world, ray.direction, {}, double(depth), weight};
        const VolumeEffect sample = SampleMedium(context, medium, point);
        const auto covered = float(std::min(step, rest)); // the last step ends with the stretch
        // Light is added before this step's depth, so a step is dimmed only by those in front of
        // it. With a depth of 0.5 per step, the first counts fully and the second by exp(-0.5),
        // about 0.61.
        total.light.AddRgb(total.Transmittance() * (sample.light * covered));
        total.depth.AddRgb(sample.depth * covered);
    }
    return total;
}

} // namespace

std::optional<VolumeEffect> MarchVolumes(RayContext& context, const Ray& ray, Interval stretch, int depth,
                                         double weight)
{
    return March(context, MediumAround(context, context.inside), ray, stretch, depth, weight);
}

RtColor ShadowTransmittance(RayContext& context, const Ray& ray, Interval stretch, int depth)
{
    // Uses the shadow ray's own inside list; the list of the ray being shaded stays out of it.
    Medium medium = MediumAround(context, context.shadow_inside);
    medium.flags &= VOLUME_OPACITY;
    const auto effect = March(context, medium, ray, stretch, depth, 1);
    // No effect means that nothing dims the light, hence white and not black.
    return effect ? effect->Transmittance() : kWhite;
}

} // namespace vextral
