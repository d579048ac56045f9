#pragma once

#include "renderer/lights/LightPrim.h"

namespace vextral {

/// Parallel light of the same strength everywhere, like the sun's.
class DirectionalLightPrim final : public LightPrim {
public:
    /// From the scene towards the light.
    void SetDirection(const RtVector& direction)
    {
        m_direction = direction.Normalized();
        UpdateBounds();
    }

    LightPath DirectionToLight(const RtVector& point) const override { return {{point, m_worldDirection}, kFarAway}; }
    std::optional<RtColor> Illuminate(const LightPath&) const override { return color; }

    void UpdateBounds() override
    {
        LightPrim::UpdateBounds();
        m_worldDirection = ToWorldVector(m_direction).Normalized();
    }

    std::unique_ptr<Prim> Clone() const override { return std::make_unique<DirectionalLightPrim>(*this); }

private:
    RtVector m_direction{0, 1, 0};
    RtVector m_worldDirection{0, 1, 0};
};

} // namespace vextral
