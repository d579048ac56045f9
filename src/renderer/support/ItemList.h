#pragma once

#include "renderer/support/Item.h"

#include <list>
#include <memory>
#include <unordered_map>

namespace vextral {

/// Owns the items of one kind, the newest first. Adding and deleting take constant time.
template <class T>
class ItemList {
public:
    T* Add(std::unique_ptr<T> item)
    {
        Items added;
        added.push_back(std::move(item));
        m_places.emplace(ToHandle(added.front().get()), added.begin());
        m_items.splice(m_items.begin(), added);
        return m_items.front().get();
    }

    /// A handle that is not in the list is never read and gives false.
    bool Delete(const void* handle)
    {
        const auto place = m_places.find(handle);
        if (place == m_places.end())
            return false;
        // The item dies last, with the list in order: its destructor may run a callback of the caller.
        const std::unique_ptr<T> item = std::move(*place->second);
        m_items.erase(place->second);
        m_places.erase(place);
        return true;
    }

    /// Null for a handle that is not in the list, which is never read.
    T* Find(const void* handle) const
    {
        const auto place = m_places.find(handle);
        return place == m_places.end() ? nullptr : place->second->get();
    }

    /// Moves an item, alive, to the front of another list. A handle that is not in this list changes nothing.
    void HandOver(const void* handle, ItemList& other)
    {
        const auto place = m_places.find(handle);
        if (place == m_places.end())
            return;
        other.m_places.insert(*place);
        other.m_items.splice(other.m_items.begin(), m_items, place->second);
        m_places.erase(place);
    }

    void MoveToFront(const void* handle) { m_items.splice(m_items.begin(), m_items, m_places.at(handle)); }

    void Clear()
    {
        while (!m_items.empty())
            Delete(ToHandle(Newest()));
    }

    T* Newest() const { return m_items.empty() ? nullptr : m_items.front().get(); }
    size_t Size() const { return m_items.size(); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

private:
    using Items = std::list<std::unique_ptr<T>>;

    Items m_items;
    std::unordered_map<const void*, typename Items::iterator> m_places;
};

} // namespace vextral
