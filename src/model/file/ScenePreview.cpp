/*
 * Gets the thumbnail out of a scene file without loading the scene. It checks the start of the
 * header, reads past the info section and decodes the preview only if that section follows
 * directly; otherwise the result is null.
 */
#include "model/file/ScenePreview.h"

#include "foundation/files/Stream.h"
#include "imaging/CPixelBitmap.h"
#include "model/file/SceneFormat.h"

namespace zelto {

namespace {

/// A longer section is no thumbnail.
constexpr int32_t kLongestSection = 16 << 20;

std::string ReadText(Stream& stream, int bytes)
{
    std::string text(bytes, '\0');
    stream.Read(text.data(), bytes);
    return text;
}

/// What the next section holds, when it has that tag.
std::optional<std::string> ReadSection(Stream& stream, std::string_view tag)
{
    int32_t length = 0;
    // The tag is compared first, and the length is tested before ReadText allocates that many
    // bytes, so a damaged length cannot ask for more than 16 MiB.
    if (ReadText(stream, mdl::kTagBytes) != tag || !stream.ReadLong(length) || length < 0 || length > kLongestSection ||
        !stream.CheckCount(length, 1))
        return std::nullopt;
    return ReadText(stream, length);
}

} // namespace

std::unique_ptr<CPixelBitmap> ReadScenePreview(const std::string& path)
{
    Stream file;
    // Only the magic and the kind are compared, not the version digits.
    if (!file.Open(path, StreamMode::ReadBinary) ||
        !ReadText(file, mdl::kHeaderBytes).starts_with(std::string(mdl::kMagic) + mdl::kSceneKind) ||
        !ReadSection(file, mdl::kInfo))
        return nullptr;
    const std::optional<std::string> bytes = ReadSection(file, mdl::kPreview);
    Stream section;
    if (!bytes || !section.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, *bytes))
        return nullptr;
    auto picture = std::make_unique<CPixelBitmap>(section);
    return picture->IsValid() ? std::move(picture) : nullptr;
}

} // namespace zelto
