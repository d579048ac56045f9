/*
 * Builds the nodes, which reorders the items in place, and then records their numbers leaf by
 * leaf.
 */
#include "renderer/tree/BoxTree.h"

namespace vextral {

BoxTree::BoxTree(std::vector<TreeLeaf> items, int leafSize, int denseLeafSize)
    : m_nodes(BuildBoundingTree(items, size_t(leafSize), size_t(denseLeafSize)))
{
    m_order.reserve(items.size());
    for (const TreeLeaf& item : items)
        m_order.push_back(item.index);
}

} // namespace vextral
