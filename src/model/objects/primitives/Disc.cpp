/*
 * Builds the wire of a flat disc with a hole and keeps the radius of that hole in the scene file.
 */
#include "model/objects/primitives/Disc.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

Disc::Disc(CZeltoDoc& document) : Object(document, ObjectType::Disc)
{
    InitWire();
}

void Disc::InitWire()
{
    const int n = GetSegments(WireDivs::Disc);
    ShareWire({static_cast<double>(n), m_innerRadius}, [&] { return MakeDisc(n, m_innerRadius); });
}

bool Disc::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    // The hole cannot change the box, so only the rim of radius 1 counts.
    WidenByRing(min, max, placement, 0.0, 1.0);
    return true;
}

void Disc::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(m_innerRadius);
}

void Disc::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_innerRadius);
    // A file may hold any number; 1.5 becomes 1, and -0.2 becomes 0.
    m_innerRadius = std::clamp(m_innerRadius, 0.0, 1.0);
}

} // namespace zelto
