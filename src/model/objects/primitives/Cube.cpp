/*
 * Gives the box its wire; nothing shapes it, so the list is empty.
 */
#include "model/objects/primitives/Cube.h"

#include "model/wires/Shapes.h"

namespace zelto {

Cube::Cube(CZeltoDoc& document) : Object(document, ObjectType::Cube)
{
    InitWire();
}

void Cube::InitWire()
{
    ShareWire({}, MakeCube);
}

} // namespace zelto
