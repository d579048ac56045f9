#pragma once

#include "model/subdivision/SubdTopology.h"

namespace zelto {

/// What one subdivision keeps from level to level, so that it is allocated once.
struct SubdivisionWorkspace {
    SubdTopology topology;
    std::vector<int> sectorSizes;      ///< By half-edge, for those that leave a crease or a corner.
    std::vector<Vector3> facePoints;   ///< By face.
    std::vector<Vector3> vertexPoints; ///< By vertex.
    std::vector<Vector3> edgePoints;   ///< In the order in which the faces name their edges.
};

/// One level, without normals. The workspace's topology must be that of the mesh.
MeshData SubdivideOnce(const MeshData& mesh, SubdivisionWorkspace& workspace, Progress& progress);

} // namespace zelto
