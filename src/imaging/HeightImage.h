#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

/// A picture as the heights, from 0 to 65535, that POV-Ray makes of it.
struct HeightImage {
    int width = 0;
    int height = 0;
    std::vector<uint16_t> heights; ///< Row by row, from the top.
};

/// With 8 bits a channel, red is the high byte of a height and green the low one. So a grey uses the whole range.
constexpr uint16_t HeightOfColor(int red, int green)
{
    return static_cast<uint16_t>(red << 8 | green);
}

/// In one picture, and in all that a scene holds. They take a gigabyte.
constexpr size_t kMostHeights = size_t{1} << 29;

/// Takes PNG and JPEG files of every kind, and of BMP and Targa files those that POV-Ray takes, with the index as the
/// height where a file has a palette. Nothing when the file cannot be read, or has more heights.
std::optional<HeightImage> LoadHeightImage(const std::string& path, size_t mostHeights = kMostHeights);
/// By its extension: a type of picture that POV-Ray takes for a terrain, and `LoadHeightImage` does not.
bool IsReadOnlyByPovRay(const std::string& path);
/// Keeps all 16 bits where the file has them. In a file with a palette the index is the height, not the color.
std::optional<HeightImage> LoadPNGHeights(const std::string& path, size_t mostHeights = kMostHeights);

} // namespace zelto
