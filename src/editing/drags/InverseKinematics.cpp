#include "editing/drags/InverseKinematics.h"

#include "editing/drags/Frames.h"
#include "model/BaseObject.h"
#include "model/ObjectConstraints.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kMaxStillPasses = 3;
constexpr double kCloseEnoughToStopTurning = 0.1;
constexpr double kAlignedCosine = 0.9999999;
constexpr double kAngleTolerance = 0.05;

Vector3 PositionOf(const BaseObject& object)
{
    return object.GetMatrix().Row(3);
}

/// Prefers z, about which most chains turn.
Vector3 AnyPerpendicular(const Vector3& unit)
{
    const Vector3 axis = std::abs(unit.z) < 0.9 ? Vector3(0, 0, 1) : Vector3(1, 0, 0);
    return ProjectOntoPlane(axis, {}, unit);
}

/// The angle half a turn away that is nearer to `old`.
double Opposite(double angle, double old)
{
    return angle > old ? angle - 180 : angle + 180;
}

void Translate(BaseObject& joint, const Vector3& way)
{
    Vector3 delta = IntoFrame(way, joint.GetParentMatrix());
    joint.GetConstraints()->LimitTranslateDelta(delta);
    joint.SetTranslate(joint.GetTranslate() + delta);
    joint.UpdateMatrix();
}

/// Turns the joint so that the direction `from` comes to point along `to`.
void Rotate(BaseObject& joint, Vector3 from, Vector3 to)
{
    if (from.NearlyEquals({}) || to.NearlyEquals({}))
        return;
    from /= from.Length();
    to /= to.Length();
    const double cosine = std::clamp(DotProduct(from, to), -1.0, 1.0);
    if (cosine >= kAlignedCosine)
        return;
    const double angle = std::acos(cosine) / DegToRad;
    const Vector3 axis = cosine <= -kAlignedCosine ? AnyPerpendicular(from) : CrossProduct(from, to);

    const Vector3 old = joint.GetRotate();
    Vector3 angles = TurnAngles(old, joint.GetParentMatrix(), axis, angle).value_or(old);
    if (std::abs(std::remainder(angles.x - old.x, 360.0)) > angle + kAngleTolerance)
        angles = {Opposite(angles.x, old.x), 180 - angles.y, Opposite(angles.z, old.z)};
    Vector3 delta = angles - old;
    for (const int i : {0, 1, 2})
        delta[i] = std::remainder(delta[i], 360.0);
    joint.GetConstraints()->LimitRotateDelta(delta);
    joint.SetRotate(old + delta);
    joint.UpdateMatrix();
}

void MoveJoint(BaseObject& joint, const IKRequest& request)
{
    const uint32_t flags = joint.GetConstraints()->GetFlags();
    const Vector3 jointPosition = PositionOf(joint);
    if (~flags & ObjectConstraints::kTranslationFrozen) {
        Translate(joint, request.target - PositionOf(request.object));
        if ((request.target - PositionOf(request.object)).Length() < kCloseEnoughToStopTurning)
            return;
    }
    if (~flags & ObjectConstraints::kRotationFrozen)
        Rotate(joint, PositionOf(request.object) - jointPosition, request.target - jointPosition);
}

} // namespace

IKResult SolveTargetPoint(const IKRequest& request)
{
    BaseObject& object = request.object;
    if (!object.GetParent()) {
        object.SetTranslate(request.target);
        object.UpdateMatrix();
        return IKResult::Translated;
    }

    const auto isReached = [&] { return (request.target - PositionOf(object)).Length() <= request.deviation; };
    int stillPasses = 0;
    for (int pass = 0; pass <= request.iterationLimit; ++pass) {
        const Vector3 before = PositionOf(object);
        for (BaseObject* joint = object.GetParent(); joint; joint = joint->GetParent()) {
            if (!joint->GetConstraints() || !joint->GetConstraints()->GetAxisFlags())
                continue;
            if (isReached())
                return IKResult::Reached;
            MoveJoint(*joint, request);
        }
        stillPasses = PositionOf(object).NearlyEquals(before) ? stillPasses + 1 : 0;
        if (stillPasses == kMaxStillPasses)
            return IKResult::NoChange;
    }
    return isReached() ? IKResult::Reached : IKResult::Missed;
}

} // namespace zelto
