/*
 * Checks the reading and writing of picture files: PNG, JPEG, BMP and Targa. Bytes from sample
 * files or built by hand are written to a temporary folder, loaded by path, and compared as colors
 * with the top row first. LoadImageFile is the stricter loader and LoadAnyImageFile accepts more
 * kinds, so some samples go through both with different results. Further tests cover cut, damaged
 * or oversized input and writes that fail midway.
 */
#include "imaging/ImageFile.h"
#include "Pictures.h"
#include "imaging/HeightImage.h"
#include "imaging/files/TargaFile.h"
#include "support/DamagedCopies.h"
#include "support/FullDisk.h"
#include "support/TestFiles.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::string Sample(const std::string& name)
{
    return ReadFile(DataFile("imaging/" + name));
}

// Gives each test its own temporary folder. Put stores bytes under a name and returns the path;
// the ending of that name matters, as the loaders choose the format by it.
class ImageFile : public testing::Test {
protected:
    std::string Put(const std::string& name, const std::string& bytes)
    {
        WriteFile(folder.File(name), bytes);
        return folder.File(name);
    }
    /// Empty when the file is refused.
    std::vector<Color> Load(const std::string& name, const std::string& bytes)
    {
        const auto bitmap = LoadImageFile(Put(name, bytes));
        return bitmap ? ColorsOf(*bitmap) : std::vector<Color>();
    }
    std::string WrittenBmp()
    {
        CPixelBitmap bitmap(3, 2, 24);
        PaintSample(bitmap);
        EXPECT_TRUE(bitmap.WriteBMP(folder.File("written.bmp")));
        return ReadFile(folder.File("written.bmp"));
    }

    TempFolder folder;
};

TEST_F(ImageFile, GoesByTheEndingInAnyCase)
{
    for (const char* name : {"rgb.png", "interlaced.png", "deep.png", "header124.bmp"})
        EXPECT_EQ(Load(name, Sample(name)), kSample) << name;
    EXPECT_EQ(Load("a.PnG", Sample("rgb.png")), kSample);
    // These samples are sound, but palettes, greys and single bits are more than this loader
    // takes, and it does not know the ending .jpeg either. LoadAnyImageFile reads the same samples
    // in the next test.
    for (const char* name : {"palette.png", "grey.png", "grey.jpg", "one-bit.bmp"})
        EXPECT_THAT(Load(name, Sample(name)), IsEmpty()) << name;
    EXPECT_THAT(Load("a.jpeg", Sample("orange.jpg")), IsEmpty());
    for (const char* path : {"", "missing.png", "missing.jpg", "missing.bmp", "missing.tga"})
        EXPECT_FALSE(LoadImageFile(path));
}

TEST_F(ImageFile, PalettesAndGreysAreReadOnRequest)
{
    const auto load = [&](const std::string& name, const std::string& sample) {
        const auto bitmap = LoadAnyImageFile(Put(name, Sample(sample)));
        // Two black pixels stand for a refused file, so that at(1) below fails a comparison
        // instead of throwing.
        return bitmap ? ColorsOf(*bitmap) : std::vector<Color>(2);
    };
    EXPECT_EQ(load("a.png", "palette.png"), kSample);
    EXPECT_EQ(load("a.png", "grey.png").at(1), 0xB6B6B6u);
    EXPECT_EQ(load("a.JPG", "grey.jpg").at(1), 0x767676u);
    EXPECT_NE(load("a.jpeg", "orange.jpg").at(1), 0u);
    EXPECT_EQ(load("a.bmp", "header124.bmp"), kSample);
    EXPECT_THAT(load("a.bmp", "one-bit.bmp"), ElementsAre(0, 0xFFFFFF, 0, 0xFFFFFF, 0, 0xFFFFFF));
}

