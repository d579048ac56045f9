#include "editing/mesh/operations/MeshTopology.h"

#include <algorithm>

namespace zelto {
namespace {

std::vector<bool> FindUsed(const MeshData& mesh, const PointArray& array)
{
    std::vector<bool> used((mesh.*array.points).size());
    for (const WireFace& face : mesh.faces)
        for (const int index : std::span(face.*array.indices).first(face.CornerCount()))
            if (index >= 0)
                used[index] = true;
    return used;
}

} // namespace

HalfEdgeTable MakeHalfEdges(const MeshData& mesh, bool withHiddenFaces)
{
    HalfEdgeTable table;
    table.Init(int(mesh.vertices.size()));
    for (int index = 0; index < std::ssize(mesh.faces); ++index) {
        const WireFace& face = mesh.faces[index];
        const int count = withHiddenFaces || !IsHidden(face) ? face.CornerCount() : 0;
        for (int corner = 0; corner < count; ++corner) {
            const int from = face.vertices[corner], to = face.vertices[corner + 1 == count ? 0 : corner + 1];
            HalfEdge& side = table.AddHalfEdge(from, to, index, corner);
            if (const HalfEdge* opposite = table.LinkOpposite(to, from, index, corner)) {
                side.oppositeFace = opposite->face;
                side.oppositeCorner = opposite->corner;
            }
        }
    }
    return table;
}

void RebuildHalfEdges(MeshData& mesh)
{
    const HalfEdgeTable table = MakeHalfEdges(mesh, false);
    mesh.edges.clear();
    mesh.edges.reserve(mesh.vertices.size() + mesh.faces.size());
    for (int from = 0; from < std::ssize(mesh.vertices); ++from) {
        for (const HalfEdge* node = table.GetList(from); node; node = node->next) {
            const bool isBorder = node->oppositeFace < 0;
            if (!isBorder && node->to >= from)
                continue;
            const bool isSharp = isBorder || mesh.faces[node->face].sideTags[node->corner] == WireFace::kSharpSide;
            mesh.edges.emplace_back(from, node->to, uint16_t(isSharp ? WireEdge::kCrease : 0));
        }
    }
}

std::vector<FaceSide> FindSides(const HalfEdgeTable& table, const WireEdge& edge)
{
    std::vector<FaceSide> sides;
    for (const auto& [from, to] : {std::pair{edge.from, edge.to}, {edge.to, edge.from}})
        for (const HalfEdge* node = table.GetList(from); node; node = node->next)
            if (node->to == to)
                sides.push_back({node->face, node->corner});
    return sides;
}

void RemoveCorner(WireFace& quad, int corner)
{
    if (const int before = (corner + 3) % 4; quad.vertices[before] == quad.vertices[corner])
        quad.sideTags[before] = quad.sideTags[corner];
    else if (quad.vertices[(corner + 1) % 4] != quad.vertices[corner])
        quad.sideTags[before] = 0; // a new side
    for (const auto indices : {&WireFace::vertices, &WireFace::normals, &WireFace::texCoords})
        *std::shift_left((quad.*indices).begin() + corner, (quad.*indices).end(), 1) = -1;
    for (const auto tags : {&WireFace::cornerTags, &WireFace::sideTags, &WireFace::cornerExtras})
        *std::shift_left((quad.*tags).begin() + corner, (quad.*tags).end(), 1) = 0;
}

void Renumber(MeshData& mesh, const PointArray& array, std::span<const int> newIndices)
{
    for (WireFace& face : mesh.faces) {
        const int count = face.CornerCount();
        for (int corner = 0; corner < 4; ++corner) {
            int32_t& index = (face.*array.indices)[corner];
            index = corner < count && index >= 0 ? newIndices[index] : -1;
        }
    }
}

void RemoveOrphans(MeshData& mesh, const PointArray& array)
{
    const std::vector<bool> used = FindUsed(mesh, array);
    std::vector<Vector3>& points = mesh.*array.points;
    std::vector<int> newIndices(points.size());
    int count = 0;
    for (size_t index = 0; index < points.size(); ++index) {
        newIndices[index] = count;
        if (used[index])
            points[count++] = points[index];
    }
    points.resize(count);
    Renumber(mesh, array, newIndices);
}

int CountOrphanVertices(const MeshData& mesh)
{
    return int(std::ranges::count(FindUsed(mesh, kMeshVertices), false));
}

void RemoveOrphanVertices(MeshData& mesh)
{
    if (CountOrphanVertices(mesh) == 0)
        return;
    RemoveOrphans(mesh, kMeshVertices);
    for (WireFace& face : mesh.faces)
        for (const int corner : {3, 0, 1, 2})
            if (face.CornerCount() == 4 && face.vertices[corner] == face.vertices[(corner + 1) % 4])
                RemoveCorner(face, corner);
}

} // namespace zelto
