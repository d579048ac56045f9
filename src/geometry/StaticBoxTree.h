#pragma once

#include "geometry/RangeBox.h"

#include <functional>
#include <span>

namespace zelto {

/// A tree of boxes that is quick to build and never changes: the items in Morton order, four to a node.
class StaticBoxTree {
public:
    struct Entry {
        RangeBox box;
        int item;
    };

    StaticBoxTree() = default;
    explicit StaticBoxTree(std::span<const Entry> entries);

    /// Appends the items whose boxes overlap this one.
    void Query(const RangeBox& box, std::vector<int>& items) const;
    /// Calls `visit` for each own item and item of the other tree whose boxes overlap.
    void VisitPairs(const StaticBoxTree& other, const std::function<void(int own, int others)>& visit) const;

private:
    using Lanes = float __attribute__((vector_size(16)));

    /// Four boxes, side by side.
    struct Node {
        Node();
        RangeBox GetBox(int lane) const;
        void SetBox(int lane, const RangeBox& box);
        /// A bit for each lane.
        unsigned FindOverlaps(const RangeBox& box) const;

        Lanes low[3];
        Lanes high[3];
    };

    /// A box of the tree. At level 0 it is an item's; above, node `index` of the level below holds its four parts.
    struct Place {
        int level;
        int index;
    };

    Place GetRoot() const { return {static_cast<int>(m_levels.size()) - 1, 0}; }
    RangeBox GetBox(Place place) const { return m_levels[place.level][place.index / 4].GetBox(place.index % 4); }
    template <class Visit>
    void VisitParts(Place place, const RangeBox& box, Visit visit) const;
    void Collect(Place place, const RangeBox& box, std::vector<int>& items) const;
    void Pair(Place own, const StaticBoxTree& other, Place others, const std::function<void(int, int)>& visit) const;

    std::vector<int> m_items;
    std::vector<std::vector<Node>> m_levels; // the last has a single box, and is not the first
};

} // namespace zelto