TEST_F(ImageFile, TransparencyLiesOverTheBackground)
{
    // The first pixel is half-transparent red: over black it gives 0x800000, over blue 0x80007F.
    // The blend is final, so the loaded alpha byte is 0xFF.
    EXPECT_EQ(Load("a.png", Sample("alpha.png")).at(0), 0x800000);
    EXPECT_EQ(Load("a.png", Sample("alpha-on-blue.png")).at(0), 0x80007F);
    EXPECT_EQ(LoadPNG(DataFile("imaging/alpha.png"))->PixelAddress(0, 0)[3], 0xFF);
    // The DIB form takes no picture with transparency.
    EXPECT_FALSE(LoadPNGToDIB(DataFile("imaging/alpha.png")));
    EXPECT_TRUE(LoadPNGToDIB(DataFile("imaging/rgb.png")));
}

TEST_F(ImageFile, ReadsColorJpegs)
{
    for (const char* name : {"orange.jpg", "cmyk.jpg"}) {
        int red = 0, green = 0, blue = 0;
        SplitRGB(Load(name, Sample(name)).at(24), red, green, blue);
        // JPEG loses detail, so the three channels together may be off by up to 8.
        EXPECT_LT(std::abs(red - 200) + std::abs(green - 100) + std::abs(blue - 50), 9) << name;
    }
}

TEST_F(ImageFile, ReadsTheFormsOfBmp)
{
    const std::string bmp = WrittenBmp();
    ASSERT_EQ(bmp.size(), 78);
    // The file has 54 bytes of headers and two rows of 12 bytes, the bottom row first.
    const std::string head = bmp.substr(0, 54), bottom = bmp.substr(54, 12), top = bmp.substr(66);
    // Sets single bytes by their offset: 10 is the start of the pixels, 14 the header size, 22 the
    // height, 28 the depth, 30 the compression and 46 the number of colors.
    const auto with = [](std::string bytes, std::map<int, int> changes) {
        for (const auto& [offset, value] : changes)
            bytes[offset] = char(value);
        return bytes;
    };

    EXPECT_EQ(Load("a.bmp", bmp), kSample);
    // A header of 108 bytes moves the pixels to 14 + 108 = 122, so 68 bytes are added to the 54.
    EXPECT_EQ(Load("a.bmp", with(head, {{10, 122}, {14, 108}}) + std::string(68, 0) + bottom + top), kSample);
    // The four bytes spell -2, a height that means the top row comes first.
    EXPECT_EQ(Load("a.bmp", with(head, {{22, -2}, {23, -1}, {24, -1}, {25, -1}}) + top + bottom), kSample);
    EXPECT_EQ(Load("a.bmp", with(bmp, {{10, 0}})), kSample) << "no data offset";
    EXPECT_EQ(Load("a.bmp", with(head, {{10, 57}}) + "gap" + bottom + top), kSample);
    EXPECT_THAT(Load("a.bmp", Sample("565.bmp")), ElementsAre(0xF80000, 0x00F800, 0x0000F8, testing::_, 0, 0xF8F8F8));
    EXPECT_THAT(Load("a.bmp", bmp.substr(0, 77)), IsEmpty());

    // Two colors of 4 bytes follow the 54 header bytes, so the pixels start at 62. Index 200 is
    // beyond the table and must give black, not read past its end.
    const std::string indexed =
        with(head, {{10, 62}, {28, 8}, {46, 2}}) + Bytes({1, 2, 3, 0, 4, 5, 6, 0}) + Bytes({0, 0, 200, 0, 1, 0, 1, 0});
    EXPECT_THAT(Load("a.bmp", indexed), ElementsAre(0x060504, 0x030201, 0x060504, 0x030201, 0x030201, 0));
    EXPECT_THAT(Load("a.bmp", with(indexed, {{30, 1}})), IsEmpty()) << "run lengths";
}

