#pragma once

#include "renderer/lights/LightPrim.h"

namespace vextral {

struct LightState;

/// Sends the shadow rays from one shaded point to one light.
class ShadowCaster {
public:
    /// `flags` are render flags; `depth` is that of the ray which found the point.
    ShadowCaster(RayContext& context, LightState& light, int flags, int depth);

    /// What is left of `light` after the objects along `path`; none in full shadow.
    std::optional<RtColor> Filter(const RtColor& light, const LightPath& path) const;

    /// One shadow ray: the share of each color that passes; none when it is blocked.
    std::optional<RtColor> Cast(const LightPath& path) const;

    RayContext& Context() const { return m_context; }

private:
    bool IsBlockedByLastOccluder(const LightPath& path) const;
    /// The share of each color that one surface lets through; none when it is opaque there.
    std::optional<RtColor> Transmittance(const Ray& ray, HitRecord& hit) const;

    RayContext& m_context;
    const LightPrim& m_light;
    const Prim*& m_occluder;
    int m_flags;
    int m_depth;
};

} // namespace vextral
