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

/// Each face has worked out for itself what single precision left of its corners. Those that meet in a point take what
/// the first one has, so that the solid is closed.
void JoinCorners(PrimTesselation& solid)
{
    const std::span<CSGVertex> vertices = solid.EditVertices();
    zelto::IndexTable corners;
    corners.Reserve(vertices.size());
    for (int i = 0; i < std::ssize(vertices); ++i) {
        const zelto::CsgPoint& point = vertices[i].point;
        zelto::CsgPoint& rest = vertices[i].rest;
        const uint64_t hash = zelto::HashOf(point);
        const int known = corners.Find(hash, [&](int other) { return vertices[other].point == point; });
        if (known != zelto::IndexTable::kNone) {
            rest = vertices[known].rest;
            continue;
        }
        corners.Insert(hash, i);
        // On a wide face it comes from corners far away, where single precision leaves more than it does here.
        for (int axis = 0; axis < 3; ++axis)
            if (point[axis] + rest[axis] != point[axis])
                rest[axis] = 0;
    }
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
    const double distance = first.Origin().Length();
    zelto::MeshCsg({.flags = mask, .threads = threads, .distance = distance}, first, second, result);
    JoinCorners(result);
    return result;
}

} // namespace vextral
