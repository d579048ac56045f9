#include "editing/mesh/operations/PointOperations.h"

#include "model/polygons/EarClipping.h"

#include <algorithm>

namespace zelto {
namespace {

/// The half-edge to follow from a point of the loop, or null.
const HalfEdge* FindWayOn(const HalfEdge* node, const MeshSelection& selection, const std::vector<bool>& entered)
{
    if (!node || selection.IsMarked(node->to))
        return node;
    while (node && (!selection.IsMarked(node->to) || entered[node->to]))
        node = node->next;
    return node;
}

/// Whether the faces beside these corners run the same way already, so that a new one must run the other.
bool NeighborsRunAlong(const HalfEdgeTable& table, std::span<const int> corners)
{
    const size_t count = corners.size();
    for (size_t i = 0; i < count; ++i) {
        for (const HalfEdge* node = table.GetList(corners[i]); node; node = node->next) {
            if (node->to == corners[(i + 1) % count])
                return true;
            if (node->to == corners[(i + count - 1) % count])
                return false;
        }
    }
    return false;
}

/// Whether every side of the loop has a face beside it already.
bool IsRim(const HalfEdgeTable& table, std::span<const int> loop)
{
    for (size_t i = 0; i < loop.size(); ++i)
        if (FindSides(table, {loop[i], loop[(i + 1) % loop.size()]}).empty())
            return false;
    return true;
}

std::vector<Vector3> FlattenedLoop(const MeshData& mesh, std::span<const int> loop)
{
    std::vector<Vector3> points;
    for (const int vertex : loop)
        points.push_back(mesh.vertices[vertex]);
    // Of the whole fan, so that a bent loop is seen from its open side wherever it begins.
    Vector3 normal;
    for (size_t m = 2; m < points.size(); ++m)
        normal += CrossProduct(points[m] - points[0], points[m - 1] - points[0]);
    normal.Normalize();
    for (Vector3& point : points)
        point = ProjectOntoPlane(point, {}, normal);
    return points;
}

/// Replaces the face by a fan about the new vertex on one of its sides.
void CutAt(MeshData& mesh, const FaceSide& side, int vertex, int uv)
{
    const WireFace whole = mesh.faces[side.face];
    const int count = whole.CornerCount();
    const int before = whole.normals[side.corner], after = whole.normals[NextCorner(whole, side.corner)];
    const bool isFlat = std::ranges::count(whole.normals, before) >= count;
    const int normal = !isFlat && before >= 0 && after >= 0 ? int(mesh.normals.size()) : -1;
    if (normal >= 0)
        mesh.normals.push_back((mesh.normals[before] + mesh.normals[after]).Normalized());
    for (int piece = 1; piece < count; ++piece) {
        const int from = NextCorner(whole, side.corner, piece), to = NextCorner(whole, from);
        WireFace face = whole;
        face.vertices = {vertex, whole.vertices[from], whole.vertices[to], -1};
        face.normals = {normal, whole.normals[from], whole.normals[to], -1};
        face.texCoords = {uv, whole.texCoords[from], whole.texCoords[to], -1};
        face.cornerTags = {0, whole.cornerTags[from], whole.cornerTags[to], 0};
        face.cornerExtras = {0, whole.cornerExtras[from], whole.cornerExtras[to], 0};
        const int halves = whole.sideTags[side.corner];
        face.sideTags = {piece == 1 ? halves : 0, whole.sideTags[from], piece == count - 1 ? halves : 0, 0};
        if (isFlat)
            mesh.AddNormal(face); // the whole one may have been bent
        if (piece == 1)
            mesh.faces[side.face] = face;
        else
            mesh.faces.push_back(face);
    }
}

/// Calls `visit(face, corner)` for every side that lies on a marked edge.
template <class Mesh, class Visit>
void ForEachMarkedSide(Mesh& mesh, const MeshSelection& selection, Visit visit)
{
    if (selection.CountMarked(SelectMode::Edges) == 0)
        return;
    const HalfEdgeTable table = MakeHalfEdges(mesh);
    for (const int edge : selection.GetMarked())
        for (const FaceSide& side : FindSides(table, mesh.edges[edge]))
            visit(mesh.faces[side.face], side.corner);
}

/// Calls `visit(face, corner)` for every corner at a marked point.
template <class Mesh, class Visit>
void ForEachMarkedCorner(Mesh& mesh, const MeshSelection& selection, Visit visit)
{
    if (selection.CountMarked(SelectMode::Points) == 0)
        return;
    for (auto& face : mesh.faces)
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            if (selection.IsMarked(face.vertices[corner]))
                visit(face, corner);
}

struct TagCount {
    bool anyWith = false, anyWithout = false;

