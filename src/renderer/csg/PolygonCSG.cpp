#include "renderer/csg/PolygonCSG.h"

#include "geometry/MeshCsg.h"
#include "renderer/support/DebugOutput.h"
#include "renderer/support/Threads.h"
#include "renderer/vextral2.h"

namespace vextral {
namespace {

using CSGTriangleTree = zelto::CsgSolid<CSGVertex, const Prim*>;

/// Tells what welding saves when an operand is cut along the other.
void ReportWelding(PrimTesselation operand, PrimTesselation other)
{
    CSGTriangleTree pieces, knives;
    pieces.Build(operand);
    knives.Build(other);
    pieces.SplitBy(knives);
    pieces.Extract(operand);
    operand.ReportWelding();
}

} // namespace

PrimTesselation PolygonCSG(int operation, const PrimTesselation& first, const PrimTesselation& second)
{
    using zelto::CsgFlag, zelto::CsgThreads;
    PrimTesselation result(first.Origin());
    if (operation == CSG_UNION) {
        result = first;
        result.Append(second);
        return result;
    }
    if (DebugOutputIsActive()) {
        ReportWelding(first, second);
        ReportWelding(second, first);
    }
    const unsigned mask = operation == CSG_INTERSECTION ? CsgFlag::Intersection
                          : operation == CSG_DIFFERENCE ? CsgFlag::Difference
                                                        : CsgFlag::Union;
    const CsgThreads threads = ThreadCount() > 1 ? CsgThreads::Two : CsgThreads::One;
    zelto::MeshCsg({.flags = mask, .threads = threads}, first, second, result);
    return result;
}

} // namespace vextral
