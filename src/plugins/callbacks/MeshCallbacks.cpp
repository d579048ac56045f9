/*
 * Gives plugins a table of functions to build, read and alter the mesh of one object.
 * GetMeshBuilder checks the handle and the version before FillMeshBuilderTable writes the entries;
 * these take the mesh or face handle on each call, enter the host through CallHost and work on the
 * draft that its MeshDrafts finds. Faces of both sizes lie in one list, so an index among
 * triangles or quads is first translated into a place in that list. Templates make one plain
 * function per array, face size or corner field for the table to hold.
 */
#include "plugins/callbacks/MeshCallbacks.h"

#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/objects/MeshDrafts.h"

#include <algorithm>

namespace zelto {

namespace {

using Points = MeshDraft::Points;

// Version 200 gets a table without the general face entries, 201 to 299 may get them, and 300 is
// refused by GetMeshBuilder.
constexpr int kFirstVersionWithFaces = 201;
constexpr int kFirstRefusedBuilderVersion = 300;

// The closures are small enough for `std::function` not to allocate: these calls come by the million.

template <class Work>
int WithNumberedMesh(ZeltoMesh mesh, const Work& work)
{
    // The work is passed by reference and lives in the caller's frame, so nothing may keep it
    // beyond the call.
    return CallHost([mesh, &work](PluginHost& host) { return host.GetMeshDrafts().WithMesh(mesh, std::cref(work)); });
}

// For work that needs the mesh alone. Functions that answer a face handle use WithNumberedMesh,
// since the handles come from the numbered draft.
template <class Work>
int WithMesh(ZeltoMesh mesh, const Work& work)
{
    return WithNumberedMesh(mesh, [&](MeshDrafts::Numbered& draft) -> int { return work(draft.mesh); });
}

template <class Work>
int ChangeFace(ZeltoFace face, const Work& work)
{
    // A face handle is enough to find its mesh, so the functions that set face fields take no
    // mesh.
    return CallHost([face, &work](PluginHost& host) { return host.GetMeshDrafts().ChangeFace(face, std::cref(work)); });
}

template <class Count>
void AnswerCount(int* out, Count count)
{
    // A plugin may pass null for a count it does not want, and MeshGetCounts relies on this to
    // leave out the total of faces.
    if (out)
        *out = static_cast<int>(count);
}

// ---- Sizes

int MeshAllocate(ZeltoMesh mesh, int vertices, int edges, int normals, int texCoords)
{
    return WithMesh(mesh, [&](MeshDraft& draft) { return draft.Allocate(vertices, edges, normals, texCoords); });
}

int MeshAllocFaces(ZeltoMesh mesh, int triangles, int quads)
{
    return WithMesh(mesh, [&](MeshDraft& draft) -> int {
        // A count of -1 is accepted and means none, as 0 does; anything lower is refused.
        if (triangles < -1 || quads < -1)
            return ZELTO_ERROR_FAILED;
        // Added in 64 bits, since two large counts overflow an int: 2000000000 of each make
        // 4000000000. Five triangles and -1 quads make 5.
        return draft.AllocateFaces(int64_t{std::max(triangles, 0)} + std::max(quads, 0));
    });
}

int MeshGetAllCounts(ZeltoMesh mesh, int* vertices, int* normals, int* edges, int* texCoords, int* faces)
{
    return WithMesh(mesh, [&](const MeshDraft& draft) {
        const MeshData& data = draft.GetData();
        AnswerCount(vertices, data.vertices.size());
        AnswerCount(normals, data.normals.size());
        AnswerCount(edges, data.edges.size());
        AnswerCount(texCoords, data.texCoords.size());
        AnswerCount(faces, data.faces.size());
        return ZELTO_OK;
    });
}

int MeshGetCounts(ZeltoMesh mesh, int* vertices, int* normals, int* edges, int* texCoords, int* triangles, int* quads)
{
    return WithMesh(mesh, [&](const MeshDraft& draft) {
        // Counted by corners, because the mesh keeps no separate lists of triangles and quads.
        AnswerCount(triangles, draft.GetFacesWith(3).size());
        AnswerCount(quads, draft.GetFacesWith(4).size());
        // This enters the host and looks up the same mesh again while the outer call is still at
        // work, so CallHost and WithMesh must allow nesting.
        return MeshGetAllCounts(mesh, vertices, normals, edges, texCoords, nullptr);
    });
}

// ---- Vertices, normals and texture coordinates

template <Points Array>
int MeshSetPoints(ZeltoMesh mesh, int count, const double* numbers)
{
    if (!numbers)
        return ZELTO_ERROR_NULL;
    // Points are added behind those already there, not put in their place. MeshAddPoint hands over
    // three numbers for a count of 1.
    return WithMesh(mesh, [&](MeshDraft& draft) { return draft.AppendPoints(Array, count, numbers); });
}

template <Points Array>
int MeshAddPoint(ZeltoMesh mesh, double x, double y, double z)
{
    Vector3 point(x, y, z);
    // Only a normal added singly is brought to unit length here: (0, 3, 4) becomes (0, 0.6, 0.8).
    // One with an infinite or undefined part goes on as it is, and normals from MeshSetPoints or
    // MeshPutPoint are passed on unscaled.
    if (Array == Points::Normals && point.IsFinite())
        point = point.Normalized();
    const double numbers[] = {point.x, point.y, point.z};
    return MeshSetPoints<Array>(mesh, 1, numbers);
}

template <Points Array>
int MeshGetPoint(ZeltoMesh mesh, int index, double out[3])
{
    if (!out)
        return ZELTO_ERROR_NULL;
    // Read into a local first, so that the plugin's array stays untouched when the mesh or the
    // index is refused.
    Vector3 point;
    const int result = WithMesh(mesh, [&](const MeshDraft& draft) { return draft.GetPoint(Array, index, point); });
    if (result == ZELTO_OK)
        std::ranges::copy(std::array{point.x, point.y, point.z}, out);
    return result;
}

template <Points Array>
int MeshPutPoint(ZeltoMesh mesh, int index, double x, double y, double z)
{
    return WithMesh(mesh, [&](MeshDraft& draft) { return draft.PutPoint(Array, index, {x, y, z}); });
}

int MeshComputeNormals(ZeltoMesh mesh)
{
    return WithMesh(mesh, [](MeshDraft& draft) {
        draft.ComputeNormals();
        return ZELTO_OK;
    });
}

// ---- Edges

int MeshSetEdges(ZeltoMesh mesh, int count, const int* indices)
{
    if (!indices)
        return ZELTO_ERROR_NULL;
    // The indices come in pairs of from and to: MeshAddEdge passes two numbers for a count of 1.
    return WithMesh(mesh, [&](MeshDraft& draft) { return draft.AppendEdges(count, indices); });
}

int MeshAddEdge(ZeltoMesh mesh, int from, int to)
{
    const int indices[] = {from, to};
    return MeshSetEdges(mesh, 1, indices);
}

int MeshGetEdge(ZeltoMesh mesh, int index, int* from, int* to)
{
    if (!from || !to)
        return ZELTO_ERROR_NULL;
    // Both ends are written together or not at all, as the plugin's variables are set only after
    // success.
    WireEdge edge;
    const int result = WithMesh(mesh, [&](const MeshDraft& draft) { return draft.GetEdge(index, edge); });
    if (result == ZELTO_OK) {
        *from = edge.from;
        *to = edge.to;
    }
    return result;
}

int MeshPutEdge(ZeltoMesh mesh, int index, int from, int to)
{
    return WithMesh(mesh, [&](MeshDraft& draft) { return draft.PutEdge(index, from, to); });
}

int MeshBuildEdges(ZeltoMesh mesh)
{
    return WithMesh(mesh, [](MeshDraft& draft) {
        draft.BuildEdges();
        return ZELTO_OK;
    });
}

// ---- Faces

struct CornerField {
    // Pointers to members, so that one loop can copy each corner array between the record and the
    // face.
    int32_t (ZeltoFaceRecord::*inRecord)[4];
    std::array<int32_t, 4> WireFace::*inFace;
    // What the fourth place holds when the face has only three corners.
    int32_t fourthOfTriangle;
};

// FromFaceRecord and ToFaceRecord both walk this table, so a corner array added here is carried in
// both directions. The -1 among the vertices marks a missing fourth corner, as MeshAddTriangle
// also passes it.
constexpr CornerField kCornerFields[] = {
    {&ZeltoFaceRecord::vertices, &WireFace::vertices, -1},
    {&ZeltoFaceRecord::sideTags, &WireFace::sideTags, -1},
    {&ZeltoFaceRecord::normals, &WireFace::normals, -1},
    {&ZeltoFaceRecord::texCoords, &WireFace::texCoords, 0},
    {&ZeltoFaceRecord::cornerTags, &WireFace::cornerTags, 0},
    {&ZeltoFaceRecord::cornerExtras, &WireFace::cornerExtras, 0},
};

/// Nothing unless it has three or four corners.
std::optional<WireFace> FromFaceRecord(const ZeltoFaceRecord& record)
{
    if (record.cornerCount != 3 && record.cornerCount != 4)
        return std::nullopt;
    // Material and flags keep only their low 16 bits: a material of 40000 arrives as -25536, and
    // flags of 65536 as 0.
    WireFace face{.material = static_cast<int16_t>(record.material), .flags = static_cast<uint16_t>(record.flags)};
    // The fourth place is set before the copy, which overwrites it only for a quad. Vertices 5, 6,
    // 7, 9 with a corner count of 3 thus become 5, 6, 7, -1, whatever the plugin left in the last
    // place.
    for (const CornerField& field : kCornerFields) {
        (face.*field.inFace)[3] = field.fourthOfTriangle;
        std::copy_n(record.*field.inRecord, record.cornerCount, (face.*field.inFace).begin());
    }
    return face;
}

ZeltoFaceRecord ToFaceRecord(const WireFace& face)
{
    ZeltoFaceRecord record{};
    // Has to be set before the loop, which uses it as the number of corners to copy.
    record.cornerCount = face.CornerCount();
    record.material = face.material;
    record.flags = face.flags;
    for (const CornerField& field : kCornerFields) {
        (record.*field.inRecord)[3] = field.fourthOfTriangle;
        std::copy_n((face.*field.inFace).begin(), record.cornerCount, record.*field.inRecord);
    }
    return record;
}

int AppendFace(MeshDrafts::Numbered& draft, const WireFace& face, ZeltoFace* handle)
{
    // Taken before the append, when the number of faces is the index that the new one will get. A
    // failed append answers a null handle, so a plugin cannot go on with a face that does not
    // exist.
    const int index = static_cast<int>(draft.mesh.GetData().faces.size());
    const int result = draft.mesh.AppendFace(face);
    if (handle)
        *handle = result == ZELTO_OK ? draft.HandleOfFace(index) : nullptr;
    return result;
}

int MeshAddQuad(ZeltoMesh mesh, int a, int b, int c, int d, ZeltoFace* handle)
{
    return WithNumberedMesh(mesh, [&](MeshDrafts::Numbered& draft) {
        // Only the vertices are given; the other fields take the defaults of WireFace.
        return AppendFace(draft, {.vertices = {a, b, c, d}}, handle);
    });
}

int MeshAddTriangle(ZeltoMesh mesh, int a, int b, int c, ZeltoFace* handle)
{
    return MeshAddQuad(mesh, a, b, c, -1, handle);
}

int MeshAddFace(ZeltoMesh mesh, const ZeltoFaceRecord* record, ZeltoFace* handle)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    return WithNumberedMesh(mesh, [&](MeshDrafts::Numbered& draft) -> int {
        // Tested first, so that a mesh without a face list gives this error even when the corner
        // count is wrong too.
        if (!draft.mesh.HasFaceList())
            return ZELTO_ERROR_NO_FACES;
        const std::optional<WireFace> face = FromFaceRecord(*record);
        return face ? AppendFace(draft, *face, handle) : ZELTO_ERROR_CORNER_COUNT;
    });
}

/// The faces that an index counts.
enum class Among { All, Triangles = 3, Quads = 4 };

/// The index among all faces, or an error code.
int FindFace(const MeshDraft& draft, Among among, int index)
{
    // A missing face list is reported in terms of what was asked for, so that triangle and quad
    // calls get errors of their own.
    if (!draft.HasFaceList()) {
        return among == Among::All         ? ZELTO_ERROR_NO_FACES
               : among == Among::Triangles ? ZELTO_ERROR_NO_TRIANGLES
                                           : ZELTO_ERROR_NO_QUADS;
    }
    if (among == Among::All)
        return index >= 0 && index < std::ssize(draft.GetData().faces) ? index : ZELTO_ERROR_RANGE;
    // The enumerators double as corner counts, so Triangles must stay 3 and Quads 4. If faces 0, 2
    // and 5 are the triangles, index 1 among them gives face 2.
    const std::vector<int>& faces = draft.GetFacesWith(static_cast<int>(among));
    return index >= 0 && index < std::ssize(faces) ? faces[index] : ZELTO_ERROR_RANGE;
}

template <Among Faces>
int MeshGetFace(ZeltoMesh mesh, int index, ZeltoFaceRecord* record)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    return WithMesh(mesh, [&](const MeshDraft& draft) -> int {
        // Index and error share one number, which works because the error codes lie below zero.
        const int found = FindFace(draft, Faces, index);
        if (found < 0)
            return found;
        *record = ToFaceRecord(draft.GetData().faces[found]);
        return ZELTO_OK;
    });
}

