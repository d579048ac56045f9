#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <optional>

namespace vextral::java {

constexpr uint32_t kOpaqueBlack = 0xFF000000;

/// floor(256 v) within 0 and 255. The sign decides first, also of what is not a number.
inline uint32_t ToByte(float value)
{
    // Floats without a sign are ordered as their bits are.
    const int32_t belowOne = std::bit_cast<int32_t>(1.0f) - 1;
    return uint32_t(256 * std::bit_cast<float>(std::clamp(std::bit_cast<int32_t>(value), 0, belowOne)));
}

inline uint32_t ToArgb(const float* rgb)
{
    return kOpaqueBlack | ToByte(rgb[0]) << 16 | ToByte(rgb[1]) << 8 | ToByte(rgb[2]);
}

/// x1 and y1 lie outside.
struct PixelRectangle {
    int x0, y0, x1, y1;

    bool operator==(const PixelRectangle&) const = default;
};

/// Draws into packed ARGB pixels, and knows which of them have changed. What falls outside is left out.
class ArgbCanvas {
public:
    ArgbCanvas(uint32_t* pixels, int width, int height) : m_pixels(pixels), m_width(width), m_height(height) {}

    int Width() const { return m_width; }

    void SetPixel(int x, int y, uint32_t argb)
    {
        if (Plot(x, y, argb))
            Merge({x, y, x + 1, y + 1});
    }

    /// With both ends.
    void DrawSegment(int x0, int y0, int x1, int y1, uint32_t argb);

    /// What has changed since this was last asked.
    std::optional<PixelRectangle> TakeDirtyRectangle();

private:
    static constexpr PixelRectangle kNothing{INT32_MAX, INT32_MAX, 0, 0};

    bool Plot(int x, int y, uint32_t argb)
    {
        if (x < 0 || x >= m_width || y < 0 || y >= m_height)
            return false;
        m_pixels[size_t(y) * m_width + x] = argb;
        return true;
    }

    void Merge(const PixelRectangle& r)
    {
        m_dirty = {std::min(m_dirty.x0, r.x0), std::min(m_dirty.y0, r.y0), std::max(m_dirty.x1, r.x1),
                   std::max(m_dirty.y1, r.y1)};
    }

    uint32_t* m_pixels;
    int m_width, m_height;
    PixelRectangle m_dirty = kNothing;
};

} // namespace vextral::java
