/*
 * Gives the plane its fixed square wire; with no parameters, the list is empty.
 */
#include "model/objects/primitives/Plane.h"

#include "model/wires/Shapes.h"

namespace zelto {

Plane::Plane(CZeltoDoc& document) : Object(document, ObjectType::Plane)
{
    InitWire();
}

void Plane::InitWire()
{
    ShareWire({}, MakePlane);
}

} // namespace zelto
