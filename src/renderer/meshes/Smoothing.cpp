#include "renderer/meshes/Smoothing.h"

#include <algorithm>
#include <utility>

namespace vextral {
namespace {

/// A mesh whose normals and uv go by the vertex indices has all about a vertex in one place.
struct Vertex {
    RtVector position;
    RtVector uv;
    RtVector normal;
};

/// What the sort moves. The position comes along, since it mostly decides.
struct SortEntry {
    RtVector position;
    int vertex;
};

bool NeedsUnweld(const MeshArrays& mesh)
{
    const auto goesByVertex = [&](const SharedArray<RtVector>& values, const SharedArray<IndexTriple>& triples) {
        return values.size() == mesh.verts.size() && (triples.empty() || std::ranges::equal(triples, mesh.tris));
    };
    return !goesByVertex(mesh.norms, mesh.norm_tris) || !(mesh.uvs.empty() || goesByVertex(mesh.uvs, mesh.uv_tris));
}

/// Makes each corner of each triangle a vertex of its own.
std::vector<Vertex> Unweld(const MeshArrays& mesh, std::vector<IndexTriple>& tris)
{
    std::vector<Vertex> vertices;
    vertices.reserve(IndexableCount(3 * tris.size()));
    for (size_t t = 0; t < tris.size(); ++t) {
        const IndexTriple* uvs = mesh.UvIndices(t);
        for (int corner = 0; corner < 3; ++corner) {
            const RtVector& position = mesh.verts[mesh.tris[t][corner]];
            const RtVector normal = mesh.norms.empty() ? mesh.FaceNormal(t) : mesh.norms[mesh.NormalIndices(t)[corner]];
            tris[t][corner] = int(vertices.size());
            vertices.push_back({position, uvs ? mesh.uvs[(*uvs)[corner]] : position, normal.Normalized()});
        }
    }
    return vertices;
}

std::vector<Vertex> VerticesOf(const MeshArrays& mesh)
{
    std::vector<Vertex> vertices(mesh.verts.size());
    for (size_t i = 0; i < vertices.size(); ++i)
        vertices[i] = {mesh.verts[i], mesh.uvs.empty() ? mesh.verts[i] : mesh.uvs[i], mesh.norms[i]};
    return vertices;
}

/// By x, then y, then z.
int CompareVertexPositions(const RtVector& a, const RtVector& b)
{
    for (int axis = 0; axis < 3; ++axis)
        if (a[axis] != b[axis])
            return a[axis] < b[axis] ? -1 : 1;
    return 0;
}

/// The order among equal elements decides which vertex leads a group. So it must not depend on a library.
template <class Less>
void HeapSort(std::vector<SortEntry>& entries, Less less)
{
    const auto siftDown = [&](SortEntry moved, size_t place, size_t end) {
        for (size_t child; (child = 2 * place + 1) < end; place = child) {
            __builtin_prefetch(entries.data() + std::min(4 * place + 3, end));
            __builtin_prefetch(entries.data() + std::min(4 * place + 6, end));
            if (child + 1 < end && less(entries[child], entries[child + 1]))
                ++child;
            if (!less(moved, entries[child]))
                break;
            entries[place] = entries[child];
        }
        entries[place] = moved;
    };
    for (size_t place = entries.size() / 2; place-- > 0;)
        siftDown(entries[place], place, entries.size());
    for (size_t end = entries.size(); end-- > 1;)
        siftDown(std::exchange(entries[end], entries[0]), 0, end);
}

/// By position and then uv. Vertices that are not finite come last, unsorted.
std::vector<SortEntry> SortVertices(const std::vector<Vertex>& vertices)
{
    std::vector<SortEntry> sorted, others;
    sorted.reserve(vertices.size());
    for (int i = 0; i < std::ssize(vertices); ++i)
        (vertices[i].position.IsFinite() && vertices[i].uv.IsFinite() ? sorted : others)
            .push_back({vertices[i].position, i});
    HeapSort(sorted, [&](const SortEntry& a, const SortEntry& b) {
        const int order = CompareVertexPositions(a.position, b.position);
        return (order != 0 ? order : CompareVertexPositions(vertices[a.vertex].uv, vertices[b.vertex].uv)) < 0;
    });
    sorted.insert(sorted.end(), others.begin(), others.end());
    return sorted;
}

/// Welds each run of equal vertices into groups: the first that is left leads, and takes all whose normal is near
/// its own. Returns the welded vertices; `newIndex` receives where each old one went.
std::vector<Vertex> MergeVertices(const std::vector<Vertex>& vertices, double cosLimit, std::vector<int>& newIndex)
{
    const std::vector<SortEntry> sorted = SortVertices(vertices);
    std::vector<Vertex> merged;
    newIndex.assign(vertices.size(), -1);
    for (size_t first = 0; first < sorted.size(); ++first) {
        if (newIndex[sorted[first].vertex] >= 0)
            continue;
        const Vertex& seed = vertices[sorted[first].vertex];
        RtVector sum = seed.normal;
        newIndex[sorted[first].vertex] = int(merged.size());
        for (size_t next = first + 1; next < sorted.size() && sorted[next].position == seed.position; ++next) {
            const int other = sorted[next].vertex;
            if (vertices[other].uv != seed.uv)
                break;
            if (newIndex[other] < 0 && vertices[other].normal.Dot(seed.normal) > cosLimit) {
                newIndex[other] = int(merged.size());
                sum += vertices[other].normal;
            }
        }
        merged.push_back({seed.position, seed.uv, sum.Normalized()});
    }
    return merged;
}

std::vector<RtVector> Column(const std::vector<Vertex>& vertices, RtVector Vertex::*member)
{
    std::vector<RtVector> column(vertices.size());
    std::ranges::transform(vertices, column.begin(), member);
    return column;
}

} // namespace

MeshArrays Smoothed(const MeshArrays& mesh, double creaseRadians)
{
    std::vector<IndexTriple> tris(mesh.tris.begin(), mesh.tris.end());
    std::vector<int> newIndex;
    const std::vector<Vertex> merged =
        MergeVertices(NeedsUnweld(mesh) ? Unweld(mesh, tris) : VerticesOf(mesh), std::cos(creaseRadians), newIndex);
    for (IndexTriple& triangle : tris)
        for (int& index : triangle)
            index = newIndex[index];
    return {.verts = Column(merged, &Vertex::position),
            .norms = Column(merged, &Vertex::normal),
            .uvs = mesh.uvs.empty() ? std::vector<RtVector>() : Column(merged, &Vertex::uv),
            .tris = std::move(tris)};
}

} // namespace vextral
