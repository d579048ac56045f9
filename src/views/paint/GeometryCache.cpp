#include "views/paint/GeometryCache.h"

#include "model/wires/Wire.h"
#include "views/paint/WireGeometry.h"

namespace zelto {

const WireGeometry& GeometryCache::Get(const Wire& wire)
{
    Entry& entry = m_byRevision[wire.GetRevision()];
    if (!entry.geometry)
        entry = {wire.GetSharedMesh(), std::make_shared<WireGeometry>(wire.GetMesh())};
    return *entry.geometry;
}

void GeometryCache::Prune()
{
    std::erase_if(m_byRevision, [](const auto& entry) {
        const std::shared_ptr<const WireMesh> mesh = entry.second.mesh.lock();
        return !mesh || mesh->GetRevision() != entry.first;
    });
}

} // namespace zelto
