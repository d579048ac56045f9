#pragma once

#include "renderer/textures/Texture.h"

namespace vextral {

/// Two textures in unit squares of the x-z plane; the square from the origin to (1, 1) has the second.
class CheckerTexture final : public Texture {
public:
    CheckerTexture(Texture* first, Texture* second) : m_first(first), m_second(second) {}

    const Surface* Evaluate(ShadingPoint& point) override
    {
        const double cell = std::floor(point.texture_point.x) + std::floor(point.texture_point.z);
        const bool odd = cell != 2 * std::floor(cell / 2);
        Texture* chosen = (odd ? m_first : m_second).Get();
        return chosen ? chosen->EvaluateFromOutside(point) : nullptr;
    }

    bool IsOpaque() const override { return m_first && m_second && m_first->IsOpaque() && m_second->IsOpaque(); }
    bool CallsBack() const override { return (m_first && m_first->CallsBack()) || (m_second && m_second->CallsBack()); }

private:
    Link<Texture> m_first;
    Link<Texture> m_second;
};

} // namespace vextral
