/*
 * Turns BMP files into pixel bitmaps and pixel bitmaps into BMP bytes. Loading reads the file,
 * hands it to a CDIB and copies the result row by row, or pixel by pixel where the depths differ.
 * Encoding writes both headers at fixed places and then the rows, bottom one first.
 */
#include "imaging/files/BmpFormat.h"

#include "foundation/files/Stream.h"
#include "imaging/ImageFile.h"
#include "imaging/PixelPacking.h"
#include "imaging/dib/CDIB.h"

#include <cstring>

namespace zelto {

namespace {

// Places are counted from the start of the file, so the 40-byte header begins at 14.
enum InfoOffset : size_t {
    kFileSize = 2,
    kDataOffset = 10,
    kInfoSize = 14,
    kInfoWidth = 18,
    kInfoHeight = 22,
    kPlanes = 26,
    kInfoDepth = 28,
    kImageSize = 34,
    kResolutionX = 38,
    kResolutionY = 42,
};

constexpr size_t kInfoHeaderSize = 40;
constexpr size_t kHeadersSize = 14 + kInfoHeaderSize;
constexpr int kRowAlignment = 4;
constexpr uint32_t kResolution = 72;

void Convert565To555(uint8_t* row, int width)
{
    // The headers written here carry no masks, and 16-bit pixels without masks are read as 5-5-5.
    // Green loses its lowest bit.
    for (int x = 0; x < width; ++x, row += 2)
        StoreWord(row, Pack555(Unpack565(LoadWord(row))));
}

/// Colors that a palette holds become 24 bits, others keep the depth of the file.
std::unique_ptr<CPixelBitmap> MakeBitmap(PackedDIB file)
{
    // The depth is taken before the file is moved away.
    const int depth = file.header.bitCount > 8 ? file.header.bitCount : 24;
    CDIB dib;
    if (!dib.CreateFromMemory(std::move(file)))
        return nullptr;
    auto bitmap = std::make_unique<CPixelBitmap>(dib.GetWidth(), dib.GetHeight(), depth);
    if (!bitmap->IsValid())
        return nullptr;
    for (int y = 0; y < dib.GetHeight(); ++y) {
        if (dib.GetBitmapInfo().bitCount == depth) {
            // The CDIB stores the bottom row first: of 10 rows, row 0 of the bitmap starts 9
            // storage widths in. Only the pixels are copied, without the padding.
            const size_t stored = size_t(dib.GetHeight() - 1 - y) * dib.GetStorageWidth();
            std::memcpy(bitmap->PixelAddress(0, y), &dib.GetBits()[stored], size_t(dib.GetWidth()) * depth / 8);
            continue;
        }
        for (int x = 0; x < dib.GetWidth(); ++x) {
            int red = 0, green = 0, blue = 0;
            SplitRGB(dib.GetPixelColor(x, y), red, green, blue);
            bitmap->SetPixelRGB(x, y, red, green, blue);
        }
    }
    return bitmap;
}

std::optional<PackedDIB> ReadFile(const std::string& path)
{
    Stream stream;
    return stream.Open(path, StreamMode::ReadBinary) ? ReadBMP(stream) : std::nullopt;
}

} // namespace

std::unique_ptr<CPixelBitmap> LoadBMP(const std::string& path)
{
    std::optional<PackedDIB> file = ReadFile(path);
    // This loader refuses run-length data, the short header and depths below 8 bits; LoadAnyBMP
    // passes them on.
    const bool isPacked = file && file->header.compression != 0 && file->header.compression != DibHeader::kBitFields;
    if (!file || isPacked || file->hasCoreHeader || file->header.bitCount < 8)
        return nullptr;
    return MakeBitmap(std::move(*file));
}

std::unique_ptr<CPixelBitmap> LoadAnyBMP(const std::string& path)
{
    std::optional<PackedDIB> file = ReadFile(path);
    return file ? MakeBitmap(std::move(*file)) : nullptr;
}

std::vector<uint8_t> EncodeBMP(const CPixelBitmap& bitmap)
{
    if (!bitmap.IsValid() || bitmap.GetBytesPerPixel() < 2)
        return {};
    const size_t usedBytes = size_t(bitmap.Width()) * bitmap.GetBytesPerPixel();
    const auto rowBytes = size_t(RoundUpTo(int64_t(usedBytes), kRowAlignment));
    // The zeros stay as the padding of each row and in the header fields not set below, such as
    // the compression. Five pixels of 24 bits use 15 bytes of a row of 16.
    std::vector<uint8_t> file(kHeadersSize + rowBytes * bitmap.Height());

    file[0] = 'B';
    file[1] = 'M';
    StoreLong(&file[kFileSize], uint32_t(file.size()));
    StoreLong(&file[kDataOffset], kHeadersSize);
    StoreLong(&file[kInfoSize], kInfoHeaderSize);
    StoreLong(&file[kInfoWidth], bitmap.Width());
    StoreLong(&file[kInfoHeight], bitmap.Height());
    StoreWord(&file[kPlanes], 1);
    StoreWord(&file[kInfoDepth], bitmap.GetBitsPerPixel());
    StoreLong(&file[kImageSize], uint32_t(file.size() - kHeadersSize));
    StoreLong(&file[kResolutionX], kResolution);
    StoreLong(&file[kResolutionY], kResolution);

    uint8_t* row = &file[kHeadersSize];
    for (int y = bitmap.Height() - 1; y >= 0; --y, row += rowBytes) {
        std::memcpy(row, bitmap.PixelAddress(0, y), usedBytes);
        // The conversion works on the copy in the file, so the bitmap keeps its own format.
        if (bitmap.GetBitsPerPixel() == 16 && bitmap.Is565())
            Convert565To555(row, bitmap.Width());
    }
    return file;
}

} // namespace zelto
