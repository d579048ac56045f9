#pragma once

#include "renderer/draw/SurfacePolygon.h"

#include <array>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace vextral {

struct CSGVertex {
    RtVectorF point; ///< in the world
    RtVectorF local;
    RtVectorF normal;
    RtVectorF uv;
};

struct CSGTriangle {
    std::array<uint32_t, 3> vertices; ///< places in PrimTesselation::Vertices
    const Prim* prim;                 ///< the shape that it came from
};

/// The triangles of a shape or of a CSG result, in the order of their adding. They share the vertices that agree in
/// point, normal and uv.
class PrimTesselation {
public:
    /// What `prim` sends when it is tesselated, with each polygon as a fan. The vertices keep their order.
    static std::shared_ptr<const PrimTesselation> Collect(const Prim& prim, const ViewProjection& projection);

    /// A triangle with a corner that is not finite is left out.
    void Add(const std::array<CSGVertex, 3>& corners, const Prim* prim);

    const std::vector<CSGVertex>& Vertices() const { return m_vertices; }
    const std::vector<CSGTriangle>& Triangles() const { return m_triangles; }

private:
    using Key = std::array<uint32_t, 9>;

    struct KeyHash {
        size_t operator()(const Key& key) const;
    };

    uint32_t Weld(const CSGVertex& vertex);

    std::vector<CSGVertex> m_vertices;
    std::vector<CSGTriangle> m_triangles;
    std::unordered_map<Key, uint32_t, KeyHash> m_places;
};

} // namespace vextral
