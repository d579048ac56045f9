#pragma once

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/PointList.h"

namespace zelto {

/// Builds a mesh from loose polygons; equal points become one vertex.
class MeshBuilder {
public:
    /// With its face normal on all corners. Skipped when two of its points are equal.
    void AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c, bool withEdges = false);
    /// Two triangles, without edges.
    void AddQuad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d);
    void AddWireEdge(const Vector3& p, const Vector3& q);
    /// The builder is empty afterwards.
    MeshData Finish();

private:
    void AddEdge(int a, int b);

    PointList m_points;
    EdgeList m_edges;
    MeshData m_mesh;
};

} // namespace zelto