template <Among Faces>
int MeshPutFace(ZeltoMesh mesh, int index, const ZeltoFaceRecord* record)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    return WithMesh(mesh, [&](MeshDraft& draft) -> int {
        const int found = FindFace(draft, Faces, index);
        if (found < 0)
            return found;
        ZeltoFaceRecord given = *record;
        // A triangle or quad entry goes by its own corner count and ignores the one in the record,
        // so a plugin need not fill it in. Only the entry for all faces can fail on the count.
        if (Faces != Among::All)
            given.cornerCount = static_cast<int>(Faces);
        const std::optional<WireFace> face = FromFaceRecord(given);
        return face ? draft.PutFace(found, *face) : ZELTO_ERROR_CORNER_COUNT;
    });
}

template <std::array<int32_t, 4> WireFace::*Field>
int FaceSetFour(ZeltoFace handle, int a, int b, int c, int d)
{
    // All four places are replaced at once, and the result comes from the lookup of the handle.
    return ChangeFace(handle, [&](WireFace& face) { face.*Field = {a, b, c, d}; });
}

template <std::array<int32_t, 4> WireFace::*Field>
int FaceSetThree(ZeltoFace handle, int a, int b, int c)
{
    // The fourth place becomes -1, which suits the vertices and side tags this is used for. A
    // field whose fourth place is 0 in kCornerFields would need another filler.
    return FaceSetFour<Field>(handle, a, b, c, -1);
}

