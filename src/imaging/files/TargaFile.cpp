/*
 * Reads and writes Targa pictures row by row. For reading, the whole file is held in memory and a
 * cursor moves through header, color map and pixels; DecodeRow unpacks one stored row into m_row,
 * and Deliver converts it to the caller's pixel size. For writing, Create puts out the header,
 * WriteRow sends rows and samples them for the stamp, and Close adds the tail and puts the file in
 * place. An empty m_row means that there is nothing to read, a null m_output that nothing is being
 * written.
 */
#include "imaging/files/TargaFile.h"

#include "foundation/Progress.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "imaging/PixelPacking.h"
#include "imaging/files/FileBytes.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace zelto {

namespace {

enum HeaderOffset : size_t {
    kIdLength = 0,
    kHasColormap = 1,
    kImageType = 2,
    kColormapFirst = 3,
    kColormapLength = 5,
    kColormapBits = 7,
    kOriginX = 8,
    kOriginY = 10,
    kWidth = 12,
    kHeight = 14,
    kDepth = 16,
    kDescriptor = 17,
    kHeaderSize = 18,
};

constexpr int kColormappedType = 1;
constexpr int kTrueColorType = 2;
// Added to a plain type to mark its packed form: 2 becomes 10.
constexpr int kRunLengthTypes = 8;
// The high bit of a packet's first byte marks a run; the other seven hold the pixel count less
// one, hence at most 128.
constexpr int kRunPacket = 0x80;
constexpr int kLongestPacket = 128;
constexpr int kColormapEntries = 256;
constexpr size_t kMaxIdLength = 255;
constexpr int kMaxSide = 32767;
constexpr int kSmallestStampedSide = 130;

constexpr char kSignature[] = "TRUEVISION-XFILE.";
constexpr size_t kSignatureOffset = 8;
// Two 4-byte offsets, then the signature with its closing 0: 8 + 18 = 26 bytes.
constexpr size_t kFooterSize = kSignatureOffset + sizeof(kSignature);

/// 0 for a depth that the format does not know.
int BytesOfDepth(int depth)
{
    return depth == 8 || depth == 15 || depth == 16 || depth == 24 || depth == 32 ? (depth + 7) / 8 : 0;
}

PixelRgb DecodeColor(const uint8_t* pixel, int pixelBytes)
{
    // Stored colors have blue first. A fourth byte is left to the caller, and 16-bit pixels are
    // read as 5-5-5 like 15-bit ones.
    return pixelBytes == 2 ? Unpack555(LoadWord(pixel)) : PixelRgb{pixel[2], pixel[1], pixel[0]};
}

} // namespace

TargaFile::TargaFile(const std::string& path) : m_input(ReadWholeFile(path))
{
    // The header, id and color map leave the cursor at the first pixel, which is why its offset is
    // noted right after. The footer comes last because loading a stamp needs the pixel size and
    // the row order.
    m_valid = ReadHeader();
    if (!m_valid)
        return;
    m_pixelStart = m_cursor.offset;
    m_row.resize(RowBytes());
    ReadFooter();
}

TargaFile::TargaFile(int width, int height, int depth)
{
    SetGeometry(width, height, depth);
    m_imageType = m_pixelBytes == 1 ? kColormappedType : kTrueColorType;
}

TargaFile::~TargaFile() = default;

// Also resets the color map to a grey ramp, so it must run before any entries are read or set. An
// unknown depth gives 0 bytes a pixel and makes the file invalid.
void TargaFile::SetGeometry(int width, int height, int depth)
{
    m_width = width;
    m_height = height;
    m_depth = depth;
    m_pixelBytes = BytesOfDepth(depth);
    m_valid = m_pixelBytes > 0 && std::min(width, height) > 0 && std::max(width, height) <= kMaxSide;
    // Grey pictures are read through the same look-up as color-mapped ones.
    for (int i = 0; i < kColormapEntries; ++i)
        SetColormapEntry(i, i, i, i);
}

bool TargaFile::IsColormapped() const
{
    return m_imageType == kColormappedType || m_imageType == kColormappedType + kRunLengthTypes;
}

bool TargaFile::IsPacked() const
{
    return m_imageType > kRunLengthTypes;
}

