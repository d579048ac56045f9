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
    if (!entry.geometry)
        entry = {wire.GetSharedMesh(), std::make_shared<WireGeometry>(wire.GetMesh(), m_spare.get())};
    entry.framesUnused = 0;
    return *entry.geometry;
}

void GeometryCache::Prune()
{
    std::shared_ptr<WireGeometry> largest;
    for (auto& [revision, entry] : m_byRevision)
        ++entry.framesUnused;
    std::erase_if(m_byRevision, [&](const auto& entry) {
        const auto& [weakMesh, geometry, framesUnused] = entry.second;
        const std::shared_ptr<const WireMesh> mesh = weakMesh.lock();
        // An edit mode or a plugin may keep a mesh alive that no wire shows.
        const bool isStale = !mesh || mesh->GetRevision() != entry.first || framesUnused > kFramesKept;
        if (isStale && geometry && (!largest || geometry->points.size() > largest->points.size()))
            largest = geometry;
        return isStale;
    });
    // Moved into another, since the buffers on the graphics card go when their geometry does.
    if (largest)
        m_spare = std::make_shared<WireGeometry>(std::move(*largest));
}

} // namespace zelto
