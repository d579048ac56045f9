#include "foundation/mesh/FeatureEdges.h"

#include "foundation/mesh/EdgeList.h"

namespace zelto {

namespace {

constexpr int kNoSide = -1;
constexpr int kSmooth = -2;

} // namespace

EdgeList FindFeatureEdges(std::span<const Vector3> vertices, std::span<const IndexTriangle> triangles, double degrees)
{
    const double cosLimit = std::cos(degrees * DegToRad);
    EdgeList edges;
    edges.Reserve(vertices.size(), 2 * triangles.size());
    std::vector<Vector3> normals(triangles.size());
    // The sides that lie on an edge are chained, until two of them show that it is smooth.
    std::vector<int> newestSide, sideBefore(3 * triangles.size());

    for (int index = 0; index < std::ssize(triangles); ++index) {
        const IndexTriangle& corners = triangles[index];
        const Vector3& first = vertices[corners[0]];
        const Vector3 normal = CrossProduct(vertices[corners[1]] - first, vertices[corners[2]] - first);
        const double length = normal.Length();
        if (!(length > 0))
            continue;
        normals[index] = normal / length;

        for (int corner = 0; corner < 3; ++corner) {
            const int edge = edges.FindOrAdd(corners[corner], corners[(corner + 1) % 3]);
            if (edge == std::ssize(newestSide))
                newestSide.push_back(kNoSide);
            int other = cosLimit < 1 ? newestSide[edge] : kNoSide;
            while (other >= 0 && !(DotProduct(normals[other / 3], normals[index]) > cosLimit))
                other = sideBefore[other];
            const int side = 3 * index + corner;
            sideBefore[side] = std::exchange(newestSide[edge], other == kNoSide ? side : kSmooth);
        }
    }

    EdgeList features;
    for (int edge = 0; edge < edges.GetCount(); ++edge) {
        if (newestSide[edge] != kSmooth)
            features.Add(edges.GetAt(edge).from, edges.GetAt(edge).to);
    }
    return features;
}

} // namespace zelto
