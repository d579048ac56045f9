/*
 * Implements a point light and the defaults that other lights inherit: falloff with distance, one
 * shadow ray for visibility, and no limit on the lit stretch of a ray.
 */
#include "renderer/lights/LightPrim.h"

#include "renderer/trace/ShadowCaster.h"

namespace vextral {

LightPrim::LightPrim() : Prim(RT_LIGHT | RT_NO_ATTENUATION | RT_VOLUMETRIC | RT_ACTIVE)
{
    SetBounds(BoundingBox::Cube({}, EPSILON));
}

void LightPrim::SetLocation(const RtVector& location)
{
    m_location = location;
    // The world location is cached, so it must be renewed after each change.
    UpdateBounds();
}

void LightPrim::SetAttenuation(double quadratic, double linear, double constant)
{
    m_quadratic = quadratic;
    m_linear = linear;
    m_constant = constant;
}

std::optional<RtColor> LightPrim::Illuminate(const LightPath& path) const
{
    const double strength = Attenuation(path.distance);
    // With quadratic 1 and the other terms 0, distance 2 gives strength 0.25.
    if (std::fabs(strength) > EPSILON)
        return color.ScaledRgb(float(strength));
    return std::nullopt;
}

std::optional<RtColor> LightPrim::Visibility(const ShadowCaster& shadows, const LightPath& path) const
{
    return shadows.Cast(path);
}

std::optional<Interval> LightPrim::LitInterval(const Ray&) const
{
    return Interval{0, kFarAway};
}

} // namespace vextral
