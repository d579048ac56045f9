/*
 * Converts points between Cartesian coordinates and spherical or cylindrical ones, with angles in
 * radians. Close to the origin or the axis the longitude is set to 0, because atan2 would only
 * turn rounding noise into an angle there.
 */
#include "renderer/math/PolarCoordinates.h"

#include "renderer/math/Constants.h"

#include <algorithm>

namespace vextral {

RtVector SphericalToCartesian(const RtVector& spherical)
{
    const auto [longitude, latitude, radius] = spherical;
    // The absolute value keeps the longitude as given when the latitude goes past a quarter turn.
    const double ring = radius * std::fabs(std::cos(latitude));
    return {ring * std::cos(longitude), radius * std::sin(latitude), ring * std::sin(longitude)};
}

RtVector CartesianToSpherical(const RtVector& point)
{
    const double radius = point.Length();
    if (radius < EPSILON)
        return {};
    // Rounding can push the quotient just past 1, where asin gives NaN.
    const double latitude = std::asin(std::clamp(point.y / radius, -1.0, 1.0));
    const bool atPole = std::fabs(latitude) + EPSILON > kPi / 2;
    return {atPole ? 0 : std::atan2(point.z, point.x), latitude, radius};
}

RtVector CylindricalToCartesian(const RtVector& cylindrical)
{
    const auto [longitude, y, radius] = cylindrical;
    return {radius * std::cos(longitude), y, radius * std::sin(longitude)};
}

RtVector CartesianToCylindrical(const RtVector& point)
{
    const double radius = std::sqrt(point.x * point.x + point.z * point.z);
    return {radius >= EPSILON ? std::atan2(point.z, point.x) : 0, point.y, radius};
}

} // namespace vextral
