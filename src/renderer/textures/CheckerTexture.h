#pragma once

#include "renderer/textures/Texture.h"

namespace vextral {

/// Two textures in unit squares of the x-z plane; the square from the origin to (1, 1) has the second.
class CheckerTexture final : public Texture {
public:
    CheckerTexture(Texture* first, Texture* second)
        : m_first(first), m_second(second),
          m_callsBack((first && first->CallsBack()) || (second && second->CallsBack()))
    {
    }

    const Surface* Evaluate(ShadingPoint& point) override
    {
        // On a border between squares, rounding errors would choose for each pixel anew.
        constexpr double kOffBorder = 1e-5;
        const double cell =
            std::floor(point.texture_point.x + kOffBorder) + std::floor(point.texture_point.z + kOffBorder);
        const bool odd = cell != 2 * std::floor(cell / 2);
        Texture* chosen = (odd ? m_first : m_second).Get();
        return chosen ? chosen->EvaluateFromOutside(point) : nullptr;
    }

    // Every hit asks these two, so neither looks into checkers within: each level would double the work.
    bool IsOpaque() const override { return IsPlainAndOpaque(m_first.Get()) && IsPlainAndOpaque(m_second.Get()); }
    bool CallsBack() const override { return m_callsBack; }

private:
    static bool IsPlainAndOpaque(Texture* texture) { return texture && texture->GetSurface() && texture->IsOpaque(); }

    Link<Texture> m_first;
    Link<Texture> m_second;
    bool m_callsBack;
};

} // namespace vextral
