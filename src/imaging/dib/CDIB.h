#pragma once

#include "foundation/Colors.h"
#include "foundation/IntRect.h"
#include "imaging/dib/PackedDIB.h"

#include <span>

namespace zelto {

class CDIBPalette;
class UserInterface;

/// A bitmap with a color table, as ".BMP" and ".DIB" files hold it. It reads every depth, also run-length
/// packed, with bit fields or top row first; what writes or changes pixels wants 8 bits, and refuses the others.
/// "controls/DeviceDIB.h" draws it.
class CDIB {
public:
    static constexpr int kTableSize = 256;
    static constexpr int kOpaque = -1;

    /// 16 by 16 pixels.
    CDIB();

    /// Pixels of index 0, and a table of greys. After a failure the bitmap is empty.
    bool Create(int width, int height);

    // These leave the bitmap as it was when they fail.
    bool CreateFromMemory(PackedDIB dib);
    /// The picture "assets/bitmaps/<name>.bmp".
    bool LoadResource(std::string_view name);
    bool LoadFile(const std::string& path);
    /// From the stream's position on.
    bool Read(Stream& stream);

    bool Write(Stream& stream) const;
    /// A failure is told to the user, and keeps the file that was there.
    bool SaveFile(const std::string& path, UserInterface& user) const;

    int GetWidth() const { return m_dib.header.width; }
    int GetHeight() const { return m_dib.header.height; }
    IntRect GetRect() const { return {0, 0, GetWidth(), GetHeight()}; }
    const DibHeader& GetBitmapInfo() const { return m_dib.header; }
    int GetStorageWidth() const { return int(m_dib.header.GetRowBytes()); }
    /// The bottom row comes first.
    std::span<const uint8_t> GetBits() const { return m_dib.pixels; }
    int GetColorCount() const { return int(DIBColorCount(m_dib.header)); }
    /// `kTableSize` entries, whatever the color count.
    std::span<RgbQuad> GetColorTable() { return m_dib.colors; }
    std::span<const RgbQuad> GetColorTable() const { return m_dib.colors; }

    /// y counts from the top. Null outside the picture.
    uint8_t* PixelPointer(int x, int y);
    /// The place must lie in the picture, which has at most 8 bits a pixel.
    int GetPixelIndex(int x, int y) const;
    /// The same at any depth.
    Color GetPixelColor(int x, int y) const;
    /// Gives every pixel the nearest color of the palette, which becomes the color table.
    bool RemapToPalette(const CDIBPalette* palette);

    bool operator==(const CDIB&) const = default;

    // ---- Called by no program so far.

    /// Copies as much of a rectangle as lies in both bitmaps, but for the pixels of the transparent index.
    void BlitTo(CDIB& destination, int toX, int toY, int width, int height, int fromX, int fromY,
                int transparent = kOpaque) const;

private:
    bool HasBytePixels() const { return m_dib.header.bitCount == 8 && !m_dib.pixels.empty(); }
    std::size_t RowOffset(int64_t y) const { return std::size_t(GetHeight() - 1 - y) * GetStorageWidth(); }

    PackedDIB m_dib;
};

} // namespace zelto
