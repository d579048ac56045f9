/*
 * Brings a bitmap that was read from a file into uncompressed rows, bottom one first. MakePlain
 * notes which form the data have, clears the compression in the header so that IsPlain can judge
 * the size, and then unpacks, trims, turns and widens the pixels in that order. Run-length data go
 * through a reader that keeps a position in the picture and consumes its input pair by pair. After
 * a failure the header may already be changed.
 */
#include "imaging/dib/PlainDIB.h"

#include "imaging/PixelPacking.h"
#include "imaging/dib/PackedDIB.h"
#include "imaging/files/FileBytes.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <span>
#include <utility>

namespace zelto {

namespace {

constexpr uint32_t kRunLength8 = 1;
constexpr uint32_t kRunLength4 = 2;
constexpr std::array<uint32_t, 3> kPlainMasks{0xFF0000, 0x00FF00, 0x0000FF};
/// A few bytes of run-length data can stand for any size.
constexpr int64_t kMostUnpackedBytes = int64_t(1) << 26;
constexpr int kMostPixelsInByte = 128; ///< Two bytes can stand for 255.

/// Pairs of a count and a value. After a count of 0 the value is an `Escape`, or the number of pixels that follow.
class RunLengthReader {
public:
    RunLengthReader(const DibHeader& header, std::span<const uint8_t> data)
        : m_header(header), m_data(data), m_pixels(header.GetRowBytes() * header.height)
    {
    }

    std::optional<std::vector<uint8_t>> Read()
    {
        // Only the end-of-picture mark gives a result; running out of data gives none. At 4 bits
        // the pair 5, 0x12 puts the pixels 1, 2, 1, 2, 1.
        for (auto pair = Take(2); !pair.empty(); pair = Take(2)) {
            if (pair[0] == 0 && pair[1] == kEndOfPicture)
                return std::move(m_pixels);
            for (int index = 0; index < pair[0]; ++index)
                Put(pair[1], index);
            if (pair[0] == 0 && !FollowEscape(pair[1]))
                break;
        }
        return std::nullopt;
    }

private:
    enum Escape { kEndOfRow, kEndOfPicture, kJump };

    /// Empty when there are fewer.
    std::span<const uint8_t> Take(size_t count)
    {
        return count > m_data.size() ? std::span<const uint8_t>()
                                     : std::exchange(m_data, m_data.subspan(count)).first(count);
    }

    bool FollowEscape(int code)
    {
        if (code == kEndOfRow) {
            m_x = 0;
            ++m_y;
            return true;
        }
        // Literal pixels are padded to 16 bits: five of them take 6 bytes at 8 bits each and 4
        // bytes at 4 bits each.
        const auto bytes = Take(code == kJump ? 2 : (code * m_header.bitCount + 15) / 16 * 2);
        if (bytes.empty())
            return false;
        if (code == kJump) {
            m_x += bytes[0];
            m_y += bytes[1];
        } else {
            for (int index = 0; index < code; ++index)
                Put(bytes[index * m_header.bitCount / 8], index);
        }
        return true;
    }

    /// At 4 bits the pixels of a run take the halves of the byte in turn.
    void Put(uint8_t byte, int index)
    {
        // The position moves on even outside the picture, so a run that is too long is cut off at
        // the row's end and does not spill into the next.
        const int64_t x = m_x++;
        if (x >= m_header.width || m_y >= m_header.height)
            return;
        uint8_t& target = m_pixels[m_y * m_header.GetRowBytes() + x * m_header.bitCount / 8];
        const int half = index % 2 ? byte & 0x0F : byte >> 4;
        target |= m_header.bitCount == 8 ? byte : half << (x % 2 ? 0 : 4);
    }

