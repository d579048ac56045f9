#pragma once

#include "editing/mesh/MeshSelection.h"

#include <functional>

namespace zelto {

enum class WeldTarget { Points, UVs };

/// Points that become one.
struct WeldCluster {
    std::vector<int> members;
    Vector3 sum;

    Vector3 GetCentre() const { return sum / double(members.size()); }
};

using WeldClusterList = std::vector<WeldCluster>;
/// Hears how far the search for clusters is: first minus the number of points, then how many are done, at last 0.
using WeldProgress = std::function<void(int)>;

/// More than one is marked.
bool CanWeld(const MeshSelection& selection, WeldTarget target);

/// Each marked point in turn joins the first cluster with a member nearer than twice the radius, or begins its own.
WeldClusterList BuildWeldClusters(const MeshData& mesh, const MeshSelection& selection, WeldTarget target,
                                  double radius, const WeldProgress& progress = {});

/// Also removes the faces that lose their area, and all points that nothing uses.
void WeldPoints(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters);
/// Only the corners of the marked faces change their coordinate. Those that nothing uses are removed.
void WeldUVs(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters);

} // namespace zelto
