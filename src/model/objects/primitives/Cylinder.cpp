/*
 * A cone with both radii fixed at 1: the wire comes from the cone's builder, the box from the
 * circles at z = 0 and z = 1.
 */
#include "model/objects/primitives/Cylinder.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

namespace zelto {

Cylinder::Cylinder(CZeltoDoc& document) : Object(document, ObjectType::Cylinder)
{
    InitWire();
}

void Cylinder::InitWire()
{
    const int n = GetSegments(WireDivs::Cylinder);
    // Only the segment count varies, so it alone is in the list.
    ShareWire({static_cast<double>(n)}, [&] { return MakeCone(n, 1.0, 1.0); });
}

bool Cylinder::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    WidenByRing(min, max, placement, 0.0, 1.0);
    WidenByRing(min, max, placement, 1.0, 1.0);
    return true;
}

void Cylinder::Save(RecordWriter& out) const
{
    Object::Save(out);
    // Follows the base part, as Load expects.
    out.Write(m_open);
}

void Cylinder::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_open);
}

} // namespace zelto
