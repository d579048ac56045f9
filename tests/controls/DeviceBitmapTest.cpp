/*
 * Checks that converting a bitmap to a QImage and back keeps pixels in place and red, green and
 * blue in order.
 */
#include "controls/DeviceBitmap.h"
#include "imaging/CPixelBitmap.h"

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

TEST(DeviceBitmap, KeepsRowsAndChannelsInPlace)
{
    CPixelBitmap bitmap(3, 2, 32);
    bitmap.SetPixelRGB(2, 0, 10, 20, 30);
    const QImage image = ToDeviceBitmap(bitmap);
    EXPECT_EQ(image.pixel(2, 0), qRgb(10, 20, 30));
    EXPECT_EQ(ToDeviceBitmap(*FromDeviceBitmap(image)), image);
}

} // namespace
} // namespace zelto::test
