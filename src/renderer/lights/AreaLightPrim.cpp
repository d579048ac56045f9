/*
 * Computes soft shadows by casting shadow rays from the shaded point to a grid of places on a
 * rectangle and averaging the colors that get through. Visibility builds a Sampler for each point,
 * which walks the grid row by row and refines cells whose corners disagree. Sampling relies on the
 * world-space edges from UpdateBounds. The row buffer and the random numbers belong to the ray
 * context and outlast a single call.
 */
#include "renderer/lights/AreaLightPrim.h"

#include "renderer/trace/RayContext.h"
#include "renderer/trace/ShadowCaster.h"

#include <algorithm>
#include <utility>

namespace vextral {

/// Finds how much of the light one point sees.
class AreaLightPrim::Sampler {
public:
    // Keeps references to the light and the caster, so it must not outlive them. A step spans one
    // cell: an edge of length 4 with 2 samples gives steps of length 2. The counts are at least 1,
    // so neither division is by zero.
    Sampler(const AreaLightPrim& light, const ShadowCaster& shadows, const RtVector& point)
        : m_light(light), m_shadows(shadows), m_point(point), m_uStep(light.m_uEdge * (1.0 / light.m_uSamples)),
          m_vStep(light.m_vEdge * (1.0 / light.m_vSamples))
    {
    }

    RtColor MeanOfCells() const
    {
        // One row of the grid is kept: each new corner replaces the one of the row before.
        std::vector<AreaSample>& row = m_shadows.Context().area_row;
        // Two cells need three corners. Leftovers from an earlier call do no harm, since the pass
        // with j = 0 overwrites each entry before a cell reads it.
        row.resize(size_t(m_light.m_vSamples) + 1);
        RtColor sum{0, 0, 0, 0};
        for (int64_t j = 0; j <= m_light.m_uSamples; ++j) {
            const RtVector rowStart = m_light.WorldLocation() + m_uStep * double(j);
            AreaSample replaced;
            for (size_t k = 0; k < row.size(); ++k) {
                const AreaSample corner = SampleAt(rowStart + m_vStep * double(k), 1);
                // At this point row[k] is still the corner from row j - 1, row[k - 1] is already
                // from row j, and `replaced` is the old corner at k - 1. With 2 by 2 samples, nine
                // corners give four cells.
                if (j > 0 && k > 0)
                    sum += CellValue(replaced, row[k], row[k - 1], corner, 0);
                replaced = std::exchange(row[k], corner);
            }
        }
        return sum * (1 / (float(m_light.m_uSamples) * float(m_light.m_vSamples)));
    }

private:
    static constexpr double kThreshold = 0.1;

    AreaSample SampleAt(const RtVector& place, double jitterShare) const
    {
        RtVector target = place;
        if (m_light.m_jitter != 0) {
            Random& random = m_shadows.Context().light_random;
            const double reach = m_light.m_jitter * jitterShare;
            target += m_uStep * (random.NextSigned() * reach);
            target += m_vStep * (random.NextSigned() * reach);
        }
        // The result keeps the unjittered place, so midpoints computed from it stay on the regular
        // grid; only the ray's target strays.
        return {place, m_shadows.Cast(LightPath::Between(m_point, target)).value_or(kBlack)};
    }

    // c0 and c3 are opposite corners, as are c1 and c2. The recursive calls must keep this order,
    // or `center` would no longer be the middle of the quarter.
    RtColor CellValue(const AreaSample& c0, const AreaSample& c1, const AreaSample& c2, const AreaSample& c3,
                      int level) const
    {
        const auto differ = [](const AreaSample& p, const AreaSample& q) {
            return ColorDistance(p.color, q.color) > kThreshold;
        };
        // Once a cell has been split and the depth exceeds 2, its quarters are split again even if
        // their corners agree.
        const bool forced = level == 1 && m_light.m_depth > 2;
        if (level >= m_light.m_depth ||
            !(forced || differ(c0, c1) || differ(c0, c2) || differ(c1, c3) || differ(c2, c3)))
            return (c0.color + c1.color + c2.color + c3.color) * 0.25f;

        const auto between = [this](const AreaSample& p, const AreaSample& q) {
            return SampleAt((p.place + q.place) * 0.5, 0.5);
        };
        const AreaSample c01 = between(c0, c1), c02 = between(c0, c2), center = between(c0, c3);
        const AreaSample c13 = between(c1, c3), c23 = between(c2, c3);
        RtColor sum = CellValue(c0, c01, c02, center, level + 1);
        sum += CellValue(c01, c1, center, c13, level + 1);
        sum += CellValue(c02, center, c2, c23, level + 1);
        sum += CellValue(center, c13, c23, c3, level + 1);
        return sum * 0.25f;
    }

    const AreaLightPrim& m_light;
    const ShadowCaster& m_shadows;
    RtVector m_point;
    RtVector m_uStep;
    RtVector m_vStep;
};

void AreaLightPrim::SetAreaSampling(int uSamples, int vSamples, int depth, double jitter)
{
    constexpr int kMaxDepth = 12; // by then the light is right to a thousandth
    m_uSamples = std::max(uSamples, 1);
    m_vSamples = std::max(vSamples, 1);
    // Each level can turn one cell into four, so the cost may grow fourfold per level. Depth 0
    // switches splitting off.
    m_depth = std::clamp(depth, 0, kMaxDepth);
    m_jitter = jitter;
}

LightPath AreaLightPrim::DirectionToLight(const RtVector& point) const
{
    return LightPath::Between(point, WorldLocation() + (m_uEdge + m_vEdge) * 0.5);
}

std::optional<RtColor> AreaLightPrim::Visibility(const ShadowCaster& shadows, const LightPath& path) const
{
    // Only the path's origin matters here, as each sample aims at its own place on the light.
    const RtColor mean = Sampler(*this, shadows, path.ray.origin).MeanOfCells();
    return mean.IsBlack() ? std::nullopt : std::optional(mean);
}

void AreaLightPrim::UpdateBounds()
{
    LightPrim::UpdateBounds();
    m_uEdge = ToWorldVector({1, 0, 0});
    m_vEdge = ToWorldVector({0, 0, 1});
}

} // namespace vextral
