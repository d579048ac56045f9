#include "renderer/textures/Texture.h"

namespace vextral {

const Surface* Texture::EvaluateFromOutside(ShadingPoint& point)
{
    if (!m_place)
        return Evaluate(point);
    const RtVector outside = point.texture_point;
    point.texture_point = m_place->InverseTransformPoint(outside);
    const Surface* surface = Evaluate(point);
    point.texture_point = outside;
    return surface;
}

void Texture::ApplyTransform(const Transform& transform)
{
    if (transform.HasInverse())
        m_ownTransform = m_ownTransform.value_or(Transform{}) * transform;
    UpdatePlace();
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
    UpdatePlace();
}

void Texture::GoAlongWith(const std::shared_ptr<const Transform>& transform)
{
    if (transform->HasInverse())
        m_nodeTransforms.push_back(transform);
}

void Texture::StayBehind(const Transform* transform)
{
    std::erase_if(m_nodeTransforms, [&](const auto& each) { return each.lock().get() == transform; });
}

void Texture::UpdatePlace()
{
    std::erase_if(m_nodeTransforms, [](const auto& transform) { return transform.expired(); });
    m_place = m_ownTransform;
    for (const auto& transform : m_nodeTransforms)
        m_place = m_place.value_or(Transform{}) * *transform.lock();
}

} // namespace vextral
