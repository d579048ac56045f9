/*
 * Keeps the transform that places a texture and takes points into its space. The place joins the
 * texture's own transform with the cached product of the node transforms. Changes to the own
 * transform show at once, while GoAlongWith and StayBehind only edit the list and need a later
 * UpdatePlace.
 */
#include "renderer/textures/Texture.h"

#include <algorithm>

namespace vextral {

const Surface* Texture::EvaluateFromOutside(ShadingPoint& point)
{
    if (!m_place)
        return Evaluate(point);
    const RtVector outside = point.texture_point;
    point.texture_point = m_place->InverseTransformPoint(outside);
    const Surface* surface = Evaluate(point);
    // The caller gets its texture point back in the outer space, so a change that Evaluate made to
    // it is lost, while changes to other fields remain.
    point.texture_point = outside;
    return surface;
}

void Texture::ApplyTransform(const Transform& transform)
{
    if (transform.HasInverse())
        m_ownTransform = m_ownTransform.value_or(Transform{}) * transform;
    JoinTransforms();
}

void Texture::RemoveTransform()
{
    m_ownTransform.reset();
    m_nodeTransforms.clear();
    UpdatePlace();
}

void Texture::RemoveOwnTransform()
{
    m_ownTransform.reset();
    JoinTransforms();
}

void Texture::GoAlongWith(const std::shared_ptr<const Transform>& transform)
{
    if (transform->HasInverse())
        m_nodeTransforms.push_back(transform);
}

void Texture::StayBehind(const std::shared_ptr<const Transform>& transform)
{
    // Compares ownership, not addresses, so no weak pointer has to be locked. Only the first match
    // is erased: a transform entered twice stays in once.
    const auto isIt = [&](const auto& each) { return !each.owner_before(transform) && !transform.owner_before(each); };
    if (const auto place = std::ranges::find_if(m_nodeTransforms, isIt); place != m_nodeTransforms.end())
        m_nodeTransforms.erase(place);
}

void Texture::UpdatePlace()
{
    // Expired entries must go first, because the loop below dereferences what lock returns without
    // a check.
    std::erase_if(m_nodeTransforms, [](const auto& transform) { return transform.expired(); });
    m_nodePlace.reset();
    for (const auto& transform : m_nodeTransforms)
        m_nodePlace = m_nodePlace.value_or(Transform{}) * *transform.lock();
    JoinTransforms();
}

void Texture::JoinTransforms()
{
    m_place = m_ownTransform;
    if (m_nodePlace)
        m_place = m_place.value_or(Transform{}) * *m_nodePlace;
}

} // namespace vextral
