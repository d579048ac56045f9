#pragma once

#include "renderer/math/Ray.h"
#include "renderer/prims/HitRecord.h"

#include <memory>
#include <span>
#include <vector>

namespace vextral {

struct BoundingNode;
struct RayContext;

/// What a ray looks for.
enum class RayQuery {
    Nearest,
    /// Any primitive that casts shadows.
    AnyBlocker,
    /// The nearest primitive that casts shadows; but the search ends with any that is known to be opaque.
    NearestFilter,
};

/// A hierarchy of boxes that leads a ray to the primitives it may hit. It does not own them, and never changes.
class BoundingTree {
public:
    /// Primitives whose box is empty or not a number are left out.
    explicit BoundingTree(std::span<const Prim* const> prims);
    ~BoundingTree();

    /// Searches between `tmin` and `tmax`, and counts its work in the context. `hit` must hold no hit yet.
    bool IntersectBoundingTree(RayQuery query, RayContext& context, const Ray& ray, double tmin, double tmax,
                               HitRecord& hit) const;

private:
    std::unique_ptr<BoundingNode[]> m_nodes;
    std::vector<const Prim*> m_unbounded; ///< tested by every ray
};

} // namespace vextral
