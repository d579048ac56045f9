#pragma once

#include "geometry/RangeTree.h"

#include <vector>

namespace vextral {

/// The range tree, with what helps to look into it.
class RangTree : public zelto::RangeTree {
public:
    /// A missing item changes nothing, and is told to the debug output with the whole tree.
    void Delete(const zelto::RangeBox& box, int item);

    /// How often the item is stored.
    int CountData(int item) const;
    /// The items of the least key, the newest first.
    std::vector<int> FirstItems() const;
    /// Writes a line for each node to the debug output.
    void Dump() const;

private:
    std::vector<int> ItemsOf(const Node& leaf) const;
    void Dump(const Node& node, int depth) const;
};

} // namespace vextral
