/*
 * Narrows a point light to a cone, whose strength is the distance falloff times a power of the
 * cosine from the axis times a soft edge. LitInterval finds where a ray runs inside the outer
 * cone. Both depend on the stored cosines and on the world-space axis, which UpdateBounds renews;
 * a wider angle means a smaller cosine, so comparisons look reversed.
 */
#include "renderer/lights/SpotLightPrim.h"

#include <algorithm>

namespace vextral {

void SpotLightPrim::SetSpotCoefficients(const RtVector& target, double exponent, double innerDegrees,
                                        double outerDegrees)
{
    m_target = target;
    m_exponent = exponent;
    m_innerCosine = std::cos(innerDegrees * kRadiansPerDegree);
    m_outerCosine = std::cos(outerDegrees * kRadiansPerDegree);
    UpdateBounds();
}

void SpotLightPrim::UpdateBounds()
{
    // The base goes first, because the axis is measured from the world location it renews.
    LightPrim::UpdateBounds();
    m_axis = (ToWorldPoint(m_target) - WorldLocation()).Normalized();
}

double SpotLightPrim::SoftEdge(double cosine) const
{
    // An inner angle beyond 90 degrees turns the edge off altogether.
    if (m_innerCosine <= 0)
        return 1;
    if (cosine <= m_outerCosine)
        return 0;
    if (cosine > m_innerCosine)
        return 1;
    // With an inner cosine of 0.9, an outer of 0.7 and a cosine of 0.8, x is 0.5 and so is the
    // result. Equal inner and outer cosines return above, so the divisor is not 0.
    const double x = (cosine - m_outerCosine) / (m_innerCosine - m_outerCosine);
    return x * x * (3 - 2 * x);
}

std::optional<RtColor> SpotLightPrim::Illuminate(const LightPath& path) const
{
    const double attenuation = Attenuation(path.distance);
    // The path leads from the point to the light, against the axis, hence the minus sign: 1
    // straight ahead of the light, negative behind it.
    const double cosine = -m_axis.Dot(path.ray.direction);
    if (std::fabs(attenuation) < EPSILON || cosine <= 0)
        return std::nullopt;
    const double edge = SoftEdge(cosine);
    const double strength = edge == 0 ? 0 : attenuation * std::pow(cosine, m_exponent) * edge;
    if (strength == 0)
        return std::nullopt;
    return color.ScaledRgb(float(strength));
}

std::optional<Interval> SpotLightPrim::LitInterval(const Ray& ray) const
{
    const RtVector offset = ray.origin - WorldLocation();
    const double climb = ray.direction.Dot(m_axis), height = offset.Dot(m_axis);
    // The ray starts behind the light and gets no further forward, so it cannot enter the cone.
    if (climb <= 0 && height < 0)
        return std::nullopt;
    if (m_outerCosine < EPSILON) // no cone: the whole space in front of the light
        return LightPrim::LitInterval(ray);
    const double distance = offset.Length();
    const bool startsInside = distance > 1e-10 && height / distance >= m_outerCosine;

    // The ray meets the double cone where a t t + 2 b t + c = 0.
    const double spread = 1 / (m_outerCosine * m_outerCosine);
    // The leading 1 stands for the squared length of a unit direction. An outer angle of 60
    // degrees gives a spread of 4, so a ray along the axis has a = -3.
    const double a = 1 - spread * climb * climb;
    const double b = offset.Dot(ray.direction) - spread * climb * height;
    const double c = offset.Dot(offset) - spread * height * height;
    const auto crossingOnceAt = [&](double t) {
        return startsInside ? Interval{0, t > 0 ? t : kFarAway} : Interval{t, kFarAway};
    };

    // Without the squared term the equation is linear, with its root at -c / (2 b).
    if (std::fabs(a) < 1e-10) { // parallel to the side of the cone
        if (b != 0 && (startsInside || (b < 0 && climb > 0)))
            return crossingOnceAt(-c / (2 * b));
        return startsInside ? std::optional(Interval{0, kFarAway}) : std::nullopt;
    }
    const double discriminant = b * b - a * c;
    if (discriminant <= -EPSILON)
        return std::nullopt;
    if (discriminant <= EPSILON)
        return crossingOnceAt(-b / a);

    const double root = std::sqrt(discriminant);
    // A negative `a` swaps the roots, so they are sorted. The braces matter: minmax on a list
    // returns values, while on two temporaries it would return dangling references.
    const auto [first, second] = std::minmax({(root - b) / a, (-root - b) / a});
    // Squaring lost the sign of the height, so a root may lie on the mirror cone behind the light;
    // a positive height marks the real one.
    const bool firstIsLit = height + climb * first > 0, secondIsLit = height + climb * second > 0;
    if (firstIsLit && secondIsLit)
        return Interval{first, second};
    if (!firstIsLit && !secondIsLit)
        return std::nullopt;
    if (firstIsLit) // runs down the cone and leaves it for good
        return first > 0 ? std::optional(Interval{0, first}) : std::nullopt;
    // The ray enters at `second` and stays in. If it started inside, `second` is not ahead of the
    // origin and the stretch begins at 0.
    return crossingOnceAt(second);
}

} // namespace vextral
