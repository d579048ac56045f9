#include "foundation/mesh/MeshBuilder.h"

#include <utility>

namespace zelto {

void MeshBuilder::AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, bool withEdges)
{
    const int i = m_points.Add(a), j = m_points.Add(b), k = m_points.Add(c);
    if (i == j || j == k || k == i)
        return;
    m_mesh.AddFace(i, j, k);
    if (withEdges) {
        AddEdge(i, j);
        AddEdge(j, k);
        AddEdge(k, i);
    }
}

void MeshBuilder::AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d)
{
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void MeshBuilder::AddWireEdge(const Vector3& p, const Vector3& q)
{
    const int from = m_points.Add(p);
    AddEdge(from, m_points.Add(q));
}

void MeshBuilder::AddEdge(int a, int b)
{
    if (a != b)
        m_edges.FindOrAdd(a, b);
}

MeshData MeshBuilder::Finish()
{
    m_mesh.vertices = m_points.Detach();
    m_mesh.edges = m_edges.Detach();
    m_mesh.ComputeNormals();
    return std::exchange(m_mesh, {});
}

} // namespace zelto
