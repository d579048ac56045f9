// Fills, lines and text of CIndexedBitmap.

#include "imaging/CIndexedBitmap.h"

#include "foundation/IntRect.h"
#include "imaging/spare/BitmapFont.h"

#include <algorithm>
#include <cstring>

namespace zelto {

namespace {

// The buffers on the stack that `PackColor` fills have this size, so it must cover the largest
// pixel, that of 32 bits.
constexpr int kMaxPixelBytes = 4;
constexpr char kUnderlineMark = '~';

// Works on one byte at a time. The bit operations carry nothing between bytes, so `DrawLine` can
// apply this to each byte of a wider pixel in turn.
uint8_t Combine(uint8_t old, uint8_t value, LineMode mode)
{
    switch (mode) {
    case LineMode::Xor: return old ^ value;
    case LineMode::And: return old & value;
    case LineMode::Or: return old | value;
    default: return value;
    }
}

// Gives the left or top edge of a text. With the anchor at 100 and an extent of 31, `Centre` gives
// 85 and `End` 69; `Pen` ignores the anchor.
int AlignedStart(TextAlign align, int anchor, int extent, int pen)
{
    switch (align) {
    case TextAlign::Start: return anchor;
    case TextAlign::Centre: return anchor - extent / 2;
    case TextAlign::End: return anchor - extent;
    default: return pen;
    }
}

} // namespace

// Packs the color once, builds the first row from it and copies that row to the others. It does
// not clip, so the caller must pass a block that lies inside the bitmap. A size below 1 or an
// unknown depth returns before any pixel is addressed.
void CIndexedBitmap::Fill(int x, int y, int width, int height)
{
    uint8_t pixel[kMaxPixelBytes];
    const size_t pixelBytes = size_t(PackColor(pixel));
    if (width < 1 || height < 1 || pixelBytes == 0)
        return;
    uint8_t* first = PixelAddress(x, y);
    for (int i = 0; i < width; ++i)
        std::memcpy(first + i * pixelBytes, pixel, pixelBytes);
    for (int row = 1; row < height; ++row)
        std::memcpy(PixelAddress(x, y + row), first, width * pixelBytes);
}

// Fills with the current drawing color, which is not necessarily 0. On an empty bitmap `Fill`
// returns at once.
void CIndexedBitmap::Clear()
{
    Fill(0, 0, m_nWidth, m_nHeight);
}

// Packs the color straight into the picture: it replaces the pixel whatever the line mode is, and
// the caller must have tested the coordinates.
void CIndexedBitmap::PlotPixel(int x, int y)
{
    PackColor(PixelAddress(x, y));
}

// Trims the right and bottom edges with a report, but the left and top edges silently. A block
// wholly to the left, such as x from -10 to -5, passes the test for emptiness and has a width of
// -5 after x0 becomes 0; `Fill` then draws nothing.
void CIndexedBitmap::FillBlock(int x0, int y0, int x1, int y1)
{
    if (x1 > m_nWidth) {
        Report("FillBlock extends beyond right edge");
        x1 = m_nWidth;
    }
    if (y1 > m_nHeight) {
        Report("FillBlock extends below bottom edge");
        y1 = m_nHeight;
    }
    if (x1 <= x0 || y1 <= y0)
        return Report("nothing to FillBlock");
    x0 = std::max(x0, 0);
    y0 = std::max(y0, 0);
    Fill(x0, y0, x1 - x0, y1 - y0);
}

// Both ends are drawn. Only y is cut to the bitmap, with y0 taken as the upper end; an x outside
// makes `DrawLine` drop the whole line. The mode is the one from `SetLineMode`, not the default of
// `DrawColorLine`.
void CIndexedBitmap::VerticalLine(int x, int y0, int y1)
{
    DrawColorLine(x, std::max(y0, 0), x, std::min(y1, m_nHeight - 1), m_nLineMode);
}

void CIndexedBitmap::HorizontalLine(int x0, int y, int x1)
{
    DrawColorLine(std::max(x0, 0), y, std::min(x1, m_nWidth - 1), y, m_nLineMode);
}

void CIndexedBitmap::DrawRectangle(int x0, int y0, int x1, int y1)
{
    // The line methods cut the first end at 0 and the second at the far edge, so the corners must
    // be put in ascending order first.
    const auto [left, right] = std::minmax(x0, x1);
    const auto [top, bottom] = std::minmax(y0, y1);
    HorizontalLine(left, top, right);
    VerticalLine(right, top, bottom);
    HorizontalLine(left, bottom, right);
    VerticalLine(left, top, bottom);
}

void CIndexedBitmap::DrawColorLine(int x0, int y0, int x1, int y1, LineMode mode)
{
    uint8_t pixel[kMaxPixelBytes];
    // For an unknown depth this is 0, and the loop over the bytes in `DrawLine` then writes
    // nothing.
    const int pixelBytes = PackColor(pixel);
    DrawLine(x0, y0, x1, y1, pixel, pixelBytes, mode);
}

// With one byte a pixel, x counts bytes of the row. In a 24-bit bitmap x = 10 is the green byte of
// pixel 3, yet the ends are still tested against the width in pixels.
void CIndexedBitmap::DrawLineValue(int x0, int y0, int x1, int y1, int value, LineMode mode)
{
    const auto pixel = uint8_t(value);
    DrawLine(x0, y0, x1, y1, &pixel, 1, mode);
}

// Steps along the longer axis and moves along the shorter one whenever the error is not negative,
// using integers only. From (0,0) to (5,2) the error runs -1, 3, -3, 1, -5, -1, which gives (0,0),
// (1,0), (2,1), (3,1), (4,2), (5,2).
void CIndexedBitmap::DrawLine(int x0, int y0, int x1, int y1, const uint8_t* pixel, int pixelBytes, LineMode mode)
{
    if (!Contains(x0, y0) || !Contains(x1, y1))
        return;
    // Always left to right, so that a line drawn back again meets the same pixels.
    if (x1 < x0) {
        std::swap(x0, x1);
        std::swap(y0, y1);
    }
    const int dx = x1 - x0;
    const int dy = std::abs(y1 - y0);
    // x only grows after the swap, so the direction of y is the only sign to choose. `RowStep`
    // already allows for the order of the rows in memory.
    const ptrdiff_t rowStep = y1 >= y0 ? RowStep() : -RowStep();
    const ptrdiff_t majorStep = dx < dy ? rowStep : pixelBytes;
    const ptrdiff_t minorStep = dx < dy ? pixelBytes : rowStep;
    const int64_t major = std::max(dx, dy);
    const int64_t minor = std::min(dx, dy);

    // x is scaled by `pixelBytes` and not left to `PixelOffset`, because `DrawLineValue` uses 1
    // byte whatever the depth.
    ptrdiff_t offset = PixelOffset(0, y0) + ptrdiff_t(x0) * pixelBytes;
    int64_t error = 2 * minor - major;
    // Including `major` draws both ends, and a line of length 0 gets its single pixel.
    for (int64_t step = 0; step <= major; ++step) {
        for (int i = 0; i < pixelBytes; ++i)
            m_pBits[offset + i] = Combine(m_pBits[offset + i], pixel[i], mode);
        // The move must be chosen before the next line changes the error, as both depend on the
        // same sign.
        offset += error < 0 ? majorStep : majorStep + minorStep;
        error += error < 0 ? 2 * minor : 2 * (minor - major);
    }
}

// Cuts one end at one edge per round until both ends are inside or both lie beyond the same edge.
// In a bitmap of 100 x 100, the line from (-10,50) to (50,80) has its first end moved to x = 0, y
// = 50 + 30 * 10 / 60 = 55, and `codes` is `kClipLeft`. After a rejection the ends may already
// have been moved.
bool CIndexedBitmap::ClipLine(int& x0, int& y0, int& x1, int& y1, int& codes) const
{
    const int lastX = m_nWidth - 1;
    const int lastY = m_nHeight - 1;
    const auto outcode = [&](int x, int y) {
        return (y > lastY ? kClipBelow : 0) | (y < 0 ? kClipAbove : 0) | (x < 0 ? kClipLeft : 0) |
               (x > lastX ? kClipRight : 0);
    };
    // Rounding can send a line that grazes a corner back and forth between two edges.
    constexpr int kMaxCuts = 16;

    codes = 0;
    for (int cuts = 0;; ++cuts) {
        const int code0 = outcode(x0, y0);
        const int code1 = outcode(x1, y1);
        if ((code0 | code1) == 0)
            return true;
        if ((code0 & code1) != 0 || cuts == kMaxCuts) {
            codes |= kClipRejected;
            return false;
        }

        // The ends share no outside edge here, so the difference that is divided by below cannot
        // be 0.
        const int code = code0 ? code0 : code1;
        const double dx = double(x1) - x0;
        const double dy = double(y1) - y0;
        int x = 0;
        int y = 0;
        if (code & (kClipBelow | kClipAbove)) {
            codes |= code & kClipBelow ? kClipBelow : kClipAbove;
            y = code & kClipBelow ? lastY : 0;
            x = int(x0 + int64_t(dx * (double(y) - y0) / dy));
        } else {
            codes |= code & kClipRight ? kClipRight : kClipLeft;
            x = code & kClipRight ? lastX : 0;
            y = int(y0 + int64_t(dy * (double(x) - x0) / dx));
        }
        (code0 ? x0 : x1) = x;
        (code0 ? y0 : y1) = y;
    }
}

void CIndexedBitmap::SetTextAlign(TextAlign horizontal, TextAlign vertical)
{
    m_nTextAlignH = horizontal;
    m_nTextAlignV = vertical;
}

// The mark takes no width, just as `DrawTextAtPen` skips it, so the measured width equals the
// distance drawn. A newline adds a cell and a quarter to the height: 20 for a cell of 16.
void CIndexedBitmap::MeasureText(std::string_view text, int& width, int& height) const
{
    const BitmapFont& font = DefaultFont();
    width = 0;
    height = font.GetCellHeight();
    for (const char character : text) {
        if (character != kUnderlineMark)
            width += font.GetAdvance(uint8_t(character));
        if (character == '\n')
            height += font.GetCellHeight() + font.GetCellHeight() / 4;
    }
}

// The pen stays at the start of the text instead of moving to its end, so text aligned with `Pen`
// starts at the same place again. The height of `drawn` is one cell; the underline lies in the row
// beneath it.
void CIndexedBitmap::DrawText(int x, int y, std::string_view text, IntRect* drawn)
{
    int width = 0;
    int height = 0;
    MeasureText(text, width, height);
    m_nTextX = AlignedStart(m_nTextAlignH, x, width, m_nTextX);
    m_nTextY = AlignedStart(m_nTextAlignV, y, height, m_nTextY);
    const int right = DrawTextAtPen(text);
    if (drawn)
        *drawn = {m_nTextX, m_nTextY, right, m_nTextY + DefaultFont().GetCellHeight()};
}

// Ignores the alignment but does move the pen, which later text aligned with `Pen` will use.
void CIndexedBitmap::DrawTextCentred(std::string_view text, int dx, int dy)
{
    int width = 0;
    int height = 0;
    MeasureText(text, width, height);
    m_nTextX = dx + m_nWidth / 2 - width / 2;
    m_nTextY = dy + m_nHeight / 2 - DefaultFont().GetCellHeight() / 2;
    DrawTextAtPen(text);
}

// Plots only the ink, so the background stays, and tests each pixel because `PlotPixel` does not.
// Returns the x after the last character.
int CIndexedBitmap::DrawTextAtPen(std::string_view text)
{
    const BitmapFont& font = DefaultFont();
    int left = m_nTextX;
    const auto plot = [&](int column, int row) {
        if (Contains(left + column, m_nTextY + row))
            PlotPixel(left + column, m_nTextY + row);
    };

    bool underlined = false;
    // The unsigned type keeps Latin-1 codes above 127 from becoming negative where char is signed.
    for (const uint8_t character : text) {
        if (character == kUnderlineMark) {
            underlined = true;
            continue;
        }
        const int advance = font.GetAdvance(character);
        for (int row = 0; row < font.GetCellHeight(); ++row)
            for (int column = 0; column < font.GetCellWidth(); ++column)
                if (font.IsInk(character, column, row))
                    plot(column, row);
        if (underlined && font.HasGlyph(character))
            for (int column = 0; column < advance; ++column)
                plot(column, font.GetCellHeight());
        // The mark holds for one character only.
        underlined = false;
        left += advance;
    }
    return left;
}

} // namespace zelto
