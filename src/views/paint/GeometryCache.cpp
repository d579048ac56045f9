#include "views/paint/GeometryCache.h"

#include "model/wires/Wire.h"
#include "views/paint/WireGeometry.h"

namespace zelto {

const WireGeometry& GeometryCache::Get(const Wire& wire)
{
    Entry& entry = m_byRevision[wire.GetRevision()];
    if (!entry.geometry)
        entry = {wire.GetSharedMesh(), std::make_shared<WireGeometry>(wire.GetMesh(), m_spare.get())};
    return *entry.geometry;
}

void GeometryCache::Prune()
{
    std::shared_ptr<WireGeometry> largest;
    std::erase_if(m_byRevision, [&](const auto& entry) {
        const auto& [weakMesh, geometry] = entry.second;
        const std::shared_ptr<const WireMesh> mesh = weakMesh.lock();
        const bool isStale = !mesh || mesh->GetRevision() != entry.first;
        if (isStale && geometry && (!largest || geometry->points.size() > largest->points.size()))
            largest = geometry;
        return isStale;
    });
    // Moved into another, since the buffers on the graphics card go when their geometry does.
    if (largest)
        m_spare = std::make_shared<WireGeometry>(std::move(*largest));
}

} // namespace zelto
