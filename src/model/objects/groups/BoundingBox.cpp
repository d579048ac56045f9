/*
 * Gives an object's bound its outline and its place, which builds on the owner's matrix or,
 * without an owner, on a default one.
 */
#include "model/objects/groups/BoundingBox.h"

#include "model/Visitor.h"
#include "model/wires/Shapes.h"

namespace zelto {

BoundingBox::BoundingBox(CZeltoDoc& document) : Object(document, ObjectType::BoundingBox)
{
    InitWire();
}

void BoundingBox::Accept(Visitor& visitor)
{
    visitor.VisitBoundingBox(*this);
}

std::unique_ptr<Object> BoundingBox::Copy() const
{
    return std::make_unique<BoundingBox>(*this);
}

int BoundingBox::Supports(Capability capability) const
{
    return capability == Capability::Transform || capability == Capability::Grouping;
}

Matrix4 BoundingBox::GetParentMatrix() const
{
    return GetParent() ? GetParent()->GetMatrix() : Matrix4();
}

void BoundingBox::InitWire()
{
    // The key is empty because the outline has no parameters; size and position come from the
    // matrices alone.
    ShareWire({}, MakeBoxOutline);
}

} // namespace zelto
