/*
 * Finds which shape a ray hits. Construction sorts the shown shapes into those that fit a float
 * box, which go into a box tree, and those that do not, which sit in a plain list. A search walks
 * the tree first and then the list, passing every candidate through IntersectShape, and each hit
 * shortens the stretch still to be searched. Shadow queries can end early, as soon as a shape's
 * hit settles the answer.
 */
#include "renderer/trace/BoundingTree.h"

#include "renderer/csg/CSGPrim.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"

namespace vextral {
namespace {

// Looks for the nearest crossing first, whatever the real query is. If the surface there faces the
// same way along the ray as the polygon does, it is the crossing the polygon stands for, and the
// real search starts behind it: with tmin 0.001 and a crossing at 0.02 it starts at 0.021.
// Otherwise the stretch stays whole.
[[gnu::noinline]] bool IntersectFromFacet(const Prim& prim, RaySearch search, HitRecord& hit)
{
    // A record of its own, because `hit` has to reach the real search without a hit in it.
    HitRecord first;
    if (!prim.Intersect({search.context, RayQuery::Nearest, search.ray, search.tmin, search.tmax}, first))
        return false;
    CompleteHit(search.ray, first, false);
    const RtVector& direction = search.ray.direction;
    if ((direction.Dot(first.normal) > 0) == (direction.Dot(search.context.facet.normal) > 0))
        search.tmin += first.t;
    return prim.Intersect(search, hit);
}

} // namespace

bool IntersectShape(const Prim& prim, const RaySearch& search, HitRecord& hit)
{
    const FacetPoint& facet = search.context.facet;
    // The exact comparison is intended: only a ray that starts at the very facet point being
    // shaded takes the detour.
    if (&prim == facet.prim && search.ray.origin == facet.point) [[unlikely]]
        return IntersectFromFacet(prim, search, hit);
    return prim.Intersect(search, hit);
}

BoundingTree::BoundingTree(std::span<const Prim* const> prims)
{
    std::vector<TreeLeaf> leaves;
    leaves.reserve(prims.size());
    for (uint32_t i = 0; i < prims.size(); ++i) {
        const BoundingBox box = ShownBounds(*prims[i]);
        if (box.IsEmpty())
            continue;
        if (prims[i]->Has(RT_BOUNDED) && FloatBox::CanHold(box))
            leaves.push_back({FloatBox::Around(box), i});
        else
            m_unbounded.push_back(prims[i]);
    }
    // The members of a solid are often as large as the solid. The first is tested first, since what it hides need not
    // be held against the others.
    m_boxes = BoxTree(std::move(leaves), 1, 6);
    // Stored in leaf order, so that a place handed out by the walk indexes this list directly.
    for (const uint32_t index : m_boxes.Order())
        m_bounded.push_back(prims[index]);
}

template <RayQuery query>
void BoundingTree::Search(RaySearch& search, HitRecord& hit) const
{
    PixelCounters& counters = search.context.counters;
    // Tells whether the search is over, not whether the shape was hit. Shapes that cast no shadow
    // drop out of shadow queries before they are counted.
    const auto endsWith = [&](const Prim& prim) {
        if (query != RayQuery::Nearest && prim.Has(RT_NO_CAST_SHADOW))
            return false;
        ++counters.tests;
        if (!IntersectShape(prim, search, hit))
            return false;
        ++counters.hits;
        // A little beyond the hit, so that an equally distant one is still offered.
        search.tmax = std::min(search.tmax, hit.t * (1 + 1e-12) + 1e-300);
        return prim.AnyHitAnswers(query);
    };

    const auto fetch = [prims = m_bounded.data()](uint32_t place) {
        __builtin_prefetch(prims[place]);
        __builtin_prefetch(prims[place] + 1); // where a shape's own members begin
    };
    const auto visit = [&](uint32_t place, uint32_t count) {
        for (const uint32_t end = place + count; place < end; ++place)
            if (endsWith(*m_bounded[place]))
                return true;
        return false;
    };
    const TreeWalk walk = m_boxes.Walk(search.ray, search.tmax, visit, fetch);
    counters.boxes += walk.nodes * BoundingNode::kWidth;
    counters.pops += walk.nodes + walk.leaves;
    bool ended = walk.ended;
    // Once the search has ended, the short circuit keeps the remaining shapes from being tested.
    for (const Prim* prim : m_unbounded)
        ended = ended || endsWith(*prim);
}

bool BoundingTree::IntersectBoundingTree(RayQuery query, RayContext& context, const Ray& ray, double tmin, double tmax,
                                         HitRecord& hit) const
{
    // Written as a negation so that a tmax that is not a number is turned away too.
    if (!FloatBox::IsInRange(ray.origin) || !FloatBox::IsInRange(ray.direction) || !(tmax > 0))
        return false;
    RaySearch search{context, query, ray, tmin, std::min(tmax, FloatBox::kLargestCoordinate)};
    switch (query) {
    case RayQuery::Nearest: Search<RayQuery::Nearest>(search, hit); break;
    case RayQuery::AnyBlocker: Search<RayQuery::AnyBlocker>(search, hit); break;
    case RayQuery::NearestFilter: Search<RayQuery::NearestFilter>(search, hit); break;
    }
    return hit.t >= 0;
}

} // namespace vextral
