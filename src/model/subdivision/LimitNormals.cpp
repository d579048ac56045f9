/*
 * Gives the corners of a subdivided mesh normals taken from the tangents of the limit surface. The
 * half-edges are walked in order, four to a face; for each one the ring round its starting vertex
 * is collected, weighted by a stencil into two tangents, and these are crossed. Where that fails,
 * the face normals of the ring are summed instead. Results are remembered by vertex or by sector,
 * so a ring is not worked out again for each of its corners.
 */
#include "model/subdivision/LimitNormals.h"

#include "model/subdivision/LimitStencil.h"
#include "model/subdivision/SubdTopology.h"
#include "model/subdivision/SubdivisionProgress.h"

#include <optional>

namespace zelto {

namespace {

/// Tangents that enclose less than this angle, in radians, span no plane.
constexpr double kMinTangentAngle = 1e-9;

class LimitNormals {
public:
    LimitNormals(MeshData& mesh, const SubdTopology& topology)
        : m_mesh(mesh), m_topology(topology), m_ofVertex(mesh.vertices.size(), kNoIndex),
          m_ofSector(topology.GetHalfEdgeCount(), kNoIndex)
    {
    }

    /// The index of the normal for the corner at which the half-edge starts.
    int ComputeLimitNormal(int half)
    {
        const int vertex = m_topology[half].from;
        if (!m_topology.GetVertex(vertex).SplitsIntoSectors()) {
            if (m_ofVertex[vertex] == kNoIndex)
                m_ofVertex[vertex] = Append(NormalOfRing(half, false));
            return m_ofVertex[vertex];
        }
        // Another corner of this sector was here before: its normal is copied, so that each corner
        // on a crease has an index of its own.
        if (m_ofSector[half] != kNoIndex)
            return Append(m_mesh.normals[m_ofSector[half]]);
        const int index = Append(NormalOfRing(half, true));
        // Has to follow `NormalOfRing` directly, as `m_ring` is overwritten by the next ring.
        for (const int entry : m_ring.entries)
            m_ofSector[entry] = index;
        return index;
    }

private:
    int Append(Vector3 normal)
    {
        m_mesh.normals.push_back(normal);
        return static_cast<int>(m_mesh.normals.size() - 1);
    }

    Vector3 NormalOfRing(int half, bool isSector)
    {
        // Fills `m_ring`, which `NormalOfTangents` and `Apply` then read.
        m_topology.CollectRing(half, isSector, m_ring);
        if (const auto normal = NormalOfTangents(isSector))
            return *normal;

        Vector3 sum;
        for (const int entry : m_ring.entries)
            sum += m_mesh.GetFaceNormal(m_mesh.faces[entry / 4]);
        // Two faces that lie back to back cancel out.
        if (sum.NearlyEquals({}))
            sum = m_mesh.GetFaceNormal(m_mesh.faces[half / 4]);
        return sum.IsFinite() ? sum.Normalized() : Vector3();
    }

    /// Nothing where no stencil fits the ring, or its tangents span no plane.
    std::optional<Vector3> NormalOfTangents(bool isSector)
    {
        const int count = static_cast<int>(m_ring.entries.size());
        if (m_ring.closed && (isSector || count < 3))
            return std::nullopt;
        const LimitStencil& stencil = m_ring.closed ? m_stencils.GetInterior(count) : m_stencils.GetBoundary(count);
        const Vector3 first = Apply(stencil.first), second = Apply(stencil.second);
        const Vector3 normal = CrossProduct(second, first);
        const double area = normal.LengthSquared();
        // The squared length of a cross product is both squared lengths times the squared sine,
        // and for so small an angle the sine equals the angle. Written as a negation so that NaN
        // fails too, as do tangents of length 0.
        if (!std::isfinite(area) || !(area > Square(kMinTangentAngle) * first.LengthSquared() * second.LengthSquared()))
            return std::nullopt;
        return normal / std::sqrt(area);
    }

    /// The weights sum to 0, so all is measured from the vertex itself.
    Vector3 Apply(const StencilMask& mask) const
    {
        const std::vector<Vector3>& points = m_mesh.vertices;
        const Vector3& centre = points[m_topology[m_ring.entries.front()].from];
        Vector3 sum;
        for (size_t i = 0; i < m_ring.entries.size(); ++i) {
            const int entry = m_ring.entries[i];
            // The far end of the edge gets an edge weight, and the end of the half-edge after it,
            // the next corner of the same face, gets a face weight.
            sum += (points[m_topology[entry].to] - centre) * mask.edges[i];
            sum += (points[m_topology[m_topology.Next(entry)].to] - centre) * mask.faces[i];
        }
        // An open ring has one edge more than faces, two faces having three edges. The last one is
        // reached backwards from the last face.
        if (!m_ring.closed)
            sum += (points[m_topology[m_topology.Prev(m_ring.entries.back())].from] - centre) * mask.edges.back();
        return sum;
    }

    MeshData& m_mesh;
    const SubdTopology& m_topology;
    // `kNoIndex` until the vertex's normal has been computed.
    std::vector<int> m_ofVertex;
    std::vector<int> m_ofSector; // by half-edge
    LimitStencilCache m_stencils;
    SubdRing m_ring;
};

} // namespace

void ComputeLimitNormals(MeshData& mesh, const SubdTopology& topology, Progress& progress)
{
    LimitNormals normals(mesh, topology);
    mesh.normals.clear();
    // Enough for smooth vertices; creases append more.
    mesh.normals.reserve(mesh.vertices.size());
    for (int half = 0; half < topology.GetHalfEdgeCount(); ++half) {
        StepAt(half, progress);
        // Half-edge 11 is corner 3 of face 2. A half-edge whose `corners` is 0 gets no normal.
        mesh.faces[half / 4].normals[half % 4] = topology[half].corners ? normals.ComputeLimitNormal(half) : kNoIndex;
    }
}

} // namespace zelto
