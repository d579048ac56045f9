/*
 * Turns bitmap pixels into packed colours and back, so that a test can paint a picture from a
 * function or compare a whole one with a list. Reading and painting both go through the rows from
 * the top.
 */
#pragma once

#include "foundation/Colors.h"
#include "foundation/UserInterface.h"
#include "imaging/CPixelBitmap.h"

#include <gmock/gmock.h>

namespace zelto::test {

inline Color ColorAt(const CIndexedBitmap& bitmap, int x, int y)
{
    int red = 0, green = 0, blue = 0;
    bitmap.GetPixelRGB(x, y, red, green, blue);
    return MakeRGB(red, green, blue);
}

/// All pixels, top row first.
inline std::vector<Color> ColorsOf(const CIndexedBitmap& bitmap)
{
    std::vector<Color> colors;
    for (int y = 0; y < bitmap.Height(); ++y)
        for (int x = 0; x < bitmap.Width(); ++x)
            colors.push_back(ColorAt(bitmap, x, y));
    return colors;
}

inline void Paint(CIndexedBitmap& bitmap, const std::function<Color(int x, int y)>& colorAt)
{
    for (int y = 0; y < bitmap.Height(); ++y) {
        for (int x = 0; x < bitmap.Width(); ++x) {
            int red = 0, green = 0, blue = 0;
            SplitRGB(colorAt(x, y), red, green, blue);
            bitmap.SetPixelRGB(x, y, red, green, blue);
        }
    }
}

/// The 3 x 2 picture that the files in data/imaging show.
inline const std::vector<Color> kSample{0xFF0000, 0x00FF00, 0x0000FF, 0xFF8008, 0x000000, 0xFFFFFF};

// The bitmap must be 3 wide and at most 2 high: pixel (1, 1) takes entry 1 * 3 + 1 = 4, the black
// one.
inline void PaintSample(CIndexedBitmap& bitmap)
{
    Paint(bitmap, [](int x, int y) { return kSample[y * 3 + x]; });
}

// The string is built from a range, so zero bytes are kept.
inline std::string Bytes(std::initializer_list<int> values)
{
    return {values.begin(), values.end()};
}

} // namespace zelto::test