TEST(BitmapResource, OnlyOneOf24BitsIsLoaded)
{
    CPixelBitmap bitmap(1, 1, 32);
    // Each round loads a good picture first, to show that a refused load also discards it. The
    // width of 12 bytes shows that the bitmap went from 32 to 24 bits.
    for (const int refused : {16, 404}) {
        ASSERT_TRUE(bitmap.LoadFromResource(24));
        EXPECT_EQ(ColorsOf(bitmap), kSample);
        EXPECT_EQ(bitmap.GetBufferWidth(), 12);
        EXPECT_FALSE(bitmap.LoadFromResource(refused) || bitmap.IsValid());
    }
}

/// A Targa file of 3 x 2 pixels, long enough to have room for a footer.
std::string Targa(int type, int depth, int descriptor, const std::string& data,
                  std::string colormap = Bytes({0, 0, 0, 0, 0}))
{
    // The first five bytes of colormap are its first index, count and depth, which belong in the
    // header; a depth that is not zero also sets the flag for a map. The remaining bytes are the
    // colors and go between header and pixels.
    return Bytes({0, colormap[4] != 0, type}) + colormap.substr(0, 5) +
           Bytes({0, 0, 0, 0, 3, 0, 2, 0, depth, descriptor}) + colormap.substr(5) + data + std::string(8, 0);
}

// Colors are stored blue first, so 0, 0, 255 is red.
const std::string kTopRow = Bytes({0, 0, 255, 0, 255, 0, 255, 0, 0});
const std::string kBottomRow = Bytes({8, 128, 255, 0, 0, 0, 255, 255, 255});

TEST_F(ImageFile, ReadsTheFormsOfTarga)
{
    constexpr int kTop = TargaFile::kTopDown;
    EXPECT_EQ(Load("a.tga", Targa(2, 24, kTop, kTopRow + kBottomRow)), kSample);
    EXPECT_EQ(Load("a.tga", Targa(2, 24, 0, kBottomRow + kTopRow)), kSample);
    // In a packed file a count byte below 0x80 announces that many single pixels plus one: "\2"
    // means three.
    EXPECT_EQ(Load("a.tga", Targa(10, 24, kTop, "\2" + kTopRow + "\2" + kBottomRow)), kSample);
    // One packet of six pixels runs over the end of the row. That is accepted with the bottom row
    // first, but refused below with the top row first.
    EXPECT_EQ(Load("a.tga", Targa(10, 24, 0, "\5" + kBottomRow + kTopRow)), kSample);
    EXPECT_THAT(Load("a.tga", Targa(10, 24, kTop, "\5" + kTopRow + kBottomRow)), IsEmpty()) << "a packet crosses rows";
    // 0x85 is a run: the low seven bits, 5, plus one make six pixels of the value that follows.
    EXPECT_THAT(Load("a.tga", Targa(11, 8, 0, Bytes({0x85, 7}))), testing::Each(0x070707));
    EXPECT_THAT(Load("a.tga", Targa(10, 16, 0, Bytes({0x85, 0xFF, 0x7F}))), testing::Each(0xF8F8F8));
    // The map starts at index 9, so pixel value 9 is its first color.
    EXPECT_EQ(Load("a.tga", Targa(9, 8, 0, Bytes({0x85, 9}), Bytes({9, 0, 1, 0, 24, 1, 2, 3}))).at(0), 0x030201);
    // From index 200 on, 100 colors would end at 299, beyond what an 8-bit pixel can name.
    EXPECT_THAT(Load("a.tga", Targa(1, 8, 0, std::string(400, 0), Bytes({200, 0, 100, 0, 24}))), IsEmpty());
    EXPECT_THAT(Load("a.tga", Targa(2, 12, 0, kTopRow + kBottomRow)), IsEmpty());
}

TEST_F(ImageFile, ATargaThatEndsEarlyGivesWhatItHas)
{
    // After the 18 header bytes 12 remain, enough for four pixels; the missing two come out black.
    const std::string cut = Targa(2, 24, TargaFile::kTopDown, kTopRow + kBottomRow).substr(0, 18 + 12);
    EXPECT_THAT(Load("a.tga", cut), ElementsAre(0xFF0000, 0x00FF00, 0x0000FF, 0xFF8008, 0, 0));

    TargaFile file(folder.File("a.tga"));
    std::array<uint8_t, 9> row;
    EXPECT_TRUE(file.ReadRowRGB(3, row.data()));
    EXPECT_EQ(row[0], 255);
    EXPECT_FALSE(file.ReadRow(1, row.data()));
    EXPECT_THAT(std::span(row).first(3), ElementsAre(128, 0, 0));
}

