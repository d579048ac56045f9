/*
 * Checks device-independent bitmaps, palettes, dithering and anti-aliased fonts against bytes
 * built by hand. Small helpers put together files from 16-bit words and pass objects through
 * memory streams, so layouts can be checked to the byte. A picture, palette or font is read,
 * changed or written, and its bytes or pixels are compared. Damaged input is tried for each kind
 * of file, where a refused read must leave pictures and palettes as they were.
 */
#include "foundation/files/Stream.h"
#include "imaging/dib/CDIB.h"
#include "imaging/dib/CDIBPalette.h"
#include "imaging/dib/Dither.h"
#include "imaging/spare/CAAFont.h"
#include "support/DamagedCopies.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;

// Writes each number as two bytes, low byte first, as the file formats need. Negative numbers come
// out in two's complement, and 32-bit fields take two words.
std::string Words(std::initializer_list<int> words)
{
    std::string bytes;
    for (const int word : words)
        bytes += {char(word), char(word >> 8)};
    return bytes;
}

template <class Thing>
std::string BytesOf(const Thing& thing)
{
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    // Close must succeed too; a failure gives an empty string, which no expected file equals.
    return thing.Write(stream) && stream.Close() ? std::string(stream.GetBuffer()) : "";
}

template <class Thing>
bool ReadInto(Thing& thing, const std::string& bytes)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, bytes);
    return thing.Read(stream);
}

