#pragma once

#include "renderer/tree/Float4.h"

#include <cstdint>

namespace vextral {

/// What a node holds in one place: a leaf of `count` items from `first` on, or with a count of 0 the node `first`.
struct NodeChild {
    uint32_t first;
    uint32_t count;

    bool IsLeaf() const { return count > 0; }
};

/// Up to four children with their boxes side by side, so that a ray is tested against all of them at once.
/// An unused place has a box that no ray enters.
struct alignas(64) BoundingNode {
    static constexpr int kWidth = 4;
    /// No tree is deeper.
    static constexpr int kMaxDepth = 64;

    Float4 planes[6]; ///< lower x, upper x, lower y, upper y, lower z, upper z
    NodeChild children[kWidth];
};

} // namespace vextral
