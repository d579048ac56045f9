#include "renderer/meshes/LoopSubdivision.h"

#include "renderer/support/DebugOutput.h"

#include <algorithm>
#include <numeric>

namespace vextral {
namespace {

struct LoopEdge {
    int v0, v1; ///< v0 < v1
    int t0, t1; ///< the triangles on it; t1 is -1 on the boundary
};

/// The edges of a mesh, in the order of their vertices.
struct EdgeTable {
    explicit EdgeTable(const MeshArrays& mesh);

    std::vector<LoopEdge> edges;
    std::vector<IndexTriple> edges_of_triangle; ///< edge k runs from corner k to the next
};

EdgeTable::EdgeTable(const MeshArrays& mesh) : edges_of_triangle(mesh.tris.size())
{
    struct Side {
        int v1, triangle, corner;

        auto operator<=>(const Side&) const = default;
    };
    const auto forEachSide = [&](auto visit) {
        for (int t = 0; t < std::ssize(mesh.tris); ++t) {
            for (int corner = 0; corner < 3; ++corner) {
                const auto [v0, v1] = std::minmax(mesh.tris[t][corner], mesh.tris[t][(corner + 1) % 3]);
                visit(v0, Side{v1, t, corner});
            }
        }
    };

    // The sides are dealt out to their smaller vertex, so that only those of one vertex need sorting.
    std::vector<size_t> start(mesh.verts.size() + 1);
    forEachSide([&](int v0, const Side&) { ++start[v0]; });
    std::partial_sum(start.begin(), start.end(), start.begin());
    std::vector<Side> sides(start.back());
    forEachSide([&](int v0, const Side& side) { sides[--start[v0]] = side; });

    for (int v0 = 0; v0 < std::ssize(mesh.verts); ++v0) {
        const std::span<Side> own(sides.data() + start[v0], sides.data() + start[v0 + 1]);
        std::ranges::sort(own);
        for (const Side& side : own) {
            if (!edges.empty() && edges.back().v0 == v0 && edges.back().v1 == side.v1)
                edges.back().t1 = side.triangle;
            else
                edges.push_back({v0, side.v1, side.triangle, -1});
            edges_of_triangle[side.triangle][side.corner] = int(edges.size() - 1);
        }
    }
}

void ReportTopology(const std::vector<LoopEdge>& edges, size_t vertexCount)
{
    std::vector<std::vector<int>> neighbors(vertexCount); // ascending, as the edges are
    DebugOutput("Triangles touching each edge:\n");
    for (int number = 0; const LoopEdge& edge : edges) {
        DebugPrint("Edge %3d: [%d,%d] - %d, %d\n", number++, edge.v0, edge.v1, edge.t0, edge.t1);
        neighbors[edge.v0].push_back(edge.v1);
        neighbors[edge.v1].push_back(edge.v0);
    }
    DebugOutput("Vertices adjacent to each vertex:\n");
    for (int vertex = 0; vertex < std::ssize(neighbors); ++vertex) {
        DebugPrint("Vertex %3d: ", vertex);
        for (const int neighbor : neighbors[vertex])
            DebugPrint("%d ", neighbor);
        DebugOutput("\n");
    }
}

std::vector<RtVector> MovedVertices(std::span<const RtVector> points, const std::vector<LoopEdge>& edges)
{
    std::vector<RtVector> moved;
    moved.reserve(IndexableCount(points.size() + edges.size()));
    moved.resize(points.size());
    std::vector<int> valence(points.size());
    for (const LoopEdge& edge : edges) {
        moved[edge.v0] += points[edge.v1];
        moved[edge.v1] += points[edge.v0];
        ++valence[edge.v0];
        ++valence[edge.v1];
    }
    for (size_t i = 0; i < points.size(); ++i) {
        const double k = valence[i], beta = k > 3 ? 3 / (8 * k) : 3.0 / 16;
        moved[i] = k < 3 ? points[i] : points[i] * (1 - k * beta) + moved[i] * beta;
    }
    return moved;
}

RtVector EdgeVertex(const MeshArrays& mesh, const LoopEdge& edge)
{
    const auto opposite = [&](int t) {
        return mesh.verts[*std::ranges::find_if(mesh.tris[t], [&](int v) { return v != edge.v0 && v != edge.v1; })];
    };
    const RtVector ends = mesh.verts[edge.v0] + mesh.verts[edge.v1];
    return edge.t1 < 0 ? ends * 0.5 : ends * 0.375 + (opposite(edge.t0) + opposite(edge.t1)) * 0.125;
}

} // namespace

bool CanSubdivide(const MeshArrays& control)
{
    const auto repeats = [](const IndexTriple& t) { return t[0] == t[1] || t[1] == t[2] || t[2] == t[0]; };
    return control.IsValid() && std::ranges::none_of(control.tris, repeats);
}

MeshArrays Subdivide(const MeshArrays& control)
{
    std::vector<IndexTriple> tris;
    tris.reserve(IndexableCount(4 * control.tris.size()));
    const EdgeTable table(control);
    if (DebugOutputIsActive())
        ReportTopology(table.edges, control.verts.size());

    std::vector<RtVector> verts = MovedVertices(control.verts, table.edges);
    for (const LoopEdge& edge : table.edges)
        verts.push_back(EdgeVertex(control, edge));

    for (size_t t = 0; t < control.tris.size(); ++t) {
        const auto middle = [&](int side) { return int(control.verts.size()) + table.edges_of_triangle[t][side]; };
        const auto [a, b, c] = control.tris[t];
        const int ab = middle(0), bc = middle(1), ca = middle(2);
        tris.insert(tris.end(), {{a, ab, ca}, {ab, b, bc}, {ca, ab, bc}, {c, ca, bc}});
    }
    return {.verts = std::move(verts), .tris = std::move(tris)};
}

} // namespace vextral