    void Add(bool tagged) { (tagged ? anyWith : anyWithout) = true; }
    TagState State() const { return !anyWith ? TagState::None : anyWithout ? TagState::Some : TagState::All; }
};

} // namespace

void CollapsePoints(MeshData& mesh, MeshSelection& selection)
{
    const std::vector<int> marked = selection.GetMarked();
    const int target = marked.front();
    const Vector3 middle = MeanOf(mesh.vertices, marked);
    const bool isSeam = AreAllAt(middle, mesh.vertices, marked);
    mesh.vertices[target] = middle;

    std::vector<int> newIndices(mesh.vertices.size(), target);
    int count = 0;
    for (int vertex = 0; vertex < std::ssize(newIndices); ++vertex) {
        if (vertex == target || !selection.IsMarked(vertex)) {
            newIndices[vertex] = count;
            mesh.vertices[count++] = mesh.vertices[vertex];
        }
    }
    mesh.vertices.resize(count);
    Renumber(mesh, kMeshVertices, newIndices);

    std::erase_if(mesh.faces, [&](const WireFace& face) {
        return std::ranges::count(face.vertices, target) >= face.CornerCount() - 1 || IsFolded(face);
    });
    for (WireFace& face : mesh.faces)
        if (std::ranges::count(face.vertices, target) == 2)
            RemoveCorner(
                face, int(face.vertices.rend() - std::find(face.vertices.rbegin(), face.vertices.rend(), target)) - 1);
    std::vector<bool> hasMoved(mesh.vertices.size());
    hasMoved[target] = !isSeam;
    mesh.RenewNormals(hasMoved);
    RemoveOrphans(mesh, kMeshNormals);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
}

std::vector<int> FindFaceLoop(const MeshData& mesh, const MeshSelection& selection)
{
    const HalfEdgeTable table = MakeHalfEdges(mesh);
    const std::vector<int> marked = selection.GetMarked();
    std::vector<int> loop{marked.front()};
    std::vector<bool> entered(mesh.vertices.size());
    while (const HalfEdge* way = FindWayOn(table.GetList(loop.back()), selection, entered)) {
        if (way->to == loop.front() && loop.size() == marked.size())
            return loop;
        if (way->to == loop.front() || entered[way->to])
            break;
        entered[way->to] = true;
        loop.push_back(way->to);
    }
    return marked.size() > 4 ? std::vector<int>() : marked;
}

void CreateFaces(MeshData& mesh, MeshSelection& selection, std::span<const int> loop)
{
    const HalfEdgeTable table = MakeHalfEdges(mesh);
    const size_t known = mesh.faces.size();
    if (loop.size() == 4) {
        WireFace& quad = mesh.AddFace(loop[0], loop[1], loop[2], loop[3]);
        mesh.UntwistQuad(quad);
        // In another order a quad would leave a rim open. One with a corner that points inwards is cut there.
        if (!std::ranges::equal(quad.vertices, loop) && IsRim(table, loop))
            quad.vertices = {loop[1], loop[2], loop[3], loop[0]};
        if (NeighborsRunAlong(table, quad.vertices))
            FlipFace(quad);
    } else {
        const bool reversed = NeighborsRunAlong(table, loop.first(3));
        for (const auto& [a, b, c] : TriangulatePolygon(FlattenedLoop(mesh, loop)))
            mesh.AddFace(loop[a], loop[reversed ? c : b], loop[reversed ? b : c]);
    }
    for (WireFace& face : std::span(mesh.faces).subspan(known))
        mesh.AddNormal(face);
    selection.RebuildKeepingMarks(mesh);
}

bool CanSplitEdge(const MeshData& mesh, const MeshSelection& selection)
{
    if (selection.CountMarked(SelectMode::Edges) != 1)
        return false;
    const std::vector<FaceSide> sides = FindSides(MakeHalfEdges(mesh), mesh.edges[selection.GetMarked().front()]);
    return sides.size() == 1 || (sides.size() == 2 && sides[0].face != sides[1].face);
}

void SplitEdge(MeshData& mesh, MeshSelection& selection)
{
    const WireEdge edge = mesh.edges[selection.GetMarked().front()];
    const std::vector<FaceSide> sides = FindSides(MakeHalfEdges(mesh), edge);
    mesh.vertices.push_back((mesh.vertices[edge.from] + mesh.vertices[edge.to]) / 2);

    const bool hasUVs = !mesh.texCoords.empty();
    int uv = int(mesh.texCoords.size());
    if (hasUVs)
        mesh.texCoords.resize(uv + 2);
    for (const FaceSide& side : sides) {
        const WireFace& face = mesh.faces[side.face];
        const int from = face.texCoords[side.corner], to = face.texCoords[NextCorner(face, side.corner)];
        if (from >= 0 && to >= 0)
            mesh.texCoords[uv] = (mesh.texCoords[from] + mesh.texCoords[to]) / 2;
        CutAt(mesh, side, int(mesh.vertices.size()) - 1, hasUVs ? uv++ : -1);
    }
    RemoveOrphans(mesh, kMeshNormals);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
}

TagState GetCornerState(const MeshData& mesh, const MeshSelection& selection)
{
    TagCount count;
    ForEachMarkedCorner(mesh, selection, [&](const WireFace& face, int corner) {
        if (!IsHidden(face))
            count.Add(face.cornerTags[corner] == WireFace::kSharpCorner);
    });
    return count.State();
}

void SetCornerFlags(MeshData& mesh, const MeshSelection& selection, bool sharp)
{
    ForEachMarkedCorner(mesh, selection, [&](WireFace& face, int corner) {
        face.cornerTags[corner] = sharp ? WireFace::kSharpCorner : 0;
    });
}

TagState GetCreaseState(const MeshData& mesh, const MeshSelection& selection)
{
    TagCount count;
    ForEachMarkedSide(mesh, selection,
                      [&](const WireFace& face, int side) { count.Add(face.sideTags[side] == WireFace::kSharpSide); });
    return count.State();
}

void SetEdgeCrease(MeshData& mesh, MeshSelection& selection, bool creased)
{
    ForEachMarkedSide(mesh, selection,
                      [&](WireFace& face, int side) { face.sideTags[side] = creased ? WireFace::kSharpSide : 0; });
    selection.RebuildKeepingMarks(mesh);
}

} // namespace zelto
