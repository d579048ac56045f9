#pragma once

// What happens in the world, told in the frame in which an object's own transformation acts.

#include "foundation/Maths.h"

#include <functional>
#include <optional>

namespace zelto {

struct MeshData;

/// A direction of the world; `frame` takes the answer back into the world.
Vector3 IntoFrame(Vector3 direction, const Matrix4& frame);

/// The angles of a rotation within `frame` after a further right-handed turn about an axis of the world, also in a
/// frame that mirrors. Nothing for an axis of length 0.
std::optional<Vector3> TurnAngles(const Vector3& angles, const Matrix4& frame, const Vector3& axis, double degrees);

/// Moves the vertices of the mesh as `reshape` moves those of `placed`, which is the mesh in the world, where `frame`
/// puts it. In its own frame, an uneven scale would bend normals and widths. What stays there keeps its exact place,
/// and `placed` is as before afterwards.
void ReshapeInWorld(MeshData& mesh, MeshData& placed, const Matrix4& frame, const std::function<void()>& reshape);

} // namespace zelto