// Writes a picture whose pixel at (x, y) is (x, y, 9), so that a pixel read back names its place.
// The results of the single rows are not looked at; a failure has to show up in Close.
bool WriteGradient(const std::string& path, int width, int height)
{
    TargaFile file(width, height, 24);
    if (!file.Create(path, true, true))
        return false;
    file.GetExtension()->SetSoftware(std::string(50, 's'), 1.25, 'b');
    for (int y = 0; y < height; ++y) {
        std::vector<uint8_t> row;
        for (int x = 0; x < width; ++x)
            row.insert(row.end(), {uint8_t(x), uint8_t(y), 9});
        file.WriteRowRGB(row.data());
    }
    return file.Close();
}

TEST_F(ImageFile, SomeBytesMakeNoHugePicture)
{
    const std::string side = Bytes({0x40, 0x1f}); // 8000
    const auto targa = [&](int type, int depth) {
        return Targa(type, depth, 0, "").replace(12, 4, side + side) + std::string(20, 0);
    };
    std::string jpeg = Sample("grey.jpg");
    // The height starts 5 bytes after the frame marker, behind the marker itself, a length and the
    // sample precision. Here the high byte comes first, unlike in the other formats.
    jpeg.replace(jpeg.find("\xff\xc0") + 5, 4, Bytes({0x1f, 0x40, 0x1f, 0x40}));
    const std::string bmp = Bytes({'B', 'M', 0, 0, 0, 0, 0, 0, 0, 0, 62, 0, 0, 0, 40, 0, 0, 0}) + side + Bytes({0, 0}) +
                            side + Bytes({0, 0, 1, 0, 8, 0, 1, 0, 0, 0}) + std::string(12, 0) +
                            Bytes({2, 0, 0, 0, 0, 0, 0, 0}) + std::string(8, 0) + Bytes({0, 1});
    // Each file claims 8000 by 8000 pixels, 64 million, with hardly any data behind it. It must be
    // refused before memory of that size is filled.
    for (const auto& [name, bytes] : {std::pair("index.tga", targa(9, 8)),
                                      {"plain.tga", targa(1, 8)},
                                      {"color.tga", targa(10, 24)},
                                      {"alpha.tga", targa(2, 32)},
                                      {"grey.jpg", jpeg},
                                      {"runs.bmp", bmp}}) {
        EXPECT_FALSE(LoadHeightImage(Put(name, bytes))) << name;
        EXPECT_FALSE(LoadAnyImageFile(folder.File(name))) << name;
    }
}

TEST_F(ImageFile, AsLittleAsALargePictureOfOneColorTakesIsEnough)
{
    const std::string path = folder.File("flat.tga");
    for (const int depth : {8, 16, 24, 32}) {
        TargaFile file(1280, 1024, depth);
        // A packed row of 1280 equal pixels needs only ten runs of at most 128. At 8 bits that is
        // about 20 KB for the whole picture, and the guard against huge claims must still let it
        // through.
        file.PackRows();
        ASSERT_TRUE(file.Create(path, false, false));
        const std::vector<uint8_t> row(1280 * 4, 70);
        for (int y = 0; y < file.Height(); ++y)
            file.WriteRow(row.data());
        ASSERT_TRUE(file.Close());
        EXPECT_TRUE(LoadImageFile(path)) << depth;
        const auto heights = LoadHeightImage(path);
        ASSERT_TRUE(heights) << depth;
        EXPECT_EQ(heights->heights.front(), heights->heights.back());
        // The second argument limits the number of heights; one less than needed is refused.
        EXPECT_FALSE(LoadHeightImage(path, heights->heights.size() - 1));
    }
}

