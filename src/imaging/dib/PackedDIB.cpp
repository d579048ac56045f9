/*
 * Reads bitmaps with or without a file header into a header, masks, a color table and pixel bytes,
 * and writes the two headers. The readers share the steps for fields, colors and pixels, which
 * must run in that order because each starts where the stream was left or placed. ReadDIBHeader
 * accepts exact header sizes, while ReadBMP copes with longer headers and doubtful pixel offsets.
 * The pixels are stored as found, still compressed if the file has them so.
 */
#include "imaging/dib/PackedDIB.h"

#include "foundation/files/Stream.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

constexpr int kFileType = 0x4D42; // "BM"
constexpr int kCoreHeaderSize = 12;
constexpr int kCoreEntryBytes = 3;
constexpr int kMostColors = 256;
constexpr int64_t kMostPixelBytes = std::numeric_limits<int32_t>::max(); // as `IsPlain` has it
constexpr int kDepths[] = {1, 4, 8, 16, 24, 32};

void ReadCoreFields(Stream& stream, DibHeader& header)
{
    // The short header holds 16-bit fields. The others keep their defaults, so compression is 0
    // and the color count follows from the depth.
    for (int* field : {&header.width, &header.height, &header.planes, &header.bitCount})
        stream.ReadWord(*field);
}

void ReadFields(Stream& stream, DibHeader& header)
{
    stream.ReadLong(header.width);
    stream.ReadLong(header.height);
    stream.ReadWord(header.planes);
    stream.ReadWord(header.bitCount);
    stream.ReadLong(header.compression);
    stream.ReadLong(header.sizeImage);
    stream.ReadLong(header.xPelsPerMeter);
    stream.ReadLong(header.yPelsPerMeter);
    stream.ReadLong(header.clrUsed);
    stream.ReadLong(header.clrImportant);
}

/// What follows the header's size.
PackedDIB ReadFieldsAndMasks(Stream& stream, int32_t size)
{
    PackedDIB dib;
    dib.hasCoreHeader = size == kCoreHeaderSize;
    dib.hasCoreHeader ? ReadCoreFields(stream, dib.header) : ReadFields(stream, dib.header);
    // The masks come right after the first 40 bytes, whether they follow the header or are part of
    // a longer one.
    if (dib.header.compression == DibHeader::kBitFields) {
        for (uint32_t& mask : dib.masks)
            stream.ReadLong(mask);
    }
    return dib;
}

int EntryBytes(const PackedDIB& dib)
{
    return dib.hasCoreHeader ? kCoreEntryBytes : int(sizeof(RgbQuad));
}

bool ReadColors(Stream& stream, int64_t count, PackedDIB& dib)
{
    // The count is checked before the resize, because above 8 bits it can be whatever the header
    // states.
    if (stream.HasError() || !stream.CheckCount(count, EntryBytes(dib)))
        return false;
    dib.colors.resize(count);
    // A 3-byte entry fills blue, green and red and leaves the reserved byte 0.
    for (RgbQuad& color : dib.colors)
        stream.Read(&color, EntryBytes(dib));
    return stream.IsOK();
}

std::optional<PackedDIB> ReadPackedDIB(Stream& stream)
{
    DibFileHeader file;
    if (!file.Read(stream)) {
        file = {};
        stream.SetPos(0);
    }
    std::optional<PackedDIB> dib = ReadDIBHeader(stream);
    // An offset of 0, also set when there is no file header, means that the pixels follow the
    // color table.
    if (!dib || (file.pixelOffset != 0 && !stream.SetPos(file.pixelOffset)))
        return std::nullopt;

    DibHeader& header = dib->header;
    header.clrUsed = uint32_t(dib->colors.size());
    if (header.compression == 0) {
        if (!header.IsPlain())
            return std::nullopt;
        // Plain rows may come with a size of 0. At 10 x 2 pixels of 24 bits a row takes 32 bytes,
        // so the size becomes at least 64. Compressed data must state their own.
        header.sizeImage = std::max(header.sizeImage, uint32_t(header.GetRowBytes() * header.height));
    }
    return ReadDIBPixels(stream, header.sizeImage, *dib) ? dib : std::nullopt;
}

} // namespace

bool DibHeader::IsPlain() const
{
    // The height is known to be positive before it divides, and dividing tests the total size
    // without computing the product.
    return compression == 0 && width > 0 && height > 0 && std::ranges::count(kDepths, bitCount) &&
           GetRowBytes() <= std::numeric_limits<int32_t>::max() / height;
}

