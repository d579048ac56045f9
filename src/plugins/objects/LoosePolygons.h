#pragma once

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/PointList.h"

namespace zelto {

/// A triangle or a quad by its points.
struct LooseFace {
    int cornerCount = 3;
    std::array<Vector3, 4> corners{};
    std::optional<std::array<Vector3, 4>> normals{};
    std::optional<std::array<Vector3, 4>> texCoords{};
    bool reversed = false;
};

/// Makes a mesh of the lines and faces that a plugin gives one by one. Equal points, normals and texture coordinates
/// are shared.
class LoosePolygons {
public:
    /// One without length gives only its point.
    void AddLine(const Vector3& from, const Vector3& to);
    /// Without normals of its own it is clockwise seen from outside. One with two equal corners is dropped.
    void AddFace(const LooseFace& face);
    MeshData Finish();

private:
    PointList m_points;
    PointList m_normals;
    PointList m_texCoords;
    EdgeList m_edges;
    std::vector<WireFace> m_faces;
};

} // namespace zelto