bool TargaFile::CanHoldPicture() const
{
    // The last argument is the most pixels that one byte can yield, rounded up. With 3-byte pixels
    // a run packet takes 4 bytes for 128 pixels, so 128 / 4 + 1 = 33.
    return CanHold(m_input.size(), m_width, m_height, kLongestPacket / (1 + m_pixelBytes) + 1);
}

// Reading

bool TargaFile::ReadHeader()
{
    uint8_t header[kHeaderSize];
    // The footer's size is larger than the header's and is asked of every file, with or without a
    // footer, because ReadFooter takes that many bytes from the end.
    if (size_t(m_input.size()) < kFooterSize || !TakeBytes(header, kHeaderSize))
        return false;
    m_imageType = header[kImageType];
    SetOrigin(LoadWord(&header[kOriginX]), LoadWord(&header[kOriginY]), header[kDescriptor]);
    SetGeometry(LoadWord(&header[kWidth]), LoadWord(&header[kHeight]), header[kDepth]);

    uint8_t id[kMaxIdLength];
    if (!m_valid || !TakeBytes(id, header[kIdLength]))
        return false;
    // The text ends at the first 0, but the cursor has passed the full stated length, as the color
    // map starts only there.
    m_imageId.assign(id, std::find(id, id + header[kIdLength], 0));
    // A color map is read whatever the image type, since the pixels come after it.
    return header[kHasColormap] != 1 ||
           ReadColormap(LoadWord(&header[kColormapFirst]), LoadWord(&header[kColormapLength]), header[kColormapBits]);
}

bool TargaFile::ReadColormap(int first, int length, int entryBits)
{
    const int entryBytes = BytesOfDepth(entryBits);
    // Refuses entries of one byte or of unknown depth, and ranges beyond 256. Entries outside the
    // given range keep their grey.
    if (first + length > kColormapEntries || entryBytes < 2)
        return false;
    for (int index = first; index < first + length; ++index) {
        uint8_t entry[4];
        if (!TakeBytes(entry, entryBytes))
            return false;
        const PixelRgb color = DecodeColor(entry, entryBytes);
        SetColormapEntry(index, color.red, color.green, color.blue);
    }
    return true;
}

// Footer, extension and stamp are optional: when one is missing or doesn't fit, the picture stays
// valid. An offset of 0 means that there is no extension.
void TargaFile::ReadFooter()
{
    const std::span<const uint8_t> footer = AsBytes(m_input).last(kFooterSize);
    const uint32_t extensionOffset = LoadLong(footer.data());
    if (std::memcmp(&footer[kSignatureOffset], kSignature, sizeof(kSignature)) != 0 || extensionOffset == 0)
        return;
    if (m_extension.emplace().Read(AsBytes(m_input), extensionOffset))
        LoadStamp(m_extension->GetStampOffset());
    else
        m_extension.reset();
}

// A stamp is two bytes of size and then unpacked pixels in the picture's depth, even if the
// picture itself is packed. Larger ones than 64 a side, or ones that run past the end, are
// ignored.
void TargaFile::LoadStamp(size_t offset)
{
    const std::span<const uint8_t> file = AsBytes(m_input);
    if (offset == 0 || offset + 2 > file.size())
        return;
    const int width = file[offset];
    const int height = file[offset + 1];
    const size_t rowBytes = size_t(width) * m_pixelBytes;
    const std::span<const uint8_t> pixels = file.subspan(offset + 2);
    if (width > kStampSize || height > kStampSize || rowBytes * height > pixels.size())
        return;
    for (int y = 0; y < height; ++y) {
        // Bottom-up files are turned here so that m_stamp has its top row first: with 3 rows, the
        // first one taken is stored row 2.
        const auto row = pixels.subspan(rowBytes * (IsTopDown() ? y : height - 1 - y), rowBytes);
        m_stamp.insert(m_stamp.end(), row.begin(), row.end());
    }
}

// Copies what is left when that is less than asked, and then answers false. The cursor never
// passes the end of the file, so further calls just fail again.
bool TargaFile::TakeBytes(uint8_t* to, size_t count)
{
    const size_t available = std::min(count, size_t(m_input.size()) - m_cursor.offset);
    std::copy_n(AsBytes(m_input).data() + m_cursor.offset, available, to);
    m_cursor.offset += available;
    return available == count;
}

