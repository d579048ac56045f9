/*
 * Loads a PNG file as a grid of 16-bit heights, one for each pixel. Decode runs inside Try, where
 * libpng may jump out, and leaves the geometry and raw samples in members; once it has succeeded,
 * Read turns those samples into heights. Palette pictures go by their index, others by their grey
 * or color channels, and alpha is ignored.
 */
#include "imaging/HeightImage.h"

#include "foundation/files/PlainFile.h"
#include "imaging/files/FileBytes.h"
#include "imaging/files/PngInput.h"

#include <cmath>

namespace zelto {

namespace {

constexpr size_t kMaxPixels = size_t{1} << 27;

class PngHeightReader : PngInput {
public:
    PngHeightReader(std::span<const uint8_t> file, size_t mostHeights)
        : PngInput(file), m_mostPixels(std::min(mostHeights, kMaxPixels))
    {
    }

    std::optional<HeightImage> Read()
    {
        if (!Try([this] { return Decode(); }))
            return std::nullopt;
        HeightImage image{m_width, m_height, std::vector<uint16_t>(size_t(m_width) * m_height)};
        const size_t pixelBytes = m_rowBytes / m_width;
        for (size_t index = 0; index < image.heights.size(); ++index)
            image.heights[index] = HeightOf(&m_samples[index * pixelBytes]);
        return image;
    }

private:
    bool Decode()
    {
        png_read_info(m_png, m_info);
        m_width = int(png_get_image_width(m_png, m_info));
        m_height = int(png_get_image_height(m_png, m_info));
        m_colorType = png_get_color_type(m_png, m_info);
        m_isDeep = png_get_bit_depth(m_png, m_info) == 16;
        if (size_t(m_width) * m_height > m_mostPixels)
            return false;

        // Both calls make small samples one byte each, but packing keeps an index as it is, while
        // the grey expansion scales: a 4-bit 15 becomes 255.
        if (m_colorType == PNG_COLOR_TYPE_PALETTE)
            png_set_packing(m_png);
        else
            png_set_expand_gray_1_2_4_to_8(m_png);
        const int passes = png_set_interlace_handling(m_png);
        png_read_update_info(m_png, m_info);

        // It grows row by row: a file may hold far less than its header says.
        m_rowBytes = png_get_rowbytes(m_png, m_info);
        // An interlaced picture takes seven passes, each over all rows and adding to what the
        // earlier ones left, so the buffer must keep its content.
        for (int pass = 0; pass < passes; ++pass) {
            for (size_t y = 0; y < size_t(m_height); ++y) {
                m_samples.resize(std::max(m_samples.size(), (y + 1) * m_rowBytes));
                png_read_row(m_png, &m_samples[y * m_rowBytes], nullptr);
            }
        }
        return true;
    }

    uint16_t HeightOf(const uint8_t* pixel) const
    {
        if (m_colorType == PNG_COLOR_TYPE_PALETTE)
            return HeightOfColor(pixel[0], 0);
        const bool isColor = m_colorType & PNG_COLOR_MASK_COLOR;
        if (!m_isDeep)
            return HeightOfColor(pixel[0], pixel[isColor ? 1 : 0]);
        // PNG stores 16-bit samples high byte first. The weights below add up to 1, so white still
        // gives 65535.
        const auto channel = [pixel](int index) { return png_get_uint_16(pixel + 2 * index); };
        return isColor ? uint16_t(std::lround(0.297 * channel(0) + 0.589 * channel(1) + 0.114 * channel(2)))
                       : channel(0);
    }

    const size_t m_mostPixels;
    int m_width = 0;
    int m_height = 0;
    int m_colorType = 0;
    bool m_isDeep = false;
    size_t m_rowBytes = 0;
    std::vector<uint8_t> m_samples;
};

} // namespace

std::optional<HeightImage> LoadPNGHeights(const std::string& path, size_t mostHeights)
{
    // The reader keeps only a span of the file's bytes, so it has to finish within this statement.
    return PngHeightReader(AsBytes(ReadWholeFile(path)), mostHeights).Read();
}

} // namespace zelto
