#pragma once

#include "renderer/tree/BoxRay.h"
#include "renderer/tree/TreeBuilder.h"

#include <algorithm>
#include <bit>

namespace vextral {

/// How a walk went.
struct TreeWalk {
    bool ended = false; ///< by the visitor
    uint32_t nodes = 0;
    uint32_t leaves = 0;
};

/// A hierarchy of boxes over numbered items: shapes, triangles, blob components. It never changes.
///
/// A visitor is called as `bool visit(uint32_t first, uint32_t count)` with the places of a leaf's items in Order(),
/// and answers true to end the search. An owner that keeps its items in that order needs no look-up.
class BoxTree {
public:
    struct NoForesight {
        void operator()(uint32_t) const {}
    };

    BoxTree() = default;
    /// No copies: the nodes point at each other.
    BoxTree(BoxTree&&) = default;
    BoxTree& operator=(BoxTree&&) = default;
    /// A leaf holds up to `leafSize` items, or up to `denseLeafSize` whose boxes nearly coincide, in ascending order.
    /// All boxes must pass FloatBox::CanHold.
    explicit BoxTree(std::vector<TreeLeaf> items, int leafSize = 1, int denseLeafSize = 1);

    /// The items' numbers, leaf after leaf.
    const std::vector<uint32_t>& Order() const { return m_order; }

    /// Visits the leaves that the ray enters between 0 and `limit`, near ones first. The visitor may lower `limit`.
    /// `foresee(first)` hears of leaves whose turn may come later, and can have their items fetched from memory.
    template <class Visit, class Foresee = NoForesight>
    TreeWalk Walk(const Ray& ray, const double& limit, Visit&& visit, Foresee foresee = {}) const;

    /// Visits the leaves whose boxes hold `point`. True when the visitor ended the search.
    template <class Visit>
    bool VisitAt(const RtVector& point, Visit&& visit) const;

private:
    static constexpr int kStackSize = BoundingNode::kMaxDepth * BoundingNode::kWidth;

    struct Waiting {
        NodeChild child;
        float entry;
    };

    /// Returns the nearest of the entered children, and puts the others on the stack, the nearest on top.
    template <class Foresee>
    static NodeChild Descend(const BoundingNode& node, unsigned entered, const float* entry, Waiting* stack,
                             size_t& top, Foresee foresee);

    std::vector<BoundingNode> m_nodes; ///< the root first
    std::vector<uint32_t> m_order;
};

template <class Foresee>
[[gnu::always_inline]] inline NodeChild BoxTree::Descend(const BoundingNode& node, unsigned entered, const float* entry,
                                                         Waiting* stack, size_t& top, Foresee foresee)
{
    const auto lowest = [&](unsigned bits) {
        const int i = std::countr_zero(bits);
        return Waiting{node.children[i], entry[i]};
    };
    Waiting nearest = lowest(entered);
    for (const size_t siblings = top; (entered &= entered - 1);) {
        Waiting other = lowest(entered);
        if (other.entry < nearest.entry)
            std::swap(other, nearest);
        if (other.child.IsLeaf()) {
            foresee(other.child.First());
        } else {
            __builtin_prefetch(other.child.Node());
            __builtin_prefetch(&other.child.Node()->children);
        }
        size_t place = top++;
        for (; place > siblings && stack[place - 1].entry < other.entry; --place)
            stack[place] = stack[place - 1];
        stack[place] = other;
    }
    return nearest.child;
}

template <class Visit, class Foresee>
TreeWalk BoxTree::Walk(const Ray& ray, const double& limit, Visit&& visit, Foresee foresee) const
{
    // The box test relies on ordinary numbers to keep a ray out of a node's unused places.
    if (m_nodes.empty() || !FloatBox::IsInRange(ray.origin) || !FloatBox::IsInRange(ray.direction) || !(limit > 0))
        return {};
    const auto currentLimit = [&] { return float(std::min(limit, FloatBox::kLargestCoordinate)); };
    const BoxRay boxRay(ray);
    Waiting stack[kStackSize];
    size_t top = 0;
    uint32_t nodes = 0, leaves = 0;
    float reach = currentLimit();

    for (NodeChild current(m_nodes.data());;) {
        if (!current.IsLeaf()) {
            ++nodes;
            const BoundingNode& node = *current.Node();
            float entry[BoundingNode::kWidth];
            if (const unsigned entered = boxRay.Enters(node, reach, entry)) {
                current = Descend(node, entered, entry, stack, top, foresee);
                continue;
            }
        } else {
            ++leaves;
            if (visit(current.First(), current.Count()))
                return {true, nodes, leaves};
            reach = currentLimit();
        }
        while (top > 0 && stack[top - 1].entry > reach * (1 + BoxRay::kSlack))
            --top;
        if (top == 0)
            return {false, nodes, leaves};
        current = stack[--top].child;
    }
}

template <class Visit>
bool BoxTree::VisitAt(const RtVector& point, Visit&& visit) const
{
    if (m_nodes.empty() || !FloatBox::IsInRange(point))
        return false;
    const Float4 at[3] = {Splat(float(point.x)), Splat(float(point.y)), Splat(float(point.z))};
    const BoundingNode* stack[kStackSize];
    stack[0] = m_nodes.data();
    for (size_t top = 1; top > 0;) {
        const BoundingNode& node = *stack[--top];
        unsigned holding = 0;
        for (int first = 0; first < BoundingNode::kWidth; first += 4) {
            unsigned four = ~0u;
            for (int axis = 0; axis < 3; ++axis)
                four &= LessOrEqualBits(Load(node.planes[2 * axis] + first), at[axis]) &
                        LessOrEqualBits(at[axis], Load(node.planes[2 * axis + 1] + first));
            holding |= four << first;
        }
        for (; holding; holding &= holding - 1) {
            const NodeChild child = node.children[std::countr_zero(holding)];
            if (!child.IsLeaf())
                stack[top++] = child.Node();
            else if (visit(child.First(), child.Count()))
                return true;
        }
    }
    return false;
}

} // namespace vextral
