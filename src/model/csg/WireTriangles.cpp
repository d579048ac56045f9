#include "model/csg/WireTriangles.h"

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/FeatureEdges.h"
#include "foundation/mesh/PointList.h"

namespace zelto {

namespace {

constexpr double kFeatureAngle = 1.0;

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
            list.AddTriangle(corners, keepSources && face.source ? face.source : source);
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
        face.source = list.GetTags()[index];
        triangles.push_back({a.position, b.position, c.position});
    }
    if (mesh.faces.empty())
        return {};
    mesh.vertices = positions.Detach();
    mesh.normals = normals.Detach();
    mesh.edges = FindFeatureEdges(mesh.vertices, triangles, kFeatureAngle).Detach();
    return mesh;
}

} // namespace zelto
