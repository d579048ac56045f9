#pragma once

#include "renderer/math/Transform.h"
#include "renderer/support/Item.h"
#include "renderer/textures/ShadingPoint.h"
#include "renderer/textures/Volume.h"

#include <memory>
#include <optional>
#include <vector>

namespace vextral {

/// Tells which Surface applies at a point. It has a space of its own, and volumes that fill the objects wearing it.
class Texture : public Item {
public:
    /// The surface at `point`, whose texture point is already in this texture's space; null when there is none.
    /// A caller's texture may change the point.
    virtual const Surface* Evaluate(ShadingPoint& point) = 0;

    /// The block that the surface setters write; null when the texture has none.
    virtual Surface* GetSurface() { return nullptr; }

    /// The texture at the end of a chain of references; null when the chain is broken.
    virtual Texture* Resolve() { return this; }

    /// Whether it is known without evaluating that no light passes anywhere.
    virtual bool IsOpaque() const = 0;

    /// Whether evaluating may run code of the caller.
    virtual bool CallsBack() const = 0;

    /// Evaluate for a texture point that is given in the space around this texture.
    const Surface* EvaluateFromOutside(ShadingPoint& point);

    /// From its space to the one around it: the own transform and those that it goes along with. Null stands for the
    /// identity.
    const Transform* GetTransform() const { return m_place ? &*m_place : nullptr; }
    /// Appends to the own transform. One without an inverse, which flattens a shape, passes the pattern by.
    void ApplyTransform(const Transform& transform);
    /// Removes all.
    void RemoveTransform();
    void RemoveOwnTransform();

    /// Goes along with the transform of a CSG node for as long as that exists. Thousands of nodes may share the
    /// texture, so only UpdatePlace notices this, its end and StayBehind.
    void GoAlongWith(const std::shared_ptr<const Transform>& transform);
    void StayBehind(const std::shared_ptr<const Transform>& transform);
    void UpdatePlace();

    const VolumeList& Volumes() const { return m_volumes; }
    void AddVolume(Volume& volume) { m_volumes.Append(volume); }

private:
    void JoinTransforms();

    std::optional<Transform> m_ownTransform;
    std::vector<std::weak_ptr<const Transform>> m_nodeTransforms;
    std::optional<Transform> m_nodePlace; ///< those of the nodes, one after the other
    std::optional<Transform> m_place;     ///< the own one, then those
    VolumeList m_volumes;
};

} // namespace vextral
