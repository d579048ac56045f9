#include "model/objects/primitives/Plane.h"

#include "model/Visitor.h"
#include "model/wires/Shapes.h"

namespace zelto {

Plane::Plane(CZeltoDoc& document) : Object(document, ObjectType::Plane)
{
    InitWire();
}

void Plane::Accept(Visitor& visitor)
{
    visitor.VisitPlane(*this);
}

std::unique_ptr<Object> Plane::Copy() const
{
    return std::make_unique<Plane>(*this);
}

void Plane::InitWire()
{
    ShareWire({}, MakePlane);
}

} // namespace zelto
