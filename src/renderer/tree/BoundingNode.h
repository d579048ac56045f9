#pragma once

#include "renderer/tree/Float4.h"

#include <cstdint>

namespace vextral {

struct BoundingNode;

/// What a node holds in one place: a further node, or a leaf of `count` items from `first` on.
class NodeChild {
public:
    NodeChild() = default;
    explicit NodeChild(const BoundingNode* node) : m_bits(reinterpret_cast<uintptr_t>(node)) {}
    NodeChild(uint32_t first, uint32_t count) : m_bits(uint64_t(first) << 32 | count << 1 | kLeafBit) {}

    bool IsLeaf() const { return m_bits & kLeafBit; }
    const BoundingNode* Node() const { return reinterpret_cast<const BoundingNode*>(uintptr_t(m_bits)); }
    uint32_t First() const { return uint32_t(m_bits >> 32); }
    uint32_t Count() const { return uint32_t(m_bits) >> 1; }

private:
    static constexpr uint32_t kLeafBit = 1;

    uint64_t m_bits;
};

/// Up to eight children with their boxes side by side, so that a ray is tested against all of them at once.
/// An unused place has a box that no ray enters.
struct alignas(64) BoundingNode {
    static constexpr int kWidth = 8;
    /// No tree is deeper.
    static constexpr int kMaxDepth = 64;

    float planes[6][kWidth]; ///< lower x, upper x, lower y, upper y, lower z, upper z
    NodeChild children[kWidth];
};

} // namespace vextral
