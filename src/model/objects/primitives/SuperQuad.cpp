/*
 * Builds a superellipsoid's wire from a segment count and two exponents, which it also stores. The
 * setters do not touch the wire; InitWire does.
 */
#include "model/objects/primitives/SuperQuad.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

SuperQuad::SuperQuad(CZeltoDoc& document) : Object(document, ObjectType::SuperQuad)
{
    InitWire();
}

void SuperQuad::InitWire()
{
    const int n = GetSegments(WireDivs::Superquadric);
    ShareWire({static_cast<double>(n), m_northSouth, m_eastWest},
              [&] { return MakeSuperQuad(n, m_northSouth, m_eastWest); });
}

void SuperQuad::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(m_northSouth, m_eastWest);
}

void SuperQuad::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_northSouth, m_eastWest);
    // Brings the exponents of a file into the ranges the header gives. The lower limits differ: 0
    // becomes 0.001 here but 0.002 below.
    m_northSouth = std::clamp(m_northSouth, 0.001, 10.0);
    m_eastWest = std::clamp(m_eastWest, 0.002, 10.0);
}

} // namespace zelto
