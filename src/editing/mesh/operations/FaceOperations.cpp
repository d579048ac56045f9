#include "editing/mesh/operations/FaceOperations.h"

#include "editing/mesh/operations/FaceIterator.h"
#include "model/subdivision/MeshSubdivider.h"

#include <algorithm>

namespace zelto {
namespace {

void EraseMarkedFaces(MeshData& mesh, const MeshSelection& selection)
{
    size_t kept = 0;
    for (int face = 0; face < std::ssize(mesh.faces); ++face)
        if (!selection.IsFaceMarked(face))
            mesh.faces[kept++] = mesh.faces[face];
    mesh.faces.resize(kept);
    RemoveOrphans(mesh, kMeshNormals);
}

bool LooksAwayFromItsNormals(const MeshData& mesh, const WireFace& face)
{
    Vector3 sum;
    for (const int normal : face.normals)
        if (normal >= 0)
            sum += mesh.normals[normal];
    const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner % face.CornerCount()]]; };
    return DotProduct(sum, CrossProduct(at(2) - at(0), at(3) - at(1))) < 0;
}

/// After faces were turned: gives the opposite normals to those whose own look to the other side. It isn't all of them,
/// since in some imported models only the winding was wrong.
void TurnNormals(MeshData& mesh)
{
    std::vector<int> opposites(mesh.normals.size(), -1); // Faces beside them may share the old ones.
    for (WireFace& face : mesh.faces) {
        if (!LooksAwayFromItsNormals(mesh, face))
            continue;
        for (int32_t& normal : face.normals) {
            if (normal < 0)
                continue;
            int& opposite = opposites[normal];
            if (opposite < 0) {
                opposite = int(mesh.normals.size());
                mesh.normals.push_back(-mesh.normals[normal]);
            }
            normal = opposite;
        }
    }
    RemoveOrphans(mesh, kMeshNormals);
}

/// With the side that starts there.
void TakeCorner(WireFace& face, int corner, const WireFace& source, int sourceCorner)
{
    for (const auto values : {&WireFace::vertices, &WireFace::normals, &WireFace::texCoords, &WireFace::cornerTags,
                              &WireFace::sideTags, &WireFace::cornerExtras})
        (face.*values)[corner] = (source.*values)[sourceCorner];
}

} // namespace

int CountOrphansAfterDelete(const MeshData& mesh, const MeshSelection& selection)
{
    std::vector<bool> used(mesh.vertices.size());
    for (int face = 0; face < std::ssize(mesh.faces); ++face)
        if (!selection.IsFaceMarked(face))
            for (const int vertex : VerticesOf(mesh.faces[face]))
                used[vertex] = true;
    return int(std::ranges::count(used, false));
}

void DeleteFaces(MeshData& mesh, MeshSelection& selection, bool removeOrphans)
{
    EraseMarkedFaces(mesh, selection);
    if (removeOrphans)
        RemoveOrphanVertices(mesh);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
}

void FlipFaces(MeshData& mesh, MeshSelection& selection)
{
    for (const int face : MarkedFaces(mesh, selection))
        FlipFace(mesh.faces[face]);
    TurnNormals(mesh);
    selection.RebuildKeepingMarks(mesh);
}

void FlattenFaces(MeshData& mesh, const MeshSelection& selection)
{
    Vector3 normal;
    for (const int face : MarkedFaces(mesh, selection))
        normal += mesh.GetFaceNormal(mesh.faces[face]);
    if (normal.NearlyEquals({}))
        return;
    normal /= normal.Length();
    const Vector3 centre = *selection.GetSelectionCentre(mesh);
    for (const int vertex : selection.GetMarkedVertices(mesh))
        mesh.vertices[vertex] = ProjectOntoPlane(mesh.vertices[vertex], centre, normal);
}

