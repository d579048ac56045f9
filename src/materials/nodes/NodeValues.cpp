#include "materials/nodes/NodeValues.h"

#include <algorithm>

namespace zelto {

bool FinishValues::IsEqual(const FinishValues& other) const
{
    using F = FinishValues;
    static constexpr double F::*kReals[] = {&F::ambient,
                                            &F::diffuse,
                                            &F::brilliance,
                                            &F::phong,
                                            &F::phongSize,
                                            &F::specular,
                                            &F::roughness,
                                            &F::metallicAmount,
                                            &F::reflectionMinimum,
                                            &F::reflectionMaximum,
                                            &F::reflectionFalloff,
                                            &F::reflectionExponent,
                                            &F::reflectionMetallic,
                                            &F::iridescenceAmount,
                                            &F::iridescenceThickness,
                                            &F::crand};
    return std::ranges::all_of(kReals, [&](double F::*real) { return NearlyEqual(this->*real, other.*real); }) &&
           iridescenceTurbulence.NearlyEquals(other.iridescenceTurbulence) && metallicOn == other.metallicOn &&
           reflectionOn == other.reflectionOn && conserveEnergy == other.conserveEnergy && fresnel == other.fresnel &&
           iridescenceOn == other.iridescenceOn;
}

bool InteriorValues::IsEqual(const InteriorValues& other) const
{
    return NearlyEqual(ior, other.ior) && causticsOn == other.causticsOn && NearlyEqual(caustics, other.caustics) &&
           fadeOn == other.fadeOn && NearlyEqual(fadeDistance, other.fadeDistance) &&
           NearlyEqual(fadePower, other.fadePower) && dispersionOn == other.dispersionOn &&
           NearlyEqual(dispersion, other.dispersion) && dispersionSamples == other.dispersionSamples;
}

} // namespace zelto
