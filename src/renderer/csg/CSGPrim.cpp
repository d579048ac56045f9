#include "renderer/csg/CSGPrim.h"

#include "renderer/csg/PolygonCSG.h"

#include "renderer/vextral2.h"

namespace vextral {
namespace {

bool Holds(const CSGPrim* node, const RtVector& point)
{
    return node && node->Inside(point);
}

/// With room for the points that a shape's Inside takes as lying on its surface.
BoundingBox SolidBoundsOf(const Prim& shape)
{
    const BoundingBox box = shape.TightBounds();
    if (!shape.LiesWithinBounds())
        return BoundingBox::Everywhere();
    return box.IsEmpty() ? BoundingBox::Nowhere() : box.Widened(box.size.Length() * EPSILON);
}

bool HaveSameShape(const Prim* a, const Prim* b)
{
    const CSGPrim *first = CSGPrim::From(a), *second = CSGPrim::From(b);
    if (!first || !second)
        return !first && !second && !a == !b;
    return first->GetOP() == second->GetOP() && HaveSameShape(first->Members()[0], second->Members()[0]) &&
           HaveSameShape(first->Members()[1], second->Members()[1]);
}

void CopyTreeTransforms(const Prim& from, Prim& to)
{
    to.CopyTransformsFrom(from);
    to.DropTesselation();
    if (const CSGPrim* source = CSGPrim::From(&from)) {
        to.SetFlag(RT_CSG_PUSH, from.Has(RT_CSG_PUSH)); // or the leaves would get them twice, or never
        for (int i = 0; i < 2; ++i)
            if (source->Members()[i])
                CopyTreeTransforms(*source->Members()[i], *CSGPrim::From(&to)->Members()[i]);
    }
}

} // namespace

bool CSGAcceptHit(const CSGPrim* node, const RtVector& point)
{
    for (const CSGPrim* above; node && (above = node->Parent()); node = above) {
        const int op = above->GetOP();
        if (op == CSGPrim::CSG_SINGLE || op == CSG_UNION)
            continue;
        const bool isLeft = node == above->GetLeft();
        const bool mustBeInside = op == CSG_INTERSECTION || (op == CSG_DIFFERENCE && !isLeft);
        if (Holds(isLeft ? above->GetRight() : above->GetLeft(), point) != mustBeInside)
            return false;
    }
    return true;
}

void AlignTrees(const Prim& from, Prim& to)
{
    if (HaveSameShape(&from, &to))
        CopyTreeTransforms(from, to);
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
    for (Prim* member : Members())
        if (member)
            member->SetParent(this);
    JoinMemberBounds();
}

void CSGPrim::CollectCSGLeaves(std::vector<Prim*>& leaves, bool shownOnly) const
{
    for (Prim* member : Members()) {
        if (!member || member->Has(RT_LIGHT) || (shownOnly && !(IsShown() && member->IsShown())))
            continue;
        if (const CSGPrim* node = From(member))
            node->CollectCSGLeaves(leaves, shownOnly);
        else
            leaves.push_back(member);
    }
}

void CSGPrim::PushTransforms(const Transform* transform, bool invert)
{
    if (Has(RT_CSG_PUSH)) {
        if (transform)
            ApplyParentTransform(*transform);
        transform = CurrentTransform();
        SetFlag(RT_CSG_PUSH, false);
    }
    for (Prim* member : Members()) {
        if (CSGPrim* node = From(member)) {
            node->PushTransforms(transform, invert != (m_op == CSG_DIFFERENCE && node == GetRight()));
        } else if (member) {
            if (transform)
                member->ApplyParentTransform(*transform);
            if (transform || member->Has(RT_INVERTED) != invert)
                member->DropTesselation();
            member->SetFlag(RT_INVERTED, invert);
        }
    }
}

void CSGPrim::ResetTransforms()
{
    ClearParentTransform();
    SetFlag(RT_CSG_PUSH, true);
    for (Prim* member : Members()) {
        if (CSGPrim* node = From(member)) {
            node->ResetTransforms();
        } else if (member) {
            member->ClearParentTransform();
            member->DropTesselation();
        }
    }
}

bool CSGPrim::Inside(const RtVector& point) const
{
    if (!m_solidBounds.Contains(point))
        return false;
    switch (m_op) {
    case CSG_SINGLE: return GetChild() && GetChild()->Inside(point);
    case CSG_INTERSECTION: return Holds(GetLeft(), point) && Holds(GetRight(), point);
    case CSG_DIFFERENCE: return Holds(GetLeft(), point) && !Holds(GetRight(), point);
    default: return Holds(GetLeft(), point) || Holds(GetRight(), point);
    }
}

std::shared_ptr<const PrimTesselation> CSGPrim::GetTesselation(const ViewProjection& projection) const
{
    const auto trianglesOf = [&](const Prim* member) {
        return member ? member->GetTesselation(projection) : std::make_shared<const PrimTesselation>();
    };
    if (m_op == CSG_SINGLE)
        return trianglesOf(GetChild());
    if (!m_tesselation)
        m_tesselation = std::make_shared<const PrimTesselation>(
            PolygonCSG(m_op, *trianglesOf(GetLeft()), *trianglesOf(GetRight())));
    return m_tesselation;
}

bool CSGPrim::Tesselate(PolygonTarget& target, int extent) const
{
    if (target.WantsPolygonCSG() && m_op != CSG_SINGLE && m_op != CSG_UNION)
        return GetTesselation(target.Projection())->DrawTesselation(target, *this);
    for (const Prim* member : Members())
        if (member && member->IsShown() && member->Tesselate(target, extent))
            return true;
    return false;
}

void CSGPrim::UpdateBounds()
{
    for (Prim* member : Members())
        if (member)
            member->UpdateBounds();
    JoinMemberBounds();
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
    m_solidBounds = m_op == CSG_INTERSECTION ? IntersectBoxes(solids[0], solids[1])
                    : m_op == CSG_DIFFERENCE ? solids[0]
                                             : UniteBoxes(solids[0], solids[1]);
}

void CSGPrim::ClipBounds()
{
    ClipBounds(Bounds(), BoundingBox::Everywhere(), false);
}

/// `reach` is where the solids lie within which this one's surface counts. `narrowed` tells that an intersection above
/// has taken this one's operands into account.
void CSGPrim::ClipBounds(BoundingBox box, const BoundingBox& reach, bool narrowed)
{
    box = IntersectBoxes(box, Bounds());
    if (m_op == CSG_INTERSECTION && !narrowed)
        NarrowToOperands(box);
    for (Prim* member : Members()) {
        CSGPrim* node = From(member);
        if (!node)
            continue;
        BoundingBox ownReach = reach;
        if (m_op == CSG_INTERSECTION || (m_op == CSG_DIFFERENCE && node == GetRight())) {
            const CSGPrim* other = node == GetRight() ? GetLeft() : GetRight();
            ownReach = other ? IntersectBoxes(reach, other->m_solidBounds) : BoundingBox::Nowhere();
        }
        node->ClipBounds(box, ownReach, m_op == CSG_INTERSECTION || (m_op == CSG_SINGLE && narrowed));
    }
    SetBounds(box);
    m_surfaceBounds = IntersectBoxes(box, reach);
    if (const Prim* child = GetChild(); child && !From(child))
        m_surfaceBounds = IntersectBoxes(m_surfaceBounds, child->TightBounds());
}

void CSGPrim::NarrowToOperands(BoundingBox& box) const
{
    box = IntersectBoxes(box, Bounds());
    if (m_op == CSG_SINGLE || m_op == CSG_INTERSECTION)
        for (const Prim* member : Members())
            if (const CSGPrim* node = From(member))
                node->NarrowToOperands(box);
}

} // namespace vextral
