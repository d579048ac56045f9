#include "editing/mesh/FaceDrags.h"

#include "editing/mesh/operations/FaceIterator.h"

namespace zelto {
namespace {

/// The sides of marked faces that have no marked face beyond them. Of sides that lie on each other only one counts.
std::vector<FaceSide> FindBorder(const MeshData& mesh, const MeshSelection& selection)
{
    const HalfEdgeTable table = MakeHalfEdges(mesh);
    std::vector<FaceSide> border;
    for (const int index : MarkedFaces(mesh, selection)) {
        const WireFace& face = mesh.faces[index];
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            const HalfEdge* node = table.GetList(face.vertices[corner]);
            while (node->to != face.vertices[NextCorner(face, corner)])
                node = node->next;
            if (node->face == index && !(node->oppositeFace >= 0 && selection.IsFaceMarked(node->oppositeFace)))
                border.push_back({index, corner});
        }
    }
    return border;
}

int AddDuplicate(MeshData& mesh, int vertex)
{
    mesh.vertices.push_back(Vector3(mesh.vertices[vertex]));
    return int(mesh.vertices.size()) - 1;
}

/// From a side of the face up to the two vertices that will take the places of its ends.
WireFace MakeWall(const WireFace& face, int side, int newStart, int newEnd)
{
    const int end = NextCorner(face, side);
    WireFace wall;
    wall.material = face.material;
    wall.vertices = {face.vertices[side], face.vertices[end], newEnd, newStart};
    wall.texCoords = {face.texCoords[side], face.texCoords[end], face.texCoords[end], face.texCoords[side]};
    return wall;
}

void ExtrudeTogether(MeshData& mesh, const MeshSelection& selection)
{
    std::vector<int> duplicates(mesh.vertices.size(), -1);
    const auto duplicateOf = [&](int vertex) {
        return duplicates[vertex] >= 0 ? duplicates[vertex] : duplicates[vertex] = AddDuplicate(mesh, vertex);
    };
    const std::vector<FaceSide> border = FindBorder(mesh, selection);
    mesh.vertices.reserve(mesh.vertices.size() + border.size());
    mesh.faces.reserve(mesh.faces.size() + border.size());
    for (const auto& [index, side] : border) {
        const WireFace face = mesh.faces[index];
        const int start = duplicateOf(face.vertices[side]), end = duplicateOf(face.vertices[NextCorner(face, side)]);
        mesh.faces.emplace_back(MakeWall(face, side, start, end)).flags = face.flags;
    }
    for (const int index : MarkedFaces(mesh, selection))
        for (int32_t& vertex : mesh.faces[index].vertices)
            if (vertex >= 0 && duplicates[vertex] >= 0)
                vertex = duplicates[vertex];
}

void ExtrudeEach(MeshData& mesh, const MeshSelection& selection)
{
    const size_t corners = selection.GetUVSelection().size(); // each gets a vertex and a wall
    mesh.vertices.reserve(mesh.vertices.size() + corners);
    mesh.faces.reserve(mesh.faces.size() + corners);
    for (const int index : MarkedFaces(mesh, selection)) {
        const WireFace face = mesh.faces[index];
        std::array<int32_t, 4> lifted = face.vertices;
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            lifted[corner] = AddDuplicate(mesh, face.vertices[corner]);
        for (int side = 0; side < face.CornerCount(); ++side)
            mesh.faces.push_back(MakeWall(face, side, lifted[side], lifted[NextCorner(face, side)]));
        mesh.faces[index].vertices = lifted;
    }
}

/// `area` is the face's, as a normal of that length.
Vector3 InsetOffset(const Vector3& before, const Vector3& corner, const Vector3& after, const Vector3& area,
                    double amount)
{
    const Vector3 back = (before - corner).Normalized(), on = (after - corner).Normalized();
    const double sine = std::sin(AngleBetween(back, on) / 2);
    Vector3 offset = back + on;
    if (NearlyEqual(offset.Length(), 0)) // a corner on a straight line, but for rounding
        return {};
    offset.SetLength(std::abs(sine) < 1e-6 ? 1 : amount / sine);
    const bool pointsInwards = DotProduct(CrossProduct(on, back), area) < 0;
    return pointsInwards ? -offset : offset; // the corner, where the face is a dart
}

} // namespace

bool CanExtrude(const MeshData& mesh, const MeshSelection& selection, bool keepTogether)
{
    return selection.CountMarked(SelectMode::Faces) > 0 && (!keepTogether || !FindBorder(mesh, selection).empty());
}

void ExtrudeFaces(MeshData& mesh, MeshSelection& selection, bool keepTogether)
{
    if (keepTogether)
        ExtrudeTogether(mesh, selection);
    else
        ExtrudeEach(mesh, selection);
    selection.RebuildKeepingMarks(mesh);
}

Vector3 GetMeanNormal(const MeshData& mesh, const MeshSelection& selection)
{
    Vector3 sum;
    for (const int face : MarkedFaces(mesh, selection))
        sum += mesh.GetFaceNormal(mesh.faces[face]);
    return sum / std::max(1, selection.CountMarked(SelectMode::Faces));
}

void MoveFacesAlongNormal(MeshData& mesh, const MeshSelection& selection, double step, bool keepTogether)
{
    if (keepTogether) {
        const Vector3 move = GetMeanNormal(mesh, selection) * step;
        for (const int vertex : selection.GetMarkedVertices(mesh))
            mesh.vertices[vertex] += move;
        return;
    }
    std::vector<Vector3> moved = mesh.vertices;
    for (const int face : MarkedFaces(mesh, selection)) {
        const Vector3 move = mesh.GetFaceNormal(mesh.faces[face]) * step;
        for (const int vertex : VerticesOf(mesh.faces[face]))
            moved[vertex] += move;
    }
    mesh.vertices = std::move(moved);
}

void InsetFaces(MeshData& mesh, const MeshSelection& selection, double amount)
{
    std::vector<Vector3>& points = mesh.vertices;
    // A vertex of several marked faces goes between them, so a region shrinks as a whole.
    std::vector<Vector3> offsets(points.size());
    std::vector<int> users(points.size());
    for (const int index : MarkedFaces(mesh, selection)) {
        const WireFace& face = mesh.faces[index];
        const auto vertexAt = [&](int corner, int steps) { return face.vertices[NextCorner(face, corner, steps)]; };
        Vector3 area;
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            area += CrossProduct(points[vertexAt(corner, 0)] - points[face.vertices[0]],
                                 points[vertexAt(corner, 1)] - points[face.vertices[0]]);
        for (int before = 0; before < face.CornerCount(); ++before) {
            const int vertex = vertexAt(before, 1);
            offsets[vertex] +=
                InsetOffset(points[vertexAt(before, 0)], points[vertex], points[vertexAt(before, 2)], area, amount);
            ++users[vertex];
        }
    }
    for (size_t vertex = 0; vertex < users.size(); ++vertex)
        if (users[vertex] > 0)
            points[vertex] += offsets[vertex] / users[vertex];
}

} // namespace zelto
