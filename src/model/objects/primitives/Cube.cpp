#include "model/objects/primitives/Cube.h"

#include "model/Visitor.h"
#include "model/wires/Shapes.h"

namespace zelto {

Cube::Cube(CZeltoDoc& document) : Object(document, ObjectType::Cube)
{
    InitWire();
}

void Cube::Accept(Visitor& visitor)
{
    visitor.VisitCube(*this);
}

std::unique_ptr<Object> Cube::Copy() const
{
    return std::make_unique<Cube>(*this);
}

void Cube::InitWire()
{
    ShareWire({}, MakeCube);
}

} // namespace zelto
