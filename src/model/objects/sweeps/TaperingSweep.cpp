/*
 * Makes the mesh and the box of a section that shrinks towards the origin. Nodes, heights and
 * storage come from the base classes.
 */
#include "model/objects/sweeps/TaperingSweep.h"

#include "model/wires/SweepWires.h"

namespace zelto {

TaperingSweep::TaperingSweep(CZeltoDoc& document) : TranslationalSweep(document, ObjectType::TaperingSweep)
{
    InitWire();
}

MeshData TaperingSweep::MakeMesh() const
{
    return MakeTaper(SampleSweep(*this), GetBottomZ(), GetTopZ());
}

void TaperingSweep::SweepBox(Vector3& min, Vector3& max) const
{
    // Copied first, as the reset overwrites both. Each corner is tried at both heights, since a
    // negative z swaps its side.
    const Vector3 corners[] = {min, max};
    ResetBounds(min, max);
    for (const Vector3& corner : corners) {
        for (const double z : {GetBottomZ(), GetTopZ()}) {
            min = ComponentMin(min, OnCone(corner, z));
            max = ComponentMax(max, OnCone(corner, z));
        }
    }
}

} // namespace zelto
