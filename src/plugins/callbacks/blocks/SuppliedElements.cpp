/*
 * Calls a plugin's Supply functions index by index, turns the records into the program's own types
 * and checks them. The Gather functions go through AskForEach, which stops at the first unsound
 * element. They fill a container of the caller and not the object, so BlockSetter can start its
 * edit after everything has passed. After an error the container may hold some of the elements and
 * has to be dropped.
 */
#include "plugins/callbacks/blocks/SuppliedElements.h"

#include "model/curves/PatchNet.h"
#include "model/objects/primitives/Blob.h"
#include "model/objects/sweeps/Sweep.h"
#include "model/polygons/TriangleTable.h"
#include "plugins/HostCall.h"
#include "plugins/callbacks/Records.h"

namespace zelto {

namespace {

/// Asks for each index with a cleared record. `take` hears whether it was filled, and answers whether it is sound.
template <class Record, class Supply, class Take>
bool AskForEach(ZeltoObject object, int count, Supply supply, Take take)
{
    const SceneWalk walk; // or the plugin could delete the object under us
    for (int index = 0; index < count; ++index) {
        Record record{};
        bool filled = false;
        // An array is passed as it is and decays to a pointer to its first number; its address
        // would be of another type.
        if constexpr (std::is_array_v<Record>)
            filled = supply(object, index, record) == ZELTO_OK;
        else
            filled = supply(object, index, &record) == ZELTO_OK;
        if (!take(record, filled))
            return false;
    }
    // A negative count never enters the loop and is refused here, while zero is sound and gives an
    // empty list.
    return count >= 0;
}

int ResultOf(bool sound)
{
    return sound ? ZELTO_OK : ZELTO_ERROR_RANGE;
}

bool IsIndexBelow(int index, int count)
{
    return index >= 0 && index < count;
}

bool GatherByCorners(const ZeltoTriangleMeshBlock& block, ZeltoObject mesh, TriangleTable& table)
{
    // The answer of the plugin is not looked at: corners left unfilled count as zeros, and the
    // triangle is added all the same.
    return AskForEach<double[9]>(mesh, block.triangleCount, block.SupplyCorners, [&](const double* corners, bool) {
        const Vector3 a = ToVector(corners), b = ToVector(corners + 3), c = ToVector(corners + 6);
        if (!a.IsFinite() || !b.IsFinite() || !c.IsFinite())
            return false;
        table.Add(a, b, c);
        return true;
    });
}

bool GatherByPoints(const ZeltoTriangleMeshBlock& block, ZeltoObject mesh, TriangleTable& table)
{
    // Equal points become one, so the plugin's indices are not the table's.
    std::vector<int> vertices;
    const auto takePoint = [&](const double* point, bool) {
        if (!ToVector(point).IsFinite())
            return false;
        // If the fourth of four points equals the first, `vertices` becomes 0, 1, 2, 0, and a
        // triangle 3, 1, 2 is stored as 0, 1, 2.
        vertices.push_back(table.GetVertices().AddVertex(ToVector(point)));
        return true;
    };
    const auto takeTriangle = [&](const int32_t(&points)[3], bool) {
        // Compared with the number of points supplied, not with the table's vertices, because the
        // index is used to look into `vertices`.
        if (!std::ranges::all_of(points, [&](int point) { return IsIndexBelow(point, std::ssize(vertices)); }))
            return false;
        table.Add(vertices[points[0]], vertices[points[1]], vertices[points[2]]);
        return true;
    };
    // The points must come first, as the triangles are translated through them. If a point is
    // refused, no triangle is asked for.
    return AskForEach<double[3]>(mesh, block.pointCount, block.SupplyPoint, takePoint) &&
           AskForEach<int32_t[3]>(mesh, block.triangleCount, block.SupplyTriangle, takeTriangle);
}

} // namespace

int GatherSection(const ZeltoSweepBlock& block, ZeltoObject sweep, std::vector<SweepNode>& nodes)
{
    const auto take = [&](const ZeltoSectionNode& node, bool filled) {
        // Nodes that the plugin does not fill are left out and the later ones move up, so there
        // may be fewer than `nodeCount`. Flag bits other than these two are dropped.
        if (filled)
            nodes.push_back({node.x, node.y, node.flags & (ZELTO_SECTION_MARKED | ZELTO_SECTION_ON_CURVE)});
        return !filled || Vector3(node.x, node.y, 0).IsFinite();
    };
    return ResultOf(block.nodeCount <= Sweep::kMaxNodes &&
                    AskForEach<ZeltoSectionNode>(sweep, block.nodeCount, block.SupplyNode, take));
}

int GatherPatchNet(const ZeltoPatchBlock& block, ZeltoObject patch, PatchNet& net)
{
    const int pointCount = block.pointCount;
    // The limits are themselves allowed, hence the + 1: a count may be anything from 0 to the
    // maximum. The plugin is not asked for anything before this holds.
    if (!IsIndexBelow(pointCount, PatchNet::kMaxPoints + 1) ||
        !IsIndexBelow(block.subPatchCount, PatchNet::kMaxSubPatches + 1))
        return ZELTO_ERROR_FAILED;

    const auto takePoint = [&](const ZeltoPatchPoint& record, bool filled) {
        // An unfilled point keeps its place with default values, since leaving it out would shift
        // the indices that sub-patches and neighbours use.
        PatchPoint& point = net.points.emplace_back();
        if (!filled)
            return true;
        point.position = ToVector(record.position);
        const auto [first, second] = record.neighbours;
        if (record.dependent)
            point.SetDependent(first, second);
        // Neighbours are checked against the full count, so a point may depend on one that comes
        // later. For other points their values are ignored.
        return point.position.IsFinite() &&
               (!record.dependent || (IsIndexBelow(first, pointCount) && IsIndexBelow(second, pointCount)));
    };
    const auto takeSubPatch = [&](const ZeltoSubPatch& record, bool filled) {
        SubPatch& subPatch = net.subPatches.emplace_back();
        bool sound = true;
        for (int i = 0; i < SubPatch::kSide; ++i) {
            for (int j = 0; j < SubPatch::kSide; ++j) {
                // An unfilled sub-patch refers to point 0 throughout. That is sound as long as
                // there is a point at all.
                subPatch.SetIndex(i, j, filled ? record.points[i][j] : 0);
                sound = sound && IsIndexBelow(subPatch.GetIndex(i, j), pointCount);
            }
        }
        return sound;
    };
    return ResultOf(AskForEach<ZeltoPatchPoint>(patch, pointCount, block.SupplyPoint, takePoint) &&
                    AskForEach<ZeltoSubPatch>(patch, block.subPatchCount, block.SupplySubPatch, takeSubPatch));
}

int GatherComponents(const ZeltoBlobBlock& block, ZeltoObject blob, std::vector<BlobComponent>& components)
{
    const auto take = [&](const ZeltoBlobComponent& record, bool filled) {
        const bool isSphere = record.kind == ZELTO_BLOB_SPHERE;
        // Components that are unfilled or of an unknown kind are skipped without an error.
        if (!filled || !(isSphere || record.kind == ZELTO_BLOB_CYLINDER))
            return true;
        // A sphere has its end set to its start, so whatever the plugin left in `end` cannot fail
        // the check below.
        components.push_back({static_cast<BlobComponent::Kind>(record.kind), record.strength, ToVector(record.start),
                              ToVector(isSphere ? record.start : record.end),
                              isSphere ? record.sphereRadius : record.cylinderRadius});
        const BlobComponent& component = components.back();
        return std::isfinite(component.strength) && component.start.IsFinite() && component.end.IsFinite() &&
               std::isfinite(component.radius);
    };
    return ResultOf(AskForEach<ZeltoBlobComponent>(blob, block.componentCount, block.SupplyComponent, take));
}

int GatherTriangles(const ZeltoTriangleMeshBlock& block, ZeltoObject mesh, std::optional<TriangleTable>& triangles)
{
    // Corners win if both ways are offered. Points need at least one triangle and three points, or
    // they count as not supplied; corners with a count of 0 do count, and give an empty table that
    // replaces the mesh.
    const bool byPoints = block.SupplyPoint && block.SupplyTriangle && block.triangleCount > 0 && block.pointCount > 2;
    if (!block.SupplyCorners && !byPoints)
        return ZELTO_OK;

    TriangleTable& table = triangles.emplace();
    table.Allocate(block.triangleCount);
    table.GetVertices().Allocate(std::max(block.triangleCount, 1));
    if (!(block.SupplyCorners ? GatherByCorners(block, mesh, table) : GatherByPoints(block, mesh, table)))
        return ZELTO_ERROR_RANGE;
    // Only now is it known which points no triangle uses.
    table.RemoveUnusedVertices();
    return ZELTO_OK;
}

} // namespace zelto
