/*
 * Builds a frustum's wire and measures its box from the two end circles. The radius setters leave
 * the wire alone, so InitWire must run again after a change.
 */
#include "model/objects/primitives/Cone.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

namespace zelto {

Cone::Cone(CZeltoDoc& document) : Object(document, ObjectType::Cone)
{
    InitWire();
}

void Cone::InitWire()
{
    const int n = GetSegments(WireDivs::Cone);
    // The list holds all the numbers the builder uses; m_open is not among them, as the wire
    // ignores it.
    ShareWire({static_cast<double>(n), m_lowerRadius, m_upperRadius},
              [&] { return MakeCone(n, m_lowerRadius, m_upperRadius); });
}

bool Cone::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    WidenByRing(min, max, placement, 0.0, m_lowerRadius);
    WidenByRing(min, max, placement, 1.0, m_upperRadius);
    return true;
}

void Cone::Save(RecordWriter& out) const
{
    Object::Save(out);
    // Load reads these in the same order.
    out.Write(m_lowerRadius, m_upperRadius, m_open);
}

void Cone::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_lowerRadius, m_upperRadius, m_open);
}

} // namespace zelto
