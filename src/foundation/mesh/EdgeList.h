#pragma once

#include "foundation/mesh/MeshData.h"

#include <unordered_set>

namespace zelto {

/// Pairs of vertices, without direction.
class EdgeList {
public:
    /// Stores (smaller, larger), also when it is there already.
    void Add(int a, int b);
    bool Find(int a, int b) const;
    int GetCount() const { return static_cast<int>(m_edges.size()); }
    const WireEdge& GetAt(int index) const { return m_edges[index]; }
    const std::vector<WireEdge>& GetAll() const { return m_edges; }
    void Clear();

private:
    std::vector<WireEdge> m_edges;
    std::unordered_set<uint64_t> m_present;
};

} // namespace zelto
