#include "editing/mesh/MeshDisplay.h"

#include "model/objects/meshes/Mesh.h"

namespace zelto {

std::vector<Vector3> WeldPreview::GetCentres() const
{
    std::vector<Vector3> centres;
    for (const WeldCluster& cluster : clusters)
        centres.push_back(cluster.GetCentre());
    return centres;
}

std::vector<Vector3> WeldPreview::GetLines(std::span<const Vector3> points) const
{
    std::vector<Vector3> ends;
    for (const WeldCluster& cluster : clusters) {
        for (const int member : cluster.members)
            ends.insert(ends.end(), {cluster.GetCentre(), points[member]});
    }
    return ends;
}

bool MeshStamp::Renew(const MeshDisplay& display)
{
    const uint64_t revision = display.mesh.GetFirstWire().GetRevision();
    if (revision == m_revision && display.selection == m_selection)
        return false;
    m_revision = revision;
    m_selection = display.selection;
    return true;
}

} // namespace zelto
