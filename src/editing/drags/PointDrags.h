#pragma once

// What a drag does to the points of an object, for edit modes. `edit` takes those points into the world, and the
// answers are in the points' own frame. Each is the whole change since the start of the drag.

#include "editing/drags/Drags.h"

#include <optional>

namespace zelto {

Vector3 GetMoveDelta(const DragPlane& plane, QPointF point, const DragRules& rules, const Matrix4& edit);
/// About the line of sight through the pivot; nothing when the axes that are switched off leave no such line.
std::optional<Matrix4> GetRotationMatrix(const DragPlane& plane, QPointF point, const DragRules& rules,
                                         const Matrix4& edit);
/// Away from the pivot, along the axes of the world.
Matrix4 GetScaleMatrix(const DragPlane& plane, QPointF point, const DragRules& rules, const Matrix4& edit,
                       bool uniform);

} // namespace zelto
