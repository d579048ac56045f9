/*
 * Asks a plugin object for its wire and returns the finished mesh. The sizes that the plugin
 * reports also choose the protocol: plain counts, a builder table, or loose lines and faces. While
 * the Building in BuildPluginWire lives, the functions handed to the plugin find it by the
 * object's handle and fill its draft or its polygons; without it they answer an error.
 */
#include "plugins/objects/WireProtocols.h"

#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/MeshCallbacks.h"
#include "plugins/callbacks/Records.h"
#include "plugins/objects/CPluginObj.h"
#include "plugins/objects/MeshDrafts.h"

namespace zelto {

namespace {

using Building = MeshDrafts::Building;

template <class Work>
int WithBuilding(ZeltoObject object, const Work& work)
{
    return CallHost([object, &work](PluginHost& host) -> int {
        Building* building = host.GetMeshDrafts().FindBuilding(object);
        return building ? work(*building) : ZELTO_ERROR_NOT_AN_OBJECT;
    });
}

int AddVertex(ZeltoObject object, double x, double y, double z)
{
    return WithBuilding(object, [&](Building& building) {
        const double numbers[] = {x, y, z};
        const int index = building.draft.mesh.GetAppendedCount(MeshDraft::Points::Vertices);
        const int result = building.draft.mesh.AppendPoints(MeshDraft::Points::Vertices, 1, numbers);
        // Only a number that is not finite is reported. In an array of 8, a ninth vertex is not
        // stored but still answers 8; Finish later drops the edges that name it, as 8 is no valid
        // index.
        return result == ZELTO_ERROR_RANGE ? result : index;
    });
}

int fnAddEdge(ZeltoObject object, int from, int to)
{
    return WithBuilding(object, [&](Building& building) {
        const int indices[] = {from, to};
        // The answer 1 means that the edge array is full or was never allocated. The two indices
        // are not checked before Finish.
        return building.draft.mesh.AppendEdges(1, indices) == ZELTO_OK ? 0 : 1;
    });
}

int AddLooseLine(ZeltoObject object, const ZeltoLine* line)
{
    if (!line)
        return ZELTO_ERROR_NULL;
    return WithBuilding(object, [&](Building& building) -> int {
        const Vector3 from = ToVector(line->from), to = ToVector(line->to);
        if (!from.IsFinite() || !to.IsFinite())
            return ZELTO_ERROR_RANGE;
        building.polygons.AddLine(from, to);
        return ZELTO_OK;
    });
}

/// False when one is not finite.
template <size_t Count>
bool ReadCornerValues(const double (&given)[Count][3], std::array<Vector3, 4>& values)
{
    for (size_t corner = 0; corner < Count; ++corner) {
        values[corner] = ToVector(given[corner]);
        if (!values[corner].IsFinite())
            return false;
    }
    return true;
}

template <class Record>
int AddLooseFace(ZeltoObject object, const Record* record)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    // The last two digits may differ: 301 would pass where 345 is expected, 299 would not.
    if (record->version / 100 != ZELTO_FACE_VERSION / 100)
        return ZELTO_ERROR_VERSION;
    return WithBuilding(object, [&](Building& building) -> int {
        LooseFace face{.cornerCount = std::extent_v<decltype(record->corners)>,
                       .reversed = (record->flags & ZELTO_FACE_REVERSED) != 0};
        // Normals and texture coordinates are read only under their flags; emplace then marks them
        // as given, which MergeFace goes by. One number that is not finite refuses the whole face
        // before anything is added.
        if (!ReadCornerValues(record->corners, face.corners) ||
            ((record->flags & ZELTO_FACE_NORMALS) && !ReadCornerValues(record->normals, face.normals.emplace())) ||
            ((record->flags & ZELTO_FACE_TEX_COORDS) && !ReadCornerValues(record->texCoords, face.texCoords.emplace())))
            return ZELTO_ERROR_RANGE;
        building.polygons.AddFace(face);
        return ZELTO_OK;
    });
}

void BuildThroughTable(const CPluginObj& object, Building& building, bool fromLooseFaces)
{
    // The table lives on this stack, so the plugin can use it only during the call below.
    ZeltoMeshBuilderTable builder{};
    builder.version = ZELTO_MESH_BUILDER_VERSION;
    FillMeshBuilderTable(builder, building.object);
    if (fromLooseFaces) {
        // Set after the general filling, so that these two entries stand. They put faces into the
        // polygons, the only part that is finished for this protocol.
        builder.AddTriangle = AddLooseFace<ZeltoTriangleRecord>;
        builder.AddQuad = AddLooseFace<ZeltoQuadRecord>;
    }
    object.Call(&ZeltoObjectTable::PluginObjectBuildMesh, building.object, &builder);
}

} // namespace

MeshData BuildPluginWire(PluginHost& host, CPluginObj& object)
{
    Building building(host.GetMeshDrafts(), host.GetHandles().HandleOf(&object));
    MeshDraft& draft = building.draft.mesh;
    int vertices = 0, edges = 0;
    object.Call(&ZeltoObjectTable::PluginObjectWireSize, &vertices, &edges);

    // A protocol is named by giving its number as both sizes. Equal sizes that match none of the
    // constants are still taken as plain counts.
    const int protocol = vertices == edges ? vertices : 0;
    const bool isLoose = protocol == ZELTO_WIRE_LINES || protocol == ZELTO_WIRE_QUADS;
    // The last wire serves as an estimate of the new one's size.
    if (const MeshData& last = object.GetCurrentWire().GetMesh(); isLoose)
        building.polygons.Reserve(last.vertices.size(), last.edges.size(), last.faces.size());

    if (protocol == ZELTO_WIRE_LINES)
        object.Call(&ZeltoObjectTable::PluginObjectBuildLines, building.object, AddLooseLine);
    else if (protocol == ZELTO_WIRE_MESH || protocol == ZELTO_WIRE_QUADS)
        BuildThroughTable(object, building, protocol == ZELTO_WIRE_QUADS);
    else if (draft.Allocate(vertices, edges, 0, 0) == ZELTO_OK && vertices > 0 && edges > 0)
        object.Call(&ZeltoObjectTable::PluginObjectBuildWire, building.object, AddVertex, fnAddEdge);
    // The mesh is moved out before the Building ends and erases its draft.
    return isLoose ? building.polygons.Finish() : draft.Finish();
}

} // namespace zelto
