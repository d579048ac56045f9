#include "editing/drags/Drags.h"

#include "editing/drags/Frames.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kAxes[] = {0, 1, 2};

Vector3 WithoutDisabledAxes(Vector3 vector, const DragRules& rules)
{
    for (const int axis : kAxes) {
        if (!rules.axisEnabled[axis])
            vector[axis] = 0;
    }
    return vector;
}

/// An axis of a frame is switched off with the world axis that it lies nearest to.
bool IsEnabled(int axis, const Matrix4& frame, const DragRules& rules)
{
    return WithoutDisabledAxes(DominantAxis(frame.Row(axis)), rules) != Vector3();
}

Vector3 Snapped(const Vector3& value, const Matrix4& frame, const DragRules& rules)
{
    const Vector3 steps = GetSnapSteps(rules, frame);
    return SnapToGrid(value, steps.x, steps.y, steps.z);
}

/// Of the angles that give the same rotation, those nearest to the start, each within its limits if it can be.
Vector3 NearestAngles(const Vector3& angles, const Vector3& start, const ObjectConstraints::Limits& limits = {})
{
    const auto distance = [&](const Vector3& candidate) {
        double sum = 0;
        for (const int axis : kAxes)
            sum += std::abs(std::remainder(candidate[axis] - start[axis], 360.0));
        return sum;
    };
    Vector3 nearest = angles;
    if (const Vector3 flipped(angles.x + 180, 180 - angles.y, angles.z + 180); distance(flipped) < distance(angles))
        nearest = flipped;
    // With y at a right angle only the sum or the difference of x and z counts.
    if (std::abs(std::abs(angles.y) - 90) < 1e-5) {
        const double x = start.x;
        const double z = start.z;
        const double sign = Sign(angles.y);
        nearest = std::min(Vector3(angles.x - sign * (z - angles.z), angles.y, z),
                           Vector3(x, angles.y, angles.z - sign * (x - angles.x)),
                           [&](const Vector3& a, const Vector3& b) { return distance(a) < distance(b); });
    }

    for (const int axis : kAxes) {
        const ObjectConstraints::Limit& limit = limits[axis];
        const double middle = limit.limited ? (limit.min + limit.max) / 2 : 0.0;
        if (NearlyEqual(std::remainder(nearest[axis] - start[axis], 360.0), 0))
            nearest[axis] = start[axis];
        else
            nearest[axis] = middle + std::remainder(nearest[axis] - middle, 360.0);
    }
    return nearest;
}

/// The frame along whose axes the scale acts.
Matrix4 ScaleFrame(const DragStart& start)
{
    return MatCompose(Vector3(1.0), start.own.rotate, {}) * start.parent;
}

/// Half the drag vector, since a unit object reaches 1 to both sides.
Vector3 GetGrowth(const DragStart& start, QPointF point, const DragRules& rules)
{
    return IntoFrame(GetDragVector(start.plane, point, rules), ScaleFrame(start)) / 2;
}

} // namespace

Vector3 GetDragVector(const DragPlane& plane, QPointF point, const DragRules& rules)
{
    return WithoutDisabledAxes(plane.GetMovement(point), rules);
}

Vector3 GetTurnAxis(const DragPlane& plane, const DragRules& rules)
{
    const Vector3 axis = WithoutDisabledAxes(plane.GetAxis(), rules);
    return NearlyEqual(axis.Length(), 0) ? Vector3() : axis;
}

Vector3 GetSnapSteps(const DragRules& rules, const Matrix4& frame)
{
    Vector3 steps = rules.snap;
    for (const int axis : kAxes) {
        if (!IsEnabled(axis, frame, rules))
            steps[axis] = 0;
    }
    return steps;
}

Transformation Moved(const DragStart& start, QPointF point, const DragRules& rules)
{
    const Vector3 move = IntoFrame(rules.Constrain(GetDragVector(start.plane, point, rules)), start.parent);
    Transformation moved = start.own;
    moved.translate = Snapped(start.own.translate + move, start.parent, rules);
    return moved;
}

Transformation Rotated(const DragStart& start, QPointF point, const DragRules& rules)
{
    // The turn is taken in the parent's frame, where the object's own scale cannot bend its axis.
    Transformation rotated = start.own;
    const Vector3 axis = GetTurnAxis(start.plane, rules);
    if (const auto angles = TurnAngles(start.own.rotate, start.parent, axis, start.plane.GetTurn(point)))
        rotated.rotate = Snapped(NearestAngles(*angles, start.own.rotate, start.rotationLimits), start.parent, rules);
    return rotated;
}

Transformation Scaled(const DragStart& start, QPointF point, const DragRules& rules)
{
    Transformation scaled = start.own;
    scaled.scale = Snapped(start.own.scale + rules.Constrain(GetGrowth(start, point, rules)), ScaleFrame(start), rules);
    return scaled;
}

Transformation ScaledUniformly(const DragStart& start, QPointF point, const DragRules& rules)
{
    const Vector3 growth = GetGrowth(start, point, rules);
    const int leading = std::ranges::max(kAxes, {}, [&](int axis) { return std::abs(growth[axis]); });
    const double factor = 1 + growth[leading] / start.own.scale[leading];

    const Matrix4 frame = ScaleFrame(start);
    Transformation scaled = start.own;
    for (const int axis : kAxes) {
        if (IsEnabled(axis, frame, rules))
            scaled.scale[axis] *= factor;
    }
    scaled.scale = Snapped(scaled.scale, frame, rules);
    return scaled;
}

Vector3 GetIKTarget(const DragPlane& plane, QPointF point, const DragRules& rules)
{
    return Snapped(plane.GetPivot() + rules.Constrain(GetDragVector(plane, point, rules)), Matrix4(), rules);
}

LocalPlacement KeepShapeInPlace(const LocalPlacement& start, const Transformation& own)
{
    if (own == start.own)
        return start;
    const Matrix4 shape = start.coordinates.ToMatrix() * start.own.ToMatrix();
    Transformation evened = own;
    evened.scale = Vector3(1.0);

    // Turning under an uneven scale would need a shear, which no transformation holds; then the coordinate system
    // takes the scale over.
    std::optional<LocalPlacement> sheared;
    for (const Transformation& candidate : {own, evened}) {
        Matrix4 inverse;
        Decomposition parts;
        if (!MatInvert(candidate.ToMatrix(), inverse) || !MatDecompose(shape * inverse, parts))
            break;
        const Vector3 angles = NearestAngles(parts.rotation, start.coordinates.rotate);
        const LocalPlacement placement{candidate, {parts.scale, angles, parts.translation}};
        if (parts.shear.NearlyEquals({}))
            return placement;
        if (!sheared)
            sheared = placement;
        if (own.scale != start.own.scale)
            break;
    }
    return sheared.value_or(start);
}

} // namespace zelto
