// The Tesselator's step that cuts a triangle into four. Neighbours stay at most one level apart; until the coarser
// one is split too, a vertex hangs on its edge.

#include "renderer/nurbs/Tesselator.h"

#include "renderer/support/DebugOutput.h"

namespace vextral {

void Tesselator::Quadrisect(int triangle)
{
    if (!CloseLevels(triangle))
        return;
    const IndexTriple a = TriangleVertices(triangle);
    std::array<int, 2> halves[3];
    IndexTriple m;
    for (int side = 0; side < 3; ++side) {
        halves[side] = Halves(m_triangles[triangle].edge[side], a[side], a[(side + 1) % 3]);
        m[side] = m_edges[halves[side][0]].v1;
    }
    const IndexTriple inner = {AddEdge(m[0], m[1]), AddEdge(m[1], m[2]), AddEdge(m[2], m[0])};
    const std::array<int, 4> parts = {AddTriangle({a[0], m[0], m[2]}, {halves[0][0], inner[2], halves[2][1]}),
                                      AddTriangle({m[0], a[1], m[1]}, {halves[0][1], halves[1][0], inner[0]}),
                                      AddTriangle({m[2], m[1], a[2]}, {inner[1], halves[1][1], halves[2][0]}),
                                      AddTriangle(m, inner)};
    for (const int part : parts) {
        m_triangles[part].parent = triangle;
        AddToItsEdges(part);
    }
    m_triangles[triangle].child = parts;
    Remove(triangle);
}

/// Whether the triangle may be split now. If not, it has put coarser neighbours before itself, or is retired.
bool Tesselator::CloseLevels(int triangle)
{
    bool forced = false;
    for (const int index : m_triangles[triangle].edge) {
        const TessEdge& edge = m_edges[index];
        if (edge.left_child != kNoRecord || edge.OtherTriangle(triangle) != kNoRecord)
            continue;
        const int coarser = CoarserNeighbor(edge);
        if (coarser == kNoRecord ? !split_boundary : m_triangles[coarser].key.priority < 0) {
            Retire(triangle);
            return false;
        }
        if (coarser != kNoRecord) {
            TessMetric key = m_triangles[triangle].key;
            ++key.priority;
            Rekey(coarser, key);
            forced = true;
        }
    }
    return !forced;
}

int Tesselator::CoarserNeighbor(const TessEdge& edge) const
{
    if (edge.parent != kNoRecord)
        for (const int triangle : {m_edges[edge.parent].t0, m_edges[edge.parent].t1})
            if (triangle != kNoRecord && m_splitQueue.Holds(triangle))
                return triangle;
    return kNoRecord;
}

/// The half at `from` and that at `to`; made unless the other side has made them. A half's v1 is the midpoint.
std::array<int, 2> Tesselator::Halves(int edge, int from, int to)
{
    if (m_edges[edge].left_child == kNoRecord) {
        const int middle = AddMidpoint(edge);
        if (straight_boundary && m_edges[edge].t1 == kNoRecord)
            m_vertices[middle].position = (m_vertices[from].position + m_vertices[to].position) * 0.5;
        const int left = AddEdge(from, middle, edge), right = AddEdge(middle, to, edge);
        m_edges[edge].left_child = left;
        m_edges[edge].right_child = right;
    }
    const int left = m_edges[edge].left_child, right = m_edges[edge].right_child;
    if (m_edges[left].v0 == from)
        return {left, right};
    if (m_edges[right].v0 != from)
        DebugPrint("Failed to find midpoint for vert %d between edges: [%d,%d] and [%d,%d]\n", from, m_edges[left].v0,
                   m_edges[left].v1, m_edges[right].v0, m_edges[right].v1);
    return {right, left};
}

} // namespace vextral
