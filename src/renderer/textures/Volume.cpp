/*
 * Gets a medium's colors at a point from the caller's function and weights them with its density,
 * and keeps lists of volumes through links that may go null.
 */
#include "renderer/textures/Volume.h"

#include <algorithm>

namespace vextral {

Volume::Volume(VolumeCallback evaluate, ReleaseCallback release, void* user)
    : m_evaluate(evaluate), m_release(release), m_user(user)
{
}

Volume::~Volume()
{
    if (m_release)
        m_release(m_user);
}

VolumeSample Volume::Evaluate(ShadingPoint point) const
{
    // With a transform the texture point is worked out anew from the world point; otherwise the
    // one passed in is used.
    if (m_transform)
        point.texture_point = m_transform->InverseTransformPoint(point.world_point);
    TextureRecord record = point.ToRecord();
    // Zeros make the medium empty wherever the function is null or leaves an array unwritten.
    float density[4] = {}, ambient[4] = {}, scatter[4] = {}, absorb[4] = {};
    if (m_evaluate)
        m_evaluate(&record, density, ambient, scatter, absorb, m_user);
    const auto weighted = [&](const float* color) { return RtColor::FromArray(density) * RtColor::FromArray(color); };
    return {weighted(ambient), weighted(scatter), weighted(absorb)};
}

void Volume::ApplyTransform(const Transform& transform)
{
    m_transform = m_transform.value_or(Transform{}) * transform;
}

void Volume::SetStepLength(float length)
{
    // NaN fails this test too, so the earlier length stays.
    if (length > 0)
        m_stepLength = length;
}

void VolumeList::Append(Volume& volume)
{
    std::erase_if(m_volumes, [](const Link<Volume>& link) { return !link; });
    m_volumes.emplace_back(&volume);
}

bool VolumeList::IsEmpty() const
{
    // The list may hold links to deleted volumes until the next Append, so its size alone does not
    // tell.
    return std::ranges::none_of(m_volumes, [](const Link<Volume>& link) { return bool(link); });
}

} // namespace vextral
