/*
 * Passes calls on to another texture through a link, and gives a neutral answer when the target is
 * gone.
 */
#pragma once

#include "renderer/textures/Texture.h"

namespace vextral {

/// Another texture, seen through a further transform.
class TextureReference final : public Texture {
public:
    explicit TextureReference(Texture& target) : m_target(&target) {}

    const Surface* Evaluate(ShadingPoint& point) override
    {
        // This reference's space is the one around the target, so the target's own place must
        // still be applied; calling its Evaluate directly would skip that.
        return m_target ? m_target->EvaluateFromOutside(point) : nullptr;
    }

    Surface* GetSurface() override { return m_target ? m_target->GetSurface() : nullptr; }
    Texture* Resolve() override { return m_target ? m_target->Resolve() : nullptr; }
    // A broken reference does not count as opaque.
    bool IsOpaque() const override { return m_target && m_target->IsOpaque(); }
    bool CallsBack() const override { return m_target && m_target->CallsBack(); }

private:
    Link<Texture> m_target;
};

} // namespace vextral
