/*
 * Answers box overlap queries with one centred interval tree for each dimension, nested in one
 * another. The constructor sorts the end points and items of its dimension, and Build halves the
 * end points recursively, keeping at each node the items that straddle its centre. Search hands a
 * query to a Searcher, which goes down the nodes and passes on to nested trees. The items are
 * copied but still point to the caller's bounds, which must therefore outlive the tree and stay
 * unchanged.
 */
#include "renderer/spare/IntervalTree.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace vextral {

// A node may hold no items itself, but then a subtree below it does, since Build makes no node for
// an empty set.
struct IntervalNode {
    float center = 0;
    std::vector<IntervalItem> by_lower; ///< the items that straddle the centre, by rising lower bound
    std::vector<IntervalItem> by_upper; ///< the same by falling upper bound
    std::unique_ptr<IntervalNode> below;
    std::unique_ptr<IntervalNode> above;
    std::unique_ptr<IntervalTree> nested;
    /// The nodes that hold items are threaded in the order of their centres.
    const IntervalNode* next = nullptr;
    const IntervalNode* first = nullptr; ///< of the thread's stretch in this subtree
    const IntervalNode* last = nullptr;
};

namespace {

float Lower(const IntervalItem& item, int dimension)
{
    return item.bounds[2 * dimension];
}

float Upper(const IntervalItem& item, int dimension)
{
    return item.bounds[2 * dimension + 1];
}

float Between(float a, float b)
{
    // The sum is taken in double so that two large floats do not overflow. Minus and plus infinity
    // add up to no number, and 0 then serves as a value between them.
    const float middle = float((double(a) + b) / 2);
    return std::isnan(middle) ? 0 : middle;
}

} // namespace

/// One search of one level.
class IntervalTree::Searcher {
public:
    Searcher(const IntervalTree& tree, const float* query, Mode mode, bool skipRecheck, const Report& report)
        : m_tree(tree), m_query(query), m_lower(query[2 * tree.m_dimension]), m_upper(query[2 * tree.m_dimension + 1]),
          m_mode(mode), m_skipRecheck(skipRecheck), m_report(report)
    {
    }

    int Run()
    {
        // Bounds that are out of order or no numbers fail this comparison, and the search ends
        // with 0 scans.
        if (m_lower <= m_upper)
            Descend(m_tree.m_root.get(), false, false);
        return m_scans;
    }

private:
    /// The two flags tell that no centre in this subtree lies below the query, or above it.
    void Descend(const IntervalNode* node, bool noneBelow, bool noneAbove)
    {
        if (!node)
            return;
        // All centres of this subtree lie in the query, so each node that holds items has to be
        // scanned, and the thread reaches them without the empty ones. The walk ends at whatever
        // follows the last node, which is null at the end of the whole thread.
        if (m_mode == Mode::Threaded && noneBelow && noneAbove) {
            for (const IntervalNode* held = node->first; held != node->last->next; held = held->next)
                Scan(*held);
            return;
        }
        Scan(*node);
        // Items below end before the centre, so they can matter only if the centre is not left of
        // the query. For a query of 3 to 7, centre 5 tells its lower subtree that nothing lies
        // above; centre 4 there tells its upper subtree that nothing lies below either, and the
        // thread can take over.
        if (node->center >= m_lower)
            Descend(node->below.get(), noneBelow, node->center <= m_upper);
        if (node->center <= m_upper)
            Descend(node->above.get(), node->center >= m_lower, noneAbove);
    }

    void Scan(const IntervalNode& node)
    {
        ++m_scans;
        // All items here contain the centre, so one bound decides. With centre 5 and a query of 7
        // to 9, the upper bounds 8 and 6 are tried in falling order, and 6 ends the loop. If the
        // centre is not left of the query, the lower bounds decide in the same way.
        const std::vector<IntervalItem>& items = node.center < m_lower ? node.by_upper : node.by_lower;
        if (items.empty() || !Overlaps(items.front(), m_tree.m_dimension))
            return;
        if (node.nested) {
            // The nested tree holds all items of this node, including those that miss the query in
            // this dimension. Unless the centre lies in the query, it must therefore check the
            // earlier dimensions again.
            const bool allOverlap = node.center >= m_lower && node.center <= m_upper;
            m_scans += node.nested->Search(m_query, m_mode, m_skipRecheck && allOverlap, m_report);
            return;
        }
        for (const IntervalItem& item : items) {
            if (!Overlaps(item, m_tree.m_dimension))
                break;
            if (OverlapsElsewhere(item))
                m_report(item, m_tree.m_dimensions);
        }
    }

