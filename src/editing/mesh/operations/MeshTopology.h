#pragma once

// How the faces of a control mesh hang together, and what no face uses.

#include "foundation/mesh/HalfEdgeTable.h"
#include "foundation/mesh/MeshData.h"

namespace zelto {

/// Side k of a face runs from its corner k to the next.
struct FaceSide {
    int face, corner;
};

inline int NextCorner(const WireFace& face, int corner, int steps = 1)
{
    return (corner + steps) % face.CornerCount();
}

inline std::span<const int32_t> VerticesOf(const WireFace& face)
{
    return std::span(face.vertices).first(face.CornerCount());
}

inline bool IsHidden(const WireFace& face)
{
    return face.flags & WireFace::kHidden;
}

/// The same for both directions.
inline uint64_t EdgeKey(int a, int b)
{
    return uint64_t(std::min(a, b)) << 32 | uint32_t(std::max(a, b));
}

HalfEdgeTable MakeHalfEdges(const MeshData& mesh, bool withHiddenFaces = true);

/// Makes the edge records anew from the faces that are not hidden, and flags borders and creases. Nothing else may
/// make those of a control mesh.
void RebuildHalfEdges(MeshData& mesh);

/// The sides that lie on an edge, in either direction.
std::vector<FaceSide> FindSides(const HalfEdgeTable& table, const WireEdge& edge);

/// Two opposite corners of a quad are one vertex: nothing is left between its sides.
inline bool IsFolded(const WireFace& face)
{
    return face.CornerCount() == 4 && (face.vertices[0] == face.vertices[2] || face.vertices[1] == face.vertices[3]);
}

/// Makes a quad a triangle. What remains keeps its tags.
void RemoveCorner(WireFace& quad, int corner);

/// One of a mesh's three arrays of points, with the indices by which faces name them.
struct PointArray {
    std::vector<Vector3> MeshData::*points;
    std::array<int32_t, 4> WireFace::*indices;
};
inline constexpr PointArray kMeshVertices{&MeshData::vertices, &WireFace::vertices};
inline constexpr PointArray kMeshNormals{&MeshData::normals, &WireFace::normals};
inline constexpr PointArray kMeshUVs{&MeshData::texCoords, &WireFace::texCoords};

/// Gives the corners of all faces the new index of their point.
void Renumber(MeshData& mesh, const PointArray& array, std::span<const int> newIndices);
/// Removes the points that no corner uses; the others keep their order. Edge records are not renumbered.
void RemoveOrphans(MeshData& mesh, const PointArray& array);
int CountOrphanVertices(const MeshData& mesh);
/// When there are any, a quad with a side of no length also becomes a triangle.
void RemoveOrphanVertices(MeshData& mesh);

} // namespace zelto
