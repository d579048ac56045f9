#pragma once

#include "renderer/math/Ray.h"
#include "renderer/math/RtColor.h"
#include "renderer/prims/HitRecord.h"

namespace vextral {

struct RayContext;
struct RenderSettings;

/// Rays never recurse deeper, whatever the settings say: the stack must hold them.
constexpr int kDeepestRecursion = 256;

/// The color seen along a ray: the nearest surface, shaded, behind the volumes and the fog before it.
/// `weight` is the ray's share in its pixel, `ior` the index of the medium it travels in. `shown`, when given,
/// receives the hit with its normal and coordinates as shading left them; on a miss it is not written.
RtColor Trace(RayContext& context, const Ray& ray, int depth, double weight, double ior, HitRecord* shown = nullptr);

/// Fades a color at `distance` into the background.
RtColor ApplyFog(const RenderSettings& settings, double distance, const RtColor& color);

} // namespace vextral