    const DibHeader& m_header;
    std::span<const uint8_t> m_data;
    std::vector<uint8_t> m_pixels;
    int64_t m_x = 0;
    int64_t m_y = 0;
};

void TurnRowsOver(PackedDIB& dib)
{
    const auto row = [&](int64_t y) { return dib.pixels.begin() + y * dib.header.GetRowBytes(); };
    // With an odd number of rows the middle one stays in place.
    for (int64_t low = 0, high = dib.header.height - 1; low < high; ++low, --high)
        std::swap_ranges(row(low), row(low + 1), row(high));
}

/// The bits under the mask, stretched to a whole byte.
uint8_t ChannelOf(uint32_t pixel, uint32_t mask)
{
    // The largest value of the mask becomes 255: under 0xF800 a channel of 16 out of 31 gives 16 *
    // 255 / 31 = 131. An empty mask gives 0, with 1 as the divisor.
    const uint64_t most = mask ? mask >> std::countr_zero(mask) : 1;
    return uint8_t((mask ? (pixel & mask) >> std::countr_zero(mask) : 0) * uint64_t(255) / most);
}

/// The pixels get 32 plain bits.
bool SpreadBitFields(PackedDIB& dib)
{
    // The old header is kept to step through the source rows with their padding. Three pixels of
    // 16 bits use 6 bytes of a row of 8, while rows of 32 bits need no padding.
    const DibHeader narrow = dib.header;
    dib.header.bitCount = 32;
    if (!dib.header.IsPlain())
        return false;
    std::vector<uint8_t> spread;
    spread.reserve(dib.header.GetRowBytes() * narrow.height);
    for (int64_t y = 0; y < narrow.height; ++y) {
        const uint8_t* from = &dib.pixels[y * narrow.GetRowBytes()];
        for (int x = 0; x < narrow.width; ++x, from += narrow.bitCount / 8) {
            const uint32_t pixel = narrow.bitCount == 16 ? LoadWord(from) : LoadLong(from);
            // Blue is stored first, then green, red and a zero byte.
            for (const int channel : {2, 1, 0})
                spread.push_back(ChannelOf(pixel, dib.masks[channel]));
            spread.push_back(0);
        }
    }
    dib.pixels = std::move(spread);
    dib.masks = {};
    return true;
}

} // namespace

bool MakePlain(PackedDIB& dib)
{
    DibHeader& header = dib.header;
    // These masks describe the plain 32-bit layout, so the pixels need no conversion.
    if (header.compression == DibHeader::kBitFields && header.bitCount == 32 && dib.masks == kPlainMasks)
        header.compression = header.sizeImage = 0;
    const bool isPacked = (header.compression == kRunLength8 && header.bitCount == 8) ||
                          (header.compression == kRunLength4 && header.bitCount == 4);
    const bool hasBitFields =
        header.compression == DibHeader::kBitFields && (header.bitCount == 16 || header.bitCount == 32);
    // The smallest height has no positive counterpart. It stays negative, and so does the height
    // of run-length data stated as top-down; IsPlain then refuses both.
    const bool isTopDown = !isPacked && header.height < 0 && header.height != std::numeric_limits<int32_t>::min();
    if (isPacked || hasBitFields)
        header.compression = header.sizeImage = 0;
    if (isTopDown)
        header.height = -header.height;
    if (!header.IsPlain())
        return false;

    const int64_t bytes = header.GetRowBytes() * header.height;
    if (isPacked) {
        // The size is limited before the reader allocates the whole picture.
        const bool isPossible =
            bytes <= kMostUnpackedBytes && CanHold(dib.pixels.size(), header.width, header.height, kMostPixelsInByte);
        auto pixels = isPossible ? RunLengthReader(header, dib.pixels).Read() : std::nullopt;
        if (!pixels)
            return false;
        dib.pixels = std::move(*pixels);
    }
    if (std::ssize(dib.pixels) < bytes)
        return false;
    // Bytes after the last row are dropped.
    dib.pixels.resize(bytes);
    if (isTopDown)
        TurnRowsOver(dib);
    return !hasBitFields || SpreadBitFields(dib);
}

} // namespace zelto
