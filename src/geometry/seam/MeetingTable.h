#pragma once

#include "geometry/IndexTable.h"

namespace zelto {

/// Remembers in which node two parts of the operands meet, so that each pair of triangles at them finds the same.
class MeetingTable {
public:
    static constexpr int kNone = -1;

    enum class Kind { CornerOnSide, CornerInFace, SideOnSide, SideThroughFace, SideAtPlace };
    struct Meeting {
        Kind kind;
        bool ofFirst; ///< The first of the two parts belongs to the first operand.
        int part;
        int64_t other; ///< The other part, or a place on this one.

        uint64_t Hash() const { return MixHash(MixHash(2 * static_cast<int>(kind) + ofFirst, part), other); }
        bool operator==(const Meeting&) const = default;
    };

    int Find(const Meeting& meeting) const
    {
        const int index = m_table.Find(meeting.Hash(), [&](int each) { return m_entries[each].first == meeting; });
        return index == IndexTable::kNone ? kNone : m_entries[index].second;
    }

    void Add(const Meeting& meeting, int node)
    {
        m_table.Insert(meeting.Hash(), static_cast<int>(m_entries.size()));
        m_entries.emplace_back(meeting, node);
    }

    /// `make` answers the node of a meeting that is new.
    template <class Make>
    int FindOrMake(const Meeting& meeting, Make make)
    {
        int node = Find(meeting);
        if (node == kNone) {
            node = make();
            Add(meeting, node);
        }
        return node;
    }

private:
    std::vector<std::pair<Meeting, int>> m_entries; // with their nodes
    IndexTable m_table;
};

} // namespace zelto
