#pragma once

#include "geometry/IndexTable.h"

#include <algorithm>
#include <array>
#include <limits>

namespace zelto {

/// A point or a direction in single precision.
using CsgPoint = std::array<float, 3>;

/// Equal points, also +0 and -0, have equal hashes.
inline uint64_t HashOf(const CsgPoint& point, uint64_t seed = 0)
{
    const auto bits = [&](int axis) -> uint64_t { return std::bit_cast<uint32_t>(point[axis] + 0.0f); };
    return MixHash(MixHash(seed, bits(0) << 32 | bits(1)), bits(2));
}

/// A number for a side between two hashed positions, whose seed must not be 0. That of the same side the other way
/// round cancels it.
constexpr uint64_t SideNumber(uint64_t from, uint64_t to)
{
    return from * std::rotl(to, 32) - to * std::rotl(from, 32);
}

inline CsgPoint Lerp(const CsgPoint& a, const CsgPoint& b, float t)
{
    return {a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t};
}

/// A box along the axes. A new one holds nothing.
struct RangeBox {
    static constexpr float kBeyondAll = std::numeric_limits<float>::infinity();

    CsgPoint low{kBeyondAll, kBeyondAll, kBeyondAll};
    CsgPoint high{-kBeyondAll, -kBeyondAll, -kBeyondAll};

    /// Touching counts.
    bool Overlaps(const RangeBox& other) const
    {
        return low[0] <= other.high[0] && other.low[0] <= high[0] && low[1] <= other.high[1] &&
               other.low[1] <= high[1] && low[2] <= other.high[2] && other.low[2] <= high[2];
    }

    void Widen(const RangeBox& other)
    {
        for (int axis = 0; axis < 3; ++axis) {
            low[axis] = std::min(low[axis], other.low[axis]);
            high[axis] = std::max(high[axis], other.high[axis]);
        }
    }

    bool operator==(const RangeBox&) const = default;
};

} // namespace zelto