TEST_F(ImageFile, LargeTargasGetStampExtensionAndFooter)
{
    const std::string path = folder.File("a.tga");
    ASSERT_TRUE(WriteGradient(path, 100, 100));
    // 18 + 100 * 100 * 3 bytes: a picture this small gets nothing added, even though the writer
    // asks for it.
    EXPECT_EQ(ReadFile(path).size(), 30'018);

    ASSERT_TRUE(WriteGradient(path, 200, 100));
    const std::string bytes = ReadFile(path);
    ASSERT_EQ(bytes.size(), 72'829);
    // The footer takes the last 26 bytes and starts with the place of the extension, 0x11A74 =
    // 72308, 495 bytes before the footer. The stamp at 60018 fills the 12290 bytes before that:
    // two for its size and 64 * 64 * 3 for its pixels.
    EXPECT_EQ(bytes.substr(72'803), Bytes({0x74, 0x1A, 1, 0, 0, 0, 0, 0}) + "TRUEVISION-XFILE." + '\0');
    EXPECT_EQ(ColorAt(*LoadImageFile(path), 150, 20), MakeRGB(150, 20, 9));

    TargaFile file(path);
    ASSERT_TRUE(file.GetExtension());
    EXPECT_EQ(file.GetExtension()->GetStampOffset(), 60'018);
    std::string software;
    double version = 0;
    char letter = 0;
    file.GetExtension()->GetSoftware(software, version, letter);
    // The software name was given as 50 letters and is cut to 40.
    EXPECT_EQ(std::tie(software, version, letter), std::tuple(std::string(40, 's'), 1.25, 'b'));

    std::vector<uint8_t> stamp(file.StampBytes(3));
    ASSERT_TRUE(file.GetStampRGB(3, stamp.data()));
    EXPECT_THAT(std::span(stamp).last(3), ElementsAre(197, 98, 9));
}

TEST_F(ImageFile, AFailedWriteKeepsTheOldFile)
{
    const std::string path = Put("old", "precious");
    // The Targa needs 318 bytes and the BMP 374, so both writes run into the limit of 100 partway.
    const FullDisk disk(100);
    EXPECT_FALSE(WriteGradient(path, 10, 10));
    EXPECT_FALSE(CPixelBitmap(10, 10, 24).WriteBMP(path));
    EXPECT_EQ(ReadFile(path), "precious");
}

TEST_F(ImageFile, SurvivesDamagedFiles)
{
    const std::pair<const char*, std::string> files[] = {
        {"a.bmp", WrittenBmp()},
        {"a.bmp", Sample("565.bmp")},
        {"a.png", Sample("interlaced.png")},
        {"a.jpg", Sample("orange.jpg")},
        {"a.tga", Targa(10, 24, 0, "\5" + kBottomRow + kTopRow)},
        {"a.tga", Targa(9, 8, 0, Bytes({0x85, 9}), Bytes({9, 0, 1, 0, 24, 1, 2, 3}))},
    };
    for (const auto& file : files) {
        ForEachDamagedCopy(file.second, [&](const std::string& damaged) {
            const auto bitmap = LoadImageFile(Put(file.first, damaged));
            // A damaged file may be refused or still load; what must not happen is a bitmap that
            // is returned but invalid.
            EXPECT_TRUE(!bitmap || bitmap->IsValid());
        });
    }
}

TEST_F(ImageFile, TheShippedMarkerIsARing)
{
    const auto marker = LoadImageFile(BuildFile("share/zelto/Marker.tga"));
    ASSERT_TRUE(marker && marker->GetBitsPerPixel() == 32 && marker->Width() == 64);
    // The fourth byte is the alpha: clear in the middle, opaque near the left edge.
    EXPECT_EQ(marker->PixelAddress(32, 32)[3], 0);
    EXPECT_EQ(marker->PixelAddress(2, 32)[3], 255);
}

} // namespace
} // namespace zelto::test
