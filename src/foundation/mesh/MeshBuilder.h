#pragma once

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/PointList.h"

namespace zelto {

/// Builds a mesh from loose polygons; equal points become one vertex.
class MeshBuilder {
public:
    /// The number of its vertex, for who adds several faces and edges there.
    int AddPoint(const Vector3& point) { return m_points.Add(point); }
    /// With its face normal on all corners. Skipped when two of its points are equal.
    void AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, bool withEdges = false);
    void AddTriangle(int a, int b, int c, bool withEdges = false);
    /// Two triangles, without edges.
    void AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d);
    void AddQuad(int a, int b, int c, int d);
    void AddWireEdge(const Vector3& p, const Vector3& q);
    void AddWireEdge(int a, int b);
    /// The builder is empty afterwards.
    MeshData Finish();

private:
    PointList m_points;
    EdgeList m_edges;
    MeshData m_mesh;
};

} // namespace zelto
