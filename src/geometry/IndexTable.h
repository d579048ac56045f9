#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

namespace zelto {

/// Stirs a value into a hash for an `IndexTable`.
constexpr uint64_t MixHash(uint64_t hash, uint64_t value)
{
    hash = (hash ^ value) * 0x9e3779b97f4a7c15;
    return hash ^ (hash >> 29);
}

/// Finds the entries of somebody's array by their hash. It is one flat block; what is equal is for the caller to say.
class IndexTable {
public:
    static constexpr int kNone = -1;

    /// The first index stored under the hash for which `matches` answers true.
    template <class Predicate>
    int Find(uint64_t hash, Predicate matches) const
    {
        if (m_slots.empty())
            return kNone;
        const uint32_t tag = TagOf(hash);
        for (size_t at = tag & Mask(); m_slots[at].index != kNone; at = (at + 1) & Mask()) {
            if (m_slots[at].tag == tag && matches(m_slots[at].index))
                return m_slots[at].index;
        }
        return kNone;
    }

    /// The memory that a `Find` of the hash reads first; null while there is none.
    const void* GetFirstSlot(uint64_t hash) const { return m_slots.empty() ? nullptr : &m_slots[TagOf(hash) & Mask()]; }

    void Insert(uint64_t hash, int index)
    {
        Reserve(++m_count);
        Place({TagOf(hash), index});
    }

    void Reserve(size_t count)
    {
        if (2 * count <= m_slots.size())
            return;
        for (const Slot& slot : std::exchange(m_slots, std::vector<Slot>(std::bit_ceil(2 * count + 16)))) {
            if (slot.index != kNone)
                Place(slot);
        }
    }

private:
    struct Slot {
        uint32_t tag = 0;
        int index = kNone;
    };

    static uint32_t TagOf(uint64_t hash) { return static_cast<uint32_t>(hash >> 32); }
    size_t Mask() const { return m_slots.size() - 1; }

    void Place(const Slot& slot)
    {
        size_t at = slot.tag & Mask();
        while (m_slots[at].index != kNone)
            at = (at + 1) & Mask();
        m_slots[at] = slot;
    }

    std::vector<Slot> m_slots;
    size_t m_count = 0;
};

} // namespace zelto
