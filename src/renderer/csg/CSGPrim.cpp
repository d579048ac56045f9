#include "renderer/csg/CSGPrim.h"

#include "renderer/csg/PolygonCSG.h"
#include "renderer/vextral2.h"

#include <ranges>
#include <unordered_set>

namespace vextral {
namespace {

/// With room for the points that a shape's Inside takes as lying on its surface.
BoundingBox SolidBoundsOf(const Prim& shape)
{
    const BoundingBox box = shape.TightBounds();
    if (!shape.LiesWithinBounds())
        return BoundingBox::Everywhere();
    return box.IsEmpty() ? BoundingBox::Nowhere() : box.Widened(box.size.Length() * EPSILON);
}

/// Whether both are shapes, or nodes of one operation that have lost the same members.
bool AreAlike(const Prim* a, const Prim* b)
{
    const CSGPrim *first = CSGPrim::From(a), *second = CSGPrim::From(b);
    if (!first || !second)
        return first == second;
    return first->GetOP() == second->GetOP() && !first->Members()[0] == !second->Members()[0] &&
           !first->Members()[1] == !second->Members()[1];
}

std::shared_ptr<const PrimTesselation> TrianglesOf(const Prim* member, const RtVector& origin)
{
    while (CSGPrim::From(member) && CSGPrim::From(member)->GetOP() == CSGPrim::CSG_SINGLE)
        member = CSGPrim::From(member)->GetChild();
    return member ? member->GetTesselation(origin) : std::make_shared<const PrimTesselation>(origin);
}

} // namespace

std::vector<Prim*> ListTree(const Prim& top, const std::function<bool(const CSGPrim&)>& enters)
{
    std::vector<Prim*> listed;
    for (std::vector<Prim*> waiting{const_cast<Prim*>(&top)}; !waiting.empty();) {
        const CSGPrim* node = CSGPrim::From(listed.emplace_back(waiting.back()));
        waiting.pop_back();
        if (node && (!enters || enters(*node)))
            for (const int place : {1, 0})
                if (Prim* member = node->Members()[place])
                    waiting.push_back(member);
    }
    return listed;
}

bool CSGAcceptHit(const CSGPrim* hit, const RtVector& point)
{
    // Most points are rejected on the first side already.
    for (const double side : {-1, 1})
        for (const CSGPrim *node = hit, *above; node && (above = node->Parent()); node = above)
            if (!above->KeepsSurface(*node, point, side))
                return false;
    return true;
}

void AlignTrees(const Prim& from, Prim& to)
{
    const std::vector<Prim*> sources = ListTree(from), targets = ListTree(to);
    if (!std::ranges::equal(sources, targets, AreAlike))
        return;
    for (size_t i = 0; i < sources.size(); ++i) {
        targets[i]->CopyTransformsFrom(*sources[i]);
        targets[i]->SetFlag(RT_CSG_PUSH, sources[i]->Has(RT_CSG_PUSH)); // or the leaves would get them twice, or never
        if (!CSGPrim::From(targets[i]))
            targets[i]->DropTesselation();
    }
}

CSGPrim::CSGPrim(int op) : Prim(RT_CSG_PUSH | RT_CSG_PRIM | RT_ACTIVE | RT_VISIBLE), m_op(op) {}

CSGPrim::~CSGPrim()
{
    for (Prim* member : Members())
        if (member)
            member->SetParent(nullptr);
}

void CSGPrim::SetMembers(Prim* first, Prim* second)
{
    m_members[0] = first;
    m_members[1] = second;
    for (const int place : {0, 1}) {
        if (Prim* member = Members()[place])
            member->SetParent(this);
        if (const CSGPrim* node = From(Members()[place]); node && node->m_depth >= m_depth) {
            m_depth = node->m_depth + 1;
            m_deeperMember = place;
        }
    }
    JoinMemberBounds();
}

void CSGPrim::CollectCSGLeaves(std::vector<Prim*>& leaves, bool shownOnly) const
{
    const auto counts = [&](const Prim& prim) { return !shownOnly || prim.IsShown(); };
    for (Prim* prim : ListTree(*this, counts))
        if (!From(prim) && !prim->Has(RT_LIGHT) && counts(*prim))
            leaves.push_back(prim);
}

void CSGPrim::TakeTexturesAlong()
{
    m_handedDown = std::make_shared<const Transform>(*CurrentTransform());
    std::unordered_set<Texture*> worn;
    for (const Prim* prim : ListTree(*this))
        if (Texture* texture = prim->GetTexture(); texture && worn.insert(texture).second)
            texture->GoAlongWith(m_handedDown);
}

void CSGPrim::PushTransforms()
{
    const std::vector<Prim*> tree = ListTree(*this);
    for (Prim* prim : std::views::reverse(tree))
        if (CSGPrim* node = From(prim); node && node->Has(RT_CSG_PUSH) && node->CurrentTransform())
            node->TakeTexturesAlong();

    struct Push {
        Prim* prim;
        const Transform* transform;
        bool invert;
    };
    for (std::vector<Push> waiting{{this, nullptr, false}}; !waiting.empty();) {
        auto [prim, transform, invert] = waiting.back();
        waiting.pop_back();
        CSGPrim* node = From(prim);
        if (transform && (!node || node->Has(RT_CSG_PUSH)))
            prim->ApplyParentTransform(*transform);
        if (!node) {
            if (transform || prim->Has(RT_INVERTED) != invert)
                prim->DropTesselation();
            prim->SetFlag(RT_INVERTED, invert);
            continue;
        }
        if (node->Has(RT_CSG_PUSH))
            transform = node->CurrentTransform();
        node->SetFlag(RT_CSG_PUSH, false);
        for (const int place : {1, 0})
            if (Prim* member = node->Members()[place])
                waiting.push_back({member, transform, invert != node->Subtracts(place)});
    }
}

void CSGPrim::ResetTransforms()
{
    for (Prim* prim : ListTree(*this)) {
        prim->ClearParentTransform();
        if (CSGPrim* node = From(prim)) {
            node->SetFlag(RT_CSG_PUSH, true);
            node->m_handedDown.reset();
        } else {
            prim->DropTesselation();
        }
    }
}

/// Inside, without the detour for a lone shape.
inline bool CSGPrim::Holds(const CSGPrim* node, const RtVector& point)
{
    if (!node || !node->m_solidBounds.Contains(point))
        return false;
    const Prim* shape = node->m_op == CSG_SINGLE ? node->m_members[0].Get() : nullptr;
    return shape && !shape->Has(RT_CSG_PRIM) ? shape->Inside(point) : node->Inside(point);
}

bool CSGPrim::KeepsSurface(const CSGPrim& member, const RtVector& point, double side) const
{
    if (m_op == CSG_SINGLE || m_op == CSG_UNION)
        return true;
    const bool isLeft = &member == GetLeft();
    const CSGPrim* other = isLeft ? GetRight() : GetLeft();
    const bool mustBeInside = m_op == CSG_INTERSECTION || (m_op == CSG_DIFFERENCE && !isLeft);
    const RtVector here = point + m_besideSurface * side, beyond = point - m_besideSurface * side;
    if (Holds(other, here) == mustBeInside)
        return true;
    if ((!isLeft && member.m_isSolid) || Holds(other, beyond) != mustBeInside)
        return false;

    // Both members end here, in one plane. If the result has a face there, it is the first member's.
    const bool memberIsHere = member.Inside(here);
    if (memberIsHere == member.Inside(beyond)) // a sheet
        return Holds(other, point) == mustBeInside;
    const bool facesAlike = memberIsHere != mustBeInside;
    return isLeft && facesAlike == (m_op != CSG_DIFFERENCE);
}

bool CSGPrim::Inside(const RtVector& point) const
{
    // The shallower member is asked first. Unless that settles it, the answer is the deeper one's, or its opposite.
    bool opposite = false;
    for (const CSGPrim* node = this; node && node->m_solidBounds.Contains(point);) {
        const int deeper = node->m_deeperMember;
        const Prim* next = node->m_members[deeper].Get();
        if (node->m_op != CSG_SINGLE) {
            const bool unites = node->m_op == CSG_UNION || node->m_op == CSG_MERGE;
            const auto* other = static_cast<const CSGPrim*>(node->m_members[1 - deeper].Get());
            if ((Holds(other, point) != node->Subtracts(1 - deeper)) == unites)
                return unites != opposite;
            opposite ^= node->Subtracts(deeper);
        }
        node = From(next);
        if (next && !node)
            return next->Inside(point) != opposite;
    }
    return opposite;
}

std::shared_ptr<const PrimTesselation> CSGPrim::GetTesselation(const RtVector& origin) const
{
    if (m_op == CSG_SINGLE)
        return TrianglesOf(this, origin);
    const auto isStale = [&](const CSGPrim& node) { return !node.HasTesselation(origin); };
    const std::vector<Prim*> stale = ListTree(*this, isStale);
    for (const Prim* prim : std::views::reverse(stale))
        if (const CSGPrim* node = From(prim); node && node->m_op != CSG_SINGLE && isStale(*node))
            node->m_tesselation = std::make_shared<const PrimTesselation>(
                PolygonCSG(node->m_op, *TrianglesOf(node->GetLeft(), origin), *TrianglesOf(node->GetRight(), origin)));
    return m_tesselation;
}

RtVector CSGPrim::TesselationOrigin() const
{
    const BoundingBox box = IntersectBoxes(Bounds(), m_solidBounds);
    const double size = box.size.Length();
    if (box.IsEmpty() || size == 0)
        return {};
    // On a grid, so that it seldom changes with the box.
    const double cell = std::ldexp(16, std::ilogb(size));
    const auto onGrid = [cell](double x) { return std::round(x / cell) * cell; };
    const RtVector middle = box.corner + box.size * 0.5;
    return {onGrid(middle.x), onGrid(middle.y), onGrid(middle.z)};
}

bool CSGPrim::Tesselate(PolygonTarget& target, int extent) const
{
    const auto isShown = [&](const Prim& prim) { return &prim == this || prim.IsShown(); };
    const auto isCut = [&](const CSGPrim& node) {
        return target.WantsPolygonCSG() && node.m_op != CSG_SINGLE && node.m_op != CSG_UNION;
    };
    const auto send = [&](const Prim* prim) {
        const CSGPrim* node = From(prim);
        return node ? isCut(*node) && node->GetTesselation(node->TesselationOrigin())->DrawTesselation(target, *node)
                    : prim->Tesselate(target, extent);
    };
    return std::ranges::any_of(ListTree(*this, [&](const CSGPrim& node) { return isShown(node) && !isCut(node); }),
                               [&](const Prim* prim) { return isShown(*prim) && send(prim); });
}

void CSGPrim::UpdateBounds()
{
    const std::vector<Prim*> tree = ListTree(*this);
    for (Prim* prim : std::views::reverse(tree)) {
        if (CSGPrim* node = From(prim))
            node->JoinMemberBounds();
        else
            prim->UpdateBounds();
    }
}

void CSGPrim::JoinMemberBounds()
{
    BoundingBox all = BoundingBox::Nowhere();
    BoundingBox solids[2] = {all, all};
    for (int i = 0; i < 2; ++i) {
        if (const Prim* member = Members()[i]) {
            all = UniteBoxes(all, member->Bounds());
            solids[i] = From(member) ? From(member)->m_solidBounds : SolidBoundsOf(*member);
        }
    }
    SetBounds(all);
    double extent = HUGE_VAL;
    m_isSolid = true;
    for (const Prim* member : Members()) {
        if (member && !member->Bounds().IsEmpty())
            extent = std::min(extent, member->Bounds().size.Length());
        m_isSolid &= !member || (From(member) ? From(member)->m_isSolid : member->LiesWithinBounds());
    }
    // Along no axis and no usual diagonal, so that it leaves every face.
    m_besideSurface = RtVector{0.3127, 0.5571, 0.7693} * (std::isfinite(extent) ? extent * EPSILON : 0);
    m_solidBounds = m_op == CSG_INTERSECTION ? IntersectBoxes(solids[0], solids[1])
                    : m_op == CSG_DIFFERENCE ? solids[0]
                                             : UniteBoxes(solids[0], solids[1]);
}

void CSGPrim::ClipBounds()
{
    struct Clip {
        CSGPrim* node;
        BoundingBox box;
        BoundingBox reach; ///< where the solids lie within which the node's surface counts
        bool narrowed;     ///< an intersection above has taken the node's operands into account
    };
    for (std::vector<Clip> waiting{{this, Bounds(), BoundingBox::Everywhere(), false}}; !waiting.empty();) {
        auto [node, box, reach, narrowed] = waiting.back();
        waiting.pop_back();
        const bool intersects = node->m_op == CSG_INTERSECTION;
        box = IntersectBoxes(box, node->Bounds());
        if (intersects && !narrowed)
            node->NarrowToOperands(box);
        node->SetBounds(box);
        node->m_surfaceBounds = IntersectBoxes(box, reach);
        for (const int place : {0, 1}) {
            Prim* member = node->Members()[place];
            if (CSGPrim* below = From(member)) {
                const CSGPrim* other = From(node->Members()[1 - place]);
                const BoundingBox within = !intersects && !node->Subtracts(place) ? reach
                                           : other ? IntersectBoxes(reach, other->m_solidBounds)
                                                   : BoundingBox::Nowhere();
                waiting.push_back({below, box, within, intersects || (node->m_op == CSG_SINGLE && narrowed)});
            } else if (member) {
                node->m_surfaceBounds = IntersectBoxes(node->m_surfaceBounds, member->TightBounds());
            }
        }
    }
}

void CSGPrim::NarrowToOperands(BoundingBox& box) const
{
    const auto narrows = [](const CSGPrim& node) { return node.m_op == CSG_SINGLE || node.m_op == CSG_INTERSECTION; };
    for (const Prim* prim : ListTree(*this, narrows))
        if (const CSGPrim* node = From(prim); node && !node->m_solidBounds.IsEverywhere())
            box = IntersectBoxes(box, node->Bounds());
}

bool CSGPrim::Subtracts(int place) const
{
    return m_op == CSG_DIFFERENCE && place == 1;
}

} // namespace vextral
