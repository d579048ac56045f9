#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

class Progress;

/// In place of a vertex, face or half-edge that is not there.
inline constexpr int kNoIndex = -1;

/// One side of one face. Side s of face f has the index 4 f + s; a triangle leaves its fourth unused.
struct SubdHalfEdge {
    int from = kNoIndex;
    int to = kNoIndex;
    int twin = kNoIndex; ///< The neighbour's, which runs the other way.
    uint8_t corners = 0; ///< Of the face; 0 when unused.
    bool sharp = false;  ///< Tagged so, on either side, or a border.
};

enum class VertexClass : uint8_t {
    Smooth,
    Dart,   ///< On one sharp edge.
    Crease, ///< On two.
    Corner, ///< On more, or tagged so.
};

struct SubdVertexInfo {
    int valence = 0; ///< The number of half-edges that start here.
    int firstOutgoing = kNoIndex;
    int sharpCount = 0;
    VertexClass kind = VertexClass::Smooth;

    bool SplitsIntoSectors() const { return kind == VertexClass::Crease || kind == VertexClass::Corner; }
};

/// Faces that follow one another around a vertex, each named by its half-edge that leaves the vertex.
struct SubdRing {
    std::vector<int> entries;
    bool closed = false;
};

/// Which faces of a mesh are neighbours, and where it is sharp.
class SubdTopology {
public:
    /// Answers the number of irregular neighbours; unless that is 0, the rest is of no use.
    int Build(const MeshData& mesh, Progress& progress);

    int GetHalfEdgeCount() const { return static_cast<int>(m_halfEdges.size()); }
    const SubdHalfEdge& operator[](int index) const { return m_halfEdges[index]; }
    const SubdVertexInfo& GetVertex(int index) const { return m_vertices[index]; }
    int Next(int index) const { return index % 4 + 1 == m_halfEdges[index].corners ? index & ~3 : index + 1; }
    int Prev(int index) const { return index % 4 == 0 ? index + m_halfEdges[index].corners - 1 : index - 1; }

    /// Hands over the mesh's edges, in the order in which the faces name them.
    std::vector<WireEdge> TakeEdges();

    /// The faces around the start of a half-edge, as far as the borders, or with `withinSector` the sharp edges.
    void CollectRing(int start, bool withinSector, SubdRing& ring) const;

private:
    void MakeHalfEdges(const MeshData& mesh);
    int LinkTwins(Progress& progress);
    void UpdateTags(const MeshData& mesh);

    std::vector<SubdHalfEdge> m_halfEdges;
    std::vector<SubdVertexInfo> m_vertices;
    std::vector<WireEdge> m_edges;
};

} // namespace zelto
