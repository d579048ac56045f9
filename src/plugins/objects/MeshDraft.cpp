/*
 * Holds a mesh that a plugin fills or changes piece by piece, and checks it as a whole at the end.
 * Reads go through GetData, which shows the wire's mesh until Write makes a private copy. Point
 * and edge arrays get their length from Allocate and are filled by counters, while faces are
 * pushed at the end. Indices are stored as given, so until Finish a mesh may hold edges and faces
 * that name nothing.
 */
#include "plugins/objects/MeshDraft.h"

#include "plugins/zelto_plugin.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

struct PointArray {
    std::vector<Vector3> MeshData::*points;
    int whenFull;
    int whenEmpty;
};

// In the order of MeshDraft::Points.
constexpr PointArray kPointArrays[] = {
    {&MeshData::vertices, ZELTO_ERROR_VERTICES_FULL, ZELTO_ERROR_NO_VERTICES},
    {&MeshData::normals, ZELTO_ERROR_NORMALS_FULL, ZELTO_ERROR_NO_NORMALS},
    {&MeshData::texCoords, ZELTO_ERROR_TEX_COORDS_FULL, ZELTO_ERROR_NO_TEX_COORDS},
};

const PointArray& Describe(MeshDraft::Points array)
{
    return kPointArrays[static_cast<int>(array)];
}

template <class Entry>
bool IsIndexOf(int index, const std::vector<Entry>& entries)
{
    return index >= 0 && index < std::ssize(entries);
}

/// Whether so many more fit behind those that are appended.
template <class Entry>
int CheckRoom(const std::vector<Entry>& entries, int appended, int count, int whenFull)
{
    if (count < 0)
        return ZELTO_ERROR_RANGE;
    if (entries.empty())
        return ZELTO_ERROR_NOT_NOW;
    // With 10 entries and 8 appended, 2 more fit and 3 do not. Subtracting on this side keeps a
    // huge count from overflowing a sum.
    return count > std::ssize(entries) - appended ? whenFull : ZELTO_OK;
}

bool IsBadFace(const MeshData& mesh, const WireFace& face)
{
    const auto isVertex = [&](int index) { return IsIndexOf(index, mesh.vertices); };
    const int corners = face.vertices[3] == -1 ? 3 : 4;
    // The range check comes first, so the corners compared afterwards are valid, and the -1 of a
    // triangle equals none of them.
    return !std::all_of(face.vertices.begin(), face.vertices.begin() + corners, isVertex) || HasEqualCorners(face);
}

} // namespace

bool HasEqualCorners(const WireFace& face)
{
    const auto [a, b, c, d] = face.vertices;
    return a == b || a == c || b == c || a == d || b == d || c == d;
}

MeshDraft::MeshDraft(std::shared_ptr<const WireMesh> wire) : m_wire(std::move(wire)), m_isDerived(true)
{
    // All entries of the wire's mesh count as appended, so its arrays have no room for more until
    // Allocate starts anew.
    const MeshData& mesh = GetData();
    for (size_t array = 0; array < m_appended.size(); ++array)
        m_appended[array] = static_cast<int>((mesh.*kPointArrays[array].points).size());
    m_appendedEdges = static_cast<int>(mesh.edges.size());
}

MeshData& MeshDraft::Write()
{
    // Moving leaves m_wire null, so the copy is made once and GetData shows m_own from here on. A
    // reference taken from GetData before this still points into the wire's mesh, not into the
    // copy.
    if (const auto wire = std::move(m_wire))
        m_own = wire->GetData();
    return m_own;
}

MeshData MeshDraft::Finish()
{
    MeshData mesh = std::move(Write());
    *this = {};
    // No vertices are removed here, so the indices that remain keep their meaning.
    std::erase_if(mesh.edges, [&](const WireEdge& edge) {
        return !IsIndexOf(edge.from, mesh.vertices) || !IsIndexOf(edge.to, mesh.vertices);
    });
    std::erase_if(mesh.faces, [&](const WireFace& face) { return IsBadFace(mesh, face); });
    for (WireFace& face : mesh.faces) {
        for (int32_t& index : face.normals)
            index = IsIndexOf(index, mesh.normals) ? index : -1;
        for (int32_t& index : face.texCoords)
            index = IsIndexOf(index, mesh.texCoords) ? index : -1;
    }
    return mesh;
}

int MeshDraft::Allocate(int vertices, int edges, int normals, int texCoords)
{
    const auto [least, most] = std::minmax({vertices, edges, normals, texCoords});
    if (least < 0 || most > kMaxEntries)
        return ZELTO_ERROR_FAILED;
    MeshDraft fresh;
    fresh.m_own.vertices.resize(vertices);
    fresh.m_own.edges.resize(edges);
    fresh.m_own.normals.resize(normals);
    fresh.m_own.texCoords.resize(texCoords);
    *this = std::move(fresh);
    return ZELTO_OK;
}

int MeshDraft::AllocateFaces(int64_t count)
{
    if (count < 0 || count > kMaxEntries)
        return ZELTO_ERROR_FAILED;
    // Write has to come first: it brings the wire's other arrays into m_own, which is used
    // directly below.
    Write().faces.clear();
    m_facesByKind = {};
    m_own.faces.reserve(count);
    m_hasFaceRoom = true;
    return ZELTO_OK;
}