bool TargaFile::DecodeRow()
{
    // Cleared first, so that pixels a short file lacks read as 0. The row counts even if it fails,
    // which lets BuildRowIndex come to an end.
    std::ranges::fill(m_row, 0);
    ++m_cursor.row;
    if (!IsPacked())
        return TakeBytes(m_row.data(), m_row.size());

    // What a packet has left over stays in the cursor for the next call. With a width of 100, a
    // run of 128 fills this row and leaves 28 pixels for the next.
    for (int x = 0; x < m_width;) {
        if (m_cursor.packetPixels == 0) {
            uint8_t header = 0;
            if (!TakeBytes(&header, 1))
                return false;
            m_cursor.packetIsRun = header & kRunPacket;
            if (m_cursor.packetIsRun && !TakeBytes(m_cursor.runPixel.data(), m_pixelBytes))
                return false;
            // 0x83 is a run of 4 pixels, 0x03 four separate ones.
            m_cursor.packetPixels = (header & ~kRunPacket) + 1;
        }
        const int count = std::min(m_cursor.packetPixels, m_width - x);
        uint8_t* to = &m_row[size_t(x) * m_pixelBytes];
        if (m_cursor.packetIsRun) {
            for (int i = 0; i < count; ++i)
                to = std::copy_n(m_cursor.runPixel.data(), m_pixelBytes, to);
        } else if (!TakeBytes(to, size_t(count) * m_pixelBytes)) {
            // Drops the rest of the cut packet; otherwise BuildRowIndex would take it for one that
            // crosses the row's end.
            m_cursor.packetPixels = 0;
            return false;
        }
        m_cursor.packetPixels -= count;
        x += count;
    }
    return true;
}

void TargaFile::Deliver(std::span<const uint8_t> stored, int outBytes, uint8_t* buffer, bool redFirst) const
{
    // With equal sizes and blue first the bytes pass unchanged, so indices stay indices and a
    // 16-bit word keeps all its bits.
    if (outBytes == m_pixelBytes && !redFirst) {
        std::ranges::copy(stored, buffer);
        return;
    }
    for (size_t i = 0; i < stored.size(); i += m_pixelBytes, buffer += outBytes) {
        const uint8_t* pixel = &stored[i];
        // An index is looked up even for one-byte output, which then uses the index itself and not
        // the color.
        const PixelRgb color =
            m_pixelBytes == 1 ? DecodeColor(&m_colormap[*pixel * 3], 3) : DecodeColor(pixel, m_pixelBytes);
        if (outBytes == 1) {
            buffer[0] = m_pixelBytes == 1 ? *pixel : uint8_t(color.green);
        } else if (outBytes == 2) {
            StoreWord(buffer, Pack555(color));
        } else {
            buffer[0] = uint8_t(redFirst ? color.red : color.blue);
            buffer[1] = uint8_t(color.green);
            buffer[2] = uint8_t(redFirst ? color.blue : color.red);
            if (outBytes == 4)
                buffer[3] = m_pixelBytes == 4 ? pixel[3] : 0;
        }
    }
}

bool TargaFile::ReadNextRow(int outBytes, uint8_t* buffer, bool redFirst)
{
    if (m_row.empty() || m_cursor.row >= m_height || outBytes < 1 || outBytes > 4)
        return false;
    const bool complete = DecodeRow();
    // Delivered even when the row is incomplete, so the caller gets the part that was there,
    // followed by zeros.
    Deliver(m_row, outBytes, buffer, redFirst);
    return complete;
}

bool TargaFile::ReadRows(int& count, int outBytes, uint8_t* buffer)
{
    const int wanted = std::min(count, m_height - m_cursor.row);
    // A row that is cut short has been put into the buffer but isn't counted.
    for (count = 0; count < wanted; ++count)
        if (!ReadRow(outBytes, buffer + size_t(count) * m_width * outBytes))
            return false;
    return m_valid;
}

bool TargaFile::BuildRowIndex(Progress* progress)
{
    m_rowOffsets.clear();
    if (m_row.empty())
        return false;
    // Decodes the whole picture from its start with a fresh cursor; the old one, with any
    // half-used packet, is put back afterwards, so reading in sequence goes on undisturbed.
    const Cursor before = std::exchange(m_cursor, Cursor{.offset = m_pixelStart});
    while (m_cursor.row < m_height) {
        m_rowOffsets.push_back(m_cursor.offset);
        DecodeRow();
        // An offset alone can't resume inside a packet, so a single crossing, even after the last
        // row, discards the index.
        if (m_cursor.packetPixels > 0) {
            m_rowOffsets.clear();
            break;
        }
        if (progress)
            progress->Step();
    }
    m_cursor = before;
    return !m_rowOffsets.empty();
}