int FaceSetWord(ZeltoFace handle, int value)
{
    return ChangeFace(handle, [&](WireFace& face) { face.material = static_cast<int16_t>(value); });
}

int GetMeshBuilder(ZeltoObject object, ZeltoMeshBuilderTable* table)
{
    if (!object || !table)
        return ZELTO_ERROR_NULL;
    // The version is input here: the plugin must set it before the call, as it decides which
    // entries are written.
    if (table->version >= kFirstRefusedBuilderVersion)
        return ZELTO_ERROR_VERSION;
    return CallHost([&](PluginHost& host) {
        // Objects still being built are not found among the scene's objects, so they are looked
        // for separately.
        if (!host.GetHandles().FindObject(object) && !host.GetMeshDrafts().FindBuilding(object))
            return ZELTO_ERROR_NOT_AN_OBJECT;
        FillMeshBuilderTable(*table, object);
        return ZELTO_OK;
    });
}

} // namespace

void FillMeshBuilderTable(ZeltoMeshBuilderTable& table, ZeltoObject object)
{
    // Lowered to the host's own version if the plugin asked for more, so that the plugin can read
    // from it what it got. A lower version stays as it is.
    table.version = std::min<int>(table.version, ZELTO_MESH_BUILDER_VERSION);
    table.mesh = object;
    table.MeshAllocate = MeshAllocate;
    table.MeshAllocFaces = MeshAllocFaces;
    table.MeshSetVertices = MeshSetPoints<Points::Vertices>;
    table.MeshSetNormals = MeshSetPoints<Points::Normals>;
    table.MeshSetTexCoords = MeshSetPoints<Points::TexCoords>;
    table.MeshSetEdges = MeshSetEdges;
    table.MeshAddTriangle = MeshAddTriangle;
    table.MeshAddQuad = MeshAddQuad;
    table.FaceSetSides = FaceSetThree<&WireFace::sideTags>;
    table.FaceSetCorners = FaceSetThree<&WireFace::vertices>;
    table.FaceSetSides4 = FaceSetFour<&WireFace::sideTags>;
    table.FaceSetCorners4 = FaceSetFour<&WireFace::vertices>;
    // One function serves both entries, since a face has a single material however many corners it
    // has.
    table.FaceSetWord = table.FaceSetWord4 = FaceSetWord;
    table.AddTriangle = nullptr;
    table.MeshAddVertex = MeshAddPoint<Points::Vertices>;
    table.MeshAddNormal = MeshAddPoint<Points::Normals>;
    table.MeshAddTexCoord = MeshAddPoint<Points::TexCoords>;
    table.MeshAddEdge = MeshAddEdge;
    table.MeshGetCounts = MeshGetCounts;
    table.MeshGetVertex = MeshGetPoint<Points::Vertices>;
    table.MeshGetNormal = MeshGetPoint<Points::Normals>;
    table.MeshGetTexCoord = MeshGetPoint<Points::TexCoords>;
    table.MeshGetEdge = MeshGetEdge;
    table.MeshGetTriangle = MeshGetFace<Among::Triangles>;
    table.MeshGetQuad = MeshGetFace<Among::Quads>;
    table.MeshPutVertex = MeshPutPoint<Points::Vertices>;
    table.MeshPutNormal = MeshPutPoint<Points::Normals>;
    table.MeshPutTexCoord = MeshPutPoint<Points::TexCoords>;
    table.MeshPutEdge = MeshPutEdge;
    table.MeshPutTriangle = MeshPutFace<Among::Triangles>;
    table.MeshPutQuad = MeshPutFace<Among::Quads>;
    // The entries below are left untouched in an older table, because a plugin built for that
    // version may have no room for them. New entries belong behind a test like this one.
    if (table.version < kFirstVersionWithFaces)
        return;
    table.MeshGetAllCounts = MeshGetAllCounts;
    table.MeshAddFace = MeshAddFace;
    table.MeshGetFace = MeshGetFace<Among::All>;
    table.MeshPutFace = MeshPutFace<Among::All>;
    table.MeshComputeNormals = MeshComputeNormals;
    table.MeshBuildEdges = MeshBuildEdges;
    table.AddQuad = nullptr;
}

void FillMeshCallbacks(ZeltoSceneTable& table)
{
    table.GetMeshBuilder = GetMeshBuilder;
}

} // namespace zelto