/// Each pixel's index is 16 y + x.
CDIB Numbered(int width, int height)
{
    // Up to 16 by 16 pixels each index is unique, so a wrong row or column shows at once; beyond
    // that the byte wraps round.
    CDIB bitmap;
    bitmap.Create(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            *bitmap.PixelPointer(x, y) = uint8_t(16 * y + x);
    return bitmap;
}

/// Two pixels of 4 bits in OS/2's form: black, then the color 0x030201.
const std::string kCoreFile =
    "BM" + Words({78, 0, 0, 0, 74, 0, 12, 0, 2, 1, 1, 4}) + "\0\0\0\1\2\3"s + std::string(42, 0) + "\1\0\0\0"s;

TEST(Dib, IsWrittenBottomUpAndReadBackEqual)
{
    CDIB bitmap = Numbered(13, 10);
    const std::string bytes = BytesOf(bitmap);
    // Headers of 14 and 40 bytes and 256 colors of 4 bytes put the pixels at 1078. Ten rows of 13
    // pixels, padded to 16, add 160, which makes 1238.
    ASSERT_EQ(bytes.size(), 1238u);
    EXPECT_EQ(bytes.substr(0, 14), "BM" + Words({1238, 0, 0, 0, 1078, 0}));
    // The last row, y = 9, comes first in the file.
    EXPECT_EQ(uint8_t(bytes[1078]), 16 * 9);
    // Column 13 lies in the padding of the row, but it is not a pixel.
    EXPECT_EQ(bitmap.PixelPointer(13, 0), nullptr);

    CDIB read;
    EXPECT_EQ(read.GetStorageWidth(), 16);
    ASSERT_TRUE(ReadInto(read, bytes));
    EXPECT_EQ(read, bitmap);
    EXPECT_EQ(read.GetPixelColor(2, 1), 0x121212u);
}

TEST(Dib, OtherDepthsAreReadButNeitherChangedNorWritten)
{
    CDIB bitmap, other;
    ASSERT_TRUE(ReadInto(bitmap, kCoreFile));
    EXPECT_EQ(bitmap.GetColorCount(), 16);
    // The pixel byte is 0x01, and the high half is the left pixel: index 0, then index 1. The
    // color is stored as blue 1, green 2, red 3.
    EXPECT_EQ(bitmap.GetPixelColor(1, 0), 0x030201u);
    CDIBPalette palette;
    ASSERT_TRUE(palette.Create(bitmap));
    EXPECT_EQ(palette.GetColorCount(), 16);

    const CDIB before = bitmap;
    // Pixels can be changed only at 8 bits. On this 4-bit picture the blit does nothing, and
    // remapping says so by returning false.
    Numbered(4, 4).BlitTo(bitmap, 0, 0, 4, 4, 0, 0);
    EXPECT_FALSE(bitmap.RemapToPalette(&palette));
    EXPECT_EQ(bitmap, before);
    EXPECT_EQ(bitmap.PixelPointer(0, 0), nullptr);

    const TempFolder folder;
    RecordingUser user;
    WriteFile(folder.File("a.bmp"), "old");
    EXPECT_FALSE(bitmap.SaveFile(folder.File("a.bmp"), user));
    EXPECT_FALSE(other.SaveFile(folder.File("no/a.bmp"), user));
    EXPECT_THAT(user.messages, ElementsAre("Failed to save file", "Failed to open file"));
    // The refused save must not have emptied the file that was there.
    EXPECT_EQ(ReadFile(folder.File("a.bmp")), "old");

    ASSERT_TRUE(other.CreateFromMemory({{.width = 1, .height = 1, .bitCount = 24}, {}, {1, 2, 3, 0}}));
    EXPECT_EQ(other.GetPixelColor(0, 0), 0x030201u);
    // A picture of 24 bits has no color table to take a palette from.
    EXPECT_FALSE(palette.Create(other));
}

TEST(Dib, PackedAndTopDownPicturesBecomePlainRows)
{
    using Bytes = std::vector<uint8_t>;
    // Compression 1 is run lengths of 8-bit pixels, 2 of 4-bit ones, 0 none; an empty plain means
    // refusal. In the 4-bit case 1, 0x9A is one pixel of 9, and 0, 3 announces the single pixels
    // 1, 2, 3, giving 0x91, 0x23. A run after the last row is ignored.
    const struct {
        int height, bitCount;
        uint32_t compression;
        Bytes stored, plain;
    } cases[] = {
        {-2, 8, 0, {1, 2, 3, 4, 5, 6, 7, 8}, {5, 6, 7, 8, 1, 2, 3, 4}},
        // A run that is too long, the end of the row, a jump, three single pixels with their padding.
        {2, 8, 1, {9, 7, 0, 0, 0, 2, 1, 0, 0, 3, 1, 2, 3, 0, 0, 1}, {7, 7, 7, 7, 0, 1, 2, 3}},
        {1, 4, 2, {1, 0x9A, 0, 3, 0x12, 0x30, 0, 1}, {0x91, 0x23, 0, 0}},
        {1, 4, 2, {3, 0x12, 0, 0, 4, 0xFF, 0, 1}, {0x12, 0x10, 0, 0}},
        {1, 8, 1, {0, 3, 1, 2}, {}},
        {1, 8, 1, {4, 7}, {}},
        {1, 8, 2, {0, 1}, {}},
        {-1, 8, 1, {0, 1}, {}},
        {1 << 28, 8, 1, {0, 1}, {}},
    };
    // Refused are single pixels cut short, data without an end mark, a compression that does not
    // suit the depth, and compressed rows stored top down. A height of 1 << 28 would need a
    // gigabyte for two bytes of input.
    for (const auto& [height, bitCount, compression, stored, plain] : cases) {
        CDIB bitmap;
        const DibHeader header{.width = 4, .height = height, .bitCount = bitCount, .compression = compression};
        ASSERT_EQ(bitmap.CreateFromMemory({header, {}, stored}), !plain.empty()) << testing::PrintToString(stored);
        if (!plain.empty()) {
            EXPECT_TRUE(bitmap.GetBitmapInfo().IsPlain());
            EXPECT_EQ(Bytes(bitmap.GetBits().begin(), bitmap.GetBits().end()), plain);
        }
    }
}

TEST(Dib, BitFieldsTellWhereTheChannelsLie)
{
    const struct {
        int depth;
        std::string masks, pixels;
        Color first;
    } cases[] = {
        {16, Words({0xF800, 0, 0x07E0, 0, 0x001F, 0}), Words({0x8410, 0x001F}), 0x838183},
        {32, Words({0xFF, 0, 0xFF00, 0, 0, 0xFF}), Words({0x0201, 0x0003, 0, 0x09FF}), 0x010203},
    };
    // A channel is scaled to 0..255 and cut down: 16 of 31 gives 131 (0x83), 32 of 63 gives 129
    // (0x81). In the 32-bit case red is the low byte, and the 0x09 outside the masks has no
    // effect.
    for (const auto& [depth, masks, pixels, first] : cases) {
        // 14 bytes of file header, 40 of picture header and 12 of masks come before the pixels.
        const int size = 66 + int(pixels.size());
        CDIB bitmap;
        ASSERT_TRUE(ReadInto(bitmap, "BM" + Words({size, 0, 0, 0, 66, 0, 40, 0, 2, 0, 1, 0, 1, depth, 3, 0}) +
                                         std::string(20, 0) + masks + pixels));
        EXPECT_TRUE(bitmap.GetBitmapInfo().IsPlain());
        EXPECT_EQ(bitmap.GetPixelColor(0, 0), first);
        EXPECT_EQ(bitmap.GetPixelColor(1, 0), 0x0000FFu);
    }
}

TEST(Dib, ADamagedFileIsRefusedAndTheOldPictureKept)
{
    const TempFolder folder;
    for (const std::string& whole : {BytesOf(Numbered(3, 2)), kCoreFile}) {
        ForEachDamagedCopy(whole, [&](const std::string& bytes) {
            CDIB bitmap;
            // Only a copy of full length may be read. Its pixels must fit within the file, and
            // fetching the color of an end pixel checks that a changed index or table does no
            // harm.
            if (ReadInto(bitmap, bytes)) {
                EXPECT_EQ(bytes.size(), whole.size());
                EXPECT_LT(bitmap.GetBits().size(), bytes.size());
                bitmap.GetPixelColor(bitmap.GetWidth() - 1, 0);
            } else {
                EXPECT_EQ(bitmap, CDIB());
            }
            WriteFile(folder.File("a"), bytes);
            // The packed reader may accept more copies, but must not make more pixel bytes than
            // the file has.
            EXPECT_LE(LoadPackedDIB(folder.File("a")).value_or(PackedDIB()).pixels.size(), bytes.size());
        });
    }
}

TEST(Dib, BlitsAreClippedAndSkipTheTransparentIndex)
{
    const CDIB source = Numbered(3, 3);
    const auto blit = [&](int toX, int toY, int size, int transparent) {
        CDIB target;
        target.Create(2, 2);
        *target.PixelPointer(0, 0) = 99;
        // The 99 at the corner shows whether that pixel was written. 256 is not the opaque value:
        // it makes index 0 transparent, so the 99 stays. From (-2, -1) the corner receives source
        // pixel (2, 1), index 18. INT_MAX and INT_MIN check that clipping does not overflow.
        source.BlitTo(target, toX, toY, size, size, 0, 0, transparent);
        return std::vector<int>{*target.PixelPointer(0, 0), *target.PixelPointer(1, 0), *target.PixelPointer(1, 1)};
    };
    EXPECT_THAT(blit(0, 0, 2, CDIB::kOpaque), ElementsAre(0, 1, 17));
    EXPECT_THAT(blit(0, 0, 2, 256), ElementsAre(99, 1, 17));
    EXPECT_THAT(blit(-2, -1, INT_MAX, CDIB::kOpaque), ElementsAre(18, 0, 0));
    EXPECT_THAT(blit(INT_MIN, 0, 9, CDIB::kOpaque), ElementsAre(99, 0, 0));
}

TEST(Dib, RemappingTakesTheNearestColors)
{
    CDIB bitmap = Numbered(16, 16);
    CDIBPalette own, two;
    own.Create(bitmap);
    ASSERT_TRUE(bitmap.RemapToPalette(&own));
    EXPECT_TRUE(std::ranges::equal(bitmap.GetBits(), Numbered(16, 16).GetBits()));

    // The function is called on the spot to make a 1-bit picture with two colors, stored blue
    // first: 0xFFFFFA and 0x090000.
    two.Create([] {
        CDIB colors;
        colors.CreateFromMemory({{.width = 1, .height = 1, .bitCount = 1}, {{250, 255, 255}, {0, 0, 9}}, {0, 0, 0, 0}});
        return colors;
    }());
    ASSERT_TRUE(bitmap.RemapToPalette(&two));
    // Row 7 starts with grey 112, nearer to the dark color, and row 9 with grey 144, nearer to the
    // light one. The color table still counts 256 entries afterwards.
    EXPECT_EQ(bitmap.GetPixelColor(0, 7), 0x090000u);
    EXPECT_EQ(bitmap.GetPixelColor(0, 9), 0xfffffau);
    EXPECT_EQ(bitmap.GetBitmapInfo().clrUsed, 256u);
    EXPECT_FALSE(bitmap.RemapToPalette(nullptr));
}

TEST(PackedDib, IsReadWithAndWithoutItsFileHeader)
{
    const TempFolder folder;
    // Skipping 14 bytes drops the file header, so the data begins with the picture header. Either
    // way the reader fills in the color count and image size and widens the 3-byte colors to four.
    for (const int skipped : {0, 14}) {
        WriteFile(folder.File("a.dib"), kCoreFile.substr(skipped));
        const PackedDIB dib = LoadPackedDIB(folder.File("a.dib")).value();
        EXPECT_EQ(dib.header.clrUsed, 16u);
        EXPECT_EQ(dib.header.sizeImage, 4u);
        EXPECT_EQ(dib.colors[1], (RgbQuad{1, 2, 3, 0}));
        EXPECT_THAT(dib.pixels, ElementsAre(1, 0, 0, 0));
    }
    EXPECT_FALSE(LoadPackedDIB(folder.File("none")));
}

std::string PaletteFile(int version, int count, const std::string& otherChunk = {})
{
    // The data chunk holds version and count, 4 bytes, then 4 bytes per color. The RIFF length
    // adds 12 for "PAL ", "data" and the chunk's own length.
    const int data = 4 + 4 * count;
    return "RIFF" + Words({12 + data + int(otherChunk.size()), 0}) + "PAL " + otherChunk + "data" +
           Words({data, 0, version, count}) + std::string(4 * count, 7);
}

TEST(DibPalette, ReadsAndWritesRiffFiles)
{
    CDIBPalette palette;
    // The unknown chunk has 3 bytes plus one of padding. A reader that forgets the padding misses
    // the data chunk after it.
    ASSERT_TRUE(ReadInto(palette, PaletteFile(0x300, 20, "LIST" + Words({3, 0}) + "odd\0"s)));
    EXPECT_FALSE(ReadInto(palette, PaletteFile(0x200, 2)));
    EXPECT_FALSE(ReadInto(palette, PaletteFile(0x300, 0)));
    // The refused reads left the 20 colors in place: 24 + 4 * 20 = 104 bytes, written without the
    // extra chunk.
    EXPECT_EQ(BytesOf(palette).size(), 104u);
    EXPECT_EQ(BytesOf(palette), PaletteFile(0x300, 20));

    ForEachDamagedCopy(PaletteFile(0x300, 2), [&](const std::string& bytes) {
        CDIBPalette copy = palette;
        const bool read = ReadInto(copy, bytes);
        EXPECT_EQ(copy.GetColorCount(), read ? 2 : 20);
        EXPECT_TRUE(!read || bytes.size() == 32);
    });

    const TempFolder folder;
    RecordingUser user;
    WriteFile(folder.File("a.pal"), "RIFF");
    // Both loads have to return false, otherwise || would skip the second and its message.
    EXPECT_FALSE(palette.LoadFile(folder.File("a.pal"), user) || palette.LoadFile(folder.File("b.pal"), user));
    EXPECT_THAT(user.messages, ElementsAre("Failed to load file", "Failed to open file"));
}

TEST(Dither, TablesAndMapsHaveTheirKnownValues)
{
    DitherTables tables;
    // A gamma of 1.5 brightens the middle levels: level 1 of 5 gives 255 * 0.2^(1 / 1.5) = 87. Six
    // levels are 51 apart, so 128 leaves a remainder of 26.
    EXPECT_THAT(BuildGreyDitherMap(6, 1.5, tables), ElementsAre(0, 87, 138, 181, 220, 255));
    EXPECT_THAT(tables.threshold[0], ElementsAre(0, 44, 9, 41, 3, 46, 12, 43, 1, 44, 10, 41, 3, 46, 12, 43));
    EXPECT_EQ(tables.remainder[128], 26);

    // Building the map refills the tables for two levels, so the lookups below must come after it
    // and use the same number of levels.
    const std::vector<PixelRgb> colors = BuildColorDitherMap(2, 1, tables);
    const PixelRgb magenta = colors.at(DitherColorIndex(3, 4, {255, 0, 255}, 2, tables));
    EXPECT_THAT((std::array{magenta.red, magenta.green, magenta.blue}), ElementsAre(255, 0, 255));
    EXPECT_EQ(DitherColorIndex(0, 0, {255, 0, 0}, 2, tables), 1);
    int lit = 0;
    // The offsets cover one whole 16 by 16 cell of the pattern. A value of 128 out of 255 should
    // light about 128.5 of its 256 places.
    for (int place = 0; place < 256; ++place)
        lit += DitherGreyLevel(16 + place % 16, 32 + place / 16, 128, tables);
    EXPECT_EQ(lit, 129);
}

TEST(Dither, BlackAndWhiteStayPureAtEveryNumberOfLevels)
{
    for (int levels = 2; levels <= 256; ++levels) {
        DitherTables tables;
        BuildGreyDitherMap(levels, 1, tables);
        EXPECT_EQ(DitherGreyLevel(0, 0, 255, tables), levels - 1);
        EXPECT_EQ(DitherGreyLevel(0, 0, 0, tables), 0);
        // A value just below white must not be dithered up past the last entry of the map.
        EXPECT_LT(DitherGreyLevel(0, 0, 254, tables), levels);
    }
}

// Builds font files in memory and loads them through one holder, so a test can load several in
// turn. The parameters of File change the magic, the width of the first glyph and the number of
// kerning pairs, while the data behind them stays the same, which makes the file contradict
// itself.
struct AntiAliasedFont : testing::Test {
    /// "A" of 2 by 1 pixels and an empty "B".
    static std::string File(const char* magic = "stft", int width = 2, int pairs = 3)
    {
        return magic + Words({2}) + "Aa" + Words({0, 'A', 'B', 0, 9, 3, 5, 6, pairs}) +
               Words({'A', 'V', -8, 'A', ' ', -8, 'B', 'A', -6}) + Words({width, 1, 7, 8, 30}) + "xy" +
               Words({0, 4, 0, 0, -30});
    }
    FontStatus Load(const std::string& bytes)
    {
        WriteFile(folder.File("font"), bytes);
        return holder.Load(folder.File("font"));
    }

    TempFolder folder;
    CAAFontHolder holder;
};

TEST_F(AntiAliasedFont, GivesGlyphsAdvancesAndKerning)
{
    ASSERT_EQ(Load(File()), FontStatus::Ok);
    CFontFace& font = *holder.GetFont();
    EXPECT_EQ(font.GetHeight(), 12);
    // Only the low byte of the character code counts.
    font.SelectChar(0x100 + 'A');
    EXPECT_EQ(font.GetCharBits()[1], 'y');
    // The results fit quarter pixels, with advance and kerning each cut toward zero: 30 / 4 = 7,
    // and -8 / 4 = -2 leaves 5 before 'V'. The pair with a blank is in the file but changes
    // nothing.
    EXPECT_THAT((std::array{font.GetGlyphValueA(), font.GetGlyphValueB(), font.GetAdvance(0), font.GetAdvance('V'),
                            font.GetAdvance(' ')}),
                ElementsAre(7, 8, 7, 5, 7));
    font.SelectChar('B');
    // -30 / 4 = -7 and -6 / 4 = -1 make -8; dividing the sum, -36, would give -9.
    EXPECT_EQ(font.GetAdvance('A'), -8);
    // 'B' is in the font but has no pixels; '@' and 'C' lie just outside its range. None of them
    // has bits to offer.
    for (const char empty : {'B', '@', 'C'}) {
        font.SelectChar(empty);
        EXPECT_EQ(font.GetCharBits(), nullptr);
    }
}

TEST_F(AntiAliasedFont, TellsWhatIsWrongWithAFile)
{
    EXPECT_EQ(holder.Load(folder.File("none")), FontStatus::CannotOpen);
    EXPECT_EQ(Load(File("STFX")), FontStatus::NotAFont);
    // The magic is accepted in capitals too, so what is reported is the bad width and not a
    // foreign file.
    EXPECT_EQ(Load(File("STFT", -2)), FontStatus::Damaged);
    EXPECT_EQ(Load(File("STFT", 2, -1)), FontStatus::Damaged);
    ForEachDamagedCopy(File(), [&](const std::string& bytes) {
        const FontStatus status = Load(bytes);
        EXPECT_TRUE(status == FontStatus::Damaged || bytes.size() == File().size());
        // Even after a failed load the holder has a font that can be asked for glyphs and
        // advances.
        holder.GetFont()->SelectChar('B');
        holder.GetFont()->GetAdvance('A');
    });
}

} // namespace
} // namespace zelto::test
