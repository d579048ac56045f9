#include "imaging/HeightImage.h"

#include "foundation/text/Text.h"
#include "imaging/ImageFile.h"
#include "imaging/dib/CDIB.h"
#include "imaging/files/TargaFile.h"

#include <algorithm>

namespace zelto {

bool IsReadOnlyByPovRay(const std::string& path)
{
    constexpr const char* kEndings[] = {".gif", ".iff", ".pgm", ".ppm", ".tif", ".tiff", ".exr", ".hdr", ".pot"};
    return std::ranges::any_of(kEndings, [name = ToLower(path)](const char* ending) { return name.ends_with(ending); });
}

template <class Function>
static HeightImage MakeHeights(int width, int height, Function heightAt)
{
    HeightImage image{width, height, {}};
    image.heights.reserve(size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            image.heights.push_back(heightAt(x, y));
    }
    return image;
}

/// Of a file with a palette: the index is the height, not the color.
static std::optional<HeightImage> LoadIndexes(const std::string& path)
{
    const std::string name = ToLower(path);
    if (CDIB dib; name.ends_with(".bmp") && dib.LoadAnyFile(path) && dib.GetBitmapInfo().bitCount <= 8) {
        return MakeHeights(dib.GetWidth(), dib.GetHeight(),
                           [&](int x, int y) { return HeightOfColor(dib.GetPixelIndex(x, y), 0); });
    }
    if (!name.ends_with(".tga"))
        return std::nullopt;
    TargaFile file(path);
    if (!file.IsValid() || !file.IsColormapped())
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
    if (ToLower(path).ends_with(".png"))
        return LoadPNGHeights(path);
    if (auto image = LoadIndexes(path))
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
