#include "views/paint/GeometryCache.h"

#include "model/Wire.h"
#include "views/paint/WireGeometry.h"

#include <string_view>

namespace zelto {
namespace {

constexpr int kFramesBetweenSweeps = 8;

/// 64 bits over everything of a mesh that shows.
uint64_t Fingerprint(const MeshData& mesh)
{
    uint64_t hash = 0;
    const auto mix = [&](uint64_t value) {
        hash = (hash ^ value) * 0x9e3779b97f4a7c15ULL;
        hash ^= hash >> 29;
    };
    const auto mixPair = [&](int32_t a, int32_t b) { mix(uint64_t(uint32_t(a)) << 32 | uint32_t(b)); };

    for (const std::vector<Vector3>* values : {&mesh.vertices, &mesh.normals, &mesh.texCoords})
        mix(std::hash<std::string_view>{}(
            {reinterpret_cast<const char*>(values->data()), values->size() * sizeof(Vector3)}));
    mix(mesh.edges.size());
    for (const WireEdge& edge : mesh.edges)
        mixPair(edge.from, edge.to);
    for (const WireFace& face : mesh.faces) {
        mixPair(face.source, face.material * 0x10000 + face.flags);
        for (const auto* indices : {&face.vertices, &face.normals, &face.texCoords}) {
            mixPair((*indices)[0], (*indices)[1]);
            mixPair((*indices)[2], (*indices)[3]);
        }
    }
    return hash;
}

} // namespace

const std::shared_ptr<const WireGeometry>& GeometryCache::Get(const Wire& wire)
{
    Entry& entry = m_byRevision[wire.GetRevision()];
    entry.used = true;
    if (!entry.geometry) {
        std::weak_ptr<const WireGeometry>& shared = m_byContent[Fingerprint(wire.GetMesh())];
        entry.geometry = shared.lock();
        if (!entry.geometry)
            shared = entry.geometry = std::make_shared<const WireGeometry>(wire.GetMesh());
    }
    return entry.geometry;
}

void GeometryCache::EndFrame()
{
    if (++m_frames < kFramesBetweenSweeps)
        return;
    m_frames = 0;
    for (auto entry = m_byRevision.begin(); entry != m_byRevision.end();)
        entry = std::exchange(entry->second.used, false) ? std::next(entry) : m_byRevision.erase(entry);
    std::erase_if(m_byContent, [](const auto& entry) { return entry.second.expired(); });
}

} // namespace zelto