void DibHeader::Write(Stream& stream) const
{
    for (const int32_t field : {kSize, width, height})
        stream.WriteLong(field);
    stream.WriteWord(planes);
    stream.WriteWord(bitCount);
    for (const int64_t field :
         std::initializer_list<int64_t>{compression, sizeImage, xPelsPerMeter, yPelsPerMeter, clrUsed, clrImportant})
        stream.WriteLong(field);
}

uint32_t DIBColorCount(const DibHeader& header)
{
    if (header.bitCount != 1 && header.bitCount != 4 && header.bitCount != 8)
        return header.clrUsed;
    // At 4 bits, both 0 and 200 used colors give 16 entries.
    const uint32_t most = 1u << header.bitCount;
    return header.clrUsed == 0 ? most : std::min(header.clrUsed, most);
}

bool DibFileHeader::Read(Stream& stream)
{
    int type = 0;
    uint32_t reserved = 0;
    return stream.ReadWord(type) && type == kFileType && stream.ReadLong(fileSize) && stream.ReadLong(reserved) &&
           stream.ReadLong(pixelOffset);
}

void DibFileHeader::Write(Stream& stream) const
{
    stream.WriteWord(kFileType);
    for (const uint32_t field : {fileSize, 0u, pixelOffset})
        stream.WriteLong(field);
}

std::optional<PackedDIB> ReadDIBHeader(Stream& stream)
{
    int32_t size = 0;
    if (!stream.ReadLong(size) || (size != DibHeader::kSize && size != kCoreHeaderSize))
        return std::nullopt;
    PackedDIB dib = ReadFieldsAndMasks(stream, size);
    return ReadColors(stream, DIBColorCount(dib.header), dib) ? std::optional(std::move(dib)) : std::nullopt;
}

std::optional<PackedDIB> ReadBMP(Stream& stream)
{
    DibFileHeader file;
    int32_t size = 0;
    if (!file.Read(stream) || !stream.ReadLong(size) || (size != kCoreHeaderSize && size < DibHeader::kSize))
        return std::nullopt;
    PackedDIB dib = ReadFieldsAndMasks(stream, size);
    // The table starts after the stated header or after the masks, whichever is later. A 124-byte
    // header puts it at 138, a 40-byte one with masks at 66.
    const int64_t table = std::max<int64_t>(DibFileHeader::kSize + int64_t(size), stream.GetPos());
    // Colors may not run into the pixels: a table at 54 with pixels at 118 has room for 16 entries
    // of 4 bytes. An offset that is not beyond the table sets no such limit.
    const int64_t room = file.pixelOffset > table ? (file.pixelOffset - table) / EntryBytes(dib) : kMostColors;
    const int64_t colors = dib.header.bitCount > 8 ? 0 : std::min<int64_t>(DIBColorCount(dib.header), room);
    if (!stream.SetPos(table) || !ReadColors(stream, colors, dib))
        return std::nullopt;
    dib.header.clrUsed = uint32_t(colors);
    // The offset is followed only forward and inside the stream. Otherwise the pixels are taken
    // from where the table ended.
    if (const int64_t gap = file.pixelOffset - stream.GetPos(); gap > 0 && gap < stream.BytesLeft())
        stream.SetPos(file.pixelOffset);
    // The stated image size plays no part here, so what follows the pixels in the file is read
    // along with them.
    return ReadDIBPixels(stream, std::min(stream.BytesLeft(), kMostPixelBytes), dib) ? std::optional(std::move(dib))
                                                                                     : std::nullopt;
}

bool ReadDIBPixels(Stream& stream, int64_t bytes, PackedDIB& dib)
{
    if (bytes <= 0 || !stream.CheckCount(bytes, 1))
        return false;
    dib.pixels.resize(bytes);
    return stream.Read(dib.pixels.data(), bytes);
}

std::string BitmapResourcePath(std::string_view name)
{
    return ":/bitmaps/" + std::string(name) + ".bmp";
}

std::optional<PackedDIB> LoadPackedDIB(const std::string& name)
{
    // The first path that opens decides: if its content cannot be read, the resource is not tried.
    for (const std::string& path : {name, BitmapResourcePath(name)}) {
        if (Stream stream; stream.Open(path, StreamMode::ReadBinary))
            return ReadPackedDIB(stream);
    }
    return std::nullopt;
}

} // namespace zelto
