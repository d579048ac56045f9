/*
 * Keeps a bitmap in plain form, bottom row first, with a color table of 256 entries. Files,
 * resources and memory all pass through CreateFromMemory, which replaces m_dib as its last step,
 * so a failed load changes nothing. Create is the other way in and clears the old picture first.
 * PixelPointer, Write, RemapToPalette and BlitTo need one byte a pixel and test for it with
 * HasBytePixels, while GetPixelIndex and GetPixelColor work out where a pixel lies from the depth.
 */
#include "imaging/dib/CDIB.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Stream.h"
#include "imaging/PixelPacking.h"
#include "imaging/dib/CDIBPalette.h"
#include "imaging/dib/PlainDIB.h"

#include <algorithm>
#include <array>

namespace zelto {

namespace {

constexpr int kStartSize = 16;

Color ColorOf(const RgbQuad& entry)
{
    return MakeRGB(entry.red, entry.green, entry.blue);
}

/// The steps from 0 to `length` that lie in both bitmaps along one axis: the first, and the one behind the last.
std::pair<int64_t, int64_t> Overlap(int64_t length, int64_t from, int fromSize, int64_t to, int toSize)
{
    // Length 10 from -2 in a bitmap of 16, to 0 in one of 5, gives the steps 2 up to 5, the last
    // excluded. With nothing in common the first is not below the end, and a loop over them does
    // not run. The 64 bits keep the sums and differences from overflowing.
    return {std::max({int64_t(0), -from, -to}), std::min({length, fromSize - from, toSize - to})};
}

} // namespace

CDIB::CDIB()
{
    Create(kStartSize, kStartSize);
}

bool CDIB::Create(int width, int height)
{
    m_dib = {};
    // The table is filled before the size is tested, so it has its 256 entries even after a
    // failure.
    for (int grey = 0; grey < kTableSize; ++grey)
        m_dib.colors.push_back({uint8_t(grey), uint8_t(grey), uint8_t(grey)});
    const DibHeader header{.width = width, .height = height};
    if (!header.IsPlain())
        return false;
    m_dib.pixels.resize(header.GetRowBytes() * height);
    m_dib.header = header;
    return true;
}

bool CDIB::CreateFromMemory(PackedDIB dib)
{
    // Both tests work on the argument, so a refusal leaves m_dib untouched.
    if (DIBColorCount(dib.header) > kTableSize || !MakePlain(dib))
        return false;
    // A shorter table is filled up, so that an index beyond the file's own colors still finds an
    // entry.
    dib.colors.resize(kTableSize);
    m_dib = std::move(dib);
    return true;
}

bool CDIB::LoadResource(std::string_view name)
{
    return LoadFile(BitmapResourcePath(name));
}

bool CDIB::LoadFile(const std::string& path)
{
    Stream stream;
    return stream.Open(path, StreamMode::ReadBinary) && Read(stream);
}

bool CDIB::Read(Stream& stream)
{
    // The pixel offset counts from the file header, which need not be at the start of the stream.
    const int64_t start = stream.GetPos();
    DibFileHeader file;
    if (!file.Read(stream))
        return false;
    std::optional<PackedDIB> dib = ReadDIBHeader(stream);
    // The pixels need not follow the table directly, hence the jump. The byte count is taken in
    // signed 64 bits, so an offset beyond the file size turns negative instead of wrapping round.
    return dib && stream.SetPos(start + file.pixelOffset) &&
           ReadDIBPixels(stream, int64_t(file.fileSize) - file.pixelOffset, *dib) && CreateFromMemory(std::move(*dib));
}

bool CDIB::Write(Stream& stream) const
{
    if (!HasBytePixels())
        return false;
    constexpr uint32_t kTableBytes = kTableSize * sizeof(RgbQuad);
    // The table is written whole, whatever color count the header names, and the offset has to
    // include all of it, because Read finds the pixels by it.
    constexpr uint32_t kPixelOffset = DibFileHeader::kSize + DibHeader::kSize + kTableBytes;
    DibFileHeader{kPixelOffset + uint32_t(m_dib.pixels.size()), kPixelOffset}.Write(stream);
    m_dib.header.Write(stream);
    stream.Write(m_dib.colors.data(), kTableBytes);
    return stream.Write(m_dib.pixels.data(), std::ssize(m_dib.pixels));
}

bool CDIB::SaveFile(const std::string& path, UserInterface& user) const
{
    Stream stream;
    stream.SetKeepBackup(false);
    if (!stream.Open(path, StreamMode::WriteBinary)) {
        user.Tell("Failed to open file");
        return false;
    }
    // Write refuses other depths without touching the stream, so the error must be set here,
    // before Close, or the empty file would pass for a success.
    if (!Write(stream))
        stream.SetError(StreamError::InvalidData);
    if (stream.Close() && stream.IsOK())
        return true;
    user.Tell("Failed to save file");
    return false;
}

uint8_t* CDIB::PixelPointer(int x, int y)
{
    const bool inside = x >= 0 && y >= 0 && x < GetWidth() && y < GetHeight();
    return inside && HasBytePixels() ? &m_dib.pixels[RowOffset(y) + x] : nullptr;
}

int CDIB::GetPixelIndex(int x, int y) const
{
    const int depth = m_dib.header.bitCount;
    const std::size_t bit = std::size_t(x) * depth;
    // The leftmost pixel sits in the highest bits of a byte. With 4 bits, x = 3 starts at bit 12:
    // byte 1, shift 0, mask 15, which is the lower half of the second byte.
    return m_dib.pixels[RowOffset(y) + bit / 8] >> (8 - depth - bit % 8) & ((1 << depth) - 1);
}

Color CDIB::GetPixelColor(int x, int y) const
{
    const int depth = m_dib.header.bitCount;
    if (depth <= 8)
        return ColorOf(m_dib.colors[GetPixelIndex(x, y)]);
    const uint8_t* pixel = &m_dib.pixels[RowOffset(y) + std::size_t(x) * depth / 8];
    // The bytes lie as blue, green, red, and a fourth one is ignored.
    if (depth > 16)
        return MakeRGB(pixel[2], pixel[1], pixel[0]);
    // Words of 16 bits are read as 5-5-5, so the brightest channel is 248, not 255.
    const PixelRgb color = Unpack555(LoadWord(pixel));
    return MakeRGB(color.red, color.green, color.blue);
}

bool CDIB::RemapToPalette(const CDIBPalette* palette)
{
    if (!palette || palette->GetColorCount() == 0 || !HasBytePixels())
        return false;
    // The search runs once for each table entry instead of each pixel. It has to finish before the
    // old colors are overwritten below.
    std::array<uint8_t, kTableSize> nearest;
    for (int index = 0; index < kTableSize; ++index)
        nearest[index] = palette->GetNearestIndex(ColorOf(m_dib.colors[index]));
    for (uint8_t& pixel : m_dib.pixels)
        pixel = nearest[pixel];

    for (int index = 0; index < kTableSize; ++index) {
        // Places behind the palette's last color get a default entry.
        const PaletteEntry entry = index < palette->GetColorCount() ? palette->GetEntries()[index] : PaletteEntry();
        m_dib.colors[index] = {entry.blue, entry.green, entry.red};
    }
    // The color count must cover the new table, whatever it was before.
    m_dib.header.clrUsed = kTableSize;
    return true;
}

void CDIB::BlitTo(CDIB& destination, int toX, int toY, int width, int height, int fromX, int fromY,
                  int transparent) const
{
    if (!HasBytePixels() || !destination.HasBytePixels())
        return;
    // Copying from a duplicate keeps pixels that were just written from being read as source. The
    // duplicate has another address, so this happens once.
    if (&destination == this) // the rectangles may overlap
        return CDIB(*this).BlitTo(destination, toX, toY, width, height, fromX, fromY, transparent);

    // The steps count from the corner of the rectangle, so one range serves both bitmaps.
    const auto [left, right] = Overlap(width, fromX, GetWidth(), toX, destination.GetWidth());
    const auto [top, bottom] = Overlap(height, fromY, GetHeight(), toY, destination.GetHeight());
    for (int64_t y = top; y < bottom; ++y) {
        for (int64_t x = left; x < right; ++x) {
            const uint8_t index = m_dib.pixels[RowOffset(fromY + y) + (fromX + x)];
            // kOpaque is tested first, because -1 cut to a byte is 255 and would leave out the
            // pixels of that index.
            if (transparent == kOpaque || index != uint8_t(transparent))
                destination.m_dib.pixels[destination.RowOffset(toY + y) + (toX + x)] = index;
        }
    }
}

} // namespace zelto
