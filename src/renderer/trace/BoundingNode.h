#pragma once

#include "renderer/trace/Float4.h"

#include <cstdint>

namespace vextral {

class Prim;
struct BoundingNode;

/// What a node holds in one place: a further node or a primitive.
class NodeChild {
public:
    NodeChild() = default;
    explicit NodeChild(const BoundingNode* node) : m_bits(reinterpret_cast<uintptr_t>(node)) {}
    explicit NodeChild(const Prim* prim) : m_bits(reinterpret_cast<uintptr_t>(prim) | kPrimBit) {}

    bool IsPrim() const { return m_bits & kPrimBit; }
    const BoundingNode& AsNode() const { return *reinterpret_cast<const BoundingNode*>(m_bits); }
    const Prim& AsPrim() const { return *reinterpret_cast<const Prim*>(m_bits - kPrimBit); }

    /// Has the processor fetch what a visit will read first.
    void Prefetch() const
    {
        __builtin_prefetch(reinterpret_cast<const void*>(m_bits));
        __builtin_prefetch(reinterpret_cast<const void*>(m_bits + 64));
    }

private:
    static constexpr uintptr_t kPrimBit = 1;

    uintptr_t m_bits;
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
