#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// A font of fixed cells with one bit a pixel, as kept in ".FNT" files.
class BitmapFont {
public:
    /// Reads the file of that name with the extension ".FNT". A bad file leaves the font unloaded.
    bool Load(const std::string& path);
    /// The same from a file's bytes.
    bool SetContents(std::vector<uint8_t> contents);
    bool IsLoaded() const { return !m_contents.empty(); }

    int GetCellWidth() const { return m_cellWidth; }
    int GetCellHeight() const { return m_cellHeight; }
    bool HasGlyph(int character) const { return character >= m_first && character < m_last; }
    /// Pixels to the next character; the cell width for one without a glyph.
    int GetAdvance(int character) const;
    /// Whether a pixel of the character's cell is set; row 0 is the top.
    bool IsInk(int character, int column, int row) const;

    /// The glyph for `glBitmap`: bottom row first, leftmost pixel in bit 7, rows of a multiple of 4 bytes.
    /// Blank for a character that the font lacks.
    std::vector<uint8_t> GetGlyphBitmap(int character, int& width, int& height, int& advance) const;

private:
    std::span<const uint8_t> GetRecord(int character) const;
    int RowBytes() const { return (m_cellWidth + 7) / 8; }

    std::vector<uint8_t> m_contents;
    int m_last = 0;
    int m_first = 0;
    int m_cellWidth = 0;
    int m_cellHeight = 0;
    int m_recordSize = 0;
};

/// Settles `DefaultFont` as the font at `path`, or as the built-in copy when that file is missing or bad.
/// Only a call before the font's first use counts.
void EnsureDefaultFont(const std::string& path);

/// The font of pane labels and of text in bitmaps: characters 32 to 127 in cells of 8 x 12. Always loaded.
const BitmapFont& DefaultFont();

} // namespace zelto
