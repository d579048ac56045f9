/*
 * Checks the conversion between RGB and hue, lightness and saturation, the text written for
 * POV-Ray, and the storage of color maps. Colors make a round trip through the model, and maps
 * through memory streams. The version set on a stream decides how a map's bytes are read, so the
 * same bytes are loaded under different versions.
 */
#include "foundation/files/Stream.h"
#include "imaging/color/ColorMap.h"
#include "support/TestFiles.h"

#include <gtest/gtest.h>

#include <random>

namespace zelto::test {
namespace {

TEST(Colors, ConvertToHls)
{
    // Hue runs from 0 to 1. A spread of 0.000009 counts as grey, with hue and saturation 0.
    // Channels outside 0 to 1 are limited first: (1.5, -0.2, 0.3) acts as (1, 0, 0.3), whose hue
    // is 1 - 0.3 / 6 = 0.95.
    const std::pair<RgbaColor, HlsColor> cases[] = {
        {{0.2, 0.4, 0.6}, {0.58333, 0.4, 0.5}}, {{0.5, 0.500009, 0.5}, {0, 0.5, 0}},
        {{1, 1, 0}, {1 / 6.0, 0.5, 1}},         {{0, 0, 1}, {2 / 3.0, 0.5, 1}},
        {{1.5, -0.2, 0.3}, {0.95, 0.5, 1}},     {{0.5, 1, 0.5}, {1 / 3.0, 0.75, 1}},
    };
    for (const auto& [rgb, expected] : cases) {
        const HlsColor hls = RGBToHLS(rgb);
        EXPECT_NEAR(hls.hue, expected.hue, 1e-5);
        EXPECT_NEAR(hls.lightness, expected.lightness, 1e-5);
        EXPECT_NEAR(hls.saturation, expected.saturation, 1e-5);
    }
}

TEST(Colors, ComeBackFromHls)
{
    std::mt19937 random(1);
    std::uniform_real_distribution<double> unit;
    for (int i = 0; i < 500; ++i) {
        const RgbftColor color{unit(random), unit(random), unit(random), 0.25, 0.5};
        CColorModel model(color);
        // With false the hue side is not updated, so setting the hue with true rebuilds red from
        // the old values and the 7 vanishes. Filter and transmit must come through untouched.
        model.SetRed(7, false);
        model.SetHue(model.GetHue(), true);
        EXPECT_TRUE(model.GetColor().IsEqual(color));
    }
}

TEST(Colors, AreWrittenWithFilterButNeverTransmit)
{
    const TempFolder folder;
    std::FILE* file = std::fopen(folder.File("text").c_str(), "w");
    // A transmit of 0.5 is dropped, while a filter that is not zero changes the keyword to rgbf.
    WritePovColor(file, {1, 0.5, 0, 0, 0.5});
    WritePovColor(file, {0.2, 0.4, 0.6, 0.5});
    WritePovColorPair(file, {1, 1, 1}, {0, 0, 0, 0.5});
    std::fclose(file);
    EXPECT_EQ(ReadFile(folder.File("text")), "color rgb<1.000, 0.500, 0.000>color rgbf<0.200, 0.400, 0.600, 0.500>"
                                             "<1.000, 1.000, 1.000>, 0.000, <0.000, 0.000, 0.000>, 0.500");
}

bool Load(ColorMap& map, std::string_view bytes, int version)
{
    Stream in;
    in.OpenMemory(StreamMode::ReadBinary, bytes);
    in.SetVersion(version);
    return map.Load(in);
}

TEST(ColorMap, IsStoredWithItsHuesAndBounds)
{
    ColorMap map;
    map.maxRGB = 5;
    map.entries[0].SetHue(0.3, false);
    // Neither the hue nor maxRGB counts for equality, so the test compares both separately after
    // loading.
    EXPECT_TRUE(map.IsEqual({}));
    map.entries[1].SetTransmit(0.5);
    EXPECT_FALSE(map.IsEqual({}));

    Stream out;
    out.OpenDefault(StreamMode::WriteBinary);
    ASSERT_TRUE(map.Save(out));
    EXPECT_EQ(out.GetLength(), 178);

    ColorMap loaded;
    ASSERT_TRUE(Load(loaded, out.GetBuffer(), 55));
    // The bounds are read from version 56 on; under 55 maxRGB is 1 although the bytes hold 5.
    EXPECT_EQ(loaded.maxRGB, 1);
    ASSERT_TRUE(Load(loaded, out.GetBuffer(), 56));
    EXPECT_TRUE(loaded.IsEqual(map));
    EXPECT_EQ(loaded.maxRGB, 5);
    // GetAt counts from one: this is entries[0], whose hue was set above.
    EXPECT_EQ(loaded.GetAt(1).GetHue(), 0.3);

    EXPECT_FALSE(Load(loaded, out.GetBuffer().substr(0, 100), 56));
    // A load that breaks off leaves a map of one entry, not the earlier contents.
    EXPECT_EQ(loaded.GetCount(), 1);
}

TEST(ColorMap, EarlyVersionsHoldFloats)
{
    Stream out;
    out.OpenDefault(StreamMode::WriteBinary);
    // One entry of eight floats: position, red, green, blue, filter, then hue, lightness and
    // saturation. There is no transmit, so it must load as 0.
    out.WriteInt16(1);
    for (const float value : {0.1F, 0.2F, 0.3F, 0.4F, 0.5F, 0.6F, 0.7F, 0.8F})
        out.WriteFloat(value);

    ColorMap map;
    ASSERT_TRUE(Load(map, out.GetBuffer(), 45));
    EXPECT_TRUE(map.GetAt(1).IsEqual({{0.2, 0.3, 0.4, 0.5, 0}, 0.1}));
    // 0.6F merely widened to double is off by about 2e-8, too much for this comparison, so the
    // loaded value has to be rounded.
    EXPECT_DOUBLE_EQ(map.GetAt(1).GetHue(), 0.6);
}

} // namespace
} // namespace zelto::test
