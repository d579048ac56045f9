#include "foundation/mesh/HalfEdgeTable.h"

namespace zelto {

void HalfEdgeTable::Init(int vertexCount)
{
    m_heads.assign(vertexCount, nullptr);
    m_nodes.clear();
}

HalfEdge& HalfEdgeTable::AddHalfEdge(int from, int to, int face, int corner)
{
    return *(m_heads[from] = &m_nodes.emplace_back(m_heads[from], to, face, corner));
}

const HalfEdge* HalfEdgeTable::LinkOpposite(int to, int from, int face, int corner)
{
    const HalfEdge* newest = nullptr;
    for (HalfEdge* node = m_heads[to]; node; node = node->next) {
        if (node->to == from && node->face != face) {
            node->oppositeFace = face;
            node->oppositeCorner = corner;
            newest = newest ? newest : node;
        }
    }
    return newest;
}

} // namespace zelto
