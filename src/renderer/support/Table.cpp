#include "renderer/support/Table.h"

#include <algorithm>
#include <memory>
#include <new>
#include <utility>
#include <vector>

namespace vextral {

/// A leaf holds an entry. Any other node has two or three children; one or four only in the middle of a change.
struct TableNode {
    int key = 0; ///< the least one at or below this node
    void* value = nullptr;
    int count = 0;
    TableNode* children[4] = {};

    bool IsLeaf() const { return count == 0; }

    int PlaceOf(int wanted) const
    {
        int place = count - 1;
        while (place > 0 && wanted < children[place]->key)
            --place;
        return place;
    }

    void Adopt(TableNode* child)
    {
        int place = count++;
        for (; place > 0 && child->key < children[place - 1]->key; --place)
            children[place] = children[place - 1];
        children[place] = child;
        RefreshKey();
    }

    TableNode* GiveUp(int place)
    {
        TableNode* child = children[place];
        std::copy(children + place + 1, children + count--, children + place);
        RefreshKey();
        return child;
    }

    void RefreshKey() { key = children[0]->key; }
};

namespace {

void Insert(Table& root, int key, void* value)
{
    std::vector<TableNode*> path;
    TableNode* leaf = root;
    for (; leaf && !leaf->IsLeaf(); leaf = leaf->children[leaf->PlaceOf(key)])
        path.push_back(leaf);
    if (leaf && leaf->key == key)
        return;
    std::ranges::reverse(path);

    // All that can fail comes first: a node for the entry, one for each split, and perhaps a root.
    const auto absorber = std::ranges::find(path, 2, &TableNode::count);
    std::vector<std::unique_ptr<TableNode>> spare(size_t(absorber - path.begin()) + 2);
    std::ranges::generate(spare, [] { return std::make_unique<TableNode>(); });
    auto take = [next = spare.begin()]() mutable { return (next++)->release(); };

    TableNode* homeless = take();
    homeless->key = key;
    homeless->value = value;
    for (TableNode* node : path) {
        if (homeless)
            node->Adopt(std::exchange(homeless, nullptr));
        if (node->count == 4) {
            homeless = take();
            homeless->Adopt(node->GiveUp(3));
            homeless->Adopt(node->GiveUp(2));
        }
        node->RefreshKey();
    }
    if (!root) {
        root = homeless;
    } else if (homeless) {
        TableNode* oldRoot = std::exchange(root, take());
        root->Adopt(oldRoot);
        root->Adopt(homeless);
    }
}

/// Mends a child that is left with a single child of its own: it borrows from its neighbour, or merges with it.
void Refill(TableNode& parent, int place)
{
    TableNode& child = *parent.children[place];
    TableNode& neighbor = *parent.children[place == 0 ? 1 : place - 1];
    if (neighbor.count == 3) {
        child.Adopt(neighbor.GiveUp(place == 0 ? 0 : 2));
    } else {
        neighbor.Adopt(child.children[0]);
        delete parent.GiveUp(place);
    }
}

/// Takes the leaf with this key out from below `node`; null when there is none.
TableNode* Detach(TableNode& node, int key)
{
    const int place = node.PlaceOf(key);
    TableNode& child = *node.children[place];
    if (child.IsLeaf())
        return child.key == key ? node.GiveUp(place) : nullptr;
    TableNode* leaf = Detach(child, key);
    if (child.count == 1)
        Refill(node, place);
    node.RefreshKey();
    return leaf;
}

void Free(TableNode* node, const TableFunction& release)
{
    const std::unique_ptr<TableNode> owned(node);
    if (node->IsLeaf() && release)
        release(node->key, node->value);
    for (int i = 0; i < node->count; ++i)
        Free(node->children[i], release);
}

} // namespace

void TableInit(Table* table)
{
    *table = nullptr;
}

Table TableInsert(Table* table, int key, void* value)
{
    try {
        Insert(*table, key, value);
    } catch (const std::bad_alloc&) {
    }
    return *table;
}

void* TableLookup(Table table, int key)
{
    while (table && !table->IsLeaf())
        table = table->children[table->PlaceOf(key)];
    return table && table->key == key ? table->value : nullptr;
}

bool TableDelete(Table* table, int key, const TableFunction& release)
{
    TableNode* root = *table;
    if (!root || (root->IsLeaf() && root->key != key))
        return false;
    if (root->IsLeaf()) {
        TableDestroy(table, release);
        return true;
    }
    TableNode* leaf = Detach(*root, key);
    const bool lostLevel = root->count == 1;
    if (lostLevel)
        delete std::exchange(*table, root->children[0]);
    if (leaf)
        Free(leaf, release);
    return lostLevel;
}

void TableForEach(const Table* table, const TableFunction& visit)
{
    const TableNode* node = *table;
    if (node && node->IsLeaf())
        visit(node->key, node->value);
    for (int i = 0; node && i < node->count; ++i)
        TableForEach(&node->children[i], visit);
}

void TableDestroy(Table* table, const TableFunction& release)
{
    if (*table)
        Free(std::exchange(*table, nullptr), release);
}

} // namespace vextral
