#pragma once

#include <deque>
#include <vector>

namespace zelto {

struct HalfEdge {
    HalfEdge* next = nullptr; ///< Of the same start vertex.
    int to = 0;
    int face = 0;
    int corner = 0; ///< Where it starts.
    int oppositeFace = -1;
    int oppositeCorner = -1;
};

/// The half-edges that start at each vertex of a mesh.
class HalfEdgeTable {
public:
    void Init(int vertexCount);
    void Clear() { Init(0); }

    HalfEdge& AddHalfEdge(int from, int to, int face, int corner);
    /// Every half-edge of another face that runs from `to` to `from` gets this face and corner as its opposite.
    /// Answers the newest of them, or null.
    const HalfEdge* LinkOpposite(int to, int from, int face, int corner);
    /// The newest first; null when there is none.
    const HalfEdge* GetList(int vertex) const { return m_heads[vertex]; }

private:
    std::vector<HalfEdge*> m_heads;
    std::deque<HalfEdge> m_nodes;
};

} // namespace zelto
