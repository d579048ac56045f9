/*
 * Turns a shading point into a color: CoordsOf picks two coordinates by the mapping, Covers tests
 * them against the placement rectangle, and ColorAt scales them to 0 to 1 and reads one texel or
 * blends four. ColorAt checks no range itself, so Covers must have accepted the coordinates first.
 */
#include "renderer/textures/ImageMap.h"

#include <algorithm>

namespace vextral {
namespace {

/// With its ends, where a box's sides and a cylinder's caps lie: rounding must not take parts of them away.
bool Spans(double low, double high, double value)
{
    const double rounding = 1e-9 * (high - low);
    // An empty, reversed or infinitely long range covers nothing, which also keeps Normalized from
    // dividing by zero.
    return value >= low - rounding && value <= high + rounding && low < high && std::isfinite(high - low);
}

RtColor Mix(const RtColor& from, const RtColor& to, double share)
{
    return from + (to - from) * float(share);
}

} // namespace

ImageMap::ImageMap(int width, int height)
    : m_width(width), m_height(height), m_ownPixels(size_t(width) * size_t(height) * 4), m_pixels(m_ownPixels.data())
{
}

ImageMap::ImageMap(int width, int height, int channels, void* pixels)
    : m_width(width), m_height(height), m_channels(channels), m_pixels(static_cast<uint8_t*>(pixels))
{
}

uint8_t* ImageMap::PixelAt(int column, int row) const
{
    // Rows are rounded up to a multiple of four bytes: 5 pixels of 3 channels need 15 and take 16.
    // Row 0, the top one, is stored last.
    const size_t rowBytes = (size_t(m_width) * m_channels + 3) / 4 * 4;
    return m_pixels + rowBytes * size_t(m_height - 1 - row) + size_t(column) * m_channels;
}

void ImageMap::SetPixel(int column, int row, const std::array<uint8_t, 4>& rgba)
{
    if (column >= 0 && column < m_width && row >= 0 && row < m_height)
        std::copy_n(rgba.begin(), m_channels, PixelAt(column, row));
}

RtColor ImageMap::Texel(int column, int row) const
{
    const uint8_t* p = PixelAt(column, row);
    return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, m_channels == 4 ? p[3] / 255.0f : 1};
}

ImageMap::Coords ImageMap::CoordsOf(const ShadingPoint& point) const
{
    switch (placement.mapping) {
    case Mapping::LocalXz: return {point.local_point.x, point.local_point.z};
    case Mapping::WorldXz: return {point.world_point.x, point.world_point.z};
    case Mapping::SurfaceUv: break;
    }
    return {point.uv.x, point.uv.y};
}

bool ImageMap::Covers(Coords coords) const
{
    return Spans(placement.u_min, placement.u_max, coords.u) && Spans(placement.v_min, placement.v_max, coords.v);
}

ImageMap::Coords ImageMap::Normalized(Coords coords) const
{
    return {(coords.u - placement.u_min) / (placement.u_max - placement.u_min),
            (coords.v - placement.v_min) / (placement.v_max - placement.v_min)};
}

RtColor ImageMap::ColorAt(Coords coords) const
{
    const auto [u, v] = Normalized(coords);
    // With a width of 5, u = 0.5 gives column 2 and u = 1 gives column 4, the last. Casting to int
    // cuts toward zero, so a u that rounding left just below 0 still lands on column 0.
    const double x = (m_width - 1) * u, y = (m_height - 1) * v;
    const int left = int(x), top = int(y);
    if (!placement.bilinear)
        return Texel(left, top);
    // On the last column the right neighbor wraps to column 0, which keeps the read inside the
    // picture; at u = 1 its share is about 0.
    const int right = (left + 1) % m_width, bottom = (top + 1) % m_height;
    return Mix(Mix(Texel(left, top), Texel(right, top), x - left),
               Mix(Texel(left, bottom), Texel(right, bottom), x - left), y - top);
}

} // namespace vextral
