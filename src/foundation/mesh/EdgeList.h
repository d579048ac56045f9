#pragma once

#include "foundation/mesh/MeshData.h"
#include "geometry/IndexTable.h"

namespace zelto {

/// Pairs of vertices, without direction.
class EdgeList {
public:
    /// Stores (smaller, larger), also when it is there already.
    void Add(int a, int b);
    /// The index of the pair, which is appended when it is new.
    int FindOrAdd(int a, int b);
    bool Find(int a, int b) const { return IndexOf(a, b) >= 0; }
    int GetCount() const { return static_cast<int>(m_edges.size()); }
    const WireEdge& GetAt(int index) const { return m_edges[index]; }
    const std::vector<WireEdge>& GetAll() const { return m_edges; }
    /// Hands the pairs over; the list is empty afterwards.
    std::vector<WireEdge> Detach();
    void Reserve(size_t vertices, size_t edges);
    void Clear() { *this = {}; }

private:
    /// The first few edges of a vertex are found without a hash, close to those of its neighbours.
    struct FirstEdges {
        std::array<int32_t, 4> indices{-1, -1, -1, -1};
    };

    int IndexOf(int a, int b) const;
    int Append(int a, int b);

    std::vector<WireEdge> m_edges;
    std::vector<FirstEdges> m_first; // by the larger vertex
    IndexTable m_others;
};

} // namespace zelto
