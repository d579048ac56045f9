/*
 * Wraps the range tree's removal with a report of failure and adds ways to look at the stored
 * items. The queries and the dump read the tree through its root, its children and its visitors,
 * and change nothing. Text goes to the debug output.
 */
#include "renderer/spare/RangTree.h"

#include "renderer/support/DebugOutput.h"

#include <cmath>

namespace vextral {
namespace {

/// What is nearly 0 is shown as 0.
void PrintPoint(const char* before, const zelto::CsgPoint& point, const char* after)
{
    // So -0.00005 is shown as 0. Dump writes a leaf's key without this, to ten digits.
    const auto shown = [&](int axis) { return std::fabs(point[axis]) < 0.0001 ? 0.0 : point[axis]; };
    DebugPrint("%s%g,%g,%g%s", before, shown(0), shown(1), shown(2), after);
}

} // namespace

void RangTree::Delete(const zelto::RangeBox& box, int item)
{
    // The removal runs in any case. Only the report depends on the debug output, which spares a
    // walk through the tree when nobody listens.
    if (Remove(box, item) || !DebugOutputIsActive())
        return;
    // Each level of the search has failed.
    for (const Node* node = GetRoot(); node; node = node->childCount ? &GetChild(*node, 0) : nullptr)
        DebugPrint("Failed to delete %#x", item);
    DebugPrint("Failed to delete %#x \n", item);
    DebugPrint("   (%g,%g,%g) (%g,%g,%g) from\n", box.low[0], box.low[1], box.low[2], box.high[0], box.high[1],
               box.high[2]);
    Dump();
}

int RangTree::CountData(int item) const
{
    int count = 0;
    // An item stored several times counts each time.
    VisitAllLeaves([&](int each) { count += each == item; });
    return count;
}

std::vector<int> RangTree::FirstItems() const
{
    const Node* node = GetRoot();
    while (node && node->childCount)
        node = &GetChild(*node, 0);
    return node ? ItemsOf(*node) : std::vector<int>();
}

std::vector<int> RangTree::ItemsOf(const Node& leaf) const
{
    std::vector<int> items;
    VisitItems(leaf, [&](int item) { items.push_back(item); });
    return items;
}

void RangTree::Dump() const
{
    DebugOutput("Range tree:\n");
    if (GetRoot())
        Dump(*GetRoot(), 0);
    else
        DebugOutput("NULL\n");
    DebugOutput("\n");
}

void RangTree::Dump(const Node& node, int depth) const
{
    // The empty string padded to `depth` gives the indentation.
    if (node.childCount == 0)
        DebugPrint("%*sl(<%.10g,%.10g,%.10g> ", depth, "", node.key[0], node.key[1], node.key[2]);
    else
        DebugPrint("%*sn%d(", depth, "", node.childCount);
    // Starts at the second child, so three children show two keys, and a leaf shows none here.
    for (int child = 1; child < node.childCount; ++child)
        PrintPoint("<", GetChild(node, child).key, "> ");
    PrintPoint("[", node.box.low, "],");
    PrintPoint("[", node.box.high, "])");
    if (const size_t count = ItemsOf(node).size(); count > 1)
        DebugPrint(" - %d", int(count));
    DebugOutput("\n");
    for (int child = 0; child < node.childCount; ++child)
        Dump(GetChild(node, child), depth + 1);
}

} // namespace vextral
