#include "plugins/objects/LoosePolygons.h"

#include "plugins/objects/MeshDraft.h"

namespace zelto {

namespace {

/// Outwards for a face whose corners run counter-clockwise, as the panes and CSG want them.
Vector3 WindingNormal(const LooseFace& face)
{
    const auto& at = face.corners;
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

void LoosePolygons::AddLine(const Vector3& from, const Vector3& to)
{
    const int first = m_points.Add(from);
    const int second = m_points.Add(to);
    if (first != second)
        m_edges.FindOrAdd(first, second);
}

void LoosePolygons::AddFace(const LooseFace& loose)
{
    const int count = loose.cornerCount;
    WireFace face;
    for (int corner = 0; corner < count; ++corner)
        face.vertices[corner] = m_points.Add(loose.corners[corner]);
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
    const double agreement = DotProduct(WindingNormal(loose), outwards);
    if (agreement < 0 || (agreement == 0 && loose.reversed))
        FlipFace(face);
    m_faces.push_back(face);
}

MeshData LoosePolygons::Finish()
{
    // Faces without texture coordinates take the first, when others have brought any.
    for (WireFace& face : m_faces) {
        if (face.texCoords[0] < 0 && m_texCoords.GetCount() > 0)
            face.texCoords = {0, 0, 0, -1};
    }
    return {m_points.Detach(), m_normals.Detach(), m_texCoords.Detach(), m_edges.Detach(), std::exchange(m_faces, {})};
}

} // namespace zelto
