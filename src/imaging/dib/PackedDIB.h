#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

class Stream;

/// An entry of a color table, as files hold it.
struct RgbQuad {
    uint8_t blue = 0;
    uint8_t green = 0;
    uint8_t red = 0;
    uint8_t reserved = 0;

    bool operator==(const RgbQuad&) const = default;
};

/// The header of a device-independent bitmap.
struct DibHeader {
    static constexpr int kSize = 40;
    /// The compression of 16 and 32 bits whose channels lie where masks tell.
    static constexpr uint32_t kBitFields = 3;

    int32_t width = 0;
    int32_t height = 0;
    int planes = 1;
    int bitCount = 8;
    uint32_t compression = 0;
    uint32_t sizeImage = 0;
    int32_t xPelsPerMeter = 0;
    int32_t yPelsPerMeter = 0;
    uint32_t clrUsed = 0;
    uint32_t clrImportant = 0;

    /// Rows are padded to a multiple of 4 bytes.
    int64_t GetRowBytes() const { return (int64_t(width) * bitCount + 31) / 32 * 4; }
    /// It tells of uncompressed rows, the bottom one first, in a known depth and of a size that can be held.
    bool IsPlain() const;
    void Write(Stream& stream) const;

    bool operator==(const DibHeader&) const = default;
};

/// How many entries the color table has: never more than a depth of up to 8 bits can address.
uint32_t DIBColorCount(const DibHeader& header);

/// A bitmap as its file holds it.
struct PackedDIB {
    DibHeader header;
    std::vector<RgbQuad> colors;
    std::vector<uint8_t> pixels;
    std::array<uint32_t, 3> masks{}; ///< of red, green and blue in `kBitFields` pixels
    bool hasCoreHeader = false;      ///< OS/2's short one

    bool operator==(const PackedDIB&) const = default;
};

/// The header that stands in front of a bitmap in a ".BMP" file. Its places count from its own start.
struct DibFileHeader {
    static constexpr int kSize = 14;

    uint32_t fileSize = 0;
    uint32_t pixelOffset = 0;

    /// False when there is none.
    bool Read(Stream& stream);
    void Write(Stream& stream) const;
};

/// Reads the header, of 40 bytes or OS/2's 12, the masks and the color table. The pixels stay empty.
std::optional<PackedDIB> ReadDIBHeader(Stream& stream);
/// Reads a ".BMP" file as programs write them: its header may be longer, and the place of its pixels wrong.
std::optional<PackedDIB> ReadBMP(Stream& stream);
/// Reads that many bytes as the pixels; false when the stream holds fewer.
bool ReadDIBPixels(Stream& stream, int64_t bytes, PackedDIB& dib);

/// Where a bitmap that is compiled into the program can be opened.
std::string BitmapResourcePath(std::string_view name);

// ---- Called by no program so far.

/// Reads a file with or without file header, or else the resource of that name. The header that comes back states the
/// number of colors and of bytes.
std::optional<PackedDIB> LoadPackedDIB(const std::string& name);

} // namespace zelto
