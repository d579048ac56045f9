#include "foundation/mesh/MeshData.h"

#include "foundation/mesh/EdgeList.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr std::array kCornerValues = {&WireFace::vertices, &WireFace::normals, &WireFace::texCoords,
                                      &WireFace::cornerTags, &WireFace::cornerExtras};

/// The triangle's normal, as long as twice its area.
Vector3 TriangleVector(const MeshData& mesh, const WireFace& face, int b, int c)
{
    const Vector3& first = mesh.vertices[face.vertices[0]];
    return CrossProduct(mesh.vertices[face.vertices[b]] - first, mesh.vertices[face.vertices[c]] - first);
}

/// The normal goes to that place.
void MakeFlat(MeshData& mesh, WireFace& face, int32_t normal)
{
    mesh.normals[normal] = mesh.GetFaceNormal(face);
    face.normals.fill(-1);
    std::fill_n(face.normals.begin(), face.CornerCount(), normal);
}

/// How far along the ray, in lengths of `direction`, it meets the triangle.
std::optional<double> HitTriangle(const Vector3& origin, const Vector3& direction, const Vector3& a, const Vector3& b,
                                  const Vector3& c)
{
    const Vector3 ab = b - a, ac = c - a, fromA = origin - a;
    const Vector3 p = CrossProduct(direction, ac), q = CrossProduct(fromA, ab);
    const double determinant = DotProduct(ab, p);
    if (determinant == 0)
        return std::nullopt;
    const double u = DotProduct(fromA, p) / determinant;
    const double v = DotProduct(direction, q) / determinant;
    const double t = DotProduct(ac, q) / determinant;
    constexpr double kSlack = 1e-12; // No ray slips between two triangles.
    return u >= -kSlack && v >= -kSlack && u + v <= 1 + kSlack && t >= 0 ? std::optional(t) : std::nullopt;
}

void ShiftIndices(std::array<int32_t, 4>& indices, std::size_t by)
{
    for (int32_t& index : indices)
        index += index >= 0 ? static_cast<int32_t>(by) : 0;
}

void AddSides(EdgeList& list, std::span<const WireFace> faces)
{
    for (const WireFace& face : faces) {
        for (int corner = 0, corners = face.CornerCount(); corner < corners; ++corner) {
            const int from = face.vertices[corner], to = face.vertices[(corner + 1) % corners];
            if (from != to)
                list.FindOrAdd(from, to);
        }
    }
}

} // namespace

void WireFace::CopyCorner(int from, int to)
{
    for (const auto values : kCornerValues)
        (this->*values)[to] = (this->*values)[from];
    sideTags[to] = sideTags[from];
}

void FlipFace(WireFace& face)
{
    const int corners = face.CornerCount();
    for (const auto values : kCornerValues)
        std::swap((face.*values)[1], (face.*values)[corners - 1]);
    std::reverse(face.sideTags.begin(), face.sideTags.begin() + corners);
}

NormalMatrix::NormalMatrix(const Matrix4& m)
    : m_rows{CrossProduct(m.Row(1), m.Row(2)), CrossProduct(m.Row(2), m.Row(0)), CrossProduct(m.Row(0), m.Row(1))},
      m_mirrors(DotProduct(m_rows[2], m.Row(2)) < 0)
{
}

Vector3 NormalMatrix::operator()(const Vector3& normal) const
{
    Vector3 moved = m_rows[0] * normal.x + m_rows[1] * normal.y + m_rows[2] * normal.z;
    moved.SetLength(m_mirrors ? -1 : 1);
    return moved;
}

WireFace& MeshData::AddFace(int a, int b, int c, int d)
{
    WireFace& face = faces.emplace_back();
    face.vertices = {a, b, c, d};
    return face;
}

void MeshData::DeleteFace(int index)
{
    faces.erase(faces.begin() + index);
}

FaceKinds MeshData::CountFaceKinds() const
{
    FaceKinds kinds;
    for (const WireFace& face : faces)
        ++(face.CornerCount() == 3 ? kinds.triangles : kinds.quads);
    return kinds;
}

void MeshData::BuildEdges()
{
    EdgeList list;
    list.Reserve(vertices.size(), vertices.size() + faces.size());
    AddSides(list, faces);
    edges = list.Detach();
}

void MeshData::AddMissingEdges()
{
    EdgeList list;
    list.Reserve(vertices.size(), vertices.size() + faces.size());
    for (const WireEdge& edge : edges)
        list.FindOrAdd(edge.from, edge.to);
    const int known = list.GetCount();
    AddSides(list, faces);
    edges.insert(edges.end(), list.GetAll().begin() + known, list.GetAll().end());
}

void MeshData::ComputeNormals()
{
    normals.clear();
    normals.reserve(faces.size());
    for (WireFace& face : faces)
        AddNormal(face);
}