    bool Overlaps(const IntervalItem& item, int dimension) const
    {
        return m_query[2 * dimension] <= Upper(item, dimension) && Lower(item, dimension) <= m_query[2 * dimension + 1];
    }

    bool OverlapsElsewhere(const IntervalItem& item) const
    {
        for (int dimension = m_skipRecheck ? m_tree.m_dimension + 1 : 0; dimension < m_tree.m_dimensions; ++dimension)
            if (!Overlaps(item, dimension))
                return false;
        return true;
    }

    const IntervalTree& m_tree;
    const float* m_query;
    float m_lower;
    float m_upper;
    Mode m_mode;
    bool m_skipRecheck;
    const Report& m_report;
    int m_scans = 0;
};

IntervalTree::IntervalTree(int dimensions, int dimension, std::span<const IntervalItem> items)
    : m_dimension(dimension), m_dimensions(dimensions)
{
    std::vector<IntervalItem> byLower;
    std::vector<float> values;
    for (const IntervalItem& item : items) {
        // This also keeps values that are no numbers out of the sorts, which need a consistent
        // order.
        if (Lower(item, dimension) <= Upper(item, dimension)) {
            byLower.push_back(item);
            values.insert(values.end(), {Lower(item, dimension), Upper(item, dimension)});
        }
    }
    std::ranges::sort(values);
    // With each value present once, every halving in Build leaves fewer values, and the recursion
    // ends.
    values.erase(std::unique(values.begin(), values.end()), values.end());
    std::ranges::sort(byLower, {}, [&](const IntervalItem& item) { return Lower(item, dimension); });
    m_root = Build(values, byLower);
}

IntervalTree::~IntervalTree() = default;

// `values` must hold both bounds of every item in `byLower`, and both must come sorted. Splitting
// keeps the items in order, so the lists by lower bound need no further sort.
std::unique_ptr<IntervalNode> IntervalTree::Build(std::span<const float> values, std::span<const IntervalItem> byLower)
{
    if (byLower.empty())
        return nullptr;
    auto node = std::make_unique<IntervalNode>();
    // For the values 1, 3, 4, 8 the centre is 3.5: an item from 1 to 3 goes below, one from 4 to 8
    // above, and one from 3 to 8 stays.
    const size_t half = (values.size() + 1) / 2;
    node->center = values.size() == 1 ? values[0] : Between(values[half - 1], values[half]);

    std::vector<IntervalItem> below, above;
    for (const IntervalItem& item : byLower) {
        if (Upper(item, m_dimension) < node->center)
            below.push_back(item);
        else
            (Lower(item, m_dimension) > node->center ? above : node->by_lower).push_back(item);
    }
    node->by_upper = node->by_lower;
    std::ranges::sort(node->by_upper, std::greater{}, [&](const IntervalItem& i) { return Upper(i, m_dimension); });
    // A single item is tested directly in the remaining dimensions, which saves a tree.
    if (m_dimension + 1 < m_dimensions && node->by_lower.size() > 1)
        node->nested = std::make_unique<IntervalTree>(m_dimensions, m_dimension + 1, node->by_lower);

    // Lower subtree, node, upper subtree: this order makes the thread rise by centre. `m_last`
    // carries its end through the recursive calls.
    node->below = Build(values.first(half), below);
    if (!node->by_lower.empty()) {
        if (m_last)
            m_last->next = node.get();
        m_last = node.get();
    }
    node->above = Build(values.subspan(half), above);
    // If neither a lower subtree nor the node itself has items, the upper subtree must exist,
    // because `byLower` was not empty.
    node->first = node->below ? node->below->first : node->by_lower.empty() ? node->above->first : node.get();
    node->last = m_last;
    return node;
}

int IntervalTree::Search(const float* query, Mode mode, bool skipRecheck, const Report& report) const
{
    return Searcher(*this, query, mode, skipRecheck, report).Run();
}

int IntervalTree::SearchNoRecheck(const float* query, const Report& report) const
{
    return Search(query, Mode::Overlap, true, report);
}

} // namespace vextral
