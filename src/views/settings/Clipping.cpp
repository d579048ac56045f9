/*
 * Finds clipping distances that suit the scene and stores them without letting the two planes
 * cross. ClippingForScene widens the scene's extents to a box centred on the origin, then measures
 * along the viewing axis in flat panes and from the camera's eye in perspective.
 */
#include "views/settings/Clipping.h"

#include "model/CZeltoDoc.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewSettings.h"

#include <algorithm>
#include <cmath>

namespace zelto {
namespace {

constexpr double kLeastDepth = 0.01;

/// For the box from -reach to reach, by its nearest and its farthest corner.
double ClippingFromEye(const Vector3& eye, const Vector3& reach, ClippingPlane plane)
{
    // The box is symmetric, so the eye can be mirrored to positive coordinates, which makes -reach
    // the farthest corner. With the eye at the origin and a reach of (1, 2, 2), the far plane is
    // at 1.5 * 3 = 4.5 and the near one at 0.5.
    const Vector3 away(std::abs(eye.x), std::abs(eye.y), std::abs(eye.z));
    if (plane == ClippingPlane::Far)
        return 1.5 * (away + reach).Length();
    const bool inside = away.x <= reach.x && away.y <= reach.y && away.z <= reach.z;
    return 0.5 * (inside ? 1 : (away - reach).Length());
}

} // namespace

void SetClipping(ViewSettings& settings, ClippingPlane plane, double distance)
{
    // With the far plane at 10, a near distance of 12 becomes 9.99.
    if (plane == ClippingPlane::Near)
        settings.nearClipping = distance < settings.farClipping ? distance : settings.farClipping - kLeastDepth;
    else
        settings.farClipping = distance > settings.nearClipping ? distance : settings.nearClipping + kLeastDepth;
}

std::optional<double> ClippingForScene(const CZeltoDoc& document, const PaneProjection& projection, ClippingPlane plane)
{
    Vector3 min, max, reach;
    if (!document.GetSceneExtents(min, max, false))
        return std::nullopt;
    for (int axis = 0; axis < 3; ++axis)
        reach[axis] = std::max(std::abs(min[axis]), std::abs(max[axis]));

    // Extents from -3 to 8 give a reach of 8, and so planes at -16 and 16.
    const double flatFactor = plane == ClippingPlane::Near ? -2 : 2;
    switch (projection.type) {
    case ViewType::Top: return flatFactor * reach.z;
    case ViewType::Front: return flatFactor * reach.y;
    case ViewType::Side: return flatFactor * reach.x;
    default: break;
    }
    if (!projection.IsPerspective() || !projection.camera)
        return std::nullopt;
    return ClippingFromEye(projection.camera->eye, reach, plane);
}

} // namespace zelto
