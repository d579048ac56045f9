// How the angle and the aspect of a camera limit each other.

#include "model/objects/Camera.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kWidestAngle = 178.0;
constexpr double kAngleTolerance = 0.001;
constexpr double kNarrowestAspect = 0.01;

bool PaneShowsMore(const Camera& camera)
{
    return camera.IsActive() && camera.GetViewportRatio() > camera.GetAspectRatio();
}

// The limit of GetMaxAngle solved for the aspect: an angle of 89 in a pane of ratio 2 needs 89 * 2
// / 178 = 1.
double AspectNeeded(const Camera& camera)
{
    return camera.GetAngle() * camera.GetViewportRatio() / kWidestAngle;
}

} // namespace

double Camera::GetMaxAngle() const
{
    // In a pane of ratio 2, an aspect of 1 allows 178 * 1 / 2 = 89 degrees.
    return PaneShowsMore(*this) ? kWidestAngle * GetAspectRatio() / GetViewportRatio() : kWidestAngle;
}

double Camera::GetMinAspectRatio() const
{
    return PaneShowsMore(*this) ? AspectNeeded(*this) : kNarrowestAspect;
}

void Camera::ChangeAngle(double degrees)
{
    // The angle has to be set first, because AspectNeeded reads it back. The maximum means that
    // the aspect is only ever widened here.
    SetAngle(degrees);
    if (IsActive())
        SetAspectRatio(std::max(GetAspectRatio(), AspectNeeded(*this)));
}

void Camera::ChangeAspectRatio(double ratio)
{
    SetAspectRatio(ratio);
    // An excess within the tolerance stays, so rounding in the division does not move the angle.
    if (GetAngle() > GetMaxAngle() + kAngleTolerance)
        SetAngle(GetMaxAngle());
}

} // namespace zelto
