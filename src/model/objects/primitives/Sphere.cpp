/*
 * Builds a unit sphere's wire from the segment count alone and measures its box from the true
 * shape.
 */
#include "model/objects/primitives/Sphere.h"

#include "foundation/settings/GlobalState.h"
#include "model/wires/Shapes.h"

namespace zelto {

Sphere::Sphere(CZeltoDoc& document) : Object(document, ObjectType::Sphere)
{
    InitWire();
}

int Sphere::Supports(Capability capability) const
{
    return capability == Capability::UVMapping ? 1 : Object::Supports(capability);
}

void Sphere::InitWire()
{
    const int n = GetSegments(WireDivs::Sphere);
    ShareWire({static_cast<double>(n)}, [&] { return MakeSphere(n); });
}

bool Sphere::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    // A ring of radius 0 with a tube of radius 1 is the unit sphere itself.
    WidenByRing(min, max, placement, 0.0, 0.0, 1.0);
    return true;
}

} // namespace zelto
