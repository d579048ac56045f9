/*
 * Checks the bytes of a fixed-cell font once and then answers questions about glyphs straight from
 * them. `Load` only finds and reads the file; `SetContents` judges the header, and the lookups
 * rely on its checks. Rows are stored bottom first, which `IsInk` turns round and `GetGlyphBitmap`
 * keeps. One font is shared by the whole program and settled by whichever of `EnsureDefaultFont`
 * and `DefaultFont` is called first.
 */
#include "imaging/spare/BitmapFont.h"

#include "foundation/files/PlainFile.h"
#include "foundation/log/Log.h"
#include "imaging/PixelPacking.h"
#include "imaging/files/FileBytes.h"
#include "imaging/generator/BuiltInFont.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr size_t kHeaderSize = 10;
// The advance is the last word of a record, behind the rows and any unused bytes.
constexpr int kAdvanceSize = 2;
constexpr int kMaxCellWidth = 255;

/// The font is settled by the first call and never changes afterwards.
const BitmapFont& SettleDefaultFont(const std::string* path)
{
    // The path is used only while this initializer runs, so the pointer need not outlive the first
    // call.
    static const BitmapFont font = [path] {
        BitmapFont loaded;
        if (!path || !loaded.Load(*path))
            loaded.SetContents(MakeBuiltInFontFile());
        return loaded;
    }();
    return font;
}

} // namespace

bool BitmapFont::Load(const std::string& path)
{
    const size_t dot = path.rfind('.');
    const std::string fontPath = path.substr(0, dot == std::string::npos ? 0 : dot) + ".FNT";
    const QByteArray file = ReadWholeFile(fontPath);
    if (!SetContents({file.begin(), file.end()}))
        return false;

    if (StartupTraceEnabled) {
        ErrorLog("Font {} loaded ({} bytes)", fontPath, m_contents.size());
        ErrorLog("  First char : {}", m_first);
        ErrorLog("  Last char  : {}", m_last);
        ErrorLog("  X Size     : {}", m_cellWidth);
        ErrorLog("  Y Size     : {}", m_cellHeight);
        ErrorLog("  Char Bytes : {}", m_recordSize);
    }
    return true;
}

bool BitmapFont::SetContents(std::vector<uint8_t> contents)
{
    *this = {};
    if (contents.size() < kHeaderSize)
        return false;
    // Filled apart and moved into place only after the checks, so a refused file leaves an empty
    // font.
    BitmapFont font;
    font.m_last = LoadWord(&contents[0]);
    font.m_first = LoadWord(&contents[2]);
    font.m_cellWidth = LoadWord(&contents[4]);
    font.m_cellHeight = LoadWord(&contents[6]);
    font.m_recordSize = LoadWord(&contents[8]);
    // `m_last` is one past the last glyph. A cell of 8 x 12 needs records of 12 + 2 = 14 bytes,
    // and codes from 32 up to 128 need 96 of them, 1344 bytes. Multiplying as `size_t` avoids an
    // overflow of `int`.
    if (font.m_last <= font.m_first || font.m_cellWidth < 1 || font.m_cellWidth > kMaxCellWidth ||
        font.m_cellHeight < 1 || font.m_recordSize < font.m_cellHeight * font.RowBytes() + kAdvanceSize ||
        size_t(font.m_last - font.m_first) * font.m_recordSize > contents.size() - kHeaderSize)
        return false;
    font.m_contents = std::move(contents);
    *this = std::move(font);
    return true;
}

std::span<const uint8_t> BitmapFont::GetRecord(int character) const
{
    // Only for characters that pass `HasGlyph`; a smaller code would wrap to a huge offset.
    return std::span(m_contents).subspan(kHeaderSize + size_t(character - m_first) * m_recordSize, m_recordSize);
}

int BitmapFont::GetAdvance(int character) const
{
    return HasGlyph(character) ? LoadWord(GetRecord(character).last(kAdvanceSize).data()) : m_cellWidth;
}

bool BitmapFont::IsInk(int character, int column, int row) const
{
    // Column 10 is bit 0x20 of the row's second byte. The column and row must lie inside the cell,
    // as they are not checked.
    return HasGlyph(character) &&
           GetRecord(character)[(m_cellHeight - 1 - row) * RowBytes() + column / 8] & 0x80 >> column % 8;
}

std::vector<uint8_t> BitmapFont::GetGlyphBitmap(int character, int& width, int& height, int& advance) const
{
    width = m_cellWidth;
    height = m_cellHeight;
    advance = GetAdvance(character);

    // A cell of 8 x 12 has 1 byte a row, padded to 4, which makes 48 bytes.
    const auto rowSize = size_t(RoundUpTo(RowBytes(), 4));
    std::vector<uint8_t> bitmap(rowSize * m_cellHeight);
    for (int row = 0; HasGlyph(character) && row < m_cellHeight; ++row)
        std::copy_n(&GetRecord(character)[row * RowBytes()], RowBytes(), &bitmap[row * rowSize]);
    return bitmap;
}

void EnsureDefaultFont(const std::string& path)
{
    SettleDefaultFont(&path);
}

const BitmapFont& DefaultFont()
{
    return SettleDefaultFont(nullptr);
}

} // namespace zelto
