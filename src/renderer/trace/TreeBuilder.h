#pragma once

#include "renderer/math/BoundingBox.h"
#include "renderer/trace/BoundingNode.h"

#include <memory>
#include <vector>

namespace vextral {

/// A single-precision box; the fourth lanes are unused. Starts empty.
struct FloatBox {
    Float4 lower = Splat(HUGE_VALF);
    Float4 upper = Splat(-HUGE_VALF);

    /// Rounds outwards.
    static FloatBox Around(const BoundingBox& box);

    void Add(const FloatBox& other)
    {
        lower = Min(lower, other.lower);
        upper = Max(upper, other.upper);
    }

    Float4 Center() const { return (lower + upper) * 0.5f; }

    float HalfArea() const
    {
        const Float4 size = upper - lower;
        return size[0] * size[1] + size[1] * size[2] + size[2] * size[0];
    }
};

struct TreeLeaf {
    FloatBox box;
    const Prim* prim;
};

/// Groups the leaves by the surface-area heuristic, on all cores when there are many. The root is the first node;
/// without leaves there is none. The shape of the tree does not depend on the number of threads.
std::unique_ptr<BoundingNode[]> BuildBoundingTree(std::vector<TreeLeaf> leaves);

} // namespace vextral
