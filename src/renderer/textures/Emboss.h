#pragma once

#include "renderer/math/RtVector.h"

#include <cstdint>

namespace vextral {

/// Shades a picture of heights as a relief lit from `light`. The border of `target` is not written, nor anything
/// when `depth` is not positive. Returns the place after the last row written, or null.
template <class Sample>
uint8_t** Emboss(int width, int height, Sample* const* source, int depth, const RtVector& light, uint8_t** target)
{
    if (depth <= 0 || !source || !target || width < 3 || height < 3)
        return nullptr;
    constexpr double kFull = 255.9;
    const RtVector l{std::trunc(light.x * kFull), std::trunc(light.y * kFull), std::trunc(light.z * kFull)};
    const int rise = 6 * 255 / depth;

    for (int y = 1; y < height - 1; ++y) {
        const Sample *above = source[y - 1], *here = source[y], *below = source[y + 1];
        for (int x = 1; x < width - 1; ++x) {
            const int gx = above[x - 1] + here[x - 1] + below[x - 1] - above[x + 1] - here[x + 1] - below[x + 1];
            const int gy = below[x - 1] + below[x] + below[x + 1] - above[x - 1] - above[x] - above[x + 1];
            const RtVector normal{double(gx), double(gy), double(rise)};
            const double shade = gx == 0 && gy == 0 ? l.z : normal.Dot(l) / normal.Length();
            target[y][x] = shade > 0 ? uint8_t(std::fmin(shade, 255)) : 0;
        }
    }
    return target + height - 1;
}

} // namespace vextral
