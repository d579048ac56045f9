#pragma once

#include "renderer/lights/LightPrim.h"

namespace vextral {

/// A glowing rectangle that casts soft shadows. In its own space it reaches from its location one unit along x and z.
class AreaLightPrim final : public LightPrim {
public:
    /// A grid of cells whose corners are sampled; cells whose corners differ are quartered up to `depth` times.
    /// Each sample strays by up to `jitter` cells.
    void SetAreaSampling(int uSamples, int vSamples, int depth, double jitter);

    /// Towards the centre.
    LightPath DirectionToLight(const RtVector& point) const override;
    std::optional<RtColor> Visibility(const ShadowCaster& shadows, const LightPath& path) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<AreaLightPrim>(*this); }

private:
    class Sampler;

    RtVector m_uEdge{1, 0, 0}; ///< in world space
    RtVector m_vEdge{0, 0, 1};
    int m_uSamples = 2;
    int m_vSamples = 2;
    int m_depth = 1;
    double m_jitter = 0;
};

} // namespace vextral
