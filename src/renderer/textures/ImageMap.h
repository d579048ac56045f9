#pragma once

#include "renderer/math/RtColor.h"
#include "renderer/support/Item.h"
#include "renderer/textures/ShadingPoint.h"

#include <array>
#include <cstdint>
#include <vector>

namespace vextral {

/// A picture laid over a rectangle of a two-dimensional space. Rows are stored bottom-up, padded to four bytes.
class ImageMap final : public Item {
public:
    /// Which two coordinates of a point span that space.
    enum class Mapping { SurfaceUv, LocalXz, WorldXz };

    struct Coords {
        double u, v;
    };

    struct Placement {
        double u_min = 0, u_max = 1, v_min = 0, v_max = 1;
        float priority = 0; ///< where maps overlap, the highest wins
        Mapping mapping = Mapping::SurfaceUv;
        bool bilinear = false;
    };

    /// With cleared RGBA pixels of its own.
    ImageMap(int width, int height);
    /// Over the caller's pixels, of 3 or 4 channels.
    ImageMap(int width, int height, int channels, void* pixels);
    ImageMap(const ImageMap&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    int Channels() const { return m_channels; }
    void* Pixels() const { return m_pixels; }
    /// Rows count from the top here. A place outside the picture is ignored.
    void SetPixel(int column, int row, const std::array<uint8_t, 4>& rgba);
    RtColor Texel(int column, int row) const;

    Coords CoordsOf(const ShadingPoint& point) const;
    bool Covers(Coords coords) const;
    /// A place that the map covers, from 0 to 1 across it.
    Coords Normalized(Coords coords) const;
    /// The color at a place that the map covers.
    RtColor ColorAt(Coords coords) const;

    Placement placement;

private:
    uint8_t* PixelAt(int column, int row) const;

    int m_width;
    int m_height;
    int m_channels = 4;
    std::vector<uint8_t> m_ownPixels;
    uint8_t* m_pixels;
};

} // namespace vextral
