#include "editing/Transformation.h"

#include "model/BaseObject.h"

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

} // namespace zelto
