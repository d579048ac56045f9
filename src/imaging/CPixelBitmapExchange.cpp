// How a CPixelBitmap gets into and out of streams, files and resources.

#include "imaging/CPixelBitmap.h"

#include "foundation/files/ReplacingFile.h"
#include "foundation/files/Stream.h"
#include "imaging/dib/PackedDIB.h"
#include "imaging/files/BmpFormat.h"

#include <algorithm>
#include <cstring>
#include <limits>

namespace zelto {

namespace {

constexpr int kBottomUpFlag = 1;
constexpr int kReservedWords = 4;

} // namespace

// The fields must be read in the order in which `SaveStored` writes them; the pixels follow as
// they lie in memory.
CPixelBitmap::CPixelBitmap(Stream& stream)
{
    int flags = 0, reserved = 0, width = 0, height = 0, rowBytes = 0, depth = 0;
    stream.ReadInt16(flags);
    for (int i = 0; i < kReservedWords; ++i)
        stream.ReadInt16(reserved);
    stream.ReadInt16(width);
    stream.ReadInt16(height);
    stream.ReadInt16(rowBytes);
    stream.ReadByte(depth);
    if (stream.HasError())
        return;

    const bool knownDepth = depth == 8 || depth == 16 || depth == 24 || depth == 32;
    // The size is compared with what the stream still holds before anything is allocated, so a
    // damaged header cannot ask for a large picture that is not there. If the pixels cannot be
    // read, `Release` drops the half-filled picture.
    if (!knownDepth || int64_t(rowBytes) * height > int64_t(stream.BytesLeft()) ||
        !Allocate(width, height, depth, rowBytes, flags & kBottomUpFlag))
        stream.SetError(StreamError::InvalidData);
    else if (!stream.Read(GetPixelBits(), GetBufferSize()))
        Release();
}

bool CPixelBitmap::SaveStored(Stream& stream) const
{
    // The sizes are stored as 16-bit numbers, so a 24-bit picture 12000 pixels wide, with rows of
    // 36000 bytes, is refused before anything is written. The width needs no test, as a valid
    // bitmap's row is at least that long.
    if (!IsValid() || std::max(GetBufferWidth(), Height()) > std::numeric_limits<int16_t>::max())
        return false;
    // Keeping the row order as a flag lets the pixels be written in one piece.
    stream.WriteInt16(IsBottomUp() ? kBottomUpFlag : 0);
    for (int i = 0; i < kReservedWords; ++i)
        stream.WriteInt16(0);
    stream.WriteInt16(Width());
    stream.WriteInt16(Height());
    stream.WriteInt16(GetBufferWidth());
    stream.WriteByte(GetBitsPerPixel());
    stream.Write(GetPixelBits(), GetBufferSize());
    return stream.IsOK();
}

bool CPixelBitmap::WriteBMP(const std::string& path) const
{
    const std::vector<uint8_t> bytes = EncodeBMP(*this);
    // An empty encoding means failure, and the file is then not touched.
    return !bytes.empty() && ReplaceFile(path, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

bool CPixelBitmap::LoadFromResource(int id)
{
    Release();
    Stream stream;
    const std::string path = BitmapResourcePath(std::to_string(id));
    const auto dib = stream.Open(path, StreamMode::ReadBinary) ? ReadBMP(stream) : std::nullopt;
    // `Allocate` must come before the last test, as it sets the buffer size that the pixels are
    // compared with. Taking the row size from the header makes the rows line up for a single copy.
    if (!dib || dib->header.bitCount != 24 || !dib->header.IsPlain() ||
        !Allocate(dib->header.width, dib->header.height, 24, dib->header.GetRowBytes(), true) ||
        dib->pixels.size() < GetBufferSize())
        return false;
    std::memcpy(GetPixelBits(), dib->pixels.data(), GetBufferSize());
    return true;
}

} // namespace zelto
