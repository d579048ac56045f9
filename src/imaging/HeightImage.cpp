/*
 * Turns picture files into 16-bit heights, stored row by row from the top. LoadHeightImage picks a
 * reader by the lower-cased ending of the path: PNG files go to LoadPNGHeights, BMP files to
 * LoadBMPHeights, Targa files with a palette to ReadIndexes, and the rest to LoadAnyImageFile.
 * MakeHeights then asks a function for the height of each pixel of a decoded bitmap, while
 * ReadIndexes fills the heights straight from the file's rows. The readers here compare the size
 * with the limit before they reserve memory for heights.
 */
#include "imaging/HeightImage.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "imaging/ImageFile.h"
#include "imaging/dib/CDIB.h"
#include "imaging/files/TargaFile.h"

#include <algorithm>

namespace zelto {

bool IsReadOnlyByPovRay(const std::string& path)
{
    // Endings are compared to the last letter, so ".tif" does not cover ".tiff" and both are
    // listed.
    constexpr const char* kEndings[] = {".gif", ".iff", ".pgm", ".ppm", ".tif", ".tiff", ".exr", ".hdr", ".pot"};
    return std::ranges::any_of(kEndings, [name = ToLower(path)](const char* ending) { return name.ends_with(ending); });
}

template <class Function>
static std::optional<HeightImage> MakeHeights(int width, int height, size_t mostHeights, Function heightAt)
{
    // The product is formed in size_t, because two int sizes can exceed an int: 50000 by 50000
    // gives 2,500,000,000.
    if (size_t(width) * height > mostHeights)
        return std::nullopt;
    HeightImage image{width, height, {}};
    image.heights.reserve(size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            image.heights.push_back(heightAt(x, y));
    }
    return image;
}

static std::optional<HeightImage> LoadBMPHeights(const std::string& path, size_t mostHeights)
{
    Stream stream;
    std::optional<PackedDIB> file = stream.Open(path, StreamMode::ReadBinary) ? ReadBMP(stream) : std::nullopt;
    // POV-Ray refuses files that begin with the top row, and those of 16 bits or with bit fields.
    if (!file || file->header.height < 0 || file->header.bitCount == 16 ||
        file->header.compression == DibHeader::kBitFields)
        return std::nullopt;
    // CreateFromMemory passes the DIB to MakePlain, which may change it, so the tests above look
    // at the header as the file has it.
    CDIB dib;
    if (!dib.CreateFromMemory(std::move(*file)))
        return std::nullopt;
    const int depth = dib.GetBitmapInfo().bitCount;
    return MakeHeights(dib.GetWidth(), dib.GetHeight(), mostHeights, [&](int x, int y) {
        // An index fills the high byte and leaves the low one 0: index 3 gives the height 768, and
        // a picture of 1 bit is flat at 256.
        if (depth <= 8) // It takes each pixel of 1 bit for the second color.
            return HeightOfColor(depth == 1 ? 1 : dib.GetPixelIndex(x, y), 0);
        int red = 0, green = 0, blue = 0;
        SplitRGB(dib.GetPixelColor(x, y), red, green, blue);
        return HeightOfColor(red, green);
    });
}

/// Of a file with a palette.
static std::optional<HeightImage> ReadIndexes(TargaFile& file, size_t mostHeights)
{
    const size_t width = file.Width(), height = file.Height();
    // Both tests come before the vectors are sized by the numbers that the file gives.
    if (width * height > mostHeights || !file.CanHoldPicture())
        return std::nullopt;
    HeightImage image{file.Width(), file.Height(), std::vector<uint16_t>(width * height)};
    std::vector<uint8_t> indexes(width);
    for (size_t row = 0; row < height; ++row) {
        file.ReadRow(1, indexes.data());
        // Heights run from the top, so the first row of a bottom-up file with 4 rows goes to y =
        // 3.
        const size_t y = file.IsTopDown() ? row : height - 1 - row;
        std::ranges::transform(indexes, &image.heights[y * width], [](int index) { return HeightOfColor(index, 0); });
    }
    return image;
}

std::optional<HeightImage> LoadHeightImage(const std::string& path, size_t mostHeights)
{
    const std::string name = ToLower(path);
    if (name.ends_with(".png"))
        return LoadPNGHeights(path, mostHeights);
    if (name.ends_with(".bmp"))
        return LoadBMPHeights(path, mostHeights);
    if (name.ends_with(".tga")) {
        // A Targa file without a palette, or one that is not valid, drops through to the general
        // loader below. This object is gone by then, before the path is opened again.
        if (TargaFile file(path); file.IsValid() && file.IsColormapped())
            return ReadIndexes(file, mostHeights);
    }
    const auto bitmap = LoadAnyImageFile(path);
    if (!bitmap)
        return std::nullopt;
    // Blue plays no part. A grey of 128 gives 128 * 256 + 128 = 32896.
    return MakeHeights(bitmap->Width(), bitmap->Height(), mostHeights, [&](int x, int y) {
        int red = 0, green = 0, blue = 0;
        bitmap->GetPixelRGB(x, y, red, green, blue);
        return HeightOfColor(red, green);
    });
}

} // namespace zelto
