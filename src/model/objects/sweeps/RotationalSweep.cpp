/*
 * Turns an open profile about the z axis. The base class runs the wire and the measuring, and
 * calls back here for the mesh and the box.
 */
#include "model/objects/sweeps/RotationalSweep.h"

#include "model/wires/SweepWires.h"

namespace zelto {

RotationalSweep::RotationalSweep(CZeltoDoc& document)
    : Sweep(document, ObjectType::RotationalSweep, {{1.0, -1.0}, {2.0, -0.5}, {2.0, 0.5}, {1.0, 1.0}})
{
    PutEndsOnCurve();
    InitWire();
}

MeshData RotationalSweep::MakeMesh() const
{
    return MakeLathe(SampleSweep(*this));
}

void RotationalSweep::SweepBox(Vector3& min, Vector3& max) const
{
    // The side farther from the axis sets the radius: x from -3 to 2 gives 3.
    const double radius = std::max(-min.x, max.x);
    min = {-radius, -radius, min.y};
    max = {radius, radius, max.y};
}

void RotationalSweep::PutEndsOnCurve()
{
    GetNodeList().front().SetOnCurve();
    GetNodeList().back().SetOnCurve();
}

void RotationalSweep::Load(RecordReader& in)
{
    Sweep::Load(in);
    // PutEndsOnCurve needs a first and a last node, so a shorter list is replaced before it.
    if (GetNodeCount() < 2)
        GetNodeList() = {{1.0, -0.5}, {2.0, -0.5}, {2.0, 0.5}, {1.0, 0.5}};
    PutEndsOnCurve();
}

} // namespace zelto
