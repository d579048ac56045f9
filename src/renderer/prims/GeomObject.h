#pragma once

#include "renderer/math/Constants.h"
#include "renderer/math/RtBoundingBox.h"
#include "renderer/textures/Texture.h"

#include <cstdint>
#include <memory>

namespace vextral {

class CSGPrim;
struct ViewProjection;

enum BoundingFlag : uint16_t {
    RT_BOUNDED = 0x0001, ///< has a finite box
    RT_VISIBLE = 0x0002,
    RT_ACTIVE = 0x0004, ///< of a light: switched on
    RT_INVERTED = 0x0008,
    RT_VOLUMETRIC = 0x0010,     ///< of a light: scatters in volumes
    RT_NO_ATTENUATION = 0x0020, ///< of a light: volumes do not dim it
    RT_NO_CAST_SHADOW = 0x0040,
    RT_NO_RECEIVE_SHADOW = 0x0080,
    RT_CSG_PRIM = 0x0200, ///< is a CSG node
    RT_CSG_PUSH = 0x0400, ///< of a node: its transform has not been handed down yet
    RT_LIGHT = 0x2000,
};

/// Something placed in a scene: its flags, texture, transforms and box.
class GeomObject : public Item {
public:
    /// Whether all of `flags` are set.
    bool Has(unsigned flags) const { return (m_boundingFlag & flags) == flags; }
    void SetFlag(BoundingFlag flag, bool on) { m_boundingFlag = on ? m_boundingFlag | flag : m_boundingFlag & ~flag; }
    bool IsShown() const { return Has(RT_ACTIVE | RT_VISIBLE); }

    /// The CSG node that it is a member of, if any.
    CSGPrim* Parent() const { return m_parent; }
    void SetParent(CSGPrim* parent) { m_parent = parent; }

    /// Its own; see Prim::GetEffectiveTexture.
    Texture* GetTexture() const { return m_texture.Get(); }
    void SetTexture(Texture* texture) { m_texture = texture; }

    /// From object space to the world; null stands for the identity.
    const Transform* CurrentTransform() const
    {
        return (m_effectiveTransform ? m_effectiveTransform : m_ownTransform).get();
    }
    /// Where the own transform, and those of the nodes above, put the origin.
    RtVector Location() const;

    /// Acts after what the object has. The texture moves along, also when it is shared, but that of a CSG node only
    /// when the node's transform is handed down.
    void ApplyTransform(const Transform& transform);
    /// Acts after the own transform, which stays as it is, for what an enclosing object hands down. From then on the
    /// object stays in place, and its texture with it, until that is cleared.
    void ApplyParentTransform(const Transform& transform);
    void ClearParentTransform();
    /// Makes the own transform the identity; removes what was handed down, and the texture's transforms.
    void RemoveTransforms();
    void CopyTransformsFrom(const GeomObject& other);

    /// In world space.
    const BoundingBox& Bounds() const { return m_bounds; }
    /// Brings what is kept in world space up to date. Every change of shape or place ends with it.
    virtual void UpdateBounds() = 0;

    /// The larger side in pixels of the box as `view` shows it; 0 when it is out of sight.
    int ScreenExtent(const ViewProjection& view) const;

protected:
    explicit GeomObject(unsigned flags) : m_boundingFlag(uint16_t(flags)) {}
    /// Shares the texture and copies the own transform, but neither the parent nor what it handed down.
    GeomObject(const GeomObject& other);

    void SetBounds(const BoundingBox& worldBox) { m_bounds = worldBox; }
    void SetLocalBounds(const BoundingBox& box) { m_bounds = TransformBoundingBox(box, CurrentTransform()); }

    RtVector ToWorldPoint(const RtVector& point) const;
    RtVector ToWorldVector(const RtVector& vector) const;
    RtVector ToWorldNormal(const RtVector& normal) const;
    RtVector ToLocalPoint(const RtVector& point) const
    {
        const Transform* transform = CurrentTransform();
        return transform ? transform->InverseTransformPoint(point) : point;
    }

private:
    /// The box of a CSG node follows its members, not its transform.
    void MoveBounds();

    // What every ray reads comes first.
    uint16_t m_boundingFlag;
    std::unique_ptr<Transform> m_ownTransform;
    std::unique_ptr<Transform> m_effectiveTransform; ///< the own one followed by those handed down
    CSGPrim* m_parent = nullptr;
    Link<Texture> m_texture;
    std::unique_ptr<Transform> m_unseenMoves; ///< own ones since the first was handed down; the texture lacks them
    BoundingBox m_bounds = BoundingBox::Cube({}, kFarAway);
};

} // namespace vextral
