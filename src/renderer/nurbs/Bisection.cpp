// The Tesselator's step that halves an edge, and the triangles on both sides of it: the mesh gets no cracks.

#include "renderer/nurbs/Tesselator.h"

namespace vextral {

void Tesselator::SplitEdge(int triangle, int side)
{
    const int edge = m_triangles[triangle].edge[side];
    const IndexTriple corners = TriangleVertices(triangle);
    const int middle = AddMidpoint(edge);
    int firstHalf = AddEdge(middle, corners[side]);
    int secondHalf = AddEdge(middle, corners[(side + 1) % 3]);
    SplitAtVertex(triangle, side, middle, firstHalf, secondHalf);
    const int neighbor = NeighborAcross(edge, triangle);
    if (neighbor == kNoRecord)
        return;

    const IndexTriple& edges = m_triangles[neighbor].edge;
    const int neighborSide = int(std::ranges::find(edges, edge) - edges.begin());
    if (TriangleVertices(neighbor)[neighborSide] != corners[side])
        std::swap(firstHalf, secondHalf);
    SplitAtVertex(neighbor, neighborSide, middle, firstHalf, secondHalf);
}

void Tesselator::SplitAtVertex(int triangle, int side, int middle, int firstHalf, int secondHalf)
{
    const int next = (side + 1) % 3, opposite = (side + 2) % 3;
    const IndexTriple corners = TriangleVertices(triangle), edges = m_triangles[triangle].edge;
    const int cut = AddEdge(middle, corners[opposite]);
    const auto link = [&](int part, int half, int keptEdge) {
        m_edges[half].AddTriangle(part);
        m_edges[cut].AddTriangle(part);
        m_edges[keptEdge].ReplaceTriangle(triangle, part);
    };
    link(AddTriangle({corners[side], middle, corners[opposite]}, {firstHalf, cut, edges[opposite]}), firstHalf,
         edges[opposite]);
    link(AddTriangle({middle, corners[next], corners[opposite]}, {secondHalf, edges[next], cut}), secondHalf,
         edges[next]);
    Remove(triangle);
}

} // namespace vextral
