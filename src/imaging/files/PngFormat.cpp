/*
 * Decodes PNG data into 32-bit bitmaps without transparency. The reader checks depth and size,
 * notes the file's background color, has libpng convert the rows to blue, green, red and alpha,
 * and finally blends them over that background. The loading functions differ in the depths they
 * accept and in the limits they pass on.
 */
#include "imaging/ImageFile.h"

#include "foundation/files/PlainFile.h"
#include "imaging/files/FileBytes.h"
#include "imaging/files/PngInput.h"

#include <array>

namespace zelto {

namespace {

constexpr int kTrueColorDepth = 24;
constexpr int kDeepestPixel = 64;
constexpr int kMostPacked = 1032; ///< Bytes that deflate makes of one.

class PngReader : PngInput {
public:
    using PngInput::PngInput;

    std::unique_ptr<CPixelBitmap> Read(int minDepth, int maxDepth)
    {
        if (!Try([&] { return Decode(minDepth, maxDepth); }))
            return nullptr;
        LayOverBackground();
        return std::move(m_bitmap);
    }

private:
    bool Decode(int minDepth, int maxDepth)
    {
        png_read_info(m_png, m_info);
        const int channelBits = png_get_bit_depth(m_png, m_info);
        // The depth counts all channels of the file, so 16-bit color with alpha has 64.
        const int depth = channelBits * png_get_channels(m_png, m_info);
        // The number of pixels that a byte can stand for depends on the depth: at 24 bits it is
        // 1032 * 8 / 24 + 1 = 345.
        if (depth < minDepth || depth > maxDepth ||
            !CanHold(m_fileSize, png_get_image_width(m_png, m_info), png_get_image_height(m_png, m_info),
                     kMostPacked * 8 / depth + 1))
            return false;
        TakeBackground(channelBits);

        // These steps bring palettes, greys and 16-bit channels to four bytes a pixel. The filler
        // makes pixels without alpha opaque.
        png_set_strip_16(m_png);
        png_set_expand(m_png);
        png_set_gray_to_rgb(m_png);
        png_set_bgr(m_png);
        png_set_filler(m_png, 0xFF, PNG_FILLER_AFTER);
        const int passes = png_set_interlace_handling(m_png);
        png_read_update_info(m_png, m_info);

        m_bitmap = std::make_unique<CPixelBitmap>(int(png_get_image_width(m_png, m_info)),
                                                  int(png_get_image_height(m_png, m_info)), 32);
        // Rows are decoded straight into the bitmap, so a row must fit its buffer width.
        if (!m_bitmap->IsValid() || png_get_rowbytes(m_png, m_info) > size_t(m_bitmap->GetBufferWidth()))
            return false;
        // An interlaced picture takes several passes over the same rows, each adding to what the
        // earlier ones left there.
        for (int pass = 0; pass < passes; ++pass)
            for (int y = 0; y < m_bitmap->Height(); ++y)
                png_read_row(m_png, m_bitmap->PixelAddress(0, y), nullptr);
        png_read_end(m_png, nullptr);
        return true;
    }

    void TakeBackground(int channelBits)
    {
        png_color_16p color = nullptr;
        if (!png_get_bKGD(m_png, m_info, &color))
            return;
        const int type = png_get_color_type(m_png, m_info);
        // Palette colors have 8 bits whatever the depth of the index. Otherwise the largest value
        // becomes 255: a 4-bit grey of 10 gives 10 * 255 / 15 = 170.
        const int white = type == PNG_COLOR_TYPE_PALETTE ? 255 : (1 << channelBits) - 1;
        if (type & PNG_COLOR_MASK_COLOR)
            m_background = {color->blue * 255 / white, color->green * 255 / white, color->red * 255 / white};
        else
            m_background.fill(color->gray * 255 / white);
    }

    void LayOverBackground()
    {
        for (int y = 0; y < m_bitmap->Height(); ++y) {
            uint8_t* pixel = m_bitmap->PixelAddress(0, y);
            for (int x = 0; x < m_bitmap->Width(); ++x, pixel += 4) {
                const int alpha = pixel[3];
                if (alpha == 0xFF)
                    continue;
                // Adding 127 rounds to the nearest value: 200 at alpha 128 over 255 gives 58112 /
                // 255 = 227.
                for (int i = 0; i < 3; ++i)
                    pixel[i] = uint8_t((pixel[i] * alpha + m_background[i] * (255 - alpha) + 127) / 255);
                pixel[3] = 0xFF;
            }
        }
    }

    // Blue comes first, as in the pixels. It stays black when the file names no background.
    std::array<int, 3> m_background{};
    std::unique_ptr<CPixelBitmap> m_bitmap;
};

} // namespace

std::unique_ptr<CPixelBitmap> LoadPNG(const std::string& path)
{
    // The lower limit refuses palettes and plain greys, but grey with alpha at 16 bits each has 32
    // and passes.
    return PngReader(AsBytes(ReadWholeFile(path))).Read(kTrueColorDepth, kDeepestPixel);
}

std::unique_ptr<CPixelBitmap> LoadAnyPNG(const std::string& path)
{
    return PngReader(AsBytes(ReadWholeFile(path))).Read(1, kDeepestPixel);
}

std::unique_ptr<CPixelBitmap> LoadSmallPNG(const std::string& path, int64_t mostBytes, int longestSide)
{
    return PngReader(AsBytes(ReadWholeFile(path, mostBytes)), longestSide).Read(1, kDeepestPixel);
}

std::unique_ptr<CPixelBitmap> LoadPNGToDIB(const std::string& path)
{
    // Only 24 bits pass, which means three channels of 8 bits.
    return PngReader(AsBytes(ReadWholeFile(path))).Read(kTrueColorDepth, kTrueColorDepth);
}

} // namespace zelto