int MeshDraft::AppendPoints(Points array, int count, const double* numbers)
{
    const PointArray& target = Describe(array);
    int& appended = m_appended[static_cast<int>(array)];
    if (const int room = CheckRoom(GetData().*target.points, appended, count, target.whenFull); room != ZELTO_OK)
        return room;
    const double* end = numbers + 3 * count;
    // All numbers are checked before the first is stored, so a refused call changes nothing.
    if (!std::all_of(numbers, end, [](double number) { return std::isfinite(number); }))
        return ZELTO_ERROR_RANGE;
    for (; numbers != end; numbers += 3)
        (Write().*target.points)[appended++] = {numbers[0], numbers[1], numbers[2]};
    return ZELTO_OK;
}

int MeshDraft::GetPoint(Points array, int index, Vector3& point) const
{
    const std::vector<Vector3>& points = GetData().*Describe(array).points;
    if (!IsIndexOf(index, points))
        return points.empty() ? Describe(array).whenEmpty : ZELTO_ERROR_RANGE;
    point = points[index];
    return ZELTO_OK;
}

int MeshDraft::PutPoint(Points array, int index, const Vector3& point)
{
    // The index is held against the array's length, not the appended count. An entry may be put
    // early, and a later append that reaches it overwrites it.
    if (!IsIndexOf(index, GetData().*Describe(array).points) || !point.IsFinite())
        return ZELTO_ERROR_RANGE;
    (Write().*Describe(array).points)[index] = point;
    return ZELTO_OK;
}

int MeshDraft::AppendEdges(int count, const int* indices)
{
    if (const int room = CheckRoom(GetData().edges, m_appendedEdges, count, ZELTO_ERROR_EDGES_FULL); room != ZELTO_OK)
        return room;
    for (; count > 0; --count, indices += 2)
        Write().edges[m_appendedEdges++] = {indices[0], indices[1]};
    return ZELTO_OK;
}

int MeshDraft::GetEdge(int index, WireEdge& edge) const
{
    const std::vector<WireEdge>& edges = GetData().edges;
    if (!IsIndexOf(index, edges))
        return edges.empty() ? ZELTO_ERROR_NO_EDGES : ZELTO_ERROR_RANGE;
    edge = edges[index];
    return ZELTO_OK;
}

int MeshDraft::PutEdge(int index, int from, int to)
{
    if (!IsIndexOf(index, GetData().edges))
        return ZELTO_ERROR_RANGE;
    Write().edges[index] = {from, to};
    return ZELTO_OK;
}

int MeshDraft::AppendFace(const WireFace& face)
{
    if (std::ssize(GetData().faces) >= kMaxEntries)
        return ZELTO_ERROR_FAILED;
    Write().faces.push_back(face);
    return ZELTO_OK;
}

int MeshDraft::PutFace(int index, const WireFace& face)
{
    if (!IsIndexOf(index, GetData().faces))
        return ZELTO_ERROR_RANGE;
    // A triangle that becomes a quad would sit in the wrong list, so both lists are built again on
    // the next request. With the same corner count its index stays right.
    if (std::exchange(Write().faces[index], face).CornerCount() != face.CornerCount())
        m_facesByKind = {};
    return ZELTO_OK;
}

const std::vector<int>& MeshDraft::GetFacesWith(int cornerCount) const
{
    const std::vector<WireFace>& faces = GetData().faces;
    // Each sorted face is in exactly one list, so the two sizes add up to the first unsorted
    // index: with 5 triangles and 2 quads sorted out of 9 faces, only 7 and 8 are added.
    for (size_t index = m_facesByKind[0].size() + m_facesByKind[1].size(); index < faces.size(); ++index)
        m_facesByKind[faces[index].CornerCount() - 3].push_back(static_cast<int>(index));
    return m_facesByKind[cornerCount - 3];
}

void MeshDraft::WithoutBadFaces(void (MeshData::*work)())
{
    MeshData& mesh = Write();
    if (mesh.vertices.empty())
        return;
    std::vector<std::pair<WireFace*, std::array<int32_t, 4>>> blanked;
    for (WireFace& face : mesh.faces) {
        // The face keeps its place and only its corners are blanked, so face indices stay valid
        // and the plugin can still correct it later. The pointer requires that the work neither
        // adds nor removes faces.
        if (IsBadFace(mesh, face))
            blanked.emplace_back(&face, std::exchange(face.vertices, WireFace().vertices));
    }
    (mesh.*work)();
    for (const auto& [face, vertices] : blanked)
        face->vertices = vertices;
}

void MeshDraft::ComputeNormals()
{
    WithoutBadFaces(&MeshData::ComputeNormals);
    // The work may change the array's length, so the count is set to match and nothing can be
    // appended behind the computed normals.
    m_appended[static_cast<int>(Points::Normals)] = static_cast<int>(m_own.normals.size());
}

void MeshDraft::BuildEdges()
{
    WithoutBadFaces(&MeshData::BuildEdges);
    m_appendedEdges = static_cast<int>(m_own.edges.size());
}

} // namespace zelto
