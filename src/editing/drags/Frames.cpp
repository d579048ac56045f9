#include "editing/drags/Frames.h"

#include "foundation/mesh/MeshData.h"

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

void ReshapeInWorld(MeshData& mesh, MeshData& placed, const Matrix4& frame, const std::function<void()>& reshape)
{
    std::vector<Vector3> before = placed.vertices;
    reshape();

    const Matrix4 inverse = InverseOf(frame);
    for (size_t vertex = 0; vertex < before.size(); ++vertex) {
        Vector3 move = placed.vertices[vertex] - before[vertex];
        TransformDirection(move, inverse);
        mesh.vertices[vertex] += move;
    }
    placed.vertices = std::move(before);
}

} // namespace zelto
