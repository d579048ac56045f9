#pragma once

#include "imaging/CIndexedBitmap.h"

#include <string>

namespace zelto {

class Stream;

/// An RGB raster of 16 (5-5-5 or 5-6-5), 24 (blue, green, red) or 32 bits (and a fourth byte) a pixel.
class CPixelBitmap : public CIndexedBitmap {
public:
    /// Zeroed pixels. The row size (0: as much as the width needs) is rounded up to a multiple of 8.
    CPixelBitmap(int width, int height, int bitsPerPixel, int bufferWidth = 0);
    /// Wraps the caller's pixels. A negative height means that the top row comes first.
    CPixelBitmap(int width, int height, int bitsPerPixel, int bufferWidth, uint8_t* bits);
    /// Reads what `SaveStored` wrote. A damaged record gives an empty bitmap and a stream error.
    explicit CPixelBitmap(Stream& stream);

    void Set565(bool is565) { m_b565 = is565; }
    bool Is565() const { return m_b565; }

    void SetPixelIndex(int x, int y, int index) override;
    int GetPixelIndex(int x, int y) const override;
    void SetPixelRGB(int x, int y, int red, int green, int blue) override;
    void GetPixelRGB(int x, int y, int& red, int& green, int& blue) const override;

    /// Copies from the same depth, or reduces 24 and 32 bits to 5-5-5. Other pairs are left alone.
    void ConvertFrom(const CIndexedBitmap& source, bool dither) override;
    std::unique_ptr<CIndexedBitmap> CreateCompatible(int bitsPerPixel) const override;

    void Sharpen();

    /// The record in which a scene file keeps its preview.
    bool SaveStored(Stream& stream) const;
    /// A failed write keeps the file that was there.
    bool WriteBMP(const std::string& path) const;

    // ---- Called by no program so far.

    /// Both colors are 0x00BBGGRR: red in the low byte, unlike everywhere else.
    void ReplaceColor(uint32_t from, uint32_t to);
    void SwapRedBlue();
    void SwapBlueGreen();
    /// Replaces the picture by the 24-bit resource ":/bitmaps/<id>.bmp", or by none.
    bool LoadFromResource(int id);

protected:
    int PackColor(uint8_t* pixel) const override;

private:
    int Pack(uint8_t* pixel, int red, int green, int blue) const;
    void ReduceRow(const uint8_t* from, int fromBytes, uint8_t* to, bool dither);
    void SwapBytes(int first, int second);

    bool m_b565 = false;
    /// What a dithered row leaves to the next, per channel; it lasts from one conversion to the next.
    std::vector<int> m_pDitherErrors;
};

} // namespace zelto
