#include "renderer/textures/Texture.h"

namespace vextral {

const Surface* Texture::EvaluateFromOutside(ShadingPoint& point)
{
    if (!m_transform)
        return Evaluate(point);
    const RtVector outside = point.texture_point;
    point.texture_point = m_transform->InverseTransformPoint(outside);
    const Surface* surface = Evaluate(point);
    point.texture_point = outside;
    return surface;
}

void Texture::ApplyTransform(const Transform& transform)
{
    if (!m_transform)
        m_transform = std::make_unique<Transform>();
    m_transform->Compose(transform);
}

} // namespace vextral
