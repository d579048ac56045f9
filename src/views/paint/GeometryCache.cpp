#include "views/paint/GeometryCache.h"

#include "model/wires/Wire.h"
#include "views/paint/WireGeometry.h"

namespace zelto {

namespace {

/// Each pane paints frames of its own, and some panes may show less than others.
constexpr int kFramesKept = 8;

} // namespace

const WireGeometry& GeometryCache::Get(const Wire& wire)
{
    Entry& entry = m_byRevision[wire.GetRevision()];
    if (!entry.geometry) {
        entry = {wire.GetSharedMesh(), Make(wire.GetMesh())};
        entry.geometry->revision = wire.GetRevision();
    }
    entry.framesUnused = 0;
    return *entry.geometry;
}

std::shared_ptr<WireGeometry> GeometryCache::Make(const MeshData& mesh)
{
    if (m_forgotten.empty())
        return std::make_shared<WireGeometry>(mesh);
    const std::pair wanted(mesh.vertices.size(), GetFaceChecksum(mesh));
    if (const auto alike = m_forgotten.find(wanted); alike != m_forgotten.end()) {
        const std::shared_ptr<WireGeometry> geometry = m_forgotten.extract(alike).mapped();
        geometry->Follow(mesh);
        return geometry;
    }
    // Another one's memory serves too. The buffers on the graphics card go with what is left of it.
    const auto spare = m_forgotten.lower_bound({mesh.vertices.size(), 0});
    if (spare == m_forgotten.end())
        return std::make_shared<WireGeometry>(mesh);
    return std::make_shared<WireGeometry>(mesh, m_forgotten.extract(spare).mapped().get());
}

void GeometryCache::Prune()
{
    m_forgotten.clear();
    for (auto& [revision, entry] : m_byRevision)
        ++entry.framesUnused;
    std::erase_if(m_byRevision, [&](const auto& known) {
        const auto& [weakMesh, geometry, framesUnused] = known.second;
        const std::shared_ptr<const WireMesh> mesh = weakMesh.lock();
        // An edit mode or a plugin may keep a mesh alive that no wire shows.
        const bool isStale = !mesh || mesh->GetRevision() != known.first || framesUnused > kFramesKept;
        if (isStale && geometry)
            m_forgotten.emplace(std::pair(geometry->points.size(), geometry->faceChecksum), geometry);
        return isStale;
    });
}

} // namespace zelto
