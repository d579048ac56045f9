// How a TriangleMesh is drawn.

#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/prims/Prim.h"

#include <bit>

namespace vextral {
namespace {

/// Makes the polygons of a mesh. The vertices that were placed and projected last are kept: neighbours use them again,
/// and memory for all would cost more than it saves.
class MeshPolygons {
public:
    MeshPolygons(const MeshArrays& mesh, const Transform* transform, const ViewProjection& projection)
        : m_mesh(mesh), m_transform(transform ? *transform : Transform{}), m_projection(projection),
          m_goesByVertex(!mesh.norms.empty() && mesh.norm_tris.empty() && mesh.uv_tris.empty()),
          m_placed(std::bit_ceil(std::min(mesh.verts.size(), kMostPlaced)))
    {
    }

    /// False for a triangle that is not finite.
    bool Fill(size_t triangle, SurfacePolygon& polygon)
    {
        for (int corner = 0; corner < 3; ++corner)
            polygon.v[corner] = Place(m_mesh.tris[triangle][corner]);
        if (!m_goesByVertex)
            FillCorners(triangle, polygon);
        return (polygon.v[0].local_point + polygon.v[1].local_point + polygon.v[2].local_point).IsFinite();
    }

private:
    static constexpr size_t kMostPlaced = 8192;

    struct Placed {
        int index = -1;
        SurfaceVertex vertex;
    };

    const SurfaceVertex& Place(int index)
    {
        auto& [placedIndex, vertex] = m_placed[size_t(index) & (m_placed.size() - 1)];
        if (placedIndex != index) {
            placedIndex = index;
            vertex.local_point = m_mesh.verts[index];
            vertex.world_point = m_transform.TransformPoint(vertex.local_point);
            m_projection.Project(vertex);
            if (m_goesByVertex) {
                FillVertex(vertex, m_mesh.norms[index], m_mesh.uvs.empty() ? nullptr : &m_mesh.uvs[index]);
                vertex.shared_index = index;
            }
        }
        return vertex;
    }

    void FillCorners(size_t triangle, SurfacePolygon& polygon) const
    {
        // See Prim::SendsReverseNormals.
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
    const ViewProjection& m_projection;
    bool m_goesByVertex;          ///< all corners at a vertex have the same normal and uv
    std::vector<Placed> m_placed; ///< by the last bits of the index
};

} // namespace

bool TriangleMesh::Tesselate(PolygonTarget& target, const Prim& prim) const
{
    MeshPolygons polygons(m_arrays, prim.CurrentTransform(), target.Projection());
    SurfacePolygon polygon;
    polygon.n = 3;
    for (size_t triangle = 0; triangle < m_arrays.tris.size(); ++triangle)
        if (polygons.Fill(triangle, polygon) && target.ScanProjectedPolygon(&prim, polygon, true))
            return true;
    return false;
}

} // namespace vextral