void MeshData::AddNormal(WireFace& face)
{
    normals.emplace_back();
    MakeFlat(*this, face, static_cast<int32_t>(normals.size()) - 1);
}

void MeshData::RenewNormals(const std::vector<bool>& hasMoved)
{
    std::vector<WireFace*> around;
    std::vector<bool> isTaken(normals.size());
    for (WireFace& face : faces) {
        const auto corners = std::span(face.vertices).first(face.CornerCount());
        if (std::ranges::any_of(corners, [&](int32_t vertex) { return hasMoved[vertex]; })) {
            around.push_back(&face);
            continue;
        }
        for (const int32_t normal : face.normals)
            if (normal >= 0)
                isTaken[normal] = true;
    }
    // The places of normals that are no longer used serve again, and all others stay: the next step of a drag changes
    // no face, and a step of Undo shares what it can.
    std::vector<int32_t> unused;
    for (WireFace* face : around) {
        for (const int32_t normal : face->normals) {
            if (normal >= 0 && !isTaken[normal]) {
                isTaken[normal] = true;
                unused.push_back(normal);
            }
        }
        if (unused.empty()) {
            AddNormal(*face);
        } else {
            MakeFlat(*this, *face, unused.back());
            unused.pop_back();
        }
    }
}

Vector3 MeshData::GetFaceNormal(const WireFace& face) const
{
    constexpr double kLeastShare = 1e-6; // Where the sides cross in the middle, the halves cancel out.
    Vector3 normal = TriangleVector(*this, face, 1, 2);
    if (face.CornerCount() == 4) {
        // By its area: one half may have none, or be turned over by a corner that points inwards.
        const Vector3 whole = normal + TriangleVector(*this, face, 2, 3);
        if (whole.LengthSquared() > Square(kLeastShare) * normal.LengthSquared())
            normal = whole;
    }
    normal.SetLength(1);
    return normal;
}

Vector3 MeshData::GetFaceCentre(const WireFace& face, std::span<const Vector3> otherVertices) const
{
    const std::span<const Vector3> points = otherVertices.empty() ? vertices : otherVertices;
    Vector3 sum;
    for (int corner = 0; corner < face.CornerCount(); ++corner)
        sum += points[face.vertices[corner]];
    return sum / face.CornerCount();
}

void MeshData::UntwistQuad(WireFace& face) const
{
    if (face.CornerCount() == 3)
        return;
    for (const int corner : {2, 1}) {
        if (DotProduct(TriangleVector(*this, face, 1, 2), TriangleVector(*this, face, 2, 3)) >= 0)
            return;
        std::swap(face.vertices[corner], face.vertices[corner + 1]);
    }
}

void MeshData::Flip()
{
    for (Vector3& normal : normals)
        normal = -normal;
    for (WireFace& face : faces)
        FlipFace(face);
}

std::optional<FaceHit> MeshData::PickFace(const Vector3& origin, const Vector3& direction) const
{
    const Vector3 unit = direction.Normalized();
    std::optional<FaceHit> nearest;
    for (int index = 0; index < std::ssize(faces); ++index) {
        const WireFace& face = faces[index];
        if (face.flags & WireFace::kHidden)
            continue;
        for (int last = 2; last < face.CornerCount(); ++last) {
            const auto distance = HitTriangle(origin, unit, vertices[face.vertices[0]],
                                              vertices[face.vertices[last - 1]], vertices[face.vertices[last]]);
            if (distance && (!nearest || *distance < nearest->distance))
                nearest = FaceHit{index, origin + unit * *distance, *distance};
        }
    }
    return nearest;
}

void MeshData::Transform(const Matrix4& matrix)
{
    const NormalMatrix normalMatrix(matrix);
    for (Vector3& vertex : vertices)
        TransformPoint(vertex, matrix);
    std::ranges::transform(normals, normals.begin(), normalMatrix);
    if (normalMatrix.Mirrors())
        std::ranges::for_each(faces, FlipFace);
}

void MeshData::Append(const MeshData& other)
{
    if (&other == this)
        return Append(MeshData(other));

    const auto firstVertex = static_cast<int32_t>(vertices.size());
    for (const WireEdge& edge : other.edges)
        edges.push_back({edge.from + firstVertex, edge.to + firstVertex, edge.flags});
    for (WireFace face : other.faces) {
        ShiftIndices(face.vertices, vertices.size());
        ShiftIndices(face.normals, normals.size());
        ShiftIndices(face.texCoords, texCoords.size());
        faces.push_back(face);
    }
    for (const auto points : {&MeshData::vertices, &MeshData::normals, &MeshData::texCoords})
        (this->*points).insert((this->*points).end(), (other.*points).begin(), (other.*points).end());
}

} // namespace zelto
