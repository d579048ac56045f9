/*
 * Stores RGB colors in pixels of 16, 24 or 32 bits and changes whole pictures in place. `Pack`
 * turns a color into the bytes of a pixel and `GetPixelRGB` turns them back; drawing, color
 * replacement and sharpening go through this pair, while the byte swaps and the reduction to 16
 * bits walk the rows directly. The 5-6-5 flag decides how both read a 16-bit word and changes no
 * pixels itself, so it must be set before such pixels are written or read. Dithering passes its
 * errors from row to row in `m_pDitherErrors`, which `ConvertFrom` must size before `ReduceRow`
 * uses it.
 */
#include "imaging/CPixelBitmap.h"

#include "imaging/PixelPacking.h"
#include "imaging/color/SystemColorTable.h"

#include <algorithm>
#include <cstring>

namespace zelto {

namespace {

// A 24-bit row of 5 pixels needs 15 bytes and takes 16.
constexpr int kRowAlignment = 8;
constexpr int kChannels = 3;

/// Adds the error carried so far to one channel of the pixel at `x`, and spreads what five bits lose of it.
int Dither(int value, int& carry, int* errors, int x, int width)
{
    // For a value of 100 and a carry of 3 this is 103. The low three bits give an error of 7,
    // split into 2 to the right, 1 below right, 2 below and 2 below left. Each last share is a
    // remainder, so the four add up to the error.
    value = std::clamp(value + carry, 0, 255);
    const int error = value & 0x07;
    const int half = error >> 1;
    const int right = 7 * half >> 3;
    const int belowRight = half - right;
    const int below = 5 * (error - half) >> 3;
    const int belowLeft = error - half - below;

    // One array serves two rows. Slot x + 1 still holds what the row above left for the next
    // pixel, so it must be added to the carry before it is overwritten with the first share for
    // the row below.
    carry = right;
    if (x < width - 1) {
        carry += errors[x + 1];
        errors[x + 1] = belowRight;
    }
    // Slot 0 is replaced, not added to, because `ReduceRow` has already loaded its old value as
    // the first carry. There is no pixel below left here, so that share is dropped.
    if (x == 0) {
        errors[0] = below;
    } else {
        errors[x] += below;
        errors[x - 1] += belowLeft;
    }
    return value;
}

} // namespace

CPixelBitmap::CPixelBitmap(int width, int height, int bitsPerPixel, int bufferWidth)
{
    // Multiplied in 64 bits, so that a huge width reaches `Allocate` as it is and not as an
    // overflowed small number.
    const int64_t rowBytes = bufferWidth ? bufferWidth : int64_t(width) * (bitsPerPixel / 8);
    Allocate(width, height, bitsPerPixel, RoundUpTo(rowBytes, kRowAlignment));
}

CPixelBitmap::CPixelBitmap(int width, int height, int bitsPerPixel, int bufferWidth, uint8_t* bits)
{
    Wrap(width, height, bitsPerPixel, bufferWidth, bits);
}

// Writes one pixel and returns its size in bytes. Any other depth writes nothing and returns 0. A
// 32-bit pixel gets 0 as its fourth byte, so each write through here clears what was there.
int CPixelBitmap::Pack(uint8_t* pixel, int red, int green, int blue) const
{
    switch (GetBitsPerPixel()) {
    case 16: StoreWord(pixel, m_b565 ? Pack565({red, green, blue}) : Pack555({red, green, blue})); return 2;
    case 32: pixel[3] = 0; [[fallthrough]];
    case 24:
        pixel[0] = uint8_t(blue);
        pixel[1] = uint8_t(green);
        pixel[2] = uint8_t(red);
        return GetBytesPerPixel();
    default: return 0;
    }
}

int CPixelBitmap::PackColor(uint8_t* pixel) const
{
    return Pack(pixel, m_nRed, m_nGreen, m_nBlue);
}

// The table holds 0xRRGGBB. The index wraps at 256, so 300 reads entry 44.
void CPixelBitmap::SetPixelIndex(int x, int y, int index)
{
    const uint32_t color = SystemColorTable[uint8_t(index)];
    SetPixelRGB(x, y, color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF);
}

// RGB pixels are not searched for in the color table; the answer is 0 for each of them.
int CPixelBitmap::GetPixelIndex(int, int) const
{
    return 0;
}

void CPixelBitmap::SetPixelRGB(int x, int y, int red, int green, int blue)
{
    Pack(PixelAddress(x, y), red, green, blue);
}

// For an unknown depth the three results keep the values the caller gave them.
void CPixelBitmap::GetPixelRGB(int x, int y, int& red, int& green, int& blue) const
{
    const uint8_t* pixel = PixelAddress(x, y);
    PixelRgb color;
    if (GetBitsPerPixel() == 16)
        color = m_b565 ? Unpack565(LoadWord(pixel)) : Unpack555(LoadWord(pixel));
    else if (GetBitsPerPixel() == 24 || GetBitsPerPixel() == 32)
        color = {pixel[2], pixel[1], pixel[0]};
    else
        return;
    red = color.red;
    green = color.green;
    blue = color.blue;
}

void CPixelBitmap::ConvertFrom(const CIndexedBitmap& source, bool dither)
{
    if (source.GetBitsPerPixel() == GetBitsPerPixel())
        return CIndexedBitmap::ConvertFrom(source, dither);
    // `ReduceRow` reads three bytes of each source pixel and walks both rows by this bitmap's
    // width, hence the tests of depth and size.
    if (GetBitsPerPixel() != 16 || source.GetBytesPerPixel() < kChannels || source.Width() != Width() ||
        source.Height() != Height())
        return;
    // Resizing to the same size keeps the old errors; new entries start at 0.
    if (dither)
        m_pDitherErrors.resize(size_t(kChannels) * Width());
    for (int y = 0; y < Height(); ++y)
        ReduceRow(source.PixelAddress(0, y), source.GetBytesPerPixel(), PixelAddress(0, y), dither);
}

void CPixelBitmap::ReduceRow(const uint8_t* from, int fromBytes, uint8_t* to, bool dither)
{
    // The channels lie one after the other: with a width of 100, green uses entries 100 to 199.
    const auto errors = [&](int channel) { return &m_pDitherErrors[size_t(channel) * Width()]; };
    int carry[kChannels] = {};
    for (int channel = 0; dither && channel < kChannels; ++channel)
        carry[channel] = *errors(channel);

    for (int x = 0; x < Width(); ++x, from += fromBytes, to += 2) {
        // The bytes are in the order blue, green, red, so they are turned round to make channel 0
        // red.
        int value[kChannels] = {from[2], from[1], from[0]};
        for (int channel = 0; dither && channel < kChannels; ++channel)
            value[channel] = Dither(value[channel], carry[channel], errors(channel), x, Width());
        StoreWord(to, Pack555({value[0], value[1], value[2]}));
    }
}

// Gives new zeroed pixels of the same size, not a copy of the picture. The allocation can fail, so
// callers must ask `IsValid`.
std::unique_ptr<CIndexedBitmap> CPixelBitmap::CreateCompatible(int bitsPerPixel) const
{
    if (bitsPerPixel == 8)
        return CIndexedBitmap::CreateCompatible(bitsPerPixel);
    auto bitmap = std::make_unique<CPixelBitmap>(Width(), Height(), bitsPerPixel);
    bitmap->Set565(m_b565);
    return bitmap;
}

void CPixelBitmap::ReplaceColor(uint32_t from, uint32_t to)
{
    const auto split = [](uint32_t color) {
        return PixelRgb{int(color & 0xFF), int(color >> 8 & 0xFF), int(color >> 16 & 0xFF)};
    };
    const PixelRgb wanted = split(from);
    const PixelRgb replacement = split(to);
    for (int y = 0; y < Height(); ++y) {
        for (int x = 0; x < Width(); ++x) {
            PixelRgb color;
            GetPixelRGB(x, y, color.red, color.green, color.blue);
            // A 32-bit pixel matches only if its fourth byte is 0. The depth is tested first
            // because narrower pixels have no such byte.
            const bool hasFourthByte = GetBitsPerPixel() == 32 && PixelAddress(x, y)[3] != 0;
            if (color.red == wanted.red && color.green == wanted.green && color.blue == wanted.blue && !hasFourthByte)
                SetPixelRGB(x, y, replacement.red, replacement.green, replacement.blue);
        }
    }
}

void CPixelBitmap::Sharpen()
{
    // The weights add up to 2, and halving the sum keeps even areas as they are: nine pixels of
    // 100 give 200 / 2 = 100. A centre of 110 among them gives 260 / 2 = 130.
    constexpr int kWeights[3][3] = {{1, -2, 1}, {-2, 6, -2}, {1, -2, 1}};
    const auto level = [](int sum) { return std::clamp(sum / 2, 0, 255); };

    // The sums must read the old picture; in place, neighbors already sharpened would enter them.
    // Without memory for the copy the picture stays unchanged.
    const auto copy = CreateCompatible(GetBitsPerPixel());
    if (!copy->IsValid())
        return;
    copy->ConvertFrom(*this, false);
    // The outermost pixels lack some neighbors and keep their color.
    for (int y = 1; y < Height() - 1; ++y) {
        for (int x = 1; x < Width() - 1; ++x) {
            PixelRgb sum;
            for (int row = 0; row < 3; ++row) {
                for (int column = 0; column < 3; ++column) {
                    PixelRgb color;
                    copy->GetPixelRGB(x + column - 1, y + row - 1, color.red, color.green, color.blue);
                    sum.red += kWeights[row][column] * color.red;
                    sum.green += kWeights[row][column] * color.green;
                    sum.blue += kWeights[row][column] * color.blue;
                }
            }
            SetPixelRGB(x, y, level(sum.red), level(sum.green), level(sum.blue));
        }
    }
}

void CPixelBitmap::SwapRedBlue()
{
    SwapBytes(0, 2);
}

void CPixelBitmap::SwapBlueGreen()
{
    SwapBytes(0, 1);
}

// Bytes 0, 1 and 2 are blue, green and red. A 16-bit pixel has no byte per channel, so it is left
// alone.
void CPixelBitmap::SwapBytes(int first, int second)
{
    if (GetBytesPerPixel() < kChannels)
        return;
    for (int y = 0; y < Height(); ++y) {
        uint8_t* pixel = PixelAddress(0, y);
        for (int x = 0; x < Width(); ++x, pixel += GetBytesPerPixel())
            std::swap(pixel[first], pixel[second]);
    }
}

} // namespace zelto
