/*
 * Turns one mouse movement into a new eye, target or angle for a camera. The pose is read once,
 * before any setter runs, and each case computes from that snapshot. Drags count as shares of the
 * pane, except for zoom, which counts pixels. Pan and orbit both turn the line of sight and ask
 * first whether the pitch would carry it over the pole.
 */
#include "views/projection/CameraNavigation.h"

#include "model/objects/Camera.h"
#include "views/projection/PaneProjection.h"

#include <algorithm>
#include <cmath>

namespace zelto {
namespace {

constexpr double kOrbitDegreesAcrossPane = 480.0;

/// Turns about the z axis, then up or down within the upright plane of the result.
Vector3 Turn(Vector3 direction, double yaw, double pitch)
{
    Matrix4 aroundZ;
    MatRotateZ(aroundZ, -yaw);
    TransformDirection(direction, aroundZ);

    const double heading = AngleOf(direction.x, direction.y);
    Matrix4 tilt;
    MatRotateZ(tilt, heading);
    MatRotateY(tilt, pitch);
    MatRotateZ(tilt, -heading);
    TransformDirection(direction, tilt);
    return direction;
}

// Compares the level parts of the direction with and without the pitch: a product of 0 or less
// means that the heading has flipped or vanished. A vertical direction therefore counts as passing
// too.
bool PassesPole(const Vector3& direction, double yaw, double pitch)
{
    const Vector3 level = Turn(direction, yaw, 0.0);
    const Vector3 tilted = Turn(direction, yaw, pitch);
    return level.x * tilted.x + level.y * tilted.y <= 0.0;
}

void Shift(Camera& camera, const CameraPose& pose, const Vector3& offset)
{
    camera.SetWorldEye(pose.eye + offset);
    camera.SetWorldTarget(pose.target + offset);
}

} // namespace

void NavigateCamera(Camera& camera, Navigation navigation, QPoint delta, QSize paneSize)
{
    const CameraPose pose = CameraPose::Of(camera);
    const Vector3 sight = pose.target - pose.eye;
    const double width = std::max(paneSize.width(), 1);
    const double height = std::max(paneSize.height(), 1);
    const double across = delta.x() / width;
    const double down = delta.y() / height;

    switch (navigation) {
    case Navigation::Pan: {
        const double yaw = pose.angle * across;
        const double pitch = pose.angle * down / camera.GetViewportRatio();
        camera.SetWorldTarget(pose.eye + Turn(sight, yaw, PassesPole(sight, yaw, pitch) ? 0.0 : pitch));
        break;
    }
    case Navigation::Track:
        // At an angle of 60 degrees, a drag across the whole width slides the camera by its
        // distance to the target.
        Shift(camera, pose, (pose.up * down - pose.right * across) * (pose.angle * sight.Length() / 60.0));
        break;
    case Navigation::Dolly: Shift(camera, pose, sight * down); break;
    case Navigation::Zoom:
        camera.SetAngle(std::clamp(pose.angle * ZoomFactor(delta.y()), Camera::kMinAngle, Camera::kMaxZoomedAngle));
        break;
    case Navigation::Orbit: {
        const double yaw = -kOrbitDegreesAcrossPane * across;
        const double pitch = kOrbitDegreesAcrossPane * down / camera.GetViewportRatio();
        // Pan drops only the pitch at the pole; here the whole step is dropped, yaw included.
        if (!PassesPole(-sight, yaw, pitch))
            camera.SetWorldEye(pose.target + Turn(-sight, yaw, pitch));
        break;
    }
    }
}

} // namespace zelto
