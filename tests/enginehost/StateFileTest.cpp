#include "enginehost/render/CoarseSquares.h"
#include "enginehost/render/DisplayCurve.h"
#include "enginehost/render/RowAssembler.h"
#include "enginehost/render/StateFileDecoder.h"
#include "enginehost/render/StateRecord.h"
#include "foundation/text/QtText.h"
#include "support/DamagedCopies.h"
#include "support/TestFiles.h"

#include <QFile>
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <bit>

namespace zelto::test {
namespace {

std::string Word(std::uint32_t value)
{
    return {char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
}

std::string Number(const char* key, int value)
{
    return key + ("INT4" + Word(4) + Word(value));
}

/// Pixels with these bytes as their red.
std::string Colors(const char* key, std::initializer_list<int> reds)
{
    std::string bytes = key + ("VFL4" + Word(5 * reds.size()));
    for (int red : reds)
        bytes += Word(std::bit_cast<std::uint32_t>(red / 255.0f)) + std::string(16, '\0');
    return bytes;
}

std::string Record(int count, const std::string& attributes)
{
    return "POVRAYMS" + Word(0x370) + Word(8 + attributes.size()) + "RAWSOBJE" + Word(count) + attributes;
}

std::string Block(int left, int top, int right, int bottom, std::initializer_list<int> reds)
{
    return Record(5, Colors("PBlo", reds) + Number("Left", left) + Number("Top ", top) + Number("Righ", right) +
                         Number("Bott", bottom));
}

std::string Scattered(int x, int y, int red)
{
    return Record(2, "PPosVIN4" + Word(2) + Word(x) + Word(y) + Colors("PCol", {red}));
}

class StateFile : public testing::Test {
protected:
    /// The rows that the bytes complete, as "y:red red ...".
    std::string Feed(std::string_view bytes)
    {
        std::string text;
        for (const char byte : bytes) {
            decoder.Feed({&byte, 1});
            while (const std::optional<PixelRow> row = rows.TakeRow()) {
                text += fmt::format("{},{}:", row->left, row->y);
                for (const Rgb& pixel : row->pixels)
                    text += fmt::format("{} ", pixel[0]);
            }
        }
        return text;
    }

    const std::string header = std::string(512, 'P');
    const QRect region{10, 5, 2, 3};
    const DisplayCurve curve{std::nullopt};
    RowAssembler rows{region};
    StateFileDecoder decoder{curve, rows};
};

TEST_F(StateFile, RowsComeWholeAndInOrderWhateverTheOrderOfTheBlocks)
{
    EXPECT_EQ(Feed(header + Block(10, 7, 11, 7, {5, 6})), "");
    EXPECT_EQ(Feed(Block(11, 5, 11, 6, {99, 4}) + Scattered(11, 5, 2)), ""); // a pixel that comes twice counts once
    EXPECT_EQ(Feed(Scattered(10, 5, 1)), "10,5:1 2 ");
    EXPECT_EQ(Feed(Block(9, 5, 10, 6, {99, 99, 99, 3})), "10,6:3 4 10,7:5 6 ");
}

TEST_F(StateFile, GoesOnBehindItsLastWholeRecord)
{
    const TempFolder folder;
    const std::string block = Block(10, 5, 11, 6, {1, 2, 3, 4}), whole = header + block + block;
    for (const std::string& state : {whole, whole + block.substr(0, 40), whole + "POV", whole + std::string(99, '\0'),
                                     whole + "damaged" + block}) {
        WriteFile(folder.File("state"), state);
        QFile file(ToQString(folder.File("state")));
        ASSERT_TRUE(file.open(QIODevice::ReadWrite | QIODevice::Unbuffered));
        CutTornRecords(file);
        EXPECT_EQ(ReadFile(folder.File("state")), whole);
    }
}

TEST(CoarseSquares, ShrinkToThePixelThatWasTraced)
{
    const auto square = [](int side) {
        return Record(2, "PPosVIN4" + Word(2) + Word(5) + Word(6) + Number("PiSi", side));
    };
    const std::string head(512, 'P'), block = Record(1, Number("PiSi", 1)), cut = square(8).substr(0, 30);
    for (const auto& [records, shrunk, paintsOver] :
         {std::tuple{square(8) + square(4) + block, square(1) + square(1) + block, false},
          {block + square(8) + block + cut, block + square(1) + block + cut, true},
          {square(1) + block + "damaged" + square(8), square(1) + block + "damaged" + square(8), false}}) {
        const TempFolder folder;
        WriteFile(folder.File("state"), head + records);
        QFile state(ToQString(folder.File("state")));
        ASSERT_TRUE(state.open(QIODevice::ReadWrite | QIODevice::Unbuffered));
        EXPECT_EQ(ShrinkSquares(state), paintsOver);
        EXPECT_EQ(ReadFile(folder.File("state")), head + shrunk);
    }
}

TEST_F(StateFile, DamageYieldsNoRowOutsideTheRegion)
{
    ForEachDamagedCopy(Block(10, 5, 11, 6, {1, 2, 3, 4}) + Scattered(10, 7, 5), [&](const std::string& records) {
        RowAssembler fresh(region);
        StateFileDecoder(curve, fresh).Feed(header + records);
        while (const std::optional<PixelRow> row = fresh.TakeRow())
            EXPECT_TRUE(region.contains(QRect(row->left, row->y, int(row->pixels.size()), 1)));
    });
}

} // namespace
} // namespace zelto::test
