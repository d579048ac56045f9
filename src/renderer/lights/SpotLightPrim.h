#pragma once

#include "renderer/lights/LightPrim.h"

namespace vextral {

/// A cone of light: full within the inner angle, fading out towards the outer one.
class SpotLightPrim final : public LightPrim {
public:
    SpotLightPrim() { SetSpotCoefficients({1, 0, 0}, 1, 15, 30); }

    /// The angles count from the axis. The light also falls off with the cosine to the power of `exponent`.
    void SetSpotCoefficients(const RtVector& target, double exponent, double innerDegrees, double outerDegrees);

    std::optional<RtColor> Illuminate(const LightPath& path) const override;
    std::optional<Interval> LitInterval(const Ray& ray) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<SpotLightPrim>(*this); }

private:
    double SoftEdge(double cosine) const;

    RtVector m_target;
    RtVector m_axis; ///< in world space
    double m_exponent = 0;
    double m_innerCosine = 0;
    double m_outerCosine = 0;
};

} // namespace vextral
