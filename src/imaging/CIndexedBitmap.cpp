/*
 * Keeps a bitmap of palette indices, either in memory of its own or around bits that the caller
 * owns. `Allocate` and `Wrap` both settle size, depth, row size and row order in `Wrap`, and
 * pixels are then reached through `PixelAddress`, row by row where layouts may differ. The current
 * colour is held as an index together with its RGB parts. The blits clip to both bitmaps first and
 * report what they had to cut or leave out.
 */
#include "imaging/CIndexedBitmap.h"

#include "foundation/UserInterface.h"
#include "foundation/log/Log.h"
#include "imaging/PixelPacking.h"
#include "imaging/color/SystemColorTable.h"

#include <algorithm>
#include <cstring>

namespace zelto {

namespace {

constexpr int kIndexedRowAlignment = 4;
constexpr int64_t kMaxBufferSize = int64_t(1) << 30;
constexpr int kFirstGreyIndex = 10;

} // namespace

// Rows are padded to a multiple of 4 bytes, so a width of 10 takes 12. When `Allocate` fails, the
// bitmap is left with size 0 and no bits.
CIndexedBitmap::CIndexedBitmap(int width, int height, int bufferWidth)
{
    Allocate(width, height, 8, RoundUpTo(bufferWidth ? bufferWidth : width, kIndexedRowAlignment));
}

// The bits stay the caller's and must outlive their use here.
CIndexedBitmap::CIndexedBitmap(int width, int height, int bufferWidth, uint8_t* bits)
{
    Wrap(width, height, 8, bufferWidth, bits);
}

bool CIndexedBitmap::Allocate(int width, int height, int bitsPerPixel, int64_t bufferWidth, bool bottomUp)
{
    Release();
    m_nBitsPerPixel = bitsPerPixel;
    // `bufferWidth` is in bytes. Dividing the limit by the height, known to be positive by then,
    // avoids a product that could overflow: 1024 rows may have up to 1048576 bytes each.
    if (width <= 0 || height <= 0 || bitsPerPixel < 8 || bufferWidth < int64_t(width) * GetBytesPerPixel() ||
        bufferWidth > kMaxBufferSize / height)
        return false;
    try {
        m_ownBits.resize(size_t(bufferWidth * height));
    } catch (const std::bad_alloc&) {
        return false;
    }
    // A negative height tells `Wrap` that the top row comes first.
    Wrap(width, bottomUp ? height : -height, bitsPerPixel, int(bufferWidth), m_ownBits.data());
    return true;
}

void CIndexedBitmap::Wrap(int width, int height, int bitsPerPixel, int bufferWidth, uint8_t* bits)
{
    m_nWidth = width;
    m_nHeight = std::abs(height);
    m_bBottomUp = height >= 0;
    m_nBitsPerPixel = bitsPerPixel;
    // A row size of 0 means rows without padding. The depth has to be set before this.
    m_nBufferWidth = bufferWidth ? bufferWidth : width * GetBytesPerPixel();
    m_pBits = bits;
}

void CIndexedBitmap::Release()
{
    // Assigning a new vector gives the memory back, which `clear()` wouldn't do.
    m_ownBits = std::vector<uint8_t>();
    Wrap(0, 0, 8, 0, nullptr);
}

void CIndexedBitmap::Report(std::string_view message) const
{
    if (m_user)
        m_user->Tell(message);
    else
        ErrorLog("{}", message);
}

// Only the low 8 bits are kept, so 256 is stored as 0.
void CIndexedBitmap::SetPixelIndex(int x, int y, int index)
{
    *PixelAddress(x, y) = uint8_t(index);
}

int CIndexedBitmap::GetPixelIndex(int x, int y) const
{
    return *PixelAddress(x, y);
}

void CIndexedBitmap::SetPixelRGB(int, int, int, int, int) {}

// Leaves the outputs as they were. `WholeBlitFrom` doesn't ask sources of 8 bits for RGB.
void CIndexedBitmap::GetPixelRGB(int, int, int&, int&, int&) const {}

// The top byte is the index and the rest RGB. If the RGB part is 0, the colour comes from the
// system table: 0x05000000 selects entry 5.
void CIndexedBitmap::SetColor(uint32_t value)
{
    m_nColorIndex = int(value >> 24);
    const uint32_t rgb = (value & 0xFFFFFF) ? value : SystemColorTable[m_nColorIndex];
    m_nRed = rgb >> 16 & 0xFF;
    m_nGreen = rgb >> 8 & 0xFF;
    m_nBlue = rgb & 0xFF;
    // RGB without an index gets a grey by brightness. The weights add up to 255, so the result
    // runs from 10 to 41; pure red gives 19635 >> 11 = 9, hence 19. A value of 0 keeps index 0.
    if (m_nColorIndex == 0 && value != 0)
        m_nColorIndex = ((m_nRed * 77 + m_nGreen * 150 + m_nBlue * 28) >> 11) + kFirstGreyIndex;
}

void CIndexedBitmap::SetColorIndex(int index)
{
    SetColor(uint32_t(index) << 24);
}

int CIndexedBitmap::PackColor(uint8_t* pixel) const
{
    *pixel = uint8_t(m_nColorIndex);
    // The number of bytes written.
    return 1;
}

void CIndexedBitmap::WholeBlitFrom(const CIndexedBitmap& source, int nSrcX, int nSrcY)
{
    if (!IsValid() || !source.IsValid())
        return;
    const bool sameLayout =
        m_nBufferWidth == source.m_nBufferWidth && m_nWidth == source.m_nWidth && m_nHeight == source.m_nHeight;
    if (sameLayout) {
        std::memmove(m_pBits, source.m_pBits, GetBufferSize());
        return;
    }

    int width = m_nWidth;
    int height = m_nHeight;
    if (source.Width() - nSrcX < width) {
        Report("must clip nBlitWidth in WholeBlitFrom");
        width = source.Width() - nSrcX;
    }
    if (source.Height() - nSrcY < height) {
        Report("must clip nBlitHeight in WholeBlitFrom");
        height = source.Height() - nSrcY;
    }
    if (nSrcX + width < 0)
        return Report("nothing to do in WholeBlitFrom (nSrcX+nBlitWidth<0)");
    if (nSrcY + height < 0)
        return Report("nothing to do in WholeBlitFrom (nSrcY+nBlitHeight<0)");
    // Beyond the right edge the clipped width is negative, say 10 - 12 = -2, and would become a
    // huge size in the copy below.
    if (nSrcX > source.Width())
        return Report("nothing to do in WholeBlitFrom (nSrcX>srcBitmap->Width()) ");
    if (nSrcY > source.Height())
        return Report("nothing to do in WholeBlitFrom (nSrcY>srcBitmap->Height())");

    // The size must shrink before the start is raised to 0. With a source 10 wide, a width of 12
    // and a start of -3, 9 columns remain, which the source can supply.
    width += std::min(nSrcX, 0);
    height += std::min(nSrcY, 0);
    nSrcX = std::max(nSrcX, 0);
    nSrcY = std::max(nSrcY, 0);

    for (int y = 0; y < height; ++y) {
        if (m_nBitsPerPixel == source.m_nBitsPerPixel) {
            // Each row is looked up in both bitmaps, as their row sizes may differ.
            std::memcpy(PixelAddress(0, y), source.PixelAddress(nSrcX, nSrcY + y), size_t(width) * GetBytesPerPixel());
        } else if (source.m_nBitsPerPixel != 8) {
            for (int x = 0; x < width; ++x) {
                PixelRgb c;
                source.GetPixelRGB(nSrcX + x, nSrcY + y, c.red, c.green, c.blue);
                SetPixelRGB(x, y, c.red, c.green, c.blue);
            }
        }
    }
}

void CIndexedBitmap::WholeBlitTo(CIndexedBitmap& dest, int nDestX, int nDestY) const
{
    if (nDestX + m_nWidth < 0)
        return Report("nothing to do in WholeBlitTo (nDestX+m_nWidth<0)");
    if (nDestY + m_nHeight < 0)
        return Report("nothing to do in WholeBlitTo (nDestY+m_nHeight<0)");
    if (nDestX > dest.Width())
        return Report("nothing to do in WholeBlitTo (nDestX>destBitmap->Width())");
    if (nDestY > dest.Height())
        return;

    // From here on these are exclusive bounds in this bitmap. A width of 10 at -3 in a target 5
    // wide gives right = 8 and left = 3, so columns 3 to 7 land on 0 to 4.
    int right = m_nWidth;
    int bottom = m_nHeight;
    if (nDestX + right > dest.Width()) {
        Report("must clip nBlitWidth in WholeBlitTo");
        right = dest.Width() - nDestX;
    }
    if (nDestY + bottom > dest.Height()) {
        Report("must clip nBlitHEight in WholeBlitTo");
        bottom = dest.Height() - nDestY;
    }
    const int left = std::max(-nDestX, 0);
    // Bitmaps that merely touch pass the tests above; at `nDestX` equal to the target's width,
    // `right` is 0.
    if (left >= right)
        return;
    for (int y = std::max(-nDestY, 0); y < bottom; ++y)
        std::memmove(dest.PixelAddress(nDestX + left, nDestY + y), PixelAddress(0, y) + left, size_t(right - left));
}

// Copies the bytes as they are, without matching colours, and ignores the flag. A source of
// another size changes nothing.
void CIndexedBitmap::ConvertFrom(const CIndexedBitmap& source, bool)
{
    if (source.Width() != m_nWidth || source.Height() != m_nHeight)
        return;
    // Row by row: the two may differ in row size and row order.
    const size_t rowBytes = size_t(std::min(m_nBufferWidth, source.m_nBufferWidth));
    for (int y = 0; y < m_nHeight; ++y)
        std::memmove(PixelAddress(0, y), source.PixelAddress(0, y), rowBytes);
}

// The depth asked for is ignored and no pixels are copied. The row size is rounded up again, so it
// can exceed that of wrapped bits.
std::unique_ptr<CIndexedBitmap> CIndexedBitmap::CreateCompatible(int) const
{
    return std::make_unique<CIndexedBitmap>(m_nWidth, m_nHeight, m_nBufferWidth);
}

} // namespace zelto
