/*
 * Lines and faces wait in batches until MergeWaiting turns their points into shared indices of one
 * mesh. AddFace is the single way in, for lines too, and Finish merges the last incomplete batch
 * before it hands the lists over. Merging follows the order of arrival, and a face brings its own
 * edges and is flipped where its winding contradicts its normals.
 */
#include "plugins/objects/LoosePolygons.h"

#include "plugins/objects/MeshDraft.h"

#include <utility>

namespace zelto {

namespace {

/// Outwards for a face whose corners run counter-clockwise, as the panes and CSG want them.
Vector3 WindingNormal(const LooseFace& face)
{
    const auto& at = face.corners;
    // The cross product of a quad's diagonals. In a triangle the last corner is also the third, so
    // (0,0), (1,0), (0,1) gives (0,1) x (-1,1), which is +1 along z.
    return CrossProduct(at[2] - at[0], at[face.cornerCount - 1] - at[1]);
}

std::array<Vector3, 4> NormalsOf(const LooseFace& face)
{
    std::array<Vector3, 4> normals;
    if (face.normals)
        normals = *face.normals;
    else
        normals.fill(CrossProduct(face.corners[2] - face.corners[0], face.corners[1] - face.corners[0]).Normalized());
    if (face.reversed) {
        for (Vector3& normal : normals)
            normal = Vector3() - normal;
    }
    return normals;
}

} // namespace

void LoosePolygons::Reserve(size_t points, size_t edges, size_t faces)
{
    m_points.Reserve(points);
    m_edges.Reserve(points, edges);
    m_faces.reserve(faces);
}

void LoosePolygons::AddLine(const Vector3& from, const Vector3& to)
{
    AddFace({.cornerCount = 2, .corners = {from, to}});
}

void LoosePolygons::AddFace(const LooseFace& face)
{
    for (int corner = 0; corner < face.cornerCount; ++corner)
        m_points.Prefetch(face.corners[corner]);
    m_waiting.push_back(face);
    if (m_waiting.size() == kBatch)
        MergeWaiting();
}

void LoosePolygons::MergeWaiting()
{
    for (const LooseFace& each : m_waiting)
        each.cornerCount == 2 ? MergeLine(each) : MergeFace(each);
    m_waiting.clear();
}

void LoosePolygons::MergeLine(const LooseFace& line)
{
    const int first = m_points.Add(line.corners[0]);
    const int second = m_points.Add(line.corners[1]);
    if (first != second)
        m_edges.FindOrAdd(first, second);
}

void LoosePolygons::MergeFace(const LooseFace& loose)
{
    const int count = loose.cornerCount;
    WireFace face;
    for (int corner = 0; corner < count; ++corner)
        face.vertices[corner] = m_points.Add(loose.corners[corner]);
    // Corners are compared by their merged indices. The points of a dropped face have been added
    // by then and stay in the mesh, but it adds no edges.
    if (HasEqualCorners(face))
        return;

    const std::array<Vector3, 4> normals = NormalsOf(loose);
    Vector3 outwards;
    for (int corner = 0; corner < count; ++corner) {
        face.normals[corner] = corner == 0 || loose.normals ? m_normals.Add(normals[corner]) : face.normals[0];
        if (loose.texCoords)
            face.texCoords[corner] = m_texCoords.Add((*loose.texCoords)[corner]);
        m_edges.FindOrAdd(face.vertices[corner], face.vertices[(corner + 1) % count]);
        outwards = outwards + normals[corner];
    }
    // Without normals of its own, the triangle (0,0), (1,0), (0,1) gets the normal -z against a
    // winding of +z, so the agreement is negative and it is flipped. When reversed, both are +z
    // and it stays.
    const double agreement = DotProduct(WindingNormal(loose), outwards);
    if (agreement < 0 || (agreement == 0 && loose.reversed))
        FlipFace(face);
    m_faces.push_back(face);
}

MeshData LoosePolygons::Finish()
{
    MergeWaiting();
    // Faces without texture coordinates take the first, when others have brought any.
    for (WireFace& face : m_faces) {
        if (face.texCoords[0] < 0 && m_texCoords.GetCount() > 0)
            face.texCoords = {0, 0, 0, -1};
    }
    return {m_points.Detach(), m_normals.Detach(), m_texCoords.Detach(), m_edges.Detach(), std::exchange(m_faces, {})};
}

} // namespace zelto
