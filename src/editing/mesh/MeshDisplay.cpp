#include "editing/mesh/MeshDisplay.h"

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

} // namespace zelto
