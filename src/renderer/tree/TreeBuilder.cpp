#include "renderer/tree/TreeBuilder.h"

#include "renderer/support/Threads.h"

#include <algorithm>
#include <atomic>
#include <memory>

namespace vextral {
namespace {

constexpr int kWidth = BoundingNode::kWidth;
constexpr int kBins = 16;
/// From this depth on, groups are simply halved, which bounds the depth whatever the boxes are.
constexpr int kBalancedDepth = BoundingNode::kMaxDepth - 32;
/// A group of at most this many leaves is the work of one thread.
constexpr size_t kLeavesPerJob = 2048;
/// The least share of a group's area that its leaves have on average when they are tested as one.
constexpr float kDense = 0.75f;

/// Leaves that will share a node.
struct Group {
    std::span<TreeLeaf> leaves;
    FloatBox box;
    float areas = 0; ///< of the leaves, halved

    Group() = default;

    explicit Group(std::span<TreeLeaf> members) : leaves(members)
    {
        for (const TreeLeaf& leaf : leaves) {
            box.Add(leaf.box);
            areas += leaf.box.HalfArea();
        }
    }

    /// Whether a ray that enters the box enters most of the leaves' boxes too.
    bool IsDense() const { return areas >= kDense * box.HalfArea() * float(leaves.size()); }
};

/// Sorts leaves by their centres into equal slices of each axis.
class Binning {
public:
    explicit Binning(std::span<const TreeLeaf> leaves) : m_count(int(std::min<size_t>(leaves.size(), kBins)))
    {
        FloatBox centers;
        for (const TreeLeaf& leaf : leaves)
            centers.Add({leaf.box.Center(), leaf.box.Center()});
        m_start = centers.lower;
        m_scale = float(m_count) * 0.9999f / Max(centers.upper - centers.lower, Splat(1e-30f));
    }

    int Count() const { return m_count; }
    Float4 BinsOf(const TreeLeaf& leaf) const { return (leaf.box.Center() - m_start) * m_scale; }

private:
    int m_count;
    Float4 m_start;
    Float4 m_scale;
};

/// Reorders the leaves into the two parts that a ray is least likely to both enter; returns the size of the first.
size_t SplitBySurfaceArea(std::span<TreeLeaf> leaves)
{
    const Binning binning(leaves);
    FloatBox boxes[3][kBins];
    size_t counts[3][kBins] = {};
    for (const TreeLeaf& leaf : leaves) {
        const Float4 bins = binning.BinsOf(leaf);
        for (int axis = 0; axis < 3; ++axis) {
            boxes[axis][int(bins[axis])].Add(leaf.box);
            ++counts[axis][int(bins[axis])];
        }
    }

    double bestCost = HUGE_VAL;
    int bestAxis = -1, bestBin = 0;
    for (int axis = 0; axis < 3; ++axis) {
        float areaFrom[kBins];
        FloatBox above, below;
        for (int bin = binning.Count() - 1; bin > 0; --bin) {
            above.Add(boxes[axis][bin]);
            areaFrom[bin] = above.HalfArea();
        }
        size_t countBelow = 0;
        for (int bin = 1; bin < binning.Count(); ++bin) {
            below.Add(boxes[axis][bin - 1]);
            countBelow += counts[axis][bin - 1];
            if (countBelow == 0 || countBelow == leaves.size())
                continue;
            const double cost =
                below.HalfArea() * double(countBelow) + areaFrom[bin] * double(leaves.size() - countBelow);
            if (cost < bestCost) {
                bestCost = cost;
                bestAxis = axis;
                bestBin = bin;
            }
        }
    }
    if (bestAxis < 0) // all centres coincide
        return leaves.size() / 2;
    const auto isBelow = [&](const TreeLeaf& leaf) { return int(binning.BinsOf(leaf)[bestAxis]) < bestBin; };
    return size_t(std::partition(leaves.begin(), leaves.end(), isBelow) - leaves.begin());
}

class TreeBuilder {
public:
    /// Every node but a lone root has two children or more, so there are no more nodes than leaves.
    TreeBuilder(std::span<TreeLeaf> leaves, size_t leafSize, size_t denseLeafSize)
        : m_leaves(leaves), m_leafSize(leafSize), m_denseLeafSize(denseLeafSize),
          m_nodes(std::make_unique_for_overwrite<BoundingNode[]>(leaves.size()))
    {
    }