bool TargaFile::SeekRow(int row)
{
    if (row < 0 || size_t(row) >= m_rowOffsets.size())
        return false;
    // Starting without a packet is right because an index exists only if each row begins with a
    // new one. Later calls of ReadRow go on from here.
    m_cursor = {.offset = m_rowOffsets[row], .row = row};
    return true;
}

int TargaFile::StampBytes(int bytesPerPixel) const
{
    // An invalid file may have 0 bytes a pixel, so validity is tested before the division. A full
    // stamp of 12288 bytes at 3 a pixel gives 16384 at 4.
    return m_valid ? int(m_stamp.size()) / m_pixelBytes * (bytesPerPixel ? bytesPerPixel : m_pixelBytes) : 0;
}

bool TargaFile::DeliverStamp(int outBytes, uint8_t* buffer, bool redFirst) const
{
    if (m_stamp.empty() || outBytes < 1 || outBytes > 4)
        return false;
    Deliver(m_stamp, outBytes, buffer, redFirst);
    return true;
}

// Writing

void TargaFile::SetOrigin(int x, int y, int descriptor)
{
    m_originX = x;
    m_originY = y;
    m_descriptor = descriptor;
}

void TargaFile::SetImageID(std::string_view text)
{
    // The header holds the length in one byte.
    m_imageId = text.substr(0, kMaxIdLength);
}

void TargaFile::SetColormapEntry(int index, int red, int green, int blue)
{
    if (index < 0 || index >= kColormapEntries)
        return;
    // Blue first, like the file's 24-bit entries, so Create can write the array as it is.
    m_colormap[index * 3] = uint8_t(blue);
    m_colormap[index * 3 + 1] = uint8_t(green);
    m_colormap[index * 3 + 2] = uint8_t(red);
}

void TargaFile::SetColormap(std::span<const uint8_t, kColormapBytes> colormap)
{
    std::ranges::copy(colormap, m_colormap.begin());
}

bool TargaFile::Create(const std::string& path, bool withExtension, bool withStamp)
{
    m_output = std::make_unique<ReplacingFile>(ToQString(path));
    if (!m_valid || !m_output->Begin()) {
        m_output.reset();
        return false;
    }
    if (withExtension)
        m_extension.emplace();
    // The longer side decides: 200 by 50 gets a stamp, 100 by 100 does not. From here on an empty
    // m_stamp means none.
    withStamp = withStamp && std::max(m_width, m_height) >= kSmallestStampedSide;
    m_stamp.assign(withStamp ? size_t(kStampSize) * kStampSize * m_pixelBytes : 0, 0);
    m_rowsWritten = 0;
    m_stampRowsFilled = 0;

    std::vector<uint8_t> head(kHeaderSize);
    head[kIdLength] = uint8_t(m_imageId.size());
    // m_imageType itself keeps the plain type, so IsColormapped holds for packed output too.
    head[kImageType] = uint8_t(m_imageType + (m_packsRows ? kRunLengthTypes : 0));
    StoreWord(&head[kOriginX], m_originX);
    StoreWord(&head[kOriginY], m_originY);
    StoreWord(&head[kWidth], m_width);
    StoreWord(&head[kHeight], m_height);
    head[kDepth] = uint8_t(m_depth);
    head[kDescriptor] = uint8_t(m_descriptor);
    head.insert(head.end(), m_imageId.begin(), m_imageId.end());
    if (IsColormapped()) {
        head[kHasColormap] = 1;
        StoreWord(&head[kColormapLength], kColormapEntries);
        head[kColormapBits] = 24;
        head.insert(head.end(), m_colormap.begin(), m_colormap.end());
    }
    return WriteBytes(head);
}

bool TargaFile::WriteBytes(std::span<const uint8_t> bytes)
{
    const auto size = qint64(bytes.size());
    // Bytes given here go out as they are, neither packed nor counted as rows, so they add nothing
    // to a stamp. A partial write counts as a failure.
    return m_output && m_output->write(reinterpret_cast<const char*>(bytes.data()), size) == size;
}

