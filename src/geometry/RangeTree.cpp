/*
 * Keeps items with their boxes in a balanced tree, ordered by a key made from the low corner of
 * each box. Inner nodes have two or three children, all leaves lie equally deep, and a leaf chains
 * the cells of items that share its key. Splits and shortages are passed up one level at a time,
 * and at the root they add or take away a level. Nodes and cells are named by their index in a
 * pool that may move when it grows, so no reference may be used after `NewNode` or `NewCell`.
 */
#include "geometry/RangeTree.h"

namespace zelto {

namespace {

/// Takes a place that has become free, or a new one.
template <class Entry>
int Store(std::vector<Entry>& pool, std::vector<int>& free, const Entry& entry)
{
    if (free.empty()) {
        pool.push_back(entry);
        return static_cast<int>(pool.size() - 1);
    }
    const int index = free.back();
    free.pop_back();
    pool[index] = entry;
    return index;
}

bool IsBefore(const CsgPoint& a, const CsgPoint& b)
{
    return a[0] != b[0] ? a[0] < b[0] : a[1] != b[1] ? a[1] < b[1] : a[2] < b[2];
}

} // namespace

// Clearing the last three bits lets boxes whose low corners differ by a few steps of a float share
// a leaf: the bits 0x3f800007 become 0x3f800000, but 0x3f800008 stays. `Remove` finds the leaf by
// this key, so it needs the low corner that was inserted.
CsgPoint RangeTree::KeyOf(const RangeBox& box)
{
    const auto coarse = [&](int axis) { return std::bit_cast<float>(std::bit_cast<uint32_t>(box.low[axis]) & ~7u); };
    return {coarse(0), coarse(1), coarse(2)};
}

int RangeTree::NewNode(const Node& node)
{
    return Store(m_nodes, m_freeNodes, node);
}

int RangeTree::NewCell(int item, int next)
{
    return Store(m_cells, m_freeCells, {item, next});
}

// The last child whose key isn't after the one sought, or the first if all are. Among 10, 20 and
// 30, a key of 25 leads to 20 and a key of 5 to 10.
int RangeTree::ChooseChild(const Node& node, const CsgPoint& key) const
{
    int position = 0;
    while (position + 1 < node.childCount && !IsBefore(key, GetChild(node, position + 1).key))
        ++position;
    return position;
}

void RangeTree::SetChildren(int index, const int* children, int count)
{
    Node& node = m_nodes[index];
    node.childCount = count;
    node.key = m_nodes[children[0]].key;
    RangeBox box;
    for (int position = 0; position < count; ++position) {
        node.children[position] = children[position];
        box.Widen(m_nodes[children[position]].box);
    }
    node.box = box;
}

void RangeTree::Insert(const RangeBox& box, int item)
{
    const Node leaf{.box = box, .key = KeyOf(box), .firstCell = NewCell(item, kNone)};
    ++m_count;
    if (m_root == kNone) {
        m_root = NewNode(leaf);
    } else if (const int second = InsertBelow(m_root, leaf); second != kNone) {
        const int halves[] = {m_root, second};
        m_root = NewNode({});
        SetChildren(m_root, halves, 2);
    }
}

/// When the node splits it keeps the first half, and the second is answered.
int RangeTree::InsertBelow(int index, const Node& leaf)
{
    if (Node& node = m_nodes[index]; node.childCount == 0) {
        // The node that is answered must come after this one. If 10 meets a leaf of 20, it takes
        // over that place and 20 moves to the new node.
        if (node.key != leaf.key)
            return NewNode(IsBefore(leaf.key, node.key) ? std::exchange(node, leaf) : leaf);
        node.box.Widen(leaf.box);
        m_cells[leaf.firstCell].next = std::exchange(node.firstCell, leaf.firstCell);
        return kNone;
    }

    const int position = ChooseChild(m_nodes[index], leaf.key);
    const int added = InsertBelow(m_nodes[index].children[position], leaf);
    // Fetched only now, since the call above may have moved the pool.
    Node& node = m_nodes[index];
    if (added == kNone) {
        node.box.Widen(leaf.box);
        node.key = GetChild(node, 0).key;
        return kNone;
    }

    int children[4] = {}, count = 0;
    for (int each = 0; each < node.childCount; ++each) {
        children[count++] = node.children[each];
        if (each == position)
            children[count++] = added;
    }
    // With 25 added behind 20, the children 10, 20 and 30 become four: 10 and 20 stay here, 25 and
    // 30 go to the second node.
    SetChildren(index, children, count == 4 ? 2 : count);
    if (count < 4)
        return kNone;
    const int second = NewNode({});
    SetChildren(second, children + 2, 2);
    return second;
}

bool RangeTree::Remove(const RangeBox& box, int item)
{
    if (m_root == kNone || !RemoveBelow(m_root, KeyOf(box), item))
        return false;
    if (--m_count == 0) {
        Free();
    } else if (m_nodes[m_root].childCount == 1) {
        m_freeNodes.push_back(m_root);
        m_root = m_nodes[m_root].children[0];
    }
    return true;
}

/// May leave the node an empty leaf, or with a single child: that is for its parent to mend.
bool RangeTree::RemoveBelow(int index, const CsgPoint& key, int item)
{
    Node& node = m_nodes[index];
    if (node.childCount == 0)
        return node.key == key && RemoveFromLeaf(node, item);
    const int position = ChooseChild(node, key);
    if (!RemoveBelow(node.children[position], key, item))
        return false;
    Rebalance(index, position);
    return true;
}

// The box isn't narrowed, so it covers at least what is left in the leaf.
bool RangeTree::RemoveFromLeaf(Node& leaf, int item)
{
    for (int* link = &leaf.firstCell; *link != kNone; link = &m_cells[*link].next) {
        if (m_cells[*link].item == item) {
            m_freeCells.push_back(std::exchange(*link, m_cells[*link].next));
            return true;
        }
    }
    return false;
}

void RangeTree::Rebalance(int index, int position)
{
    std::array<int, 3> children = m_nodes[index].children;
    int count = m_nodes[index].childCount;
    const auto drop = [&](int gone) {
        m_freeNodes.push_back(children[gone]);
        for (--count; gone < count; ++gone)
            children[gone] = children[gone + 1];
    };

    const Node& child = m_nodes[children[position]];
    if (child.childCount == 0 && child.firstCell == kNone) {
        drop(position);
    } else if (child.childCount == 1) {
        // With a neighbour it has three children, which make one node, or four, which make two.
        const int left = std::max(position - 1, 0);
        int shared[4] = {}, sharedCount = 0;
        for (const int side : {left, left + 1}) {
            const Node& node = m_nodes[children[side]];
            for (int each = 0; each < node.childCount; ++each)
                shared[sharedCount++] = node.children[each];
        }
        SetChildren(children[left], shared, sharedCount == 4 ? 2 : 3);
        if (sharedCount == 4)
            SetChildren(children[left + 1], shared + 2, 2);
        else
            drop(left + 1);
    }
    // Needed even when no child went, as the key and the box may have changed further down.
    SetChildren(index, children.data(), count);
}

} // namespace zelto
