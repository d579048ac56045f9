/*
 * Turns the image files of materials into OpenGL textures and hands out their names. `FindTexture`
 * goes from material to file and from file to texture, with a map for each step, so materials that
 * share a file share its texture. `Invalidate` forgets the materials and unmarks the files; the
 * lookups of the next frame mark what is still in use, and `RemoveStale` then frees the rest. It
 * must therefore follow a frame that has looked up all it shows, with the context current.
 */
#include "views/opengl/TextureCache.h"

#include "controls/DeviceBitmap.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/log/TraceScope.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/CResampledBitmap.h"
#include "imaging/ImageFile.h"
#include "model/CZeltoDoc.h"

#include <QOpenGLTexture>

#include <algorithm>
#include <bit>
#include <cstring>

namespace zelto {
namespace {

/// Takes the first of several files of that name: nobody can be asked in the middle of a frame.
std::string FindOnSearchPath(const std::string& name, const FileSelector& files)
{
    // Only a bare file name is searched for. If no folder has it, it comes back unchanged.
    if (!GetFolder(name).empty())
        return name;
    for (const std::string& folder : files.GetType(FileKind::ImageMap)->SearchFolders()) {
        if (std::string path = FindFileNoCase(folder, name); !path.empty())
            return path;
    }
    return name;
}

/// Stretched to the sides that a texture may have.
QImage ScaleImage(const CPixelBitmap& image, const GlobalState& state)
{
    GLint driverLimit = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &driverLimit);
    const QSize original(image.Width(), image.Height());
    // The stricter of the user's limit and the driver's applies. Each side is settled by itself,
    // so the proportions may change: 300 by 200 becomes 512 by 256.
    const QSize size = GetTextureSize(original, std::min(state.OpenGLMaxTextureSize, driverLimit));
    TraceLog("ScaleImage: Original size : {}x{}\n", original.width(), original.height());
    TraceLog("ScaleImage: Optimal size  : {}x{}\n", size.width(), size.height());
    if (size == original)
        return ToDeviceBitmap(image);

    CResampledBitmap scaled(size.width(), size.height(), 24, &image);
    scaled.StretchToFit();
    scaled.Resample(state.OpenGLAntialiasTexture, true);
    return ToDeviceBitmap(scaled);
}

/// OpenGL begins with the lowest row.
std::unique_ptr<QOpenGLTexture> MakeTexture(const QImage& image)
{
#if QT_VERSION < QT_VERSION_CHECK(6, 9, 0)
    return std::make_unique<QOpenGLTexture>(image.mirrored());
#else
    return std::make_unique<QOpenGLTexture>(image.flipped());
#endif
}

std::unique_ptr<QOpenGLTexture> LoadTexture(const std::string& file, const GlobalState& state)
{
    const TraceScope trace(1, "Loading image [{}]", file);
    TraceLog("Attempting to load image map: {}\n", file);
    TraceScope step(1, "Actual reading");
    const std::unique_ptr<CPixelBitmap> bitmap = LoadAnyImageFile(file);
    if (!bitmap)
        return nullptr;

    step.Start("Scaling ...");
    TraceLog("Checking whether to scale image.\n");
    const QImage image = ScaleImage(*bitmap, state);
    TraceLog("ScaleImage exiting.\n");

    step.Start("Upload to OpenGL card");
    std::unique_ptr<QOpenGLTexture> texture = MakeTexture(image);
    TraceLog("Scaling. Binding to texture {} in OpenGL.\n", texture->textureId());
    // This filter needs a full set of mipmaps, which `QOpenGLTexture` generates by default when it
    // is built from an image.
    texture->setMinMagFilters(QOpenGLTexture::LinearMipMapLinear, QOpenGLTexture::Linear);
    texture->setWrapMode(QOpenGLTexture::Repeat);
    return texture;
}

} // namespace

TextureCache::TextureCache() = default;
TextureCache::~TextureCache() = default;

const MaterialTexture& TextureCache::FindTexture(const std::string& material, const CZeltoDoc& document)
{
    const GlobalState& state = document.GetContext().state;
    // The size limit and the smoothing are baked into the textures, so a change of either empties
    // both maps. The materials must go too, as they hold names of textures that are deleted here.
    if (const std::pair scaling(state.OpenGLMaxTextureSize, state.OpenGLAntialiasTexture); scaling != m_scaling) {
        m_scaling = scaling;
        m_byMaterial.clear();
        m_byFile.clear();
    }
    // The new entry stays empty when the material has no picture, so the question is put only once
    // until the maps are cleared.
    const auto [known, isNew] = m_byMaterial.try_emplace(material);
    const SceneMaterials* materials = document.GetMaterials();
    const auto picture = isNew && materials ? materials->GetPicture(material) : std::nullopt;
    if (picture && !picture->fileName.empty()) {
        const std::string file = FindOnSearchPath(picture->fileName, document.GetContext().files);
        known->second = {FindTextureOf(file, state), InverseOf(picture->placement), picture->once};
    }
    // References into a `std::map` survive further insertions, so this one holds until
    // `Invalidate` or a change of scaling clears the map.
    return known->second;
}

unsigned TextureCache::FindTextureOf(const std::string& file, const GlobalState& state)
{
    const std::optional<FileStamp> stamp = FileStamp::Of(file);
    if (!stamp)
        return 0;
    const auto [known, isNew] = m_byFile.try_emplace(*stamp);
    TextureEntry& entry = known->second;
    // A file that fails to load keeps its entry without a texture. It gives 0 and is not read
    // again for each material that names it.
    if (isNew) {
        entry.texture = LoadTexture(file, state);
        ++m_loadCount;
    }
    entry.used = true;
    return entry.texture ? entry.texture->textureId() : 0;
}

unsigned TextureCache::FindWeldMarker(const GlobalState& state)
{
    // Its shape is all in its alpha, which the textures of image maps lack.
    const auto bitmap = m_weldMarker ? nullptr : LoadImageFile(state.HomeFolder + home::kMarker);
    // Without 32 bits a pixel there is no alpha to use; the marker then stays unset, and the next
    // call tries again.
    if (bitmap && bitmap->GetBitsPerPixel() == 32) {
        QImage image(bitmap->Width(), bitmap->Height(), QImage::Format_ARGB32);
        // Copied row by row, as the two images may lay out their rows differently. A row of 32-bit
        // pixels has no padding in a `QImage`, so its length is four bytes for each pixel.
        for (int y = 0; y < image.height(); ++y)
            std::memcpy(image.scanLine(y), bitmap->PixelAddress(0, y), image.bytesPerLine());
        m_weldMarker = MakeTexture(image);
    }
    return m_weldMarker ? m_weldMarker->textureId() : 0;
}

void TextureCache::Invalidate()
{
    m_byMaterial.clear();
    for (auto& [file, entry] : m_byFile)
        entry.used = false;
}

void TextureCache::RemoveStale()
{
    std::erase_if(m_byFile, [](const auto& entry) { return !entry.second.used; });
}

QSize GetTextureSize(QSize image, int largest)
{
    constexpr int kUsualLimit = 1024;

    // `std::clamp` needs an upper bound of at least 2 here, so a smaller limit is replaced by the
    // usual one. With a limit of 4096, 1 becomes 2, 300 becomes 512 and 5000 becomes 4096.
    const auto side = [&](int pixels) {
        return int(std::bit_ceil(unsigned(std::clamp(pixels, 2, largest < 2 ? kUsualLimit : largest))));
    };
    return {side(image.width()), side(image.height())};
}

} // namespace zelto
