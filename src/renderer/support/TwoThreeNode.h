#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace vextral {

/// A node of a 2-3 search tree. A tree is a pointer to its root, null while it is empty; Clear frees it.
template <class Key, class Value>
class TwoThreeNode {
public:
    using Owner = std::unique_ptr<TwoThreeNode>;

    /// The leaf with this key; null when there is none.
    static TwoThreeNode* Find(TwoThreeNode* root, Key wanted)
    {
        while (root && !root->IsLeaf())
            root = root->m_children[root->PlaceOf(wanted)];
        return root && root->key == wanted ? root : nullptr;
    }

    /// A key that is present keeps its value. When memory runs out, it throws and nothing has changed.
    static void Insert(TwoThreeNode*& root, Key newKey, Value newValue);

    /// Takes the leaf with this key out of the tree; null when there is none.
    static Owner Remove(TwoThreeNode*& root, Key wanted);

    /// Calls `visit(key, value)` in ascending order of the keys.
    template <class Visit>
    static void ForEach(const TwoThreeNode* root, const Visit& visit)
    {
        if (root && root->IsLeaf())
            visit(root->key, root->value);
        for (int i = 0; root && i < root->m_count; ++i)
            ForEach(root->m_children[i], visit);
    }

    static int CountLevels(const TwoThreeNode* root)
    {
        return !root ? 0 : root->IsLeaf() ? 1 : 1 + CountLevels(root->m_children[0]);
    }

    static void Clear(TwoThreeNode*& root)
    {
        const Owner node(std::exchange(root, nullptr));
        for (int i = 0; node && i < node->m_count; ++i)
            Clear(node->m_children[i]);
    }

    Key key{};     ///< the least one at or below this node
    Value value{}; ///< of a leaf

private:
    bool IsLeaf() const { return m_count == 0; }
    void RefreshKey() { key = m_children[0]->key; }

    int PlaceOf(Key wanted) const
    {
        int place = m_count - 1;
        while (place > 0 && wanted < m_children[place]->key)
            --place;
        return place;
    }

    void Adopt(TwoThreeNode* child)
    {
        int place = m_count++;
        for (; place > 0 && child->key < m_children[place - 1]->key; --place)
            m_children[place] = m_children[place - 1];
        m_children[place] = child;
        RefreshKey();
    }

    TwoThreeNode* GiveUp(int place)
    {
        TwoThreeNode* child = m_children[place];
        std::copy(m_children + place + 1, m_children + m_count--, m_children + place);
        RefreshKey();
        return child;
    }

    /// Mends a child that is left with a single child of its own: it borrows from its neighbour, or merges with it.
    void Refill(int place)
    {
        TwoThreeNode &child = *m_children[place], &neighbor = *m_children[place == 0 ? 1 : place - 1];
        if (neighbor.m_count == 3) {
            child.Adopt(neighbor.GiveUp(place == 0 ? 0 : 2));
        } else {
            neighbor.Adopt(child.m_children[0]);
            delete GiveUp(place);
        }
    }

    TwoThreeNode* Detach(Key wanted)
    {
        const int place = PlaceOf(wanted);
        TwoThreeNode& child = *m_children[place];
        if (child.IsLeaf())
            return child.key == wanted ? GiveUp(place) : nullptr;
        TwoThreeNode* leaf = child.Detach(wanted);
        if (child.m_count == 1)
            Refill(place);
        RefreshKey();
        return leaf;
    }

    int m_count = 0; ///< 0, 2 or 3; 1 or 4 only in the middle of a change
    TwoThreeNode* m_children[4] = {};
};

template <class Key, class Value>
void TwoThreeNode<Key, Value>::Insert(TwoThreeNode*& root, Key newKey, Value newValue)
{
    std::vector<TwoThreeNode*> path;
    TwoThreeNode* leaf = root;
    for (; leaf && !leaf->IsLeaf(); leaf = leaf->m_children[leaf->PlaceOf(newKey)])
        path.push_back(leaf);
    if (leaf && leaf->key == newKey)
        return;
    std::ranges::reverse(path);

    // All that can fail comes first: a node for the entry, one for each split, and perhaps a root.
    const auto absorber = std::ranges::find(path, 2, &TwoThreeNode::m_count);
    std::vector<Owner> spare(size_t(absorber - path.begin()) + 2);
    std::ranges::generate(spare, [] { return std::make_unique<TwoThreeNode>(); });
    auto take = [next = spare.begin()]() mutable { return (next++)->release(); };

    TwoThreeNode* homeless = take();
    homeless->key = newKey;
    homeless->value = std::move(newValue);
    for (TwoThreeNode* node : path) {
        if (homeless)
            node->Adopt(std::exchange(homeless, nullptr));
        if (node->m_count == 4) {
            homeless = take();
            homeless->Adopt(node->GiveUp(3));
            homeless->Adopt(node->GiveUp(2));
        }
        node->RefreshKey();
    }
    if (!root) {
        root = homeless;
    } else if (homeless) {
        TwoThreeNode* oldRoot = std::exchange(root, take());
        root->Adopt(oldRoot);
        root->Adopt(homeless);
    }
}

template <class Key, class Value>
auto TwoThreeNode<Key, Value>::Remove(TwoThreeNode*& root, Key wanted) -> Owner
{
    if (!root || root->IsLeaf())
        return Owner(Find(root, wanted) ? std::exchange(root, nullptr) : nullptr);
    Owner leaf(root->Detach(wanted));
    if (root->m_count == 1)
        delete std::exchange(root, root->m_children[0]);
    return leaf;
}

} // namespace vextral
