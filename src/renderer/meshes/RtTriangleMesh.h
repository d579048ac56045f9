#pragma once

#include "renderer/meshes/MeshArrays.h"
#include "renderer/meshes/TriBagTriangle.h"
#include "renderer/prims/HitRecord.h"
#include "renderer/tree/BoxTree.h"

#include <mutex>

namespace vextral {

class PolygonTarget;

/// Triangles in object space, with the tree that rays search. Its form never changes, so shapes may share one.
/// A triangle with a corner that is not finite is neither hit nor drawn.
class TriangleMesh {
public:
    /// The arrays must be valid.
    explicit TriangleMesh(MeshArrays arrays);

    const MeshArrays& Arrays() const { return m_arrays; }
    /// The box of the vertices under `transform`, which may be null.
    BoundingBox Bounds(const Transform* transform) const;

    /// Walk and Inside find nothing before the tree is built. Of several threads that ask, one builds it.
    void BuildTree();
    bool HasTree() const { return m_hasTree; }

    /// Calls `bool offer(double t, const HitDetail&)` for the crossings from `tmin` to `limit`, roughly nearest first,
    /// until it answers true. It may lower `limit`.
    template <class Offer>
    TreeWalk Walk(const Ray& ray, double tmin, const double& limit, Offer offer) const;

    /// In object space, of any length.
    RtVector NormalAt(const HitDetail& detail) const;
    /// The point itself where the mesh has no uv.
    RtVector UvAt(const HitDetail& detail, const RtVector& point) const;

    /// Whether the ray crosses an odd number of triangles. An edge or a corner that several share counts once.
    bool Inside(const Ray& ray) const;

    /// Sends the triangles as those of `prim`, placed by its transform. True when the target asked to stop.
    bool Tesselate(PolygonTarget& target, const Prim& prim) const;

private:
    MeshArrays m_arrays;
    BoundingBox m_bounds;
    double m_overlap;

    std::mutex m_building;
    bool m_hasTree = false;
    BoxTree m_tree;
    std::vector<TriBagTriangle> m_triangles; ///< in the tree's order
};

template <class Offer>
TreeWalk TriangleMesh::Walk(const Ray& ray, double tmin, const double& limit, Offer offer) const
{
    const auto fetch = [triangles = m_triangles.data()](uint32_t first) {
        __builtin_prefetch(triangles + first);
        __builtin_prefetch(triangles + first + 1);
    };
    const auto visit = [&](uint32_t first, uint32_t count) {
        for (const TriBagTriangle& triangle : std::span(m_triangles).subspan(first, count)) {
            TriangleHit hit;
            if (triangle.Intersect(ray, m_overlap, hit) && hit.t >= tmin && hit.t <= limit &&
                offer(hit.t, HitDetail{triangle.index, hit.b1, hit.b2}))
                return true;
        }
        return false;
    };
    return m_tree.Walk(ray, limit, visit, fetch);
}

} // namespace vextral
