/*
 * Holds two containers against simple models that are easy to trust: the table against an ordered
 * map, and the interval tree against a test of every box. Fixed seeds make each run repeat the
 * same sequence, so a failure can be reproduced.
 */
#include "renderer/math/Random.h"
#include "renderer/spare/IntervalTree.h"
#include "renderer/spare/Table.h"

#include <gmock/gmock.h>

#include <array>
#include <map>

namespace vextral::test {
namespace {

using Entries = std::vector<std::pair<int, void*>>;

// The function keeps a reference, so the entries must outlive it.
TableFunction AppendTo(Entries& entries)
{
    return [&](int key, void* value) { entries.emplace_back(key, value); };
}

TEST(TableTest, AgreesWithAnOrderedMapThroughRandomChanges)
{
    Table table;
    TableInit(&table);
    std::map<int, void*> expected;
    char values[4000];
    Random random(1);
    // The characters are never read. Their addresses give 4000 distinct values, and the position
    // in the array also counts the rounds.
    for (char& value : values) {
        const int key = random.Next() % 300 - 150;
        // Four rounds in five insert during the first 2000, then only one in five, so the table
        // first grows and then shrinks.
        if (random.Next() % 5 < (&value < values + 2000 ? 4 : 1)) {
            const Table root = TableInsert(&table, key, &value);
            ASSERT_EQ(root, table);
            // Like the table, emplace keeps the old value if the key is already there.
            expected.emplace(key, &value);
        } else {
            Entries released;
            TableDelete(&table, key, AppendTo(released));
            // A deletion hands over the stored pair once, or nothing for an absent key. The map
            // must still hold the key here, so it is erased afterwards.
            ASSERT_EQ(released, (expected.contains(key) ? Entries{{key, expected[key]}} : Entries{}));
            expected.erase(key);
        }
        // Looking up the opposite key shows whether the change disturbed another entry.
        ASSERT_EQ(TableLookup(table, -key), expected.contains(-key) ? expected[-key] : nullptr);
    }
    Entries visited, released;
    TableForEach(&table, AppendTo(visited));
    TableDestroy(&table, AppendTo(released));
    EXPECT_EQ(visited, Entries(expected.begin(), expected.end()));
    EXPECT_EQ(released, visited);
    EXPECT_EQ(table, nullptr);
}

TEST(TableTest, TellsWhenItLosesALevel)
{
    Table table = nullptr;
    for (int key = 1; key <= 4; ++key)
        TableInsert(&table, key, nullptr);
    std::vector<bool> lost;
    // Balanced, the four keys take three levels. The absent 9 changes nothing, then deleting 1, 2,
    // 3 and 4 leaves 2, 2, 1 and 0 levels, and the second 4 is absent again.
    for (const int key : {9, 1, 2, 3, 4, 4})
        lost.push_back(TableDelete(&table, key, {}));
    EXPECT_THAT(lost, testing::ElementsAre(false, true, false, true, true, false));
    EXPECT_EQ(table, nullptr);
}

TEST(IntervalTreeTest, BothSearchesReportEachOverlappingBoxOnce)
{
    // Whole numbers, so that many boxes only touch.
    Random random(2);
    // Bounds alternate between lower and upper for each axis. With a longest of 7, a box that
    // starts at 12 ends between 12 and 18, so it can also be flat.
    const auto anyBox = [&](int longest) {
        std::array<float, 6> bounds;
        for (int d = 0; d < 3; ++d)
            bounds[2 * d + 1] = (bounds[2 * d] = random.Next() % 40) + random.Next() % longest;
        return bounds;
    };
    std::array<float, 6> boxes[400];
    std::vector<IntervalItem> items;
    // The items point into the array, so it must stay in place as long as the trees are used. The
    // tag is the index of the box.
    for (auto& box : boxes)
        items.push_back({(box = anyBox(7)).data(), int(items.size())});

    for (const int dimensions : {1, 2, 3}) {
        const IntervalTree tree(dimensions, 0, items);
        for (int i = 0; i < 100; ++i) {
            const auto query = anyBox(i % 2 ? 30 : 2);
            std::vector<int> expected, found[3];
            for (const IntervalItem& item : items) {
                bool overlaps = true;
                // Touching counts as overlapping: a query from 5 to 9 meets a box from 3 to 5.
                for (int d = 0; d < dimensions; ++d)
                    overlaps &= query[2 * d] <= item.bounds[2 * d + 1] && item.bounds[2 * d] <= query[2 * d + 1];
                if (overlaps)
                    expected.push_back(item.tag);
            }
            const auto into = [](auto& tags) {
                return [&](const IntervalItem& item, int) { tags.push_back(item.tag); };
            };
            tree.SearchNoRecheck(query.data(), into(found[0]));
            tree.Search(query.data(), IntervalTree::Mode::Threaded, true, into(found[1]));
            tree.Search(query.data(), IntervalTree::Mode::Threaded, false, into(found[2]));
            for (std::vector<int>& tags : found) {
                // The searches promise no order. A box reported twice would still make the lists
                // differ.
                std::ranges::sort(tags);
                ASSERT_EQ(tags, expected);
            }
        }
    }
    EXPECT_EQ(IntervalTree(2, 0, {}).SearchNoRecheck(boxes[0].data(), {}), 0);
}

} // namespace
} // namespace vextral::test
