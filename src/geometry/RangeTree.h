#pragma once

#include "geometry/RangeBox.h"

namespace zelto {

/// A balanced 2-3 tree of items with boxes, sorted by the lower corners and searched by overlap.
///
/// An item is a number, such as an index into the owner's array. Copying the tree keeps its shape.
class RangeTree {
public:
    static constexpr int kNone = -1;

    struct Node {
        RangeBox box;       ///< Of all below. That of a leaf does not shrink when an item leaves.
        CsgPoint key{};     ///< The least of all below.
        int childCount = 0; ///< 2 or 3, in the order of their keys; 0 for a leaf.
        std::array<int, 3> children{kNone, kNone, kNone};
        int firstCell = kNone;
    };

    /// The lower corner without the last three bits of each number. Items with one key share a leaf.
    static CsgPoint KeyOf(const RangeBox& box);

    void Insert(const RangeBox& box, int item);
    /// False, and no change, when the item is not stored under the key of that box.
    bool Remove(const RangeBox& box, int item);
    void Free() { *this = {}; }
    int GetCount() const { return m_count; }

    // These call `visit(item)` in the order of the keys, and within a leaf for the newest first. It must not change
    // the tree.

    /// For the items of every leaf that overlaps the box; their own boxes are not tested.
    template <class Visit>
    void Query(const RangeBox& box, Visit&& visit) const
    {
        if (m_root != kNone && m_nodes[m_root].box.Overlaps(box))
            Descend(
                m_nodes[m_root], [&](const Node& node) { return node.box.Overlaps(box); }, visit);
    }

    template <class Visit>
    void VisitAllLeaves(Visit&& visit) const
    {
        if (m_root != kNone)
            Descend(
                m_nodes[m_root], [](const Node&) { return true; }, visit);
    }

    template <class Visit>
    void VisitItems(const Node& leaf, Visit&& visit) const
    {
        for (int cell = leaf.firstCell; cell != kNone; cell = m_cells[cell].next)
            visit(m_cells[cell].item);
    }

    /// Null for an empty tree. Nodes are good until the next change.
    const Node* GetRoot() const { return m_root == kNone ? nullptr : &m_nodes[m_root]; }
    const Node& GetChild(const Node& node, int index) const { return m_nodes[node.children[index]]; }

private:
    struct Cell {
        int item;
        int next;
    };

    template <class Enters, class Visit>
    void Descend(const Node& node, const Enters& enters, Visit& visit) const
    {
        VisitItems(node, visit);
        for (int index = 0; index < node.childCount; ++index) {
            if (const Node& child = GetChild(node, index); enters(child))
                Descend(child, enters, visit);
        }
    }

    int NewNode(const Node& node);
    int NewCell(int item, int next);
    int ChooseChild(const Node& node, const CsgPoint& key) const;
    void SetChildren(int index, const int* children, int count);
    int InsertBelow(int index, const Node& leaf);
    bool RemoveBelow(int index, const CsgPoint& key, int item);
    bool RemoveFromLeaf(Node& leaf, int item);
    void Rebalance(int index, int position);

    std::vector<Node> m_nodes;
    std::vector<Cell> m_cells;
    std::vector<int> m_freeNodes;
    std::vector<int> m_freeCells;
    int m_root = kNone;
    int m_count = 0;
};

} // namespace zelto
