#include "editing/drags/PointDrags.h"

#include "editing/drags/Frames.h"

namespace zelto {

namespace {

constexpr double kPerspectiveScaleRate = 0.3; // per unit of the world that the mouse moves
constexpr double kFlatScaleRate = 0.2;

Matrix4 AboutPivot(const Matrix4& change, const Vector3& pivot)
{
    Matrix4 result;
    MatTranslate(result, -pivot);
    result = result * change;
    MatTranslate(result, pivot);
    return result;
}

} // namespace

Vector3 GetMoveDelta(const DragPlane& plane, QPointF point, const DragRules& rules, const Matrix4& edit)
{
    return IntoFrame(rules.Constrain(GetDragVector(plane, point, rules)), edit);
}

std::optional<Matrix4> GetRotationMatrix(const DragPlane& plane, QPointF point, const DragRules& rules,
                                         const Matrix4& edit)
{
    const Vector3 axis = GetTurnAxis(plane, rules);
    if (axis == Vector3())
        return std::nullopt;
    Matrix4 turn;
    MatAxisRotation(turn, {}, axis, plane.GetTurn(point));
    return edit * AboutPivot(turn, plane.GetPivot()) * InverseOf(edit);
}

Matrix4 GetScaleMatrix(const DragPlane& plane, QPointF point, const DragRules& rules, const Matrix4& edit, bool uniform)
{
    Vector3 growth =
        GetDragVector(plane, point, rules) * (plane.IsPerspective() ? kPerspectiveScaleRate : kFlatScaleRate);
    if (uniform)
        growth = Vector3(DotProduct(DominantAxis(growth), Vector3(1.0)));
    const Matrix4 scale = MatCompose(Vector3(1.0) + rules.Constrain(growth), {}, {});
    return edit * AboutPivot(scale, plane.GetPivot()) * InverseOf(edit);
}

} // namespace zelto
