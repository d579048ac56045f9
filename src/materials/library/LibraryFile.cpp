/*
 * Reads and writes library files: a six-character header, then the record of a model. ReadHeader
 * puts the file's version into the stream before the model loads from it, and writing sets the
 * version before the model saves. A failed step ends the chain and answers false.
 */
#include "materials/library/LibraryFile.h"

#include "foundation/files/Stream.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureModel.h"

#include <fmt/format.h>

namespace zelto {

namespace {

constexpr std::string_view kEarlyMagic = "ZTXA";

bool ReadHeader(Stream& stream)
{
    char header[6];
    if (!stream.Read(header, sizeof header))
        return false;
    const std::string_view magic(header, GetLibraryMagic().size());
    // The digits '0' and '7' give 0 * 10 + 7 = 7; writing pads to two digits to match.
    stream.SetVersion((header[4] - '0') * 10 + (header[5] - '0'));
    return (EqualNoCase(magic, GetLibraryMagic()) || EqualNoCase(magic, kEarlyMagic)) &&
           stream.GetVersion() <= GetLibraryVersion();
}

} // namespace

std::string_view GetLibraryMagic()
{
    return "ZTEX";
}

int GetLibraryVersion()
{
    return CTextureModel::kLibraryVersion;
}

bool ReadTextureLibrary(std::string_view path, CTextureModel& model)
{
    Stream stream;
    return stream.Open(path, StreamMode::ReadBinary) && ReadHeader(stream) && model.Load(stream, CTexFabrik());
}

std::unique_ptr<CTextureModel> LoadTextureLibrary(std::string_view path)
{
    auto model = std::make_unique<CTextureModel>();
    return ReadTextureLibrary(path, *model) ? std::move(model) : nullptr;
}

bool WriteTextureLibrary(std::string_view path, const CTextureModel& model)
{
    const std::string header = fmt::format("{}{:02}", GetLibraryMagic(), GetLibraryVersion());
    Stream stream;
    if (!stream.Open(path, StreamMode::WriteBinary))
        return false;
    stream.SetVersion(GetLibraryVersion());
    // Close is part of the result, since buffered data may fail to reach the disk only then.
    return stream.Write(header.data(), std::ssize(header)) && model.Save(stream) && stream.Close();
}

} // namespace zelto
