#pragma once

#include <cstdint>
#include <utility>

namespace zelto {

/// Unlike a `QRect`, its right and bottom edge lie just outside.
struct IntRect {
    int32_t left = 0, top = 0, right = 0, bottom = 0;

    constexpr int32_t Width() const { return right - left; }
    constexpr int32_t Height() const { return bottom - top; }

    constexpr void Normalize()
    {
        if (left > right)
            std::swap(left, right);
        if (top > bottom)
            std::swap(top, bottom);
    }

    constexpr void Offset(int32_t dx, int32_t dy) { *this = {left + dx, top + dy, right + dx, bottom + dy}; }
    constexpr bool operator==(const IntRect&) const = default;
};

// ---- Called by no program so far.

constexpr bool PointInRect(int32_t x, int32_t y, const IntRect& rect)
{
    return x >= rect.left && x < rect.right && y >= rect.top && y < rect.bottom;
}

} // namespace zelto
