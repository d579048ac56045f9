#pragma once

#include "renderer/prims/Prim.h"

#include <functional>
#include <vector>

namespace vextral {

/// A node of a CSG tree: one member on its own, or two nodes and an operation. Rays never meet a node: the shapes
/// below it stand in the scene's tree, and CSGAcceptHit decides which of their crossings count.
///
/// The scene owns nodes and members alike. A member that was deleted is null here, and counts as empty.
/// Callers chain thousands of nodes, so nothing here recurses along a chain.
class CSGPrim final : public Prim {
public:
    /// The operation of a node with one member. The others are in the public header.
    static constexpr int CSG_SINGLE = 0;

    /// Starts without members.
    explicit CSGPrim(int op);
    /// Without the members.
    CSGPrim(const CSGPrim& other) : Prim(other), m_op(other.m_op) {}
    ~CSGPrim() override;

    /// `prim` as a node; null when it is none.
    static CSGPrim* From(Prim* prim) { return prim && prim->Has(RT_CSG_PRIM) ? static_cast<CSGPrim*>(prim) : nullptr; }
    static const CSGPrim* From(const Prim* prim) { return From(const_cast<Prim*>(prim)); }

    /// Becomes their parent. Two members must be nodes.
    void SetMembers(Prim* first, Prim* second);

    int GetOP() const { return m_op; }
    Prim* GetChild() const { return m_op == CSG_SINGLE ? m_members[0].Get() : nullptr; }
    CSGPrim* GetLeft() const { return m_op == CSG_SINGLE ? nullptr : static_cast<CSGPrim*>(m_members[0].Get()); }
    CSGPrim* GetRight() const { return static_cast<CSGPrim*>(m_members[1].Get()); }
    /// The child or the left member, and the right one.
    std::array<Prim*, 2> Members() const { return {m_members[0].Get(), m_members[1].Get()}; }

    /// Appends the shapes below, from left to right; with `shownOnly` none that is hidden or under a hidden node.
    void CollectCSGLeaves(std::vector<Prim*>& leaves, bool shownOnly) const;

    /// Hands the transforms that are pending down to the leaves, and inverts those that are subtracted.
    void PushTransforms();
    /// What the textures of the node and its members go along with; null before the first set-up.
    const std::shared_ptr<const Transform>& HandedDown() const { return m_handedDown; }
    /// Takes back what was handed down, so that the next set-up pushes the own transforms anew.
    void ResetTransforms();

    /// Narrows the boxes of this root and the nodes below to where their surfaces can show. After UpdateBounds.
    void ClipBounds();
    /// What ClipBounds left.
    const BoundingBox& SurfaceBounds() const { return m_surfaceBounds; }

    bool Inside(const RtVector& point) const override;
    /// Sends the polygons of the members that are not hidden: whole, or cut where the target wants that.
    bool Tesselate(PolygonTarget& target, int extent) const override;
    /// The triangles of the solid.
    std::shared_ptr<const PrimTesselation> GetTesselation(const RtVector& origin) const override;
    /// The box around all members.
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<CSGPrim>(*this); }

    /// Whether a point on the surface of a member lies on that of the result. That is so when it is true for both sides
    /// of the surface, -1 and 1.
    bool KeepsSurface(const CSGPrim& member, const RtVector& point, double side) const;

private:
    static bool Holds(const CSGPrim* node, const RtVector& point);
    /// From where its triangles are counted when it is drawn: a place near it. Single precision that counts from the
    /// world's origin is coarser in a map than a wall.
    RtVector TesselationOrigin() const;
    bool Subtracts(int place) const;
    /// Has each texture that is worn by the node or below it go along with the node's transform, once.
    void TakeTexturesAlong();
    void JoinMemberBounds();
    void NarrowToOperands(BoundingBox& box) const;

    int m_op;
    int m_depth = 1;        ///< of the longest chain of nodes from here down
    int m_deeperMember = 0; ///< where that chain goes on
    bool m_isSolid = false; ///< every surface below has an inside
    Link<Prim> m_members[2];
    RtVector m_besideSurface; ///< from a point on a member's surface to one that lies clearly beside it
    std::shared_ptr<const Transform> m_handedDown;         ///< the own transform as the textures got it
    BoundingBox m_solidBounds = BoundingBox::Everywhere(); ///< Inside is false beyond it
    BoundingBox m_surfaceBounds = BoundingBox::Everywhere();
};

/// `top` and what lies below it, each node before its members and these from left to right. Given `enters`, only the
/// members of nodes for which it is true.
std::vector<Prim*> ListTree(const Prim& top, const std::function<bool(const CSGPrim&)>& enters = {});

/// The box in which a prepared shape can show: its own, or what its node has left of it.
inline BoundingBox ShownBounds(const Prim& shape)
{
    return shape.Parent() ? shape.Parent()->SurfaceBounds() : shape.TightBounds();
}

/// Gives `to` and everything below it the transforms of `from`. Trees of different shape stay as they are.
void AlignTrees(const Prim& from, Prim& to);

} // namespace vextral
