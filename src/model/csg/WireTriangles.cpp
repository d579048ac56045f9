#include "model/csg/WireTriangles.h"

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/FeatureEdges.h"
#include "foundation/mesh/PointList.h"
#include "geometry/StaticBoxTree.h"

namespace zelto {

namespace {

constexpr double kFeatureAngle = 1.0;

/// Finds where a face goes on beyond the side of a triangle that shares that side with no other: a cut may end in the
/// middle of a neighbour's side.
class FlatSurroundings {
public:
    FlatSurroundings(std::span<const Vector3> vertices, std::span<const IndexTriangle> triangles)
        : m_vertices(vertices), m_triangles(triangles)
    {
        std::vector<StaticBoxTree::Entry> entries;
        for (int index = 0; index < std::ssize(triangles); ++index) {
            RangeBox box;
            for (const int corner : triangles[index])
                box.Widen({ToCsgPoint(vertices[corner]), ToCsgPoint(vertices[corner])});
            entries.push_back({box, index});
        }
        m_tree = StaticBoxTree(entries);
    }

    bool GoesOnBeyond(int triangle, const Vector3& from, const Vector3& to) const
    {
        constexpr double kStep = 0.001; // in lengths of the side
        const Vector3 normal = NormalOf(triangle);
        const Vector3 outwards = CrossProduct(to - from, normal) * kStep;
        const Vector3 beyond = (from + to) / 2 + outwards, room(outwards.Length());
        std::vector<int> near;
        m_tree.Query({ToCsgPoint(beyond - room), ToCsgPoint(beyond + room)}, near);
        return std::ranges::any_of(near, [&](int other) {
            return DotProduct(NormalOf(other), normal) > std::cos(kFeatureAngle * DegToRad) &&
                   Holds(other, beyond, room.x);
        });
    }

private:
    const Vector3& CornerOf(int triangle, int corner) const { return m_vertices[m_triangles[triangle][corner % 3]]; }

    Vector3 NormalOf(int triangle) const
    {
        const Vector3& first = CornerOf(triangle, 0);
        Vector3 normal = CrossProduct(CornerOf(triangle, 1) - first, CornerOf(triangle, 2) - first);
        normal.SetLength(1);
        return normal;
    }

    bool Holds(int triangle, const Vector3& point, double tolerance) const
    {
        const Vector3 normal = NormalOf(triangle);
        bool holds = std::abs(DotProduct(point - CornerOf(triangle, 0), normal)) < tolerance;
        for (int corner = 0; corner < 3; ++corner) {
            const Vector3& from = CornerOf(triangle, corner);
            holds = holds && DotProduct(CrossProduct(CornerOf(triangle, corner + 1) - from, point - from), normal) >= 0;
        }
        return holds;
    }

