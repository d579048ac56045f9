#pragma once

#include "renderer/prims/HitRecord.h"
#include "renderer/trace/RaySearch.h"
#include "renderer/tree/BoxTree.h"

#include <span>

namespace vextral {

/// Prim::Intersect; but a ray that starts on a polygon of this shape passes over the crossing that the polygon stands
/// for.
bool IntersectShape(const Prim& prim, const RaySearch& search, HitRecord& hit);

/// Leads a ray to the shapes of a scene that it may hit. It does not own them, and never changes.
class BoundingTree {
public:
    /// Shapes whose box is empty or not a number are left out.
    explicit BoundingTree(std::span<const Prim* const> prims);

    /// Searches between `tmin` and `tmax`, and counts its work in the context. `hit` must hold no hit yet.
    bool IntersectBoundingTree(RayQuery query, RayContext& context, const Ray& ray, double tmin, double tmax,
                               HitRecord& hit) const;

private:
    template <RayQuery query>
    void Search(RaySearch& search, HitRecord& hit) const;

    BoxTree m_boxes;
    std::vector<const Prim*> m_bounded;   ///< in the order of the leaves
    std::vector<const Prim*> m_unbounded; ///< tested by every ray
};

} // namespace vextral
