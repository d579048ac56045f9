#include "foundation/mesh/HalfEdgeTable.h"

namespace zelto {

void HalfEdgeTable::Init(int vertexCount)
{
    m_heads.assign(vertexCount, nullptr);
    m_nodes.clear();
}

void HalfEdgeTable::AddHalfEdge(int from, int to, int face, int corner)
{
    m_heads[from] = &m_nodes.emplace_back(HalfEdge{m_heads[from], to, face, corner});
}

void HalfEdgeTable::LinkOpposite(int to, int from, int face, int corner)
{
    for (HalfEdge* node = m_heads[to]; node; node = node->next) {
        if (node->to == from && node->face != face) {
            node->oppositeFace = face;
            node->oppositeCorner = corner;
        }
    }
}

} // namespace zelto
