/*
 * Draws on, converts, stores and resamples small bitmaps, then compares the pixels with results
 * worked out by hand. Drawings are compared as text of '#' and '.', other pictures as lists of
 * colors with the top row first. Several tests repeat one operation at different depths, because
 * the outcome must not depend on how a pixel is stored. Others pass sizes, coordinates or records
 * that do not fit and expect clipping or refusal.
 */
#include "Pictures.h"
#include "foundation/files/Stream.h"
#include "imaging/CResampledBitmap.h"
#include "support/DamagedCopies.h"
#include "support/RecordingUser.h"

namespace zelto::test {
namespace {

using testing::Each;
using testing::ElementsAre;

/// "#" for every pixel that is not black, rows apart by blanks.
std::string Drawing(const CIndexedBitmap& bitmap)
{
    std::string text;
    for (int y = 0; y < bitmap.Height(); ++y) {
        text += y > 0 ? " " : "";
        // The index counts as well as the color, so a pixel whose index is not zero shows up even
        // if that index stands for black.
        for (int x = 0; x < bitmap.Width(); ++x)
            text += ColorAt(bitmap, x, y) || bitmap.GetPixelIndex(x, y) ? '#' : '.';
    }
    return text;
}

TEST(Bitmap, KeepsTheTopRowLastInMemory)
{
    // Five pixels of 3 bytes take 15 bytes, padded to 16. The top-left pixel therefore starts at
    // byte 16, in the second row of memory, as blue, green, red.
    CPixelBitmap bitmap(5, 2, 24);
    bitmap.SetPixelRGB(0, 0, 255, 128, 7);
    EXPECT_EQ(bitmap.GetBufferWidth(), 16);
    EXPECT_THAT(std::vector(bitmap.GetPixelBits() + 16, bitmap.GetPixelBits() + 19), ElementsAre(7, 128, 255));
    EXPECT_EQ(CIndexedBitmap(9, 1).GetBufferWidth(), 12);

    // A negative height reads the same memory with its first row on top, so the pixel set at y = 0
    // appears at y = 1.
    const CPixelBitmap topDown(5, -2, 24, 16, bitmap.GetPixelBits());
    EXPECT_EQ(ColorAt(topDown, 0, 1), 0xFF8007);
}

TEST(Bitmap, SixteenBitsKeepTheTopOfEachChannel)
{
    // With five bits a channel keeps its top five: 0x87 becomes 0x80 and 7 becomes 0. In 565 form
    // green keeps a sixth bit, so 0x87 becomes 0x84.
    CPixelBitmap bitmap(1, 1, 16);
    bitmap.SetPixelRGB(0, 0, 255, 0x87, 7);
    EXPECT_EQ(ColorAt(bitmap, 0, 0), 0xF88000);
    bitmap.Set565(true);
    bitmap.SetPixelRGB(0, 0, 255, 0x87, 7);
    EXPECT_EQ(ColorAt(bitmap, 0, 0), 0xF88400);
}

TEST(Bitmap, RefusesUnreasonableSizes)
{
    for (const auto& [width, height] : {std::pair{-1, 5}, {5, 0}, {INT_MAX, 2}, {100'000, 100'000}}) {
        CPixelBitmap bitmap(width, height, 32);
        EXPECT_FALSE(bitmap.IsValid());
        // Drawing on a refused bitmap must do nothing, since callers may not have asked IsValid
        // first.
        bitmap.Clear();
        bitmap.Sharpen();
    }
}

TEST(Bitmap, ColorAndIndexStandInForEachOther)
{
    CIndexedBitmap indexed(1, 1);
    indexed.SetColor(0x00FFFFFF);
    indexed.Clear();
    EXPECT_EQ(indexed.GetPixelIndex(0, 0), 41);

    CPixelBitmap rgb(1, 1, 32);
    // The low three bytes are black, but the 5 in the top byte selects another color, 0x800080.
    rgb.SetColor(0x05000000);
    rgb.Clear();
    EXPECT_EQ(ColorAt(rgb, 0, 0), 0x800080);
}

TEST(Bitmap, DrawsAlikeAtEveryDepth)
{
    // A line includes both ends, but one that ends outside, at x = 5, is not drawn at all. Drawing
    // it back with Xor must hit the very same pixels to erase them. Rectangle corners may come in
    // either order, and sides beyond the edge are left out. FillBlock takes bounds, not a size,
    // and excludes the right and bottom ones: -4 to 2 fills 0 and 1.
    const std::pair<std::function<void(CIndexedBitmap&)>, const char*> cases[] = {
        {[](auto& b) { b.DrawColorLine(0, 0, 4, 2); }, "#.... .##.. ...##"},
        {[](auto& b) { b.DrawColorLine(1, 0, 0, 2); }, ".#... .#... #...."},
        {[](auto& b) { b.DrawColorLine(0, 0, 5, 2); }, "..... ..... ....."},
        {[](auto& b) { b.DrawColorLine(0, 0, 4, 2), b.DrawColorLine(4, 2, 0, 0, LineMode::Xor); }, "..... ..... ....."},
        {[](auto& b) { b.DrawRectangle(9, 2, 1, 0); }, ".#### .#... .####"},
        {[](auto& b) { b.FillBlock(-4, -4, 2, 2); }, "##... ##... ....."},
    };
    for (const int depth : {8, 16, 24, 32}) {
        for (const auto& [draw, expected] : cases) {
            const auto bitmap = CPixelBitmap(5, 3, 24).CreateCompatible(depth);
            bitmap->SetColor(0xFF8040);
            draw(*bitmap);
            EXPECT_EQ(Drawing(*bitmap), expected) << depth;
        }
    }
}

TEST(Bitmap, TellsOfFillsThatDoNotFit)
{
    RecordingUser user;
    CPixelBitmap bitmap(2, 2, 24);
    bitmap.SetUserInterface(&user);
    bitmap.SetColor(0x123456);
    // Left equals right, so the block is empty and a message is the only effect. The next block is
    // cut to the bitmap and filled, but still reported.
    bitmap.FillBlock(1, 1, 1, 2);
    EXPECT_THAT(ColorsOf(bitmap), Each(0));
    bitmap.FillBlock(0, 0, 7, 2);
    EXPECT_THAT(ColorsOf(bitmap), Each(0x123456));
    EXPECT_THAT(user.messages, ElementsAre("nothing to FillBlock", "FillBlock extends beyond right edge"));
}

TEST(Bitmap, ClipsLinesToItsEdges)
{
    const CIndexedBitmap bitmap(10, 10);
    // The line climbs one y for two x. It enters at x = 0 with y = 5 and reaches the last row, y =
    // 9, at x = 8, before the right edge.
    int x0 = -10, y0 = 0, x1 = 20, y1 = 15, codes = 0;
    ASSERT_TRUE(bitmap.ClipLine(x0, y0, x1, y1, codes));
    EXPECT_THAT((std::array{x0, y0, x1, y1, codes}), ElementsAre(0, 5, 8, 9, kClipLeft | kClipBelow));

    // One end lies to the left and the other above, so they share no outside side. Only working
    // out the crossing shows that the line misses the corner.
    x0 = -5, y0 = 2, x1 = 2, y1 = -5;
    EXPECT_FALSE(bitmap.ClipLine(x0, y0, x1, y1, codes));
    EXPECT_TRUE(codes & kClipRejected);
}

TEST(Bitmap, BlitsStayInsideBothBitmaps)
{
    CPixelBitmap source(3, 2, 24);
    PaintSample(source);
    for (const int depth : {24, 32}) {
        CPixelBitmap part(2, 3, depth);
        // Starting at source column 2 leaves one column, blue over white; the rest of the target
        // stays black.
        part.WholeBlitFrom(source, 2, 0);
        EXPECT_THAT(ColorsOf(part), ElementsAre(0x0000FF, 0, 0xFFFFFF, 0, 0, 0));
        CPixelBitmap shifted(4, 1, depth);
        // Of the four columns asked for from -3 on, only source column 0 remains, and it lands at
        // the target's x = 0.
        shifted.WholeBlitFrom(source, -3, 1);
        EXPECT_THAT(ColorsOf(shifted), ElementsAre(0xFF8008, 0, 0, 0));
    }

    CIndexedBitmap stamp(3, 3), page(4, 3);
    stamp.SetColorIndex(1);
    stamp.Clear();
    // At x = -1 two of the three columns remain, in the last row. At (3, -2) just one pixel
    // remains, in the top right corner.
    stamp.WholeBlitTo(page, -1, 2);
    stamp.WholeBlitTo(page, 3, -2);
    EXPECT_EQ(Drawing(page), "...# .... ##..");
}

TEST(Bitmap, DitheringKeepsTheMeanAndRemembersItsErrors)
{
    // 0x84 lies halfway between 0x80 and 0x88, neighbouring levels of a five-bit channel. Without
    // dithering each pixel falls to 0x80; with it about half of the 1024 pixels, 512, must rise to
    // 0x88.
    CPixelBitmap grey(32, 32, 24), reduced(32, 32, 16);
    Paint(grey, [](int, int) { return 0x848484; });
    reduced.ConvertFrom(grey, false);
    EXPECT_THAT(ColorsOf(reduced), Each(0x808080));
    reduced.ConvertFrom(grey, true);
    EXPECT_NEAR(std::ranges::count(ColorsOf(reduced), 0x888888), 512, 48);

    CPixelBitmap pair(2, 1, 24), reducedPair(2, 1, 16);
    Paint(pair, [](int, int) { return 0x848484; });
    reducedPair.ConvertFrom(pair, true);
    EXPECT_THAT(ColorsOf(reducedPair), Each(0x808080));
    // The errors stay in the target between calls, so converting the same picture again gives a
    // different result.
    reducedPair.ConvertFrom(pair, true);
    EXPECT_THAT(ColorsOf(reducedPair), ElementsAre(0x808080, 0x888888));
}

TEST(Bitmap, ReplacesColorsGivenWithRedInTheLowByte)
{
    CPixelBitmap bitmap(3, 2, 32);
    PaintSample(bitmap);
    // The fourth byte takes part in the comparison: this green pixel no longer matches 0x00FF00
    // and survives the second replacement.
    bitmap.PixelAddress(1, 0)[3] = 1;
    bitmap.ReplaceColor(0x0000FF, 0x030201);
    bitmap.ReplaceColor(0x00FF00, 0x030201);
    bitmap.SwapRedBlue();
    EXPECT_THAT(ColorsOf(bitmap), ElementsAre(0x030201, 0x00FF00, 0xFF0000, 0x0880FF, 0, 0xFFFFFF));
}

TEST(Bitmap, SharpensTheInsideWhateverTheRowOrder)
{
    // Rows of 9 bytes without padding, top row first, check that Sharpen steps by the given row
    // length and direction. The bright pixel moves away from its neighbours, 0x30 to 0x50, the one
    // below it drops from 0x20 to 0x10, and the border row stays as it was.
    uint8_t bits[4 * 9] = {};
    CPixelBitmap bitmap(3, -4, 24, 9, bits);
    Paint(bitmap, [](int x, int y) { return x == 1 && y == 1 ? 0x303030 : 0x202020; });
    bitmap.Sharpen();
    EXPECT_EQ(ColorAt(bitmap, 1, 1), 0x505050);
    EXPECT_EQ(ColorAt(bitmap, 1, 2), 0x101010);
    EXPECT_EQ(ColorAt(bitmap, 1, 0), 0x202020);
}

TEST(StoredBitmap, ComesBackWholeOrNotAtAll)
{
    CPixelBitmap bitmap(3, 2, 24);
    PaintSample(bitmap);
    Stream out;
    out.OpenDefault(StreamMode::WriteBinary);
    ASSERT_TRUE(bitmap.SaveStored(out));
    const std::string record(out.GetBuffer());
    EXPECT_EQ(record.substr(0, 17), Bytes({1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 2, 0, 16, 0, 24}));

    // The stream must fail exactly when the bitmap is invalid, so a caller can test either. A
    // refused record yields no colors.
    const auto load = [](const std::string& bytes) {
        Stream in;
        in.OpenMemory(StreamMode::ReadBinary, bytes);
        const CPixelBitmap loaded(in);
        EXPECT_EQ(loaded.IsValid(), in.IsOK());
        return ColorsOf(loaded);
    };
    EXPECT_EQ(load(record), kSample);
    // The width is at byte 10 and the height at byte 12, low byte first. A width of 100 does not
    // agree with the row data that follows, and a record one byte short is refused as well.
    EXPECT_TRUE(load(std::string(record).replace(10, 6, Bytes({100, 0, 2, 0, 3, 0}))).empty());
    EXPECT_TRUE(load(std::string(record).replace(12, 2, Bytes({255, 255}))).empty());
    EXPECT_TRUE(load(record.substr(0, record.size() - 1)).empty());
    ForEachDamagedCopy(record, load);

    // 8192 pixels of 4 bytes make a row of 32768 bytes, one more than a signed 16-bit number
    // holds.
    EXPECT_FALSE(CPixelBitmap(8192, 1, 32).SaveStored(out));
}

TEST(Resample, ReadsTheExpectedSourcePixels)
{
    using Setup = std::function<void(CResampledBitmap&)>;
    const Setup none = [](auto&) {};
    constexpr Color kCleared = 0xFFFFFF;
    // Each source pixel holds its own position, y in the red byte and x in the low 16 bits, so a
    // resampled color tells which pixel was read.
    const auto at = [](int x, int y) { return Color(y << 16 | x); };
    const struct {
        int sourceWidth, sourceHeight, width, height;
        Setup setup;
        int x, y;
        Color expected;
    } cases[] = {
        {3, 3, 3, 3, none, 1, 0, at(0, 0)},
        {3, 3, 3, 3, none, 2, 0, at(1, 0)},
        {8192, 1, 1024, 1, none, 1023, 0, at(8184, 0)},
        {16, 16, 16, 8, none, 5, 7, at(5, 7)},
        {16, 16, 16, 8, &CResampledBitmap::StretchToFit, 5, 7, at(5, 14)},
        {16, 16, 16, 16, [](auto& b) { b.ScaleBy(0.5, 0.5), b.TranslateBy(0.5, 0); }, 4, 4, at(10, 2)},
        {16, 16, 16, 16, [](auto& b) { b.TranslateBy(-0.5, 0); }, 7, 0, kCleared},
        {16, 16, 16, 16, [](auto& b) { b.ScaleBy(1e300, 1); }, 7, 0, kCleared},
        {16, 16, 16, 16, [](auto& b) { b.SetSwapRedBlue(true); }, 5, 7, at(7, 5)},
    };
    // Without StretchToFit row 7 of the half-high target reads source row 7; with it, row 14.
    // Scaling by 0.5 and moving by half the width takes x = 4 to 4 * 0.5 + 8 = 10. Positions
    // outside the source, even at a scale of 1e300, leave the cleared color.
    for (const auto& c : cases) {
        CPixelBitmap source(c.sourceWidth, c.sourceHeight, 24);
        Paint(source, at);
        CResampledBitmap target(c.width, c.height, 32, &source);
        target.SetColor(kCleared);
        c.setup(target);
        target.Resample(false, true);
        EXPECT_EQ(ColorAt(target, c.x, c.y), c.expected) << "case " << &c - cases;
    }
}

TEST(Resample, AntialiasingAveragesTwoColumns)
{
    // 0xF0 fits into five bits without loss, so the mean of a black and a bright column is exactly
    // 0x78.
    CPixelBitmap stripes(8, 8, 16);
    Paint(stripes, [](int x, int) { return x % 2 ? 0xF0F0F0 : 0; });
    CResampledBitmap half(4, 4, 24, &stripes);
    half.Resample(true, false);
    EXPECT_THAT(ColorsOf(half), Each(0x787878));
}

} // namespace
} // namespace zelto::test
