// How a TriangleMesh is drawn.

#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/prims/Prim.h"

namespace vextral {
namespace {

/// Makes the polygons of a mesh. Each vertex is placed and projected once.
class MeshPolygons {
public:
    MeshPolygons(const MeshArrays& mesh, const Transform* transform, const ViewProjection& projection)
        : m_mesh(mesh), m_transform(transform ? *transform : Transform{}),
          m_goesByVertex(!mesh.norms.empty() && mesh.norm_tris.empty() && mesh.uv_tris.empty())
    {
        m_vertices.reserve(mesh.verts.size());
        for (int i = 0; i < std::ssize(mesh.verts); ++i) {
            SurfaceVertex& vertex = m_vertices.emplace_back();
            vertex.local_point = mesh.verts[i];
            vertex.world_point = m_transform.TransformPoint(vertex.local_point);
            projection.Project(vertex);
            if (m_goesByVertex) {
                FillVertex(vertex, mesh.norms[i], mesh.uvs.empty() ? nullptr : &mesh.uvs[i]);
                vertex.shared_index = i;
            }
        }
    }

    /// False for a triangle that is not finite.
    bool Fill(size_t triangle, SurfacePolygon& polygon) const
    {
        for (int corner = 0; corner < 3; ++corner)
            polygon.v[corner] = m_vertices[m_mesh.tris[triangle][corner]];
        if (!m_goesByVertex)
            FillCorners(triangle, polygon);
        return (polygon.v[0].local_point + polygon.v[1].local_point + polygon.v[2].local_point).IsFinite();
    }

private:
    void FillCorners(size_t triangle, SurfacePolygon& polygon) const
    {
        // A mesh without normals is drawn with the reverse of the normal that it is traced with.
        const bool isFlat = m_mesh.norms.empty();
        const RtVector face = isFlat ? -m_mesh.FaceNormal(triangle) : RtVector{};
        const IndexTriple* uvs = m_mesh.UvIndices(triangle);
        for (int corner = 0; corner < 3; ++corner)
            FillVertex(polygon.v[corner], isFlat ? face : m_mesh.norms[m_mesh.NormalIndices(triangle)[corner]],
                       uvs ? &m_mesh.uvs[(*uvs)[corner]] : nullptr);
    }

    void FillVertex(SurfaceVertex& vertex, const RtVector& normal, const RtVector* uv) const
    {
        vertex.normal = m_transform.TransformNormal(normal);
        vertex.u = uv ? uv->x : vertex.local_point.x;
        vertex.v = uv ? uv->y : vertex.local_point.z;
    }

    const MeshArrays& m_mesh;
    Transform m_transform;
    bool m_goesByVertex; ///< all corners at a vertex have the same normal and uv
    std::vector<SurfaceVertex> m_vertices;
};

} // namespace

bool TriangleMesh::Tesselate(PolygonTarget& target, const Prim& prim) const
{
    const MeshPolygons polygons(m_arrays, prim.CurrentTransform(), target.Projection());
    SurfacePolygon polygon;
    polygon.n = 3;
    for (size_t triangle = 0; triangle < m_arrays.tris.size(); ++triangle)
        if (polygons.Fill(triangle, polygon) && target.ScanProjectedPolygon(&prim, polygon, true))
            return true;
    return false;
}

} // namespace vextral
