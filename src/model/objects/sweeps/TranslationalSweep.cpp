/*
 * Moves a closed section along z between two heights, and adds these, the bevel and an angle to
 * the sweep's record.
 */
#include "model/objects/sweeps/TranslationalSweep.h"

#include "model/CZeltoDoc.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/SweepWires.h"

namespace zelto {

TranslationalSweep::TranslationalSweep(CZeltoDoc& document)
    : TranslationalSweep(document, ObjectType::TranslationalSweep)
{
    InitWire();
}

// For derived kinds, which call InitWire themselves: from here it would still reach this class's
// MakeMesh.
TranslationalSweep::TranslationalSweep(CZeltoDoc& document, ObjectType type)
    : Sweep(document, type, {{-1.0, -1.0}, {1.0, -1.0}, {1.0, 1.0}, {-1.0, 1.0}})
{
}

MeshData TranslationalSweep::MakeMesh() const
{
    return MakeExtrusion(SampleSweep(*this), m_bottomZ, m_topZ, m_bevelWidth);
}

void TranslationalSweep::SweepBox(Vector3& min, Vector3& max) const
{
    // The heights may come in either order; x and y stay as the curve has them.
    min.z = std::min(m_bottomZ, m_topZ);
    max.z = std::max(m_bottomZ, m_topZ);
}

void TranslationalSweep::Save(RecordWriter& out) const
{
    Sweep::Save(out);
    // The top goes before the bottom, and Load reads it so.
    out.Write(m_topZ, m_bottomZ, m_bevelWidth, m_smoothingAngle);
}

void TranslationalSweep::Load(RecordReader& in)
{
    Sweep::Load(in);
    in.Read(m_topZ, m_bottomZ, m_bevelWidth, m_smoothingAngle);
    const auto& isShiftDown = GetDocument().GetContext().isShiftDown;
    // The key is asked only when there is a bevel and a callback is set. Holding Shift while
    // loading drops the bevel.
    if (m_bevelWidth != 0.0 && isShiftDown && isShiftDown())
        m_bevelWidth = 0.0;
}

} // namespace zelto