void MirrorFaces(MeshData& mesh, MeshSelection& selection, int axis, const Matrix4& toFrame, bool aboutOrigin)
{
    Matrix4 fromFrame;
    if (!MatInvert(toFrame, fromFrame))
        return;
    const std::vector<int> vertices = selection.GetMarkedVertices(mesh);
    const double middle = aboutOrigin ? 0 : (MeanOf(mesh.vertices, vertices) * toFrame)[axis];
    for (const int vertex : vertices) {
        Vector3 point = mesh.vertices[vertex] * toFrame;
        point[axis] = 2 * middle - point[axis];
        mesh.vertices[vertex] = point * fromFrame;
    }
    FlipFaces(mesh, selection);
}

bool CanMerge(const MeshData& mesh, const MeshSelection& selection)
{
    return selection.CountMarked(SelectMode::Faces) == 2 &&
           std::ranges::all_of(selection.GetMarked(), [&](int face) { return mesh.faces[face].CornerCount() == 3; });
}

std::optional<WireFace> FindMergedQuad(const MeshData& mesh, const MeshSelection& selection)
{
    if (!CanMerge(mesh, selection))
        return std::nullopt;
    const std::vector<int> marked = selection.GetMarked();
    const WireFace &a = mesh.faces[marked[0]], &b = mesh.faces[marked[1]];
    for (int side = 0; side < 3; ++side) {
        for (int opposite = 0; opposite < 3; ++opposite) {
            if (a.vertices[side] != b.vertices[(opposite + 1) % 3] ||
                a.vertices[(side + 1) % 3] != b.vertices[opposite])
                continue;
            WireFace quad;
            quad.material = a.material;
            // Quads are shown as two triangles that meet between corners 0 and 2.
            TakeCorner(quad, 0, a, side);
            TakeCorner(quad, 1, b, (opposite + 2) % 3);
            TakeCorner(quad, 2, a, (side + 1) % 3);
            TakeCorner(quad, 3, a, (side + 2) % 3);
            quad.sideTags[0] = b.sideTags[(opposite + 1) % 3];
            return quad;
        }
    }
    return std::nullopt;
}

void MergeTriangles(MeshData& mesh, MeshSelection& selection, const WireFace& quad)
{
    mesh.faces.push_back(quad);
    if (quad.normals[0] == quad.normals[2] && quad.normals[0] == quad.normals[3])
        mesh.AddNormal(mesh.faces.back()); // of two flat triangles
    EraseMarkedFaces(mesh, selection);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
    selection.ApplyPickAction(mesh, std::array{int(mesh.faces.size()) - 1});
}

bool HideMarkedFaces(MeshData& mesh, MeshSelection& selection)
{
    std::vector<int> hidden;
    for (const int face : FaceIterator(mesh, selection, FaceFilter::MarkedVisible)) {
        mesh.faces[face].flags |= WireFace::kHidden;
        hidden.push_back(face);
    }
    selection.Apply(mesh, hidden, PickAction::Remove);
    selection.RebuildKeepingMarks(mesh);
    return !hidden.empty();
}

void ShowAllFaces(MeshData& mesh, MeshSelection& selection)
{
    for (const int face : FaceIterator(mesh, selection, FaceFilter::Hidden))
        mesh.faces[face].flags &= ~WireFace::kHidden;
    selection.RebuildKeepingMarks(mesh);
}

void SetMaterialOfMarked(MeshData& mesh, const MeshSelection& selection, int material)
{
    for (const int face : MarkedFaces(mesh, selection))
        mesh.faces[face].material = int16_t(material);
}

void SelectByMaterial(const MeshData& mesh, MeshSelection& selection, int material)
{
    if (selection.GetSelectMode() != SelectMode::Faces)
        return;
    std::vector<int> faces;
    for (const int face : FaceIterator(mesh, selection, FaceFilter::Visible))
        if (mesh.faces[face].material == material)
            faces.push_back(face);
    selection.ApplyPickAction(mesh, faces);
}

void InvertMesh(MeshData& mesh, MeshSelection& selection)
{
    std::ranges::for_each(mesh.faces, FlipFace);
    TurnNormals(mesh);
    selection.RebuildKeepingMarks(mesh);
}

void UnifyMesh(MeshData& mesh, MeshSelection& selection)
{
    MeshSubdivider::UnifyOrientation(mesh, 0);
    TurnNormals(mesh);
    selection.RebuildKeepingMarks(mesh);
}

} // namespace zelto