std::vector<uint8_t> TargaFile::WithBlueFirst(std::span<const uint8_t> bytes) const
{
    std::vector<uint8_t> turned(bytes.begin(), bytes.end());
    // Only 3-byte pixels are turned; other sizes are copied unchanged.
    for (size_t i = 0; m_pixelBytes == 3 && i + 2 < turned.size(); i += 3)
        std::swap(turned[i], turned[i + 2]);
    return turned;
}

bool TargaFile::WriteRow(const uint8_t* row)
{
    if (!m_output)
        return false;
    // Counted first, because AddRowToStamp works with the number of rows including this one.
    ++m_rowsWritten;
    if (!m_stamp.empty())
        AddRowToStamp(row);
    return m_packsRows ? WriteBytes(Packed(row)) : WriteBytes({row, RowBytes()});
}

bool TargaFile::WriteRowRGB(const uint8_t* row)
{
    return m_output && WriteRow(WithBlueFirst({row, RowBytes()}).data());
}

/// No packet crosses the end of a row.
std::vector<uint8_t> TargaFile::Packed(const uint8_t* row) const
{
    const auto pixel = [&](int x) { return row + size_t(x) * m_pixelBytes; };
    const auto isRepeated = [&](int x) { return x + 1 < m_width && std::equal(pixel(x), pixel(x + 1), pixel(x + 1)); };
    std::vector<uint8_t> packets;
    for (int x = 0, count = 0; x < m_width; x += count) {
        const bool isRun = isRepeated(x);
        // A run lasts while the pixel before equals this one; separate pixels stop just before the
        // next pair. A A A B C C becomes 0x82 A, 0x00 B, 0x81 C.
        for (count = 1; count < kLongestPacket && x + count < m_width; ++count)
            if (isRun ? !isRepeated(x + count - 1) : isRepeated(x + count))
                break;
        packets.push_back(uint8_t((count - 1) | (isRun ? kRunPacket : 0)));
        packets.insert(packets.end(), pixel(x), pixel(x + (isRun ? 1 : count)));
    }
    return packets;
}

void TargaFile::AddRowToStamp(const uint8_t* row)
{
    // A picture with a side shorter than the stamp's repeats its pixels, so that no gaps stay.
    const int reached = std::min(kStampSize * m_rowsWritten / m_height, kStampSize - 1);
    // With 640 rows, the first fills stamp row 0 and the tenth stamp row 1. With 32 rows, the
    // first fills 0 to 2 and the second 3 and 4. The last picture row always reaches 63.
    for (; m_stampRowsFilled <= reached; ++m_stampRowsFilled) {
        uint8_t* to = &m_stamp[size_t(m_stampRowsFilled) * kStampSize * m_pixelBytes];
        for (int column = 0; column < kStampSize; ++column) {
            // Rounds up, hence the limit: at a width of 32, column 63 would give 32, one past the
            // last pixel.
            const int x = std::min((column * m_width + kStampSize - 1) / kStampSize, m_width - 1);
            to = std::copy_n(row + size_t(x) * m_pixelBytes, m_pixelBytes, to);
        }
    }
}

void TargaFile::WriteTail()
{
    // The order matters: the extension must know the stamp's position before its bytes go out, and
    // the footer, which has to end the file, takes the position after the stamp, where the
    // extension begins. Stamp rows are in the order they were written, which LoadStamp expects.
    m_extension->SetStampOffset(uint32_t(m_output->pos()));
    const uint8_t stampSize[] = {kStampSize, kStampSize};
    WriteBytes(stampSize);
    WriteBytes(m_stamp);

    uint8_t footer[kFooterSize] = {};
    StoreLong(footer, uint32_t(m_output->pos()));
    std::memcpy(&footer[kSignatureOffset], kSignature, sizeof(kSignature));
    WriteBytes(m_extension->GetBytes());
    WriteBytes(footer);
}

bool TargaFile::Close()
{
    if (!m_output)
        return false;
    if (m_extension && m_extension->IsValid() && !m_stamp.empty())
        WriteTail();
    // m_output is null from here on, whatever the result, so a second Close or a late WriteRow
    // answers false.
    return std::exchange(m_output, nullptr)->Replace();
}

} // namespace zelto
