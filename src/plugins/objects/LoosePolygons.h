#pragma once

#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/PointList.h"

namespace zelto {

/// A line, a triangle or a quad by its points.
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
    /// Makes room for a mesh of that size.
    void Reserve(size_t points, size_t edges, size_t faces);
    /// One without length gives only its point.
    void AddLine(const Vector3& from, const Vector3& to);
    /// Without normals of its own it is clockwise seen from outside. One with two equal corners is dropped.
    void AddFace(const LooseFace& face);
    MeshData Finish();

private:
    /// So many wait, while the places of their points are fetched from memory side by side.
    static constexpr size_t kBatch = 16;

    void MergeWaiting();
    void MergeLine(const LooseFace& line);
    void MergeFace(const LooseFace& loose);

    std::vector<LooseFace> m_waiting;
    PointList m_points;
    PointList m_normals;
    PointList m_texCoords;
    EdgeList m_edges;
    std::vector<WireFace> m_faces;
};

} // namespace zelto
