/*
 * Places a coordinate system under its owner, whose matrix becomes its parent matrix; without a
 * parent that is a default-constructed one.
 */
#include "model/objects/Coordinates.h"

#include "model/Object.h"

namespace zelto {

Coordinates::Coordinates(Object& owner) : BaseObject(owner.GetDocument(), ObjectType::Coordinates)
{
    SetParent(&owner);
}

int Coordinates::Supports(Capability capability) const
{
    return capability == Capability::Transform;
}

Matrix4 Coordinates::GetParentMatrix() const
{
    return GetParent() ? GetParent()->GetMatrix() : Matrix4();
}

} // namespace zelto
