#pragma once

#include <functional>
#include <numeric>
#include <span>
#include <vector>

namespace zelto {

/// Items sorted by the index of what each belongs to.
template <class Item>
class GroupedItems {
public:
    GroupedItems() = default;
    /// `ownerOf` answers that index, or is the member that holds it.
    template <class Owner>
    GroupedItems(std::span<const Item> items, size_t owners, Owner ownerOf)
        : m_items(items.size()), m_starts(owners + 1)
    {
        for (const Item& item : items)
            ++m_starts[std::invoke(ownerOf, item) + 1];
        std::partial_sum(m_starts.begin(), m_starts.end(), m_starts.begin());
        std::vector<int> next = m_starts;
        for (const Item& item : items)
            m_items[next[std::invoke(ownerOf, item)]++] = item;
    }

    std::span<Item> operator[](int owner)
    {
        return std::span(m_items).subspan(m_starts[owner], m_starts[owner + 1] - m_starts[owner]);
    }
    std::span<const Item> operator[](int owner) const
    {
        return std::span(m_items).subspan(m_starts[owner], m_starts[owner + 1] - m_starts[owner]);
    }

private:
    std::vector<Item> m_items;
    std::vector<int> m_starts;
};

} // namespace zelto
