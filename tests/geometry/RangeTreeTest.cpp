/*
 * Compares RangeTree with a plain map through random insertions, removals and queries, and walks
 * its nodes now and then to check order, balance and boxes. A second test pins down how items with
 * nearly equal low corners share one leaf.
 */
#include "geometry/RangeTree.h"

#include <gtest/gtest.h>
#include <map>
#include <random>
#include <set>

namespace zelto {
namespace {

std::vector<int> ItemsIn(const RangeTree& tree, const RangeBox& box)
{
    std::vector<int> items;
    tree.Query(box, [&](int item) { items.push_back(item); });
    return items;
}

/// Answers the depth of the leaves, and collects their keys.
int CheckShape(const RangeTree& tree, const RangeTree::Node& node, std::vector<CsgPoint>& keys)
{
    // Leaves are reached from left to right, so the keys end up in tree order.
    if (node.childCount == 0) {
        keys.push_back(node.key);
        return 0;
    }
    EXPECT_TRUE(node.childCount == 2 || node.childCount == 3);
    EXPECT_EQ(node.key, tree.GetChild(node, 0).key);
    std::set<int> depths;
    RangeBox box;
    for (int index = 0; index < node.childCount; ++index) {
        depths.insert(CheckShape(tree, tree.GetChild(node, index), keys));
        box.Widen(tree.GetChild(node, index).box);
    }
    EXPECT_EQ(box, node.box);
    // A single distinct depth among the children means that all leaves below lie equally deep.
    EXPECT_EQ(depths.size(), 1u);
    return *depths.begin() + 1;
}

TEST(RangeTree, FindsWhatAPlainListFindsAndStaysBalanced)
{
    std::mt19937 random(7);
    // Unit boxes on a grid: many share a key or only touch, and a leaf's box is that of its items.
    const auto anyBox = [&] {
        // The cast comes before the subtraction, as the unsigned remainder would wrap below zero.
        // Coordinates run from -6 to 5.
        const auto at = [&] { return static_cast<float>(random() % 12) - 6; };
        const CsgPoint low{at(), at(), at()};
        return RangeBox{low, {low[0] + 1, low[1] + 1, low[2] + 1}};
    };
    RangeTree tree;
    std::map<int, RangeBox> plain;
    for (int step = 0; step < 10000; ++step) {
        // Insertions take 5 of 10 choices against 3 removals at first, then 2 against 6, so the
        // tree grows and later shrinks back.
        const unsigned insertions = step < 5000 ? 5 : 2, choice = random() % 10;
        if (choice < insertions || plain.empty()) {
            tree.Insert(plain[step] = anyBox(), step);
        } else if (choice < 8) {
            const auto gone = std::next(plain.begin(), random() % plain.size());
            ASSERT_TRUE(tree.Remove(gone->second, gone->first));
            plain.erase(gone);
        } else {
            const RangeBox sought = anyBox();
            std::vector<int> expected, found = ItemsIn(tree, sought);
            for (const auto& [item, box] : plain) {
                if (box.Overlaps(sought))
                    expected.push_back(item);
            }
            // The map yields its items in ascending order, the tree in its own.
            std::ranges::sort(found);
            ASSERT_EQ(found, expected);
        }
        ASSERT_EQ(tree.GetCount(), std::ssize(plain));
        if (std::vector<CsgPoint> keys; step % 100 == 0 && tree.GetRoot()) {
            CheckShape(tree, *tree.GetRoot(), keys);
            // Finding no neighbours where the first is greater or equal proves the keys strictly
            // ascending, hence without duplicates.
            ASSERT_EQ(std::ranges::adjacent_find(keys, std::greater_equal()), keys.end());
        }
    }
}

TEST(RangeTree, NearlyEqualCornersShareALeafWithTheNewestFirst)
{
    const RangeBox box{{1, 1, 1}, {2, 2, 2}}, nearly{{1.0000001f, 1, 1}, {5, 2, 2}};
    RangeTree tree;
    tree.Insert(box, 1);
    tree.Insert(nearly, 2);
    tree.Insert(box, 3);
    EXPECT_EQ(tree.GetRoot()->childCount, 0);
    // Only item 2 touches the sought box, at its corner (5, 2, 2), yet the whole leaf is reported
    // because its box covers all its items.
    EXPECT_EQ(ItemsIn(tree, {{5, 2, 2}, {6, 6, 6}}), (std::vector{3, 2, 1}));

    // The first removal fails for its low corner, the second for an item that the leaf lacks.
    EXPECT_FALSE(tree.Remove({{0, 1, 1}, {2, 2, 2}}, 1));
    EXPECT_FALSE(tree.Remove(box, 4));
    // Item 2 went in with the other box, but its nearly equal corner leads to the same leaf.
    for (const int item : {2, 1, 3})
        EXPECT_TRUE(tree.Remove(box, item));
    EXPECT_EQ(tree.GetRoot(), nullptr);
}

} // namespace
} // namespace zelto
