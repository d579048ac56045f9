#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace zelto {

struct IntRect;
class UserInterface;

/// How a line's color meets the pixels that are there.
enum class LineMode { Copy = 1, Xor = 2, And = 3, Or = 4 };

/// Which point of a text's box lies on the anchor. `Pen` keeps the pen's last position.
enum class TextAlign { Pen = 0, Start = 1, Centre = 2, End = 3 };

/// The edges at which `ClipLine` cut.
enum ClipCode { kClipBelow = 1, kClipAbove = 2, kClipLeft = 4, kClipRight = 8, kClipRejected = 0x1000 };

/// A raster of color indices, one byte a pixel, and the base of the RGB bitmaps.
///
/// Row 0 is the top of the picture; in memory the bottom row comes first unless `IsBottomUp` says otherwise.
/// The operations on single pixels do not test their coordinates. A size that cannot be had gives a bitmap of
/// 0 x 0 pixels that is not `IsValid`.
class CIndexedBitmap {
public:
    /// Zeroed pixels. The row size (0: the width) is rounded up to a multiple of 4.
    CIndexedBitmap(int width, int height, int bufferWidth = 0);
    /// Wraps the caller's pixels. A negative height means that the top row comes first.
    CIndexedBitmap(int width, int height, int bufferWidth, uint8_t* bits);
    CIndexedBitmap(const CIndexedBitmap&) = delete;
    CIndexedBitmap& operator=(const CIndexedBitmap&) = delete;
    virtual ~CIndexedBitmap() = default;

    bool IsValid() const { return m_nWidth > 0 && m_nHeight > 0 && m_pBits && m_nBufferWidth >= m_nWidth; }
    int Width() const { return m_nWidth; }
    int Height() const { return m_nHeight; }
    int GetBitsPerPixel() const { return m_nBitsPerPixel; }
    int GetBytesPerPixel() const { return m_nBitsPerPixel / 8; }
    /// Bytes from one row in memory to the next.
    int GetBufferWidth() const { return m_nBufferWidth; }
    size_t GetBufferSize() const { return size_t(m_nBufferWidth) * size_t(m_nHeight); }
    bool IsBottomUp() const { return m_bBottomUp; }

    uint8_t* GetPixelBits() { return m_pBits; }
    const uint8_t* GetPixelBits() const { return m_pBits; }
    uint8_t* PixelAddress(int x, int y) { return m_pBits + PixelOffset(x, y); }
    const uint8_t* PixelAddress(int x, int y) const { return m_pBits + PixelOffset(x, y); }

    virtual void SetPixelIndex(int x, int y, int index);
    virtual int GetPixelIndex(int x, int y) const;
    /// An indexed bitmap ignores these two.
    virtual void SetPixelRGB(int x, int y, int red, int green, int blue);
    virtual void GetPixelRGB(int x, int y, int& red, int& green, int& blue) const;

    void Clear();

    /// Takes the picture of a bitmap of the same size.
    virtual void ConvertFrom(const CIndexedBitmap& source, bool dither);
    virtual std::unique_ptr<CIndexedBitmap> CreateCompatible(int bitsPerPixel) const;

    // ---- Called by no program so far.

    uint8_t* TopRow() { return PixelAddress(0, 0); }
    const uint8_t* TopRow() const { return PixelAddress(0, 0); }
    /// Bytes from a row to the one below it in the picture.
    ptrdiff_t RowStep() const { return m_bBottomUp ? -m_nBufferWidth : m_nBufferWidth; }
    /// The drawing color as 0xIIRRGGBB; an index or an RGB part of 0 is derived from the other.
    void SetColor(uint32_t value);
    void SetColorIndex(int index);
    void SetLineMode(LineMode mode) { m_nLineMode = mode; }

    void PlotPixel(int x, int y);
    /// Fills up to, but without, column x1 and row y1.
    void FillBlock(int x0, int y0, int x1, int y1);
    void VerticalLine(int x, int y0, int y1);
    void HorizontalLine(int x0, int y, int x1);
    void DrawRectangle(int x0, int y0, int x1, int y1);
    /// Lines with an end outside the bitmap are not drawn: see `ClipLine`.
    void DrawColorLine(int x0, int y0, int x1, int y1, LineMode mode = LineMode::Copy);
    /// Writes one byte a pixel, whatever the depth.
    void DrawLineValue(int x0, int y0, int x1, int y1, int value, LineMode mode = LineMode::Copy);
    /// Moves the ends into the bitmap; false when nothing of the line is visible. `codes` gets `ClipCode` bits.
    bool ClipLine(int& x0, int& y0, int& x1, int& y1, int& codes) const;

    /// Text is Latin-1 in `DefaultFont`; "~" underlines the next character.
    void SetTextAlign(TextAlign horizontal, TextAlign vertical);
    void MeasureText(std::string_view text, int& width, int& height) const;
    void DrawText(int x, int y, std::string_view text, IntRect* drawn = nullptr);
    void DrawTextCentred(std::string_view text, int dx = 0, int dy = 0);

    /// Fills this bitmap with the part of `source` that starts at (nSrcX, nSrcY).
    void WholeBlitFrom(const CIndexedBitmap& source, int nSrcX, int nSrcY);
    /// Copies this bitmap to (nDestX, nDestY) of `dest`, one byte a pixel.
    void WholeBlitTo(CIndexedBitmap& dest, int nDestX, int nDestY) const;

    /// Who is told of fills and blits that do not fit. With nobody, they go to the error log.
    void SetUserInterface(UserInterface* user) { m_user = user; }

protected:
    CIndexedBitmap() = default;

    /// Replaces the picture by zeroed pixels, or by none when the size is unreasonable.
    bool Allocate(int width, int height, int bitsPerPixel, int64_t bufferWidth, bool bottomUp = true);
    void Wrap(int width, int height, int bitsPerPixel, int bufferWidth, uint8_t* bits);
    void Release();
    /// The drawing color as the bytes of one pixel; returns their number, 0 for an unknown depth.
    virtual int PackColor(uint8_t* pixel) const;

    int m_nColorIndex = 0;
    int m_nRed = 0;
    int m_nGreen = 0;
    int m_nBlue = 0;

private:
    ptrdiff_t PixelOffset(int x, int y) const
    {
        return ptrdiff_t(m_bBottomUp ? m_nHeight - 1 - y : y) * m_nBufferWidth + ptrdiff_t(x) * GetBytesPerPixel();
    }
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < m_nWidth && y < m_nHeight; }
    void Fill(int x, int y, int width, int height);
    void DrawLine(int x0, int y0, int x1, int y1, const uint8_t* pixel, int pixelBytes, LineMode mode);
    int DrawTextAtPen(std::string_view text);
    void Report(std::string_view message) const;

    int m_nBitsPerPixel = 8;
    int m_nBufferWidth = 0;
    int m_nWidth = 0;
    int m_nHeight = 0;
    bool m_bBottomUp = true;
    uint8_t* m_pBits = nullptr;
    std::vector<uint8_t> m_ownBits;

    LineMode m_nLineMode = LineMode::Copy;
    int m_nTextX = 0;
    int m_nTextY = 0;
    TextAlign m_nTextAlignH = TextAlign::Pen;
    TextAlign m_nTextAlignV = TextAlign::Pen;
    UserInterface* m_user = nullptr;
};

} // namespace zelto