    std::span<const Vector3> m_vertices;
    std::span<const IndexTriangle> m_triangles;
    StaticBoxTree m_tree;
};

/// The sides at which the surface bends.
std::vector<WireEdge> FindCreases(std::span<const Vector3> vertices, std::span<const IndexTriangle> triangles)
{
    EdgeList edges = FindFeatureEdges(vertices, triangles, kFeatureAngle);
    const FlatSurroundings surroundings(vertices, triangles);
    std::vector<int> sharing(edges.GetCount());
    std::vector<bool> isFlat(edges.GetCount());
    for (int triangle = 0; triangle < std::ssize(triangles); ++triangle) {
        for (int corner = 0; corner < 3; ++corner) {
            const int from = triangles[triangle][corner], to = triangles[triangle][(corner + 1) % 3];
            if (!edges.Find(from, to))
                continue;
            const int edge = edges.FindOrAdd(from, to);
            isFlat[edge] = ++sharing[edge] == 1 && surroundings.GoesOnBeyond(triangle, vertices[from], vertices[to]);
        }
    }
    std::vector<WireEdge> creases;
    for (int edge = 0; edge < edges.GetCount(); ++edge) {
        if (!isFlat[edge])
            creases.push_back(edges.GetAt(edge));
    }
    return creases;
}

Vector3 ToVector(const CsgPoint& point)
{
    return {point[0], point[1], point[2]};
}

} // namespace

CsgPoint ToCsgPoint(const Vector3& vector)
{
    const auto narrow = [](double number) {
        return std::abs(number) <= std::numeric_limits<float>::max() ? static_cast<float>(number)
                                                                     : RangeBox::kBeyondAll;
    };
    return {narrow(vector.x), narrow(vector.y), narrow(vector.z)};
}

void AppendTriangles(SolidTriangles& list, const MeshData& mesh, const Matrix4& placement, int32_t source,
                     bool keepSources)
{
    const NormalMatrix normalMatrix(placement);
    // Most corners have the same normal as the one before them at their vertex.
    struct LastCorner {
        int normal = -1;
        int index = 0;
    };
    std::vector<LastCorner> last(mesh.vertices.size());

    for (const WireFace& face : mesh.faces) {
        const bool keepsSource = (keepSources && face.source) || face.source == kUnseen;
        const int64_t tag = (keepsSource ? face.source : source) + (int64_t(face.material) << 32);
        for (int third = 2; third < face.CornerCount(); ++third) {
            const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
            const auto addCorner = [&](int corner) {
                const int given = face.normals[corner] < std::ssize(mesh.normals) ? face.normals[corner] : -1;
                LastCorner& known = last[face.vertices[corner]];
                if (given < 0 || given != known.normal) {
                    const Vector3 normal =
                        given < 0 ? CrossProduct(at(third - 1) - at(0), at(third) - at(0)) : mesh.normals[given];
                    known = {given,
                             list.AddVertex({ToCsgPoint(at(corner) * placement), ToCsgPoint(normalMatrix(normal))})};
                }
                return known.index;
            };
            CornerIndices corners{addCorner(0), addCorner(third - 1), addCorner(third)};
            if (normalMatrix.Mirrors())
                std::swap(corners[1], corners[2]);
            list.AddTriangle(corners, tag);
        }
    }
}

MeshData BuildMeshFromTriangles(const SolidTriangles& list)
{
    struct Indices {
        int position = -1;
        int normal = -1;
    };
    std::vector<Indices> byVertex(list.GetVertices().size());
    PointList positions, normals;
    positions.Reserve(byVertex.size());
    normals.Reserve(byVertex.size());
    const auto indicesOf = [&](int index) {
        if (const CsgVertex& vertex = list.GetVertices()[index]; byVertex[index].position < 0) {
            const Vector3 normal = IsFinite(vertex.normal) ? ToVector(vertex.normal).Normalized() : Vector3();
            byVertex[index] = {positions.Add(ToVector(vertex.position)), normals.Add(normal)};
        }
        return byVertex[index];
    };

    MeshData mesh;
    mesh.faces.reserve(list.Count());
    std::vector<IndexTriangle> triangles;
    for (int index = 0; index < list.Count(); ++index) {
        const CornerIndices& corners = list.GetCorners()[index];
        if (!std::ranges::all_of(corners, [&](int vertex) { return IsFinite(list.GetVertices()[vertex].position); }))
            continue;
        const Indices a = indicesOf(corners[0]), b = indicesOf(corners[1]), c = indicesOf(corners[2]);
        if (a.position == b.position || b.position == c.position || c.position == a.position)
            continue;
        WireFace& face = mesh.AddFace(a.position, b.position, c.position);
        face.normals = {a.normal, b.normal, c.normal, -1};
        const int64_t tag = list.GetTags()[index];
        face.source = static_cast<int32_t>(tag);
        face.material = static_cast<int16_t>((tag - face.source) >> 32);
        triangles.push_back({a.position, b.position, c.position});
    }
    if (mesh.faces.empty())
        return {};
    mesh.vertices = positions.Detach();
    mesh.normals = normals.Detach();
    mesh.edges = FindCreases(mesh.vertices, triangles);
    return mesh;
}

} // namespace zelto
