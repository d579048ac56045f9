/*
 * Copies scale, rotation and translation out of an object and puts them back, heeding its limits
 * to a different degree in each way of applying. `Restore` builds on `ApplyInNewFrame`, which
 * builds on `ApplyTo`.
 */
#include "editing/Transformation.h"

#include "model/BaseObject.h"
#include "model/ObjectConstraints.h"

namespace zelto {

Transformation Transformation::Of(const BaseObject& object)
{
    return {object.GetScale(), object.GetRotate(), object.GetTranslate()};
}

void Transformation::ApplyTo(BaseObject& object) const
{
    object.SetScale(scale);
    object.SetRotate(rotate);
    object.SetTranslate(translate);
}

void Transformation::ApplyInNewFrame(BaseObject& object) const
{
    // A fixed axis would hold on to its old value, so both its ends are moved first: fixed at 2
    // and given 5, it becomes 5 to 5. Axes with a real range keep it.
    const auto fixAnew = [](ObjectConstraints::Limits& limits, const Vector3& value) {
        for (int axis = 0; axis < 3; ++axis) {
            if (limits[axis].IsFixed())
                limits[axis].min = limits[axis].max = value[axis];
        }
    };
    if (ObjectConstraints* constraints = object.GetConstraints()) {
        fixAnew(constraints->scale, scale);
        fixAnew(constraints->rotation, rotate);
        fixAnew(constraints->translation, translate);
    }
    ApplyTo(object);
}

void Transformation::Restore(BaseObject& object) const
{
    ObjectConstraints* constraints = object.GetConstraints();
    // Suspended before the setters run, so that old values outside the present limits come back
    // unchanged.
    if (constraints)
        constraints->SuspendClamping();
    ApplyInNewFrame(object);
    if (constraints)
        constraints->ResumeClamping();
}

} // namespace zelto
