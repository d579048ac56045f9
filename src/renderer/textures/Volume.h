#pragma once

#include "renderer/math/RtColor.h"
#include "renderer/math/Transform.h"
#include "renderer/support/Item.h"
#include "renderer/textures/ShadingPoint.h"

#include <optional>
#include <vector>

namespace vextral {

enum VolumeFlag : unsigned {
    VOLUME_AMBIENT = 0x1, ///< glows
    VOLUME_DIFFUSE = 0x2, ///< scatters the light of volumetric lights
    VOLUME_OPACITY = 0x4, ///< dims what lies behind
};

/// What a medium does at one point, per unit of length: the caller's colors times its density.
struct VolumeSample {
    RtColor ambient, scatter, absorb;
};

/// A medium such as fog or smoke, which the caller's function works out point by point.
class Volume final : public Item {
public:
    Volume(VolumeCallback evaluate, ReleaseCallback release, void* user);
    Volume(const Volume&) = delete;
    ~Volume() override;

    VolumeSample Evaluate(ShadingPoint point) const;
    void ApplyTransform(const Transform& transform);

    unsigned Flags() const { return m_flags; }
    void SetFlag(VolumeFlag flag, bool on) { m_flags = on ? m_flags | flag : m_flags & ~flag; }

    /// The longest step of a march through this volume; infinite until set.
    float StepLength() const { return m_stepLength; }
    /// Ignores what is not above 0.
    void SetStepLength(float length);

private:
    unsigned m_flags = VOLUME_AMBIENT | VOLUME_DIFFUSE | VOLUME_OPACITY;
    float m_stepLength = HUGE_VALF;
    VolumeCallback m_evaluate;
    ReleaseCallback m_release;
    void* m_user;
    std::optional<Transform> m_transform;
};

/// Volumes that fill the same space. It does not own them; deleted ones drop out.
class VolumeList {
public:
    void Append(Volume& volume);
    bool IsEmpty() const;

    template <class Visit>
    void ForEach(Visit visit) const
    {
        for (const Link<Volume>& volume : m_volumes)
            if (volume)
                visit(*volume.Get());
    }

private:
    std::vector<Link<Volume>> m_volumes;
};

} // namespace vextral
