#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace vextral {

/// A binary min-heap of pointers by integer priority. The order among equal priorities is fixed by the rules below,
/// not by a standard library.
template <class T>
class Pqueue {
public:
    struct Entry {
        T* data;
        int priority;
    };

    size_t Size() const { return m_items.size(); }
    /// In the order in which the heap stores them.
    T* ItemAt(size_t index) const { return m_items[index].data; }
    /// The queue must not be empty.
    int TopPriority() const { return m_items.front().priority; }

    /// Refuses null. A new entry stays below those of equal priority.
    bool Insert(T* data, int priority)
    {
        if (!data)
            return false;
        m_items.push_back({data, priority});
        for (size_t i = Size() - 1; i > 0 && priority < m_items[(i - 1) / 2].priority; i = (i - 1) / 2)
            std::swap(m_items[i], m_items[(i - 1) / 2]);
        return true;
    }

    /// Takes the entry of the smallest priority. The queue must not be empty.
    Entry Pop()
    {
        const Entry top = std::exchange(m_items.front(), Entry(m_items.back()));
        m_items.pop_back();
        for (size_t i = 0, child = 1; child < Size(); i = child, child = 2 * i + 1) {
            if (child + 1 < Size() && m_items[child].priority >= m_items[child + 1].priority)
                ++child; // ties go to the right
            if (m_items[child].priority >= m_items[i].priority)
                break;
            std::swap(m_items[i], m_items[child]);
        }
        return top;
    }

    /// Drops every entry whose priority is at most `limit`.
    void DiscardUpTo(int limit)
    {
        while (Size() > 0 && TopPriority() <= limit)
            Pop();
    }

private:
    std::vector<Entry> m_items;
};

} // namespace vextral
