#include "renderer/trace/BoundingTree.h"

#include "renderer/prims/Prim.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/TreeBuilder.h"

#include <algorithm>
#include <bit>

namespace vextral {
namespace {

/// Beyond this, single precision cannot hold the area of a box.
constexpr double kLargestCoordinate = 1e15;

bool IsInRange(const RtVector& v)
{
    return std::fabs(v.x) + std::fabs(v.y) + std::fabs(v.z) < kLargestCoordinate;
}

/// A ray in single precision, for the test against four boxes. Every rounding errs towards a hit.
class BoxRay {
public:
    static constexpr float kSlack = 0x1p-20f;

    explicit BoxRay(const Ray& ray)
    {
        const Float4 origin{float(ray.origin.x), float(ray.origin.y), float(ray.origin.z), 0};
        const Float4 direction{float(ray.direction.x), float(ray.direction.y), float(ray.direction.z), 1};
        const Float4 inverse = Max(Splat(-1e30f), Min(1 / direction, Splat(1e30f)));
        const Float4 error = Max(origin, -origin) * 0x1p-22f + 1e-12f;
        const Float4 ahead = inverse < 0 ? -error : error;
        const unsigned backwards = LessOrEqualBits(inverse, Splat(0));
        for (int axis = 0; axis < 3; ++axis) {
            m_nearPlane[axis] = 2 * axis + (backwards >> axis & 1);
            m_nearOrigin[axis] = Splat((origin + ahead)[axis]);
            m_farOrigin[axis] = Splat((origin - ahead)[axis]);
            m_inverse[axis] = Splat(inverse[axis]);
        }
    }

    /// One bit for each child whose box the ray enters before `limit`; `entry` receives where.
    unsigned Enters(const BoundingNode& node, float limit, Float4& entry) const
    {
        const auto enter = [&](int a) { return (node.planes[m_nearPlane[a]] - m_nearOrigin[a]) * m_inverse[a]; };
        const auto leave = [&](int a) { return (node.planes[m_nearPlane[a] ^ 1] - m_farOrigin[a]) * m_inverse[a]; };
        entry = Max(Max(enter(0), enter(1)), Max(enter(2), Splat(0)));
        const Float4 exit = Min(Min(leave(0), leave(1)), Min(leave(2), Splat(limit)));
        return LessOrEqualBits(entry, exit * (1 + kSlack));
    }

private:
    Float4 m_nearOrigin[3];
    Float4 m_farOrigin[3];
    Float4 m_inverse[3];
    unsigned m_nearPlane[3];
};

/// One ray's way through the tree.
template <RayQuery query>
class Search {
public:
    Search(RayContext& context, const Ray& ray, double tmin, double tmax, HitRecord& hit)
        : m_context(context), m_ray(ray), m_tmin(tmin), m_limit(tmax), m_hit(hit)
    {
    }

    bool Run(const BoundingNode* root, std::span<const Prim* const> unbounded)
    {
        bool ended = root && Walk(*root);
        for (const Prim* prim : unbounded)
            ended = ended || Test(*prim);
        return m_hit.t >= 0;
    }

private:
    struct Waiting {
        NodeChild child;
        float entry;
    };

    /// True when the search is over.
    bool Test(const Prim& prim)
    {
        if (query != RayQuery::Nearest && prim.Has(RT_NO_CAST_SHADOW))
            return false;
        ++m_context.counters.tests;
        if (!prim.Intersect(m_context, m_ray, m_tmin, m_limit, m_hit))
            return false;
        ++m_context.counters.hits;
        // A little beyond the hit, so that an equally distant one is still offered.
        m_limit = std::min(m_limit, m_hit.t * (1 + 1e-12) + 1e-300);
        return query == RayQuery::AnyBlocker || (query == RayQuery::NearestFilter && prim.IsOpaque());
    }

    /// Visits the boxes along the ray, near ones first. True when the search is over.
    bool Walk(const BoundingNode& root)
    {
        const BoxRay boxRay(m_ray);
        Waiting stack[BoundingNode::kMaxDepth * BoundingNode::kWidth];
        size_t top = 0;
        float limit = float(m_limit);
        uint32_t nodes = 0, leaves = 0;
        bool ended = false;

        for (NodeChild current(&root);;) {
            if (!current.IsPrim()) {
                ++nodes;
                const BoundingNode& node = current.AsNode();
                Float4 entry;
                if (unsigned entered = boxRay.Enters(node, limit, entry)) {
                    const auto takeNext = [&] {
                        const int i = std::countr_zero(entered);
                        entered &= entered - 1;
                        return Waiting{node.children[i], entry[i]};
                    };
                    Waiting nearest = takeNext();
                    for (const size_t siblings = top; entered;) {
                        Waiting other = takeNext();
                        if (other.entry < nearest.entry)
                            std::swap(other, nearest);
                        other.child.Prefetch();
                        size_t place = top++;
                        for (; place > siblings && stack[place - 1].entry < other.entry; --place)
                            stack[place] = stack[place - 1];
                        stack[place] = other;
                    }
                    current = nearest.child;
                    continue;
                }
            } else {
                ++leaves;
                if ((ended = Test(current.AsPrim())))
                    break;
                limit = float(m_limit);
            }
            while (top > 0 && stack[top - 1].entry > limit * (1 + BoxRay::kSlack))
                --top;
            if (top == 0)
                break;
            current = stack[--top].child;
        }
        m_context.counters.boxes += nodes * BoundingNode::kWidth;
        m_context.counters.pops += nodes + leaves;
        return ended;
    }

    RayContext& m_context;
    const Ray& m_ray;
    double m_tmin;
    double m_limit;
    HitRecord& m_hit;
};

} // namespace

BoundingTree::BoundingTree(std::span<const Prim* const> prims)
{
    std::vector<TreeLeaf> leaves;
    leaves.reserve(prims.size());
    for (const Prim* prim : prims) {
        const BoundingBox& box = prim->Bounds();
        if (!box.corner.IsFinite() || !box.size.IsFinite() || box.size.x < 0 || box.size.y < 0 || box.size.z < 0)
            continue;
        if (prim->Has(RT_BOUNDED) && IsInRange(box.corner) && IsInRange(box.size))
            leaves.push_back({FloatBox::Around(box), prim});
        else
            m_unbounded.push_back(prim);
    }
    m_nodes = BuildBoundingTree(std::move(leaves));
}

BoundingTree::~BoundingTree() = default;

bool BoundingTree::IntersectBoundingTree(RayQuery query, RayContext& context, const Ray& ray, double tmin, double tmax,
                                         HitRecord& hit) const
{
    // The box test relies on ordinary numbers to keep a ray out of a node's unused places.
    if (!IsInRange(ray.origin) || !IsInRange(ray.direction) || !(tmax > 0))
        return false;
    tmax = std::min(tmax, kLargestCoordinate);
    const BoundingNode* root = m_nodes.get();
    switch (query) {
    case RayQuery::Nearest: return Search<RayQuery::Nearest>(context, ray, tmin, tmax, hit).Run(root, m_unbounded);
    case RayQuery::AnyBlocker:
        return Search<RayQuery::AnyBlocker>(context, ray, tmin, tmax, hit).Run(root, m_unbounded);
    case RayQuery::NearestFilter: break;
    }
    return Search<RayQuery::NearestFilter>(context, ray, tmin, tmax, hit).Run(root, m_unbounded);
}

} // namespace vextral
