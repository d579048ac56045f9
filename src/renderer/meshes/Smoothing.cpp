#include "renderer/meshes/Smoothing.h"

#include <algorithm>
#include <cstdint>
#include <tuple>
#include <utility>

namespace vextral {
namespace {

/// The vertices that smoothing starts from: the mesh's own if normals and uv go by them, or else one for each corner
/// of each triangle.
class LooseVertices {
public:
    explicit LooseVertices(const MeshArrays& mesh)
        : m_mesh(mesh), m_unwelded(!GoesByVertex(mesh.norms, mesh.norm_tris) ||
                                   !(mesh.uvs.empty() || GoesByVertex(mesh.uvs, mesh.uv_tris))),
          m_uvs(mesh.uvs.begin(), mesh.uvs.end())
    {
        if (!mesh.uv_tris.empty()) // a triangle without uv has its points in their place
            m_uvs.insert(m_uvs.end(), mesh.verts.begin(), mesh.verts.end());
        IndexableCount(m_uvs.size());
    }

    int Count() const { return int(IndexableCount(m_unwelded ? 3 * m_mesh.tris.size() : m_mesh.verts.size())); }
    int OfCorner(int triangle, int corner) const
    {
        return m_unwelded ? 3 * triangle + corner : m_mesh.tris[triangle][corner];
    }

    int PositionIndex(int vertex) const { return m_unwelded ? m_mesh.tris[vertex / 3][vertex % 3] : vertex; }

    const std::vector<RtVector>& Uvs() const { return m_uvs; }
    int UvIndex(int vertex) const
    {
        if (!m_unwelded)
            return vertex;
        const IndexTriple* indices = m_mesh.UvIndices(vertex / 3);
        return indices ? (*indices)[vertex % 3] : int(m_mesh.uvs.size()) + PositionIndex(vertex);
    }

    RtVector Normal(int vertex) const
    {
        if (!m_unwelded)
            return m_mesh.norms[vertex];
        const int triangle = vertex / 3;
        return (m_mesh.norms.empty() ? m_mesh.FaceNormal(triangle)
                                     : m_mesh.norms[m_mesh.NormalIndices(triangle)[vertex % 3]])
            .Normalized();
    }

private:
    bool GoesByVertex(std::span<const RtVector> values, std::span<const IndexTriple> triples) const
    {
        return values.size() == m_mesh.verts.size() && (triples.empty() || std::ranges::equal(triples, m_mesh.tris));
    }

    const MeshArrays& m_mesh;
    bool m_unwelded;
    std::vector<RtVector> m_uvs;
};

/// Numbers that compare as the vectors do by x, y and z. Those that are not finite come last, and equal nothing.
std::vector<uint32_t> Ranks(std::span<const RtVector> vectors)
{
    std::vector<uint32_t> ranks(vectors.size());
    std::vector<std::tuple<double, double, double, uint32_t>> sorted;
    sorted.reserve(vectors.size());
    for (uint32_t i = 0; i < vectors.size(); ++i) {
        if (vectors[i].IsFinite())
            sorted.emplace_back(vectors[i].x, vectors[i].y, vectors[i].z, i);
        else
            ranks[i] = uint32_t(vectors.size()) + i;
    }
    std::ranges::sort(sorted);
    for (size_t place = 1; place < sorted.size(); ++place) {
        const uint32_t before = std::get<3>(sorted[place - 1]), here = std::get<3>(sorted[place]);
        ranks[here] = ranks[before] + (vectors[here] != vectors[before]);
    }
    return ranks;
}

/// Small, since a heap sort is as slow as the memory that it jumps about in.
struct SortEntry {
    uint32_t position_rank;
    uint32_t uv_rank;
    int vertex;

    uint64_t Key() const { return uint64_t(position_rank) << 32 | uv_rank; }
};

/// The order among equal entries decides which vertex leads a group. So it must not depend on a library.
void HeapSort(std::vector<SortEntry>& entries)
{
    const auto siftDown = [&](SortEntry moved, size_t place, size_t end) {
        for (size_t child; (child = 2 * place + 1) < end; place = child) {
            for (const size_t ahead : {8 * place + 7, 8 * place + 14})
                __builtin_prefetch(entries.data() + std::min(ahead, end));
            child += entries[child].Key() < entries[std::min(child + 1, end - 1)].Key();
            if (moved.Key() >= entries[child].Key())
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

/// By position and then uv.
std::vector<SortEntry> SortVertices(const MeshArrays& mesh, const LooseVertices& loose)
{
    const std::vector<uint32_t> positions = Ranks(mesh.verts), uvs = Ranks(loose.Uvs());
    std::vector<SortEntry> entries(loose.Count());
    for (int i = 0; i < std::ssize(entries); ++i)
        entries[i] = {positions[loose.PositionIndex(i)], uvs.empty() ? 0 : uvs[loose.UvIndex(i)], i};
    HeapSort(entries);
    return entries;
}

struct MergedVertices {
    std::vector<RtVector> verts, norms, uvs;
    std::vector<int> new_index; ///< of each loose vertex
};

/// Welds each run of equal vertices into groups: the first that is left leads, and takes all whose normal is near its
/// own.
MergedVertices MergeVertices(const MeshArrays& mesh, const LooseVertices& loose, double cosLimit)
{
    const std::vector<SortEntry> sorted = SortVertices(mesh, loose);
    MergedVertices merged;
    merged.new_index.assign(sorted.size(), -1);
    merged.verts.reserve(std::min(mesh.verts.size(), sorted.size()));
    merged.norms.reserve(merged.verts.capacity());
    for (auto seed = sorted.begin(); seed != sorted.end(); ++seed) {
        if (merged.new_index[seed->vertex] >= 0)
            continue;
        const int group = merged.new_index[seed->vertex] = int(merged.verts.size());
        const RtVector leading = loose.Normal(seed->vertex);
        RtVector sum = leading;
        for (auto other = seed + 1; other != sorted.end() && other->Key() == seed->Key(); ++other) {
            if (merged.new_index[other->vertex] >= 0)
                continue;
            if (const RtVector normal = loose.Normal(other->vertex); normal.Dot(leading) > cosLimit) {
                merged.new_index[other->vertex] = group;
                sum += normal;
            }
        }
        merged.verts.push_back(mesh.verts[loose.PositionIndex(seed->vertex)]);
        merged.norms.push_back(sum.Normalized());
        if (!mesh.uvs.empty())
            merged.uvs.push_back(loose.Uvs()[loose.UvIndex(seed->vertex)]);
    }
    return merged;
}

} // namespace

MeshArrays Smoothed(const MeshArrays& mesh, double creaseRadians)
{
    const LooseVertices loose(mesh);
    MergedVertices merged = MergeVertices(mesh, loose, std::cos(creaseRadians));
    std::vector<IndexTriple> tris(mesh.tris.size());
    for (int triangle = 0; triangle < std::ssize(tris); ++triangle)
        for (int corner = 0; corner < 3; ++corner)
            tris[triangle][corner] = merged.new_index[loose.OfCorner(triangle, corner)];
    return {.verts = std::move(merged.verts),
            .norms = std::move(merged.norms),
            .uvs = std::move(merged.uvs),
            .tris = std::move(tris)};
}

} // namespace vextral
