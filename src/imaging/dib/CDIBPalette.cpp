/*
 * Fills a list of palette entries from a bitmap's color table or a RIFF palette stream, searches
 * it for the color nearest to a given one, and writes it out in the same RIFF form. Loading a file
 * passes through Read, which lets FindChunk first enter the outer form and then the data chunk
 * within it. New entries replace the old ones only once they have all been read.
 */
#include "imaging/dib/CDIBPalette.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Stream.h"
#include "imaging/dib/CDIB.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr std::string_view kRiff = "RIFF";
constexpr std::string_view kPaletteForm = "PAL ";
constexpr std::string_view kData = "data";
constexpr int kTagBytes = 4;
constexpr int kChunkHeaderBytes = 8;
constexpr int kVersion = 0x0300;
constexpr int kDataHeaderBytes = 4;
constexpr int kEntryBytes = sizeof(PaletteEntry);

bool ReadsAs(Stream& stream, std::string_view tag)
{
    char read[kTagBytes] = {};
    return stream.Read(read, kTagBytes) && std::string_view(read, kTagBytes) == tag;
}

/// Moves into the next chunk of that tag (and form) before `end`, and returns where the chunk ends.
std::optional<int64_t> FindChunk(Stream& stream, int64_t end, std::string_view tag, std::string_view form = {})
{
    // The stream must stand at a chunk header here, and does so again after each round. Fewer than
    // 8 bytes before the end cannot hold another header.
    while (stream.IsOK() && end - stream.GetPos() >= kChunkHeaderBytes) {
        const bool hasTag = ReadsAs(stream, tag);
        uint32_t size = 0;
        stream.ReadLong(size);
        const int64_t chunkEnd = stream.GetPos() + size;
        if (chunkEnd > end)
            break;
        // With a form, its four bytes are consumed too, so the next search starts at the first
        // inner chunk.
        if (hasTag && (form.empty() || ReadsAs(stream, form)))
            return chunkEnd;
        // Chunks of odd size are followed by a pad byte: one of 5 bytes that starts at 20 ends at
        // 25, and the next header is at 26.
        stream.SetPos(chunkEnd + size % 2);
    }
    return std::nullopt;
}

} // namespace

bool CDIBPalette::Create(const CDIB& bitmap)
{
    if (bitmap.GetColorCount() == 0)
        return false;
    m_entries.clear();
    for (const RgbQuad& color : bitmap.GetColorTable().first(bitmap.GetColorCount()))
        m_entries.push_back({color.red, color.green, color.blue});
    return true;
}

uint8_t CDIBPalette::GetNearestIndex(Color color) const
{
    int red = 0, green = 0, blue = 0;
    SplitRGB(color, red, green, blue);
    const auto distance = [&](const PaletteEntry& entry) {
        const int r = entry.red - red, g = entry.green - green, b = entry.blue - blue;
        return r * r + g * g + b * b;
    };
    // The cut keeps the index within a byte. An empty palette gives 0, since its end is also its
    // beginning.
    const auto entries = std::span(m_entries).first(std::min(GetColorCount(), CDIB::kTableSize));
    return uint8_t(std::ranges::min_element(entries, {}, distance) - entries.begin());
}

bool CDIBPalette::LoadFile(const std::string& path, UserInterface& user)
{
    Stream stream;
    const bool opened = stream.Open(path, StreamMode::ReadBinary);
    if (opened && Read(stream))
        return true;
    user.Tell(opened ? "Failed to load file" : "Failed to open file");
    return false;
}

bool CDIBPalette::Read(Stream& stream)
{
    const auto formEnd = FindChunk(stream, stream.GetPos() + stream.BytesLeft(), kRiff, kPaletteForm);
    const auto dataEnd = formEnd ? FindChunk(stream, *formEnd, kData) : std::nullopt;
    int version = 0, count = 0;
    // The chunk must have room for the entries before memory is taken for them: 256 entries need
    // 1024 bytes after the version and the count.
    if (!dataEnd || !stream.ReadWord(version) || !stream.ReadWord(count) || version != kVersion || count == 0 ||
        *dataEnd - stream.GetPos() < count * kEntryBytes)
        return false;
    std::vector<PaletteEntry> entries(count);
    if (!stream.Read(entries.data(), count * kEntryBytes))
        return false;
    m_entries = std::move(entries);
    return true;
}

bool CDIBPalette::Write(Stream& stream) const
{
    // The outer size leaves out its own 8-byte header. Two entries make 4 + 2 * 4 = 12 data bytes
    // and an outer size of 4 + 8 + 12 = 24.
    const int dataBytes = kDataHeaderBytes + GetColorCount() * kEntryBytes;
    stream.Write(kRiff.data(), kTagBytes);
    stream.WriteLong(kTagBytes + kChunkHeaderBytes + dataBytes);
    stream.Write(kPaletteForm.data(), kTagBytes);
    stream.Write(kData.data(), kTagBytes);
    stream.WriteLong(dataBytes);
    stream.WriteWord(kVersion);
    stream.WriteWord(GetColorCount());
    return stream.Write(m_entries.data(), GetColorCount() * kEntryBytes);
}

} // namespace zelto
