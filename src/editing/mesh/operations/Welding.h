#pragma once

#include "editing/mesh/MeshSelection.h"

namespace zelto {

enum class WeldTarget { Points, UVs };

/// Points that become one.
struct WeldCluster {
    std::vector<int> members;
    Vector3 sum;

    Vector3 GetCentre() const { return sum / double(members.size()); }
};

using WeldClusterList = std::vector<WeldCluster>;

/// More than one is marked.
bool CanWeld(const MeshSelection& selection, WeldTarget target);

/// Each marked point in turn joins the first cluster with a member nearer than twice the radius, or begins its own.
WeldClusterList BuildWeldClusters(const MeshData& mesh, const MeshSelection& selection, WeldTarget target,
                                  double radius);

/// Also removes the faces that lose their area, and all points that nothing uses.
void WeldPoints(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters);
/// Only the corners of the marked faces change their coordinate. Those that nothing uses are removed.
void WeldUVs(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters);

} // namespace zelto
