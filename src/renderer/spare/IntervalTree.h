#pragma once

#include <functional>
#include <memory>
#include <span>

namespace vextral {

/// A box of any number of dimensions. The bounds stay the caller's: lower and upper for each dimension in turn.
struct IntervalItem {
    const float* bounds;
    int tag;
};

struct IntervalNode;

/// Finds, among boxes given once, those that overlap a query box or touch it. Each level sorts its items by one
/// dimension; those that straddle a node's centre go into a nested tree for the next.
class IntervalTree {
public:
    using Report = std::function<void(const IntervalItem& item, int dimensions)>;

    /// Both find the same items. The threaded search passes along a list where a whole subtree lies in the query.
    enum class Mode { Overlap, Threaded };

    /// The level for `dimension`. Items whose bounds there are out of order, or no numbers, are left out.
    IntervalTree(int dimensions, int dimension, std::span<const IntervalItem> items);
    ~IntervalTree();

    /// Reports each overlapping item once and returns how many nodes it scanned. `query` is laid out like an item's
    /// bounds. With `skipRecheck` the dimensions before this level's are taken to overlap.
    int Search(const float* query, Mode mode, bool skipRecheck, const Report& report) const;
    int SearchNoRecheck(const float* query, const Report& report) const;

private:
    class Searcher;

    std::unique_ptr<IntervalNode> Build(std::span<const float> values, std::span<const IntervalItem> byLower);

    int m_dimension;
    int m_dimensions;
    std::unique_ptr<IntervalNode> m_root;
    IntervalNode* m_last = nullptr; ///< the end of the thread
};

} // namespace vextral
