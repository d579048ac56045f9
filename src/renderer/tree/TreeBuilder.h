#pragma once

#include "renderer/math/RtBoundingBox.h"
#include "renderer/tree/BoundingNode.h"

#include <span>
#include <vector>

namespace vextral {

/// A single-precision box; the fourth lanes are unused. Starts empty.
struct FloatBox {
    Float4 lower = Splat(HUGE_VALF);
    Float4 upper = Splat(-HUGE_VALF);

    /// Beyond this, single precision cannot hold the area of a box.
    static constexpr double kLargestCoordinate = 1e15;

    static bool IsInRange(const RtVector& v)
    {
        return std::fabs(v.x) + std::fabs(v.y) + std::fabs(v.z) < kLargestCoordinate;
    }

    static bool CanHold(const BoundingBox& box)
    {
        return !box.IsEmpty() && IsInRange(box.corner) && IsInRange(box.size);
    }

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

/// An item of a tree, by its number.
struct TreeLeaf {
    FloatBox box;
    uint32_t index;
};

/// Reorders and groups the items by the surface-area heuristic, on all cores when there are many. The root is the first
/// node; without leaves there is none. The shape of the tree does not depend on the number of threads.
std::vector<BoundingNode> BuildBoundingTree(std::span<TreeLeaf> leaves, size_t leafSize, size_t denseLeafSize);

} // namespace vextral
