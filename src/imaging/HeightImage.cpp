#include "imaging/HeightImage.h"

#include "foundation/text/Text.h"
#include "imaging/ImageFile.h"

#include <algorithm>

namespace zelto {

bool IsReadOnlyByPovRay(const std::string& path)
{
    constexpr const char* kEndings[] = {".gif", ".iff", ".pgm", ".ppm", ".tif", ".tiff", ".exr", ".hdr", ".pot"};
    return std::ranges::any_of(kEndings, [name = ToLower(path)](const char* ending) { return name.ends_with(ending); });
}

std::optional<HeightImage> LoadHeightImage(const std::string& path)
{
    if (ToLower(path).ends_with(".png"))
        return LoadPNGHeights(path);
    const auto bitmap = LoadAnyImageFile(path);
    if (!bitmap)
        return std::nullopt;

    HeightImage image{bitmap->Width(), bitmap->Height(), {}};
    image.heights.reserve(size_t(image.width) * image.height);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            int red = 0, green = 0, blue = 0;
            bitmap->GetPixelRGB(x, y, red, green, blue);
            image.heights.push_back(HeightOfColor(red, green));
        }
    }
    return image;
}

} // namespace zelto
