#pragma once

#include "renderer/nurbs/TessRecords.h"

#include <queue>
#include <vector>

namespace vextral {

/// The triangles that are not split: the most urgent comes first, and among equals the one that was entered last. A
/// heap whose outdated entries stay until they come first: in a sorted tree of that size each change waits for the
/// memory.
class SplitQueue {
public:
    /// A triangle that is here already gets another key.
    void Enter(int triangle, const TessMetric& key)
    {
        if (triangle >= std::ssize(m_entryOf))
            m_entryOf.resize(triangle + 1, kNoRecord);
        m_count += !Holds(triangle);
        m_entryOf[triangle] = m_entered;
        m_heap.push({key, m_entered++, triangle});
    }

    void Remove(int triangle)
    {
        m_count -= Holds(triangle);
        m_entryOf[triangle] = kNoRecord;
    }

    bool Holds(int triangle) const { return m_entryOf[triangle] != kNoRecord; }
    int GetCount() const { return m_count; }

    /// There must be one.
    int FindFirst()
    {
        while (m_entryOf[m_heap.top().triangle] != m_heap.top().number)
            m_heap.pop();
        return m_heap.top().triangle;
    }

private:
    struct Entry {
        TessMetric key;
        int number; ///< Counts all that were entered.
        int triangle;

        bool operator<(const Entry& other) const
        {
            return key < other.key || (!(other.key < key) && number < other.number);
        }
    };

    std::priority_queue<Entry> m_heap;
    std::vector<int> m_entryOf; ///< The number of each triangle's newest entry.
    int m_entered = 0;
    int m_count = 0;
};

} // namespace vextral
