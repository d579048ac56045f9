#include "imaging/files/BmpFormat.h"

#include "imaging/ImageFile.h"
#include "imaging/PixelPacking.h"
#include "imaging/files/FileBytes.h"

#include <array>
#include <cstring>
#include <limits>

namespace zelto {

namespace {

enum InfoOffset : size_t {
    kFileSize = 2,
    kDataOffset = 10,
    kInfoSize = 14,
    kInfoWidth = 18,
    kInfoHeight = 22,
    kPlanes = 26,
    kInfoDepth = 28,
    kCompression = 30,
    kImageSize = 34,
    kResolutionX = 38,
    kResolutionY = 42,
    kColorsUsed = 46,
    kMasks = 54,
};

constexpr size_t kFileHeaderSize = 14;
constexpr size_t kInfoHeaderSize = 40;
constexpr size_t kHeadersSize = kFileHeaderSize + kInfoHeaderSize;
constexpr size_t kColorEntrySize = 4;
constexpr int kRowAlignment = 4;
constexpr uint32_t kUncompressed = 0;
constexpr uint32_t kBitFields = 3;
constexpr uint32_t kResolution = 72;

using Masks = std::array<uint32_t, 3>;
constexpr Masks kMasks555{0x7C00, 0x03E0, 0x001F};
constexpr Masks kMasks565{0xF800, 0x07E0, 0x001F};
constexpr Masks kMasks888{0xFF0000, 0x00FF00, 0x0000FF};

void Convert565To555(uint8_t* row, int width)
{
    for (int x = 0; x < width; ++x, row += 2)
        StoreWord(row, Pack555(Unpack565(LoadWord(row))));
}

/// An index beyond the table leaves its pixel black.
void LookUpRow(const uint8_t* indices, int width, std::span<const uint8_t> colorTable, uint8_t* row)
{
    for (int x = 0; x < width; ++x, row += 3)
        if (const size_t entry = indices[x] * kColorEntrySize; entry < colorTable.size())
            std::memcpy(row, &colorTable[entry], 3);
}

} // namespace

std::optional<BmpLayout> ParseBMP(std::span<const uint8_t> file)
{
    if (file.size() < kHeadersSize || file[0] != 'B' || file[1] != 'M')
        return {};
    const auto field = [&](size_t offset) { return LoadLong(&file[offset]); };

    BmpLayout layout;
    const auto storedHeight = int32_t(field(kInfoHeight));
    layout.width = int32_t(field(kInfoWidth));
    layout.bitsPerPixel = LoadWord(&file[kInfoDepth]);
    const int depth = layout.bitsPerPixel;
    if (field(kInfoSize) < kInfoHeaderSize || layout.width <= 0 || storedHeight == 0 ||
        storedHeight == std::numeric_limits<int32_t>::min() || depth < 8 || depth > 32 || depth % 8 != 0)
        return {};
    layout.height = std::abs(storedHeight);
    layout.bottomUp = storedHeight > 0;
    layout.rowBytes = size_t(RoundUpTo(int64_t(layout.width) * (depth / 8), kRowAlignment));

    size_t tableStart = kFileHeaderSize + field(kInfoSize);
    if (field(kCompression) == kBitFields) {
        if (file.size() < kMasks + sizeof(Masks))
            return {};
        const Masks masks{field(kMasks), field(kMasks + 4), field(kMasks + 8)};
        layout.is565 = depth == 16 && masks == kMasks565;
        if (!layout.is565 && !(depth == 16 && masks == kMasks555) && !(depth >= 24 && masks == kMasks888))
            return {};
        tableStart = std::max(tableStart, kMasks + sizeof(Masks));
    } else if (field(kCompression) != kUncompressed) {
        return {};
    }

    const size_t colors = depth > 8 ? 0 : field(kColorsUsed) ? field(kColorsUsed) : 256;
    size_t dataStart = field(kDataOffset);
    if (dataStart < tableStart + (colors ? kColorEntrySize : 0) || dataStart >= file.size())
        dataStart = tableStart + colors * kColorEntrySize;
    if (dataStart > file.size() || (file.size() - dataStart) / layout.rowBytes < size_t(layout.height))
        return {};

    const size_t storedColors = std::min(colors, (dataStart - tableStart) / kColorEntrySize);
    layout.colorTable = file.subspan(tableStart, storedColors * kColorEntrySize);
    layout.pixels = file.subspan(dataStart, layout.rowBytes * layout.height);
    return layout;
}

std::unique_ptr<CPixelBitmap> LoadBMP(const std::string& path)
{
    const QByteArray file = ReadWholeFile(path);
    const std::optional<BmpLayout> layout = ParseBMP(AsBytes(file));
    if (!layout)
        return nullptr;
    const bool indexed = layout->bitsPerPixel == 8;
    auto bitmap = std::make_unique<CPixelBitmap>(layout->width, layout->height, indexed ? 24 : layout->bitsPerPixel);
    if (!bitmap->IsValid())
        return nullptr;

    for (int stored = 0; stored < layout->height; ++stored) {
        const uint8_t* from = &layout->pixels[stored * layout->rowBytes];
        uint8_t* row = bitmap->PixelAddress(0, layout->bottomUp ? layout->height - 1 - stored : stored);
        if (indexed)
            LookUpRow(from, layout->width, layout->colorTable, row);
        else
            std::memcpy(row, from, size_t(layout->width) * bitmap->GetBytesPerPixel());
        if (layout->is565)
            Convert565To555(row, layout->width);
    }
    return bitmap;
}

std::vector<uint8_t> EncodeBMP(const CPixelBitmap& bitmap)
{
    if (!bitmap.IsValid() || bitmap.GetBytesPerPixel() < 2)
        return {};
    const size_t usedBytes = size_t(bitmap.Width()) * bitmap.GetBytesPerPixel();
    const auto rowBytes = size_t(RoundUpTo(int64_t(usedBytes), kRowAlignment));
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
        if (bitmap.GetBitsPerPixel() == 16 && bitmap.Is565())
            Convert565To555(row, bitmap.Width());
    }
    return file;
}

} // namespace zelto
