#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

class EdgeList;

/// The indices of three vertices.
using IndexTriangle = std::array<int32_t, 3>;

/// The sides on which no two triangles meet at less than the angle: creases and borders, in the order in which the
/// triangles name them. Triangles without an area are left out.
EdgeList FindFeatureEdges(std::span<const Vector3> vertices, std::span<const IndexTriangle> triangles, double degrees);

} // namespace zelto