    std::vector<BoundingNode> Build()
    {
        // The top of the tree grows level by level, each level on all threads, until the groups are small.
        std::vector<Job> level{{NewNode(), Group(m_leaves), 1}};
        while (!level.empty()) {
            std::vector<Job> below(level.size() * kWidth);
            ParallelFor(level.size(), [&](size_t i) {
                Fill(level[i], level[i].group.leaves.size() > kLeavesPerJob ? &below[i * kWidth] : nullptr);
            });
            std::erase_if(below, [](const Job& job) { return !job.node; });
            level = std::move(below);
        }
        return UsedNodes();
    }

private:
    struct Job {
        BoundingNode* node = nullptr;
        Group group;
        int depth = 0;
    };

    /// A copy without the spare room.
    std::vector<BoundingNode> UsedNodes() const
    {
        std::vector<BoundingNode> nodes(m_nodes.get(), m_nodes.get() + m_used);
        for (BoundingNode& node : nodes)
            for (NodeChild& child : node.children)
                if (!child.IsLeaf() && child.Node())
                    child = NodeChild(&nodes[child.Node() - m_nodes.get()]);
        return nodes;
    }

    bool IsLeaf(const Group& group) const
    {
        const size_t size = group.leaves.size();
        return size <= m_leafSize || (size <= m_denseLeafSize && group.IsDense());
    }

    BoundingNode* NewNode() { return &m_nodes[m_used++]; }

    /// Cuts a group into at most kWidth, always cutting the largest part; returns their number.
    int Divide(const Job& job, Group (&parts)[kWidth]) const
    {
        const std::span<TreeLeaf> all = job.group.leaves;
        if (m_leafSize == 1 && m_denseLeafSize == 1 && all.size() <= kWidth) {
            for (size_t i = 0; i < all.size(); ++i)
                parts[i] = Group(all.subspan(i, 1));
            return int(all.size());
        }
        parts[0] = job.group;
        for (int count = 1; count < kWidth; ++count) {
            Group& largest = *std::ranges::max_element(
                parts, parts + count, {}, [&](const Group& part) { return IsLeaf(part) ? -1 : part.box.HalfArea(); });
            const std::span<TreeLeaf> leaves = largest.leaves;
            if (IsLeaf(largest))
                return count;
            const size_t cut = job.depth < kBalancedDepth ? SplitBySurfaceArea(leaves) : leaves.size() / 2;
            largest = Group(leaves.first(cut));
            parts[count] = Group(leaves.subspan(cut));
        }
        return kWidth;
    }

    /// Fills one node. The nodes below it are left as jobs in `deferred`, or filled at once when that is null.
    void Fill(const Job& job, Job* deferred)
    {
        Group parts[kWidth];
        const int count = Divide(job, parts);
        Job below[kWidth];
        for (int i = 0; i < kWidth; ++i) {
            for (int axis = 0; axis < 3; ++axis) {
                job.node->planes[2 * axis][i] = parts[i].box.lower[axis];
                job.node->planes[2 * axis + 1][i] = parts[i].box.upper[axis];
            }
            const std::span<TreeLeaf> leaves = parts[i].leaves;
            NodeChild& child = job.node->children[i];
            if (i >= count) {
                child = NodeChild(nullptr);
            } else if (IsLeaf(parts[i])) {
                if (leaves.size() > m_leafSize)
                    std::ranges::sort(leaves, {}, &TreeLeaf::index);
                child = {uint32_t(leaves.data() - m_leaves.data()), uint32_t(leaves.size())};
            } else {
                below[i] = {NewNode(), parts[i], job.depth + 1};
                child = NodeChild(below[i].node);
            }
        }
        for (int i = 0; i < kWidth; ++i) {
            if (deferred)
                deferred[i] = below[i];
            else if (below[i].node)
                Fill(below[i], nullptr);
        }
    }

    std::span<TreeLeaf> m_leaves;
    size_t m_leafSize;
    size_t m_denseLeafSize;
    std::unique_ptr<BoundingNode[]> m_nodes;
    std::atomic<size_t> m_used = 0;
};

} // namespace

FloatBox FloatBox::Around(const BoundingBox& box)
{
    FloatBox result{Splat(0), Splat(0)};
    for (int axis = 0; axis < 3; ++axis) {
        result.lower[axis] = std::nextafter(float(box.corner[axis]), -HUGE_VALF);
        result.upper[axis] = std::nextafter(float(box.Upper()[axis]), HUGE_VALF);
    }
    return result;
}

std::vector<BoundingNode> BuildBoundingTree(std::span<TreeLeaf> leaves, size_t leafSize, size_t denseLeafSize)
{
    return leaves.empty() ? std::vector<BoundingNode>() : TreeBuilder(leaves, leafSize, denseLeafSize).Build();
}

} // namespace vextral
