/*
 * Measures meshes for tests: their element counts, their enclosed volume, and whether sides and
 * normals agree with the faces. The measures only read a MeshData, which a test can get from an
 * object by having its wire built anew first.
 */
#pragma once

#include "model/Object.h"

#include <algorithm>
#include <map>

namespace zelto::test {

/// Vertices, edges, normals and faces.
using Counts = std::array<size_t, 4>;

inline const MeshData& Rebuilt(Object& object)
{
    object.InitWire();
    return object.GetCurrentWire().GetMesh();
}

inline Counts CountsOf(const MeshData& mesh)
{
    return {mesh.vertices.size(), mesh.edges.size(), mesh.normals.size(), mesh.faces.size()};
}

// Cuts each face into a fan from corner 0, a quad into (0, 1, 2) and (0, 2, 3), and adds the
// signed tetrahedron each triangle forms with the origin. The sum is the enclosed volume only if
// the mesh is closed.
inline double SignedVolume(const MeshData& mesh)
{
    double volume = 0;
    for (const WireFace& face : mesh.faces) {
        const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
        for (int last = 2; last < face.CornerCount(); ++last)
            volume += DotProduct(at(0), CrossProduct(at(last - 1), at(last))) / 6;
    }
    return volume;
}

/// Each side of a face is also the side of another, which runs the other way.
inline bool IsWatertight(const MeshData& mesh)
{
    std::map<std::pair<int, int>, int> sides;
    for (const WireFace& face : mesh.faces) {
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            const int from = face.vertices[corner], to = face.vertices[(corner + 1) % face.CornerCount()];
            // Both directions share one key: 3 to 5 adds 1, 5 to 3 takes it away, leaving 0.
            sides[std::minmax(from, to)] += from < to ? 1 : -1;
        }
    }
    return !sides.empty() && std::ranges::all_of(sides, [](const auto& side) { return side.second == 0; });
}

inline bool NormalsGoWithFaces(const MeshData& mesh)
{
    return std::ranges::all_of(mesh.faces, [&](const WireFace& face) {
        Vector3 sum;
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            sum += mesh.normals.at(face.normals[corner]);
        // Strictly greater, so normals that cancel out or lie in the face's plane fail.
        return DotProduct(sum, mesh.GetFaceNormal(face)) > 0;
    });
}

} // namespace zelto::test
