#include "editing/drags/Frames.h"

namespace zelto {

Vector3 IntoFrame(Vector3 direction, const Matrix4& frame)
{
    TransformDirection(direction, InverseOf(frame));
    return direction;
}

std::optional<Vector3> TurnAngles(const Vector3& angles, const Matrix4& frame, const Vector3& axis, double degrees)
{
    const Vector3 ownAxis = IntoFrame(axis, frame);
    if (ownAxis == Vector3())
        return std::nullopt;
    const double handedness = Sign(DotProduct(CrossProduct(frame.Row(0), frame.Row(1)), frame.Row(2)));
    Matrix4 turn;
    MatAxisRotation(turn, {}, ownAxis / ownAxis.Length(), handedness * degrees);

    Decomposition parts;
    if (!MatDecompose(MatCompose(Vector3(1.0), angles, {}) * turn, parts))
        return std::nullopt;
    return parts.rotation;
}

} // namespace zelto
