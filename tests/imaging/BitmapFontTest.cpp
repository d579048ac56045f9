/*
 * Checks how bitmap fonts are read, looked up and drawn as text. Hand-built bytes go into a font,
 * and its glyphs, advances and refusals are compared with known values. Text is then measured and
 * drawn on small bitmaps whose pixels are read back.
 */
#include "imaging/spare/BitmapFont.h"
#include "Pictures.h"
#include "foundation/IntRect.h"
#include "imaging/generator/BuiltInFont.h"
#include "support/DamagedCopies.h"
#include "support/TestFiles.h"

namespace zelto::test {
namespace {

TEST(BitmapFont, TheShippedFileIsTheBuiltInFont)
{
    const std::vector<uint8_t> builtIn = MakeBuiltInFontFile();
    EXPECT_EQ(builtIn.size(), 1354);
    EXPECT_EQ(ReadFile(BuildFile("share/zelto/SYSFONT4.FNT")), std::string(builtIn.begin(), builtIn.end()));

    BitmapFont font;
    EXPECT_TRUE(font.Load(BuildFile("share/zelto/SYSFONT4.BIN")));
    // A failed load also drops the font that was loaded before it.
    EXPECT_FALSE(font.Load(BuildFile("missing.FNT")));
    EXPECT_FALSE(font.IsLoaded());
}

const std::string kOneGlyph = Bytes({66, 0, 65, 0, 8, 0, 2, 0, 4, 0, 0x80, 0x41, 5, 0});

TEST(BitmapFont, GlyphsLieBottomRowFirst)
{
    BitmapFont font;
    ASSERT_TRUE(font.SetContents({kOneGlyph.begin(), kOneGlyph.end()}));
    // The first glyph byte, 0x80, is the lower row, y = 1, with its top bit at x = 0; 0x41 above
    // it inks x = 1 and 7.
    EXPECT_TRUE(font.IsInk('A', 0, 1) && font.IsInk('A', 7, 0) && !font.IsInk('A', 0, 0));

    int width = 0, height = 0, advance = 0;
    EXPECT_THAT(font.GetGlyphBitmap('A', width, height, advance), testing::ElementsAre(0x80, 0, 0, 0, 0x41, 0, 0, 0));
    EXPECT_EQ(advance, 5);
    EXPECT_THAT(font.GetGlyphBitmap('B', width, height, advance), testing::Each(0));
    EXPECT_EQ(advance, 8);
}

TEST(BitmapFont, BelievesNoHeader)
{
    ForEachDamagedCopy(kOneGlyph, [](const std::string& damaged) {
        BitmapFont font;
        // Only the ten header bytes and the length decide; a changed glyph or advance byte is
        // still accepted.
        const bool headerIntact = damaged.size() == kOneGlyph.size() && damaged.starts_with(kOneGlyph.substr(0, 10));
        EXPECT_EQ(font.SetContents({damaged.begin(), damaged.end()}), headerIntact);
    });
}

TEST(BitmapText, IsMeasuredAlignedUnderlinedAndCut)
{
    const int advanceA = DefaultFont().GetAdvance('A'), advanceB = DefaultFont().GetAdvance('B');
    CPixelBitmap bitmap(40, 20, 24);
    int width = 0, height = 0;
    bitmap.MeasureText("A~B\n\xC8\n", width, height);
    // '~' adds no width, while the two newlines and \xC8 account for 8 each.
    EXPECT_EQ(std::pair(width, height), std::pair(advanceA + advanceB + 3 * 8, 42));

    IntRect drawn;
    bitmap.SetColor(0xFFFFFF);
    bitmap.SetTextAlign(TextAlign::End, TextAlign::Centre);
    bitmap.DrawText(30, 10, "A~B", &drawn);
    EXPECT_EQ(std::tuple(drawn.left, drawn.top, drawn.right, drawn.bottom),
              std::tuple(30 - advanceA - advanceB, 4, 30, 16));
    // The underline lies in row 16, just below the text box, and only under the B that follows the
    // '~'.
    for (int x = 0; x < bitmap.Width(); ++x)
        EXPECT_EQ(ColorAt(bitmap, x, 16) != 0, x >= 30 - advanceB && x < 30) << x;
    EXPECT_NE(ColorAt(bitmap, drawn.left, 13), 0) << "the foot of the A";

    CPixelBitmap tiny(3, 3, 24);
    tiny.SetColor(0xFFFFFF);
    tiny.DrawTextCentred("~H~H~H");
    EXPECT_THAT(ColorsOf(tiny), testing::Contains(0xFFFFFF));
}

} // namespace
} // namespace zelto::test
