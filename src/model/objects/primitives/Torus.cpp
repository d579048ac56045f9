/*
 * Stores a ring by its inner and outer radius, while the wire and the box use the major and minor
 * radius derived from them.
 */
#include "model/objects/primitives/Torus.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

namespace zelto {

Torus::Torus(CZeltoDoc& document) : Object(document, ObjectType::Torus)
{
    InitWire();
}

void Torus::InitWire()
{
    const int n = GetSegments(WireDivs::Torus);
    // The stored pair fixes the derived one: 0.5 and 1 give a major radius of 0.75 and a minor
    // radius of 0.25.
    ShareWire({static_cast<double>(n), m_innerRadius, m_outerRadius},
              [&] { return MakeTorus(n, GetMajorRadius(), GetMinorRadius()); });
}

bool Torus::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    WidenByRing(min, max, placement, 0.0, GetMajorRadius(), GetMinorRadius());
    return true;
}

void Torus::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(m_innerRadius, m_outerRadius, m_sturm);
}

void Torus::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_innerRadius, m_outerRadius, m_sturm);
}

} // namespace zelto
