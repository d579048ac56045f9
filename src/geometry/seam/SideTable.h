/*
 * Gives each pair of ends a number, counting up from 0 in the order of first request, by looking
 * up a hash of the sorted ends and comparing the stored side itself, so that equal hashes do no
 * harm.
 */
#pragma once

#include "geometry/IndexTable.h"

#include <algorithm>

namespace zelto {

/// Numbers sides by their two ends, whichever comes first.
class SideTable {
public:
    struct Side {
        int from, to; ///< The lower end first.

        bool operator==(const Side&) const = default;
    };

    int IndexOf(int end, int otherEnd)
    {
        // Sorting makes 7, 3 and 3, 7 the same side before hashing.
        const Side side{std::min(end, otherEnd), std::max(end, otherEnd)};
        const uint64_t hash = MixHash(MixHash(1, side.from), side.to);
        const int known = m_table.Find(hash, [&](int index) { return m_sides[index] == side; });
        if (known != IndexTable::kNone)
            return known;
        // Must precede `push_back`: until then `Count()` is the index that the new side will get.
        m_table.Insert(hash, Count());
        m_sides.push_back(side);
        return Count() - 1;
    }

    void Reserve(size_t count)
    {
        m_sides.reserve(count);
        m_table.Reserve(count);
    }

    const Side& operator[](int index) const { return m_sides[index]; }
    int Count() const { return static_cast<int>(m_sides.size()); }

private:
    std::vector<Side> m_sides;
    IndexTable m_table;
};

} // namespace zelto
