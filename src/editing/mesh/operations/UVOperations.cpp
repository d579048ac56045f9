#include "editing/mesh/operations/UVOperations.h"

#include "editing/mesh/operations/FaceIterator.h"
#include "editing/mesh/operations/Welding.h"

#include <algorithm>
#include <numbers>
#include <utility>

namespace zelto {
namespace {

constexpr Vector3 kDefaultUVs[] = {{0.1, 0.1, 0}, {0.1, 0.3, 0}, {0.3, 0.3, 0}, {0.3, 0.1, 0}};

/// The six sides of the box lie in a cross of four columns and three rows. `e` runs from 0 to 1 across the box, and
/// the normal is that of the whole face: corners that chose for themselves would tear it apart.
Vector3 ProjectOntoCross(const Vector3& e, const Vector3& normal)
{
    const Vector3 size{std::abs(normal.x), std::abs(normal.y), std::abs(normal.z)};
    if (size.z > size.x && size.z > size.y)
        return {normal.z > 0 ? e.x / 4 + 0.25 : 1 - e.x / 4, (e.y + 1) / 3, 0};
    if (size.x > size.y && size.x > size.z)
        return {normal.x > 0 ? 0.75 - e.z / 4 : e.z / 4, (e.y + 1) / 3, 0};
    return {e.x / 4 + 0.25, (normal.y > 0 ? 3 - e.z : e.z) / 3, 0};
}

/// The coordinates of its corners. Around the z axis they lie within half a turn of the face's middle, beyond the seam
/// if need be, and a corner on the axis has the direction of that middle.
std::array<Vector3, 4> ProjectFace(UVMapping mapping, const MeshData& mesh, const WireFace& face,
                                   const PointBounds& box)
{
    const Vector3 axis = (box.min + box.max) / 2, middle = mesh.GetFaceCentre(face), normal = mesh.GetFaceNormal(face);
    const auto isOnAxis = [&](const Vector3& point) {
        return NearlyEqual(std::hypot(point.x - axis.x, point.y - axis.y), 0);
    };
    const bool goesAround = mapping == UVMapping::Spherical || mapping == UVMapping::Cylindrical;
    const double middleU = ProjectUV(mapping, middle, box, normal).x;

    std::array<Vector3, 4> corners;
    for (int corner = 0; corner < face.CornerCount(); ++corner) {
        const Vector3& point = mesh.vertices[face.vertices[corner]];
        Vector3& uv = corners[corner] = ProjectUV(mapping, point, box, normal);
        if (goesAround && !isOnAxis(middle))
            uv.x = isOnAxis(point) ? middleU : uv.x + std::round(middleU - uv.x);
    }
    return corners;
}

/// The corners at a vertex share a coordinate unless the mapping parts them there.
void MapAllFaces(MeshData& mesh, UVMapping mapping)
{
    const PointBounds box = BoundsOf(mesh.vertices).value_or(PointBounds{}); // none of a mesh without faces
    std::vector<int> newest(mesh.vertices.size(), -1);                       // of each vertex
    std::vector<int> older;                                                  // the one before at the same vertex
    mesh.texCoords.clear();
    for (WireFace& face : mesh.faces) {
        const std::array<Vector3, 4> corners = ProjectFace(mapping, mesh, face, box);
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            int& last = newest[face.vertices[corner]];
            int uv = last;
            while (uv >= 0 && mesh.texCoords[uv] != corners[corner])
                uv = older[uv];
            if (uv < 0) {
                uv = int(mesh.texCoords.size());
                mesh.texCoords.push_back(corners[corner]);
                older.push_back(std::exchange(last, uv));
            }
            face.texCoords[corner] = uv;
        }
    }
}

PointBounds CubeAround(const PointBounds& box)
{
    const Vector3 extent = box.max - box.min, side(std::max({extent.x, extent.y, extent.z}));
    const Vector3 min = box.min - (side - extent) / 2;
    return {min, min + side};
}

} // namespace

Vector3 ProjectUV(UVMapping mapping, const Vector3& point, const PointBounds& box, const Vector3& normal)
{
    using std::numbers::pi;
    const Vector3 size = box.max - box.min, d = point - (box.min + size / 2);
    Vector3 e;
    for (int axis = 0; axis < 3; ++axis)
        e[axis] = size[axis] > 0 ? (point[axis] - box.min[axis]) / size[axis] : 0;
    const auto around = [&] {
        const double turn = (pi + std::atan2(d.y, d.x)) / pi / 2 + 0.5;
        return turn > 1 ? turn - 1 : turn;
    };
    switch (mapping) {
    case UVMapping::XY: return {e.x, e.y, 0};
    case UVMapping::XZ: return {e.x, e.z, 0};
    case UVMapping::YZ: return {e.y, e.z, 0};
    case UVMapping::Spherical: return {around(), 1 - std::atan2(std::hypot(d.x, d.y), d.z) / pi, 0};
    case UVMapping::Cylindrical: return {around(), e.z, 0};
    case UVMapping::Box: break;
    }
    return ProjectOntoCross(e, normal);
}

void DetachUVs(MeshData& mesh, MeshSelection& selection)
{
    mesh.texCoords.reserve(mesh.texCoords.size() + selection.GetUVSelection().size());
    for (const int index : MarkedFaces(mesh, selection)) {
        WireFace& face = mesh.faces[index];
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            const int old = std::exchange(face.texCoords[corner], int(mesh.texCoords.size()));
            mesh.texCoords.push_back(Vector3(old >= 0 ? mesh.texCoords[old] : kDefaultUVs[corner]));
        }
    }
    if (selection.CountMarked() < std::ssize(mesh.faces))
        RemoveOrphans(mesh, kMeshUVs);
    selection.RebuildUVSelection(mesh);
}

void CollapseUVs(MeshData& mesh, MeshSelection& selection)
{
    WeldCluster all{selection.GetMarkedUVs(), {}};
    for (const int member : all.members)
        all.sum += mesh.texCoords[member];
    WeldUVs(mesh, selection, {all});
}

void MirrorUVs(MeshData& mesh, const MeshSelection& selection, int axis)
{
    const double middle = MeanOf(mesh.texCoords, selection.GetMarkedUVs())[axis];
    for (const int uv : selection.GetMarkedUVs())
        mesh.texCoords[uv][axis] = 2 * middle - mesh.texCoords[uv][axis];
}

void GenerateUVs(MeshData& mesh, MeshSelection& selection, UVMapping mapping)
{
    if (selection.CountMarked(SelectMode::Faces) == 0)
        return MapAllFaces(mesh, mapping);
    DetachUVs(mesh, selection);
    const PointBounds cube = CubeAround(*selection.GetSelectionBounds(mesh));
    for (const int index : MarkedFaces(mesh, selection)) {
        const WireFace& face = mesh.faces[index];
        const std::array<Vector3, 4> corners = ProjectFace(mapping, mesh, face, cube);
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            mesh.texCoords[face.texCoords[corner]] = corners[corner];
    }
}

} // namespace zelto
