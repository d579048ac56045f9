#pragma once

// What a drag makes of a transformation: pure functions of its start and of the present mouse point.

#include "editing/Transformation.h"
#include "editing/drags/DragPlane.h"
#include "model/ObjectConstraints.h"

#include <array>

namespace zelto {

/// How things stood when the button went down.
struct DragStart {
    DragPlane plane;
    Transformation own{};
    Matrix4 parent{}; ///< The frame in which `own` acts.
    ObjectConstraints::Limits rotationLimits{};
};

/// The switches and keys that shape one step.
struct DragRules {
    std::array<bool, 3> axisEnabled{true, true, true}; ///< Of the world.
    bool dominantAxisOnly = false;
    Vector3 snap{}; ///< The steps to which the new values are rounded; 0 for none.

    Vector3 Constrain(const Vector3& change) const { return dominantAxisOnly ? DominantAxis(change) : change; }
};

/// The mouse's movement in the world, without the axes that are switched off.
Vector3 GetDragVector(const DragPlane& plane, QPointF point, const DragRules& rules);
/// What the mouse turns about, in the world; zero when the axes that are switched off leave nothing.
Vector3 GetTurnAxis(const DragPlane& plane, const DragRules& rules);

/// The steps along the axes of that frame; 0 for those that are switched off.
Vector3 GetSnapSteps(const DragRules& rules, const Matrix4& frame);

Transformation Moved(const DragStart& start, QPointF point, const DragRules& rules);
Transformation Rotated(const DragStart& start, QPointF point, const DragRules& rules);
Transformation Scaled(const DragStart& start, QPointF point, const DragRules& rules);
Transformation ScaledUniformly(const DragStart& start, QPointF point, const DragRules& rules);
/// The world point that inverse kinematics shall bring the pivot to.
Vector3 GetIKTarget(const DragPlane& plane, QPointF point, const DragRules& rules);

/// An object's own transformation with that of its local coordinate system, which acts first.
struct LocalPlacement {
    Transformation own;
    Transformation coordinates;
};
/// Gives the object the transformation `own`, and its coordinate system the one that leaves its shape in place.
LocalPlacement KeepShapeInPlace(const LocalPlacement& start, const Transformation& own);

} // namespace zelto
