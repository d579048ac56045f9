#include "foundation/mesh/MeshBuilder.h"

#include <utility>

namespace zelto {

void MeshBuilder::AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, bool withEdges)
{
    const int i = AddPoint(a), j = AddPoint(b), k = AddPoint(c);
    AddTriangle(i, j, k, withEdges);
}

void MeshBuilder::AddTriangle(int a, int b, int c, bool withEdges)
{
    if (a == b || b == c || c == a)
        return;
    m_mesh.AddFace(a, b, c);
    if (withEdges) {
        AddWireEdge(a, b);
        AddWireEdge(b, c);
        AddWireEdge(c, a);
    }
}

void MeshBuilder::AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d)
{
    const int i = AddPoint(a), j = AddPoint(b), k = AddPoint(c);
    AddQuad(i, j, k, AddPoint(d));
}

void MeshBuilder::AddQuad(int a, int b, int c, int d)
{
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void MeshBuilder::AddWireEdge(const Vector3& p, const Vector3& q)
{
    const int from = AddPoint(p);
    AddWireEdge(from, AddPoint(q));
}

void MeshBuilder::AddWireEdge(int a, int b)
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
