/*
 * Stores a tree in which an item may hang below several parents, and rebuilds it with the same
 * sharing. TreeWriter numbers the distinct items, writes them, and then writes the shape as child
 * counts and indexes. TreeReader creates all the items first and links them while it reads the
 * shape, refusing loops and trees that are too deep or too large to walk. Trouble is recorded as
 * an error on the stream, which the reader checks as it goes.
 */
#include "materials/tree/TreeRecord.h"

#include "foundation/files/Stream.h"
#include "materials/tree/CTreeFabrik.h"

#include <algorithm>
#include <limits>
#include <unordered_map>

namespace zelto {

namespace {

/// Walks visit a shared item once for each path, and a few dozen items can make more paths than anyone can walk.
constexpr int kMaxOccurrences = 1'000'000;

class TreeWriter {
public:
    explicit TreeWriter(Stream& stream) : m_stream(stream) {}

    void Write(const std::vector<TreeItemPtr>& topItems)
    {
        CollectItems(topItems);
        WriteTreeCount(m_stream, m_items.size());
        for (const CTreeItem* item : m_items)
            CTreeFabrik::WriteItem(m_stream, *item);
        WriteShape(topItems);
    }

private:
    void CollectItems(const std::vector<TreeItemPtr>& children)
    {
        for (const TreeItemPtr& child : children) {
            // The index is the item's place in `m_items`. A second meeting adds nothing and does
            // not go down again.
            if (m_indexes.emplace(child.get(), int(m_items.size())).second) {
                m_items.push_back(child.get());
                CollectItems(child->GetChildren());
            }
        }
    }

    void WriteShape(const std::vector<TreeItemPtr>& children)
    {
        // If A and B are the top items and both hold C, the indexes are A 0, C 1, B 2, and the
        // shape is 2, 0, 1, 1, 0, 2, 1, 1. The last 1 is C again, with no child count behind it.
        WriteTreeCount(m_stream, children.size());
        for (const TreeItemPtr& child : children) {
            const int index = m_indexes.at(child.get());
            m_stream.WriteInt16(index);
            // The indexes were given in the order of this very walk.
            if (index == m_shapesWritten) {
                // Counted before going down, because the first new item below has the next index.
                ++m_shapesWritten;
                WriteShape(child->GetChildren());
            }
        }
    }

    Stream& m_stream;
    std::vector<const CTreeItem*> m_items;
    std::unordered_map<const CTreeItem*, int> m_indexes;
    int m_shapesWritten = 0;
};

class TreeReader {
public:
    explicit TreeReader(Stream& stream) : m_stream(stream) {}

    std::optional<std::vector<TreeItemPtr>> Read(const CTreeFabrik& factory)
    {
        // Stops at the first stream error, so a false count does not go on creating items.
        for (int count = ReadTreeCount(m_stream); count > 0 && m_stream.IsOK(); --count)
            m_entries.push_back({factory.ReadItem(m_stream)});
        // Stands in for the root. It is not among the entries, so no stored index can refer to it.
        Entry top;
        std::vector<TreeItemPtr> topItems = ReadShape(top, 0);
        // An item that the shape never mentions also makes the record damaged.
        Require(std::ranges::all_of(m_entries, [](const Entry& entry) { return entry.state == State::Linked; }));
        if (m_stream.HasError())
            return {};
        return topItems;
    }

private:
    enum class State { Unseen, Open, Linked };

    // `height` is the number of levels below the item. `occurrences` counts the item and all below
    // it, once for each path: a child with 4 that hangs twice below a parent gives 1 + 4 + 4 = 9.
    struct Entry {
        TreeItemPtr item{};
        State state = State::Unseen;
        int height = 0;
        int occurrences = 1;
    };

    bool Require(bool condition)
    {
        // Keeps an error that is already set. The answer is also false when the stream had failed
        // before, whatever the condition.
        if (!condition && m_stream.IsOK())
            m_stream.SetError(StreamError::InvalidData);
        return m_stream.IsOK();
    }

    std::vector<TreeItemPtr> ReadShape(Entry& parent, int depth)
    {
        std::vector<TreeItemPtr> children;
        for (int count = ReadTreeCount(m_stream); count > 0; --count) {
            const int index = ReadTreeCount(m_stream);
            // An item that is still open would come to stand below itself.
            if (!Require(depth < kMaxTreeDepth && size_t(index) < m_entries.size() &&
                         m_entries[index].state != State::Open))
                break;
            // This reference survives the recursion because `m_entries` no longer grows once the
            // shape is being read.
            Entry& child = m_entries[index];
            if (child.state == State::Unseen) {
                child.state = State::Open;
                for (TreeItemPtr& grandchild : ReadShape(child, depth + 1))
                    child.item->AddChild(std::move(grandchild));
                // From now on another mention of the item takes it as it is and reads no shape,
                // just as the writer wrote none.
                child.state = State::Linked;
            }
            // The depth test alone would miss a finished item hung far down: with height 150 below
            // a parent at depth 100 nothing recurses, but the heights add up to more than 200
            // further up.
            parent.height = std::max(parent.height, child.height + 1);
            parent.occurrences += child.occurrences;
            if (!Require(parent.height <= kMaxTreeDepth && parent.occurrences <= kMaxOccurrences))
                break;
            children.push_back(child.item);
        }
        return children;
    }

    Stream& m_stream;
    std::vector<Entry> m_entries;
};

} // namespace

void WriteTreeRecord(Stream& stream, const std::vector<TreeItemPtr>& topItems)
{
    TreeWriter(stream).Write(topItems);
}

std::optional<std::vector<TreeItemPtr>> ReadTreeRecord(Stream& stream, const CTreeFabrik& factory)
{
    return TreeReader(stream).Read(factory);
}

void WriteTreeCount(Stream& stream, size_t count)
{
    // The number is still written, cut to 16 bits; the error is what marks the record as bad.
    if (count > size_t(std::numeric_limits<int16_t>::max()))
        stream.SetError(StreamError::InvalidData);
    stream.WriteInt16(int(count));
}

int ReadTreeCount(Stream& stream)
{
    int count = 0;
    stream.ReadInt16(count);
    if (count < 0)
        stream.SetError(StreamError::InvalidData);
    // Zero in place of a negative count lets the callers' loops end at once.
    return std::max(count, 0);
}

} // namespace zelto
