#include "imaging/HeightImage.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "imaging/ImageFile.h"
#include "imaging/dib/CDIB.h"
#include "imaging/files/TargaFile.h"

#include <algorithm>

namespace zelto {

/// A packed file of some bytes can state a huge size.
constexpr size_t kMostHeights = size_t{1} << 29;

bool IsReadOnlyByPovRay(const std::string& path)
{
    constexpr const char* kEndings[] = {".gif", ".iff", ".pgm", ".ppm", ".tif", ".tiff", ".exr", ".hdr", ".pot"};
    return std::ranges::any_of(kEndings, [name = ToLower(path)](const char* ending) { return name.ends_with(ending); });
}

template <class Function>
static std::optional<HeightImage> MakeHeights(int width, int height, Function heightAt)
{
    if (size_t(width) * height > kMostHeights)
        return std::nullopt;
    HeightImage image{width, height, {}};
    image.heights.reserve(size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            image.heights.push_back(heightAt(x, y));
    }
    return image;
}

static std::optional<HeightImage> LoadBMPHeights(const std::string& path)
{
    Stream stream;
    std::optional<PackedDIB> file = stream.Open(path, StreamMode::ReadBinary) ? ReadBMP(stream) : std::nullopt;
    // POV-Ray refuses files that begin with the top row, and those of 16 bits or with bit fields.
    if (!file || file->header.height < 0 || file->header.bitCount == 16 ||
        file->header.compression == DibHeader::kBitFields)
        return std::nullopt;
    CDIB dib;
    if (!dib.CreateFromMemory(std::move(*file)))
        return std::nullopt;
    const int depth = dib.GetBitmapInfo().bitCount;
    return MakeHeights(dib.GetWidth(), dib.GetHeight(), [&](int x, int y) {
        if (depth <= 8) // It takes each pixel of 1 bit for the second color.
            return HeightOfColor(depth == 1 ? 1 : dib.GetPixelIndex(x, y), 0);
        int red = 0, green = 0, blue = 0;
        SplitRGB(dib.GetPixelColor(x, y), red, green, blue);
        return HeightOfColor(red, green);
    });
}

/// Nothing for a file without a palette.
static std::optional<HeightImage> LoadTGAIndexes(const std::string& path)
{
    TargaFile file(path);
    if (!file.IsValid() || !file.IsColormapped() || size_t(file.Width()) * file.Height() > kMostHeights)
        return std::nullopt;
    std::vector<uint8_t> pixels(size_t(file.Width()) * file.Height());
    for (int row = 0; row < file.Height(); ++row) {
        const int y = file.IsTopDown() ? row : file.Height() - 1 - row;
        file.ReadRow(1, &pixels[size_t(y) * file.Width()]);
    }
    return MakeHeights(file.Width(), file.Height(),
                       [&](int x, int y) { return HeightOfColor(pixels[size_t(y) * file.Width() + x], 0); });
}

std::optional<HeightImage> LoadHeightImage(const std::string& path)
{
    const std::string name = ToLower(path);
    if (name.ends_with(".png"))
        return LoadPNGHeights(path);
    if (name.ends_with(".bmp"))
        return LoadBMPHeights(path);
    if (auto image = name.ends_with(".tga") ? LoadTGAIndexes(path) : std::nullopt)
        return image;
    const auto bitmap = LoadAnyImageFile(path);
    if (!bitmap)
        return std::nullopt;
    return MakeHeights(bitmap->Width(), bitmap->Height(), [&](int x, int y) {
        int red = 0, green = 0, blue = 0;
        bitmap->GetPixelRGB(x, y, red, green, blue);
        return HeightOfColor(red, green);
    });
}

} // namespace zelto
