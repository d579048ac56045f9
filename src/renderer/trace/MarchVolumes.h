#pragma once

#include "renderer/lights/LightPrim.h"

namespace vextral {

/// What the volumes along a stretch of a ray do.
struct VolumeEffect {
    /// From this optical depth on nothing shows through.
    static constexpr float kOpaqueDepth = 10;

    RtColor light = kBlack; ///< that they send to the ray's origin
    RtColor depth = kBlack; ///< optical, of each color

    /// The share of each color that passes; the fourth component is 1.
    RtColor Transmittance() const { return {std::exp(-depth.r), std::exp(-depth.g), std::exp(-depth.b), 1}; }
    bool IsOpaque() const { return depth.r >= kOpaqueDepth && depth.g >= kOpaqueDepth && depth.b >= kOpaqueDepth; }
};

/// Samples the volumes of the innermost object that the ray is in, or else the global ones. None when there are none.
std::optional<VolumeEffect> MarchVolumes(RayContext& context, const Ray& ray, Interval stretch, int depth,
                                         double weight);

/// The same for the shadow ray being traced, which volumes only dim: the share of each color that passes.
RtColor ShadowTransmittance(RayContext& context, const Ray& ray, Interval stretch, int depth);

} // namespace vextral
