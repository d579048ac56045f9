#include "foundation/files/Stream.h"

#include "foundation/files/ConfigFile.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "support/FullDisk.h"
#include "support/TestFiles.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace zelto {
namespace {

using namespace test;
using namespace std::string_literals;

TEST(Stream, BinaryValuesAreLittleEndianAndComeBack)
{
    Stream out;
    out.OpenDefault(StreamMode::WriteBinary);
    out.WriteByte(200), out.WriteWord(0xfffe), out.WriteInt16(-2), out.WriteLong(-3), out.WriteFloat(1),
        out.WriteDouble(-2);
    ASSERT_TRUE(out.Close());
    EXPECT_EQ(out.GetBuffer(), "\xc8\xfe\xff\xfe\xff\xfd\xff\xff\xff\0\0\x80\x3f\0\0\0\0\0\0\0\xc0"s);

    Stream in;
    in.OpenMemory(StreamMode::ReadBinary, out.GetBuffer());
    int byte = 0, word = 0, small = 0, large = 0;
    float single = 0;
    double real = 0;
    in.ReadByte(byte), in.ReadWord(word), in.ReadInt16(small), in.ReadLong(large), in.ReadFloat(single),
        in.ReadDouble(real);
    EXPECT_EQ(std::tuple(byte, word, small, large, single, real), std::tuple(200, 0xfffe, -2, -3, 1.f, -2.0));

    EXPECT_FALSE(in.ReadLong(large));
    EXPECT_EQ(large, -3);
    EXPECT_EQ(in.GetError(), StreamError::EndOfData);
    EXPECT_FALSE(in.SetPos(0)) << "an error sticks";
}

TEST(Stream, TextsComeBackAndAreCutBetweenCharacters)
{
    const std::string filler(253, 'a');
    const struct {
        std::string text, stored, read;
    } cases[] = {{"ä", "\xe4", "ä"},
                 {"Ω", "Ω", "Ω"},
                 {"Ã¤", "Ã¤", "Ã¤"},
                 {filler + "Ω", filler, filler},
                 {filler + "ää", filler + "\xe4", filler + "ä"}};
    for (const auto& [text, stored, read] : cases) {
        Stream out, in;
        out.OpenDefault(StreamMode::WriteBinary);
        out.WriteCString(text);
        EXPECT_EQ(out.GetBuffer().substr(1), stored);

        std::string back;
        in.OpenMemory(StreamMode::ReadBinary, out.GetBuffer());
        EXPECT_TRUE(in.ReadCString(back));
        EXPECT_EQ(back, read);
    }
}

TEST(Stream, MisuseGivesItsErrorCode)
{
    using enum StreamError;
    const auto reading = [](Stream& s) -> Stream& { return s.OpenMemory(StreamMode::ReadBinary, "ab"), s; };
    const auto text = [](Stream& s) -> Stream& { return s.OpenMemory(StreamMode::Write), s; };
    int value = 0;
    const std::pair<StreamError, std::function<bool(Stream&)>> cases[] = {
        {FileNotFound, [](Stream& s) { return s.Open("/no/such/file", StreamMode::Read); }},
        {FileNotFound, [](Stream& s) { return s.Open("/dev/zero", StreamMode::Read); }},
        {CannotCreate, [](Stream& s) { return s.Open("/no/such/file", StreamMode::Write); }},
        {NoFileName, [](Stream& s) { return s.OpenDefault(StreamMode::Read); }},
        {AlreadyOpen, [&](Stream& s) { return reading(s).OpenDefault(StreamMode::Write); }},
        {NotOpen, [&](Stream& s) { return s.ReadByte(value); }},
        {NotWriting, [&](Stream& s) { return reading(s).WriteByte(1); }},
        {NotReading, [&](Stream& s) { return text(s).ReadByte(value); }},
        {CannotSeek, [&](Stream& s) { return reading(s).SetPos(3); }},
        {InvalidMode, [](Stream& s) { return s.OpenMemory(StreamMode::Read | StreamMode::Write); }},
        {NotBinary, [&](Stream& s) { return text(s).Write("a", 1); }},
        {NotText, [&](Stream& s) { return reading(s).ReadLine(); }},
        {IncorrectLength, [&](Stream& s) { return reading(s).CheckCount(2, 2); }},
    };
    for (const auto& [error, misuse] : cases) {
        Stream stream;
        EXPECT_FALSE(misuse(stream));
        EXPECT_EQ(stream.GetError(), error);
    }
}

TEST(Stream, VersionsNest)
{
    Stream stream;
    stream.SetVersion(77);
    stream.PushVersion(0x101);
    stream.PushVersion(2);
    EXPECT_EQ(stream.PopVersion(), 2);
    EXPECT_EQ(stream.PopVersion(), 1);
    EXPECT_EQ(stream.GetVersion(), 77);
}

class SavingOverAFile : public testing::Test {
protected:
    SavingOverAFile()
    {
        WriteFile(file, "old");
        WriteFile(backup, "older");
    }

    void ExpectFiles(const char* inFile, const char* inBackup)
    {
        EXPECT_EQ(ReadFile(file), inFile);
        EXPECT_EQ(ReadFile(backup), inBackup);
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 2) << "nothing is left over";
    }

    TempFolder folder;
    std::string file = folder.File("room.mdl"), backup = folder.File("room.bak");
};

TEST_F(SavingOverAFile, KeepsTheOldOneAsBackup)
{
    Stream stream;
    stream.Open(file, StreamMode::WriteBinary);
    stream.Write("new", 3);
    EXPECT_EQ(ReadFile(file), "old");
    EXPECT_TRUE(stream.Close());
    ExpectFiles("new", "old");
}

TEST_F(SavingOverAFile, RemovesWhatAKilledSaveLeftAndNothingElse)
{
    const std::string killed = ".room.mdl.zelto-save-2000000000";
    const std::string spared[] = {"room.mdl.backup", ".room.mdl.zelto-save-1", ".hall.mdl.zelto-save-2000000000"};
    WriteFile(folder.File(killed), "n");
    WriteFile(folder.File(killed + ".aBcDeF"), "n");
    for (const std::string& name : spared)
        WriteFile(folder.File(name), "mine");

    Stream stream;
    stream.Open(file, StreamMode::WriteBinary);
    stream.Write("new", 3);
    ASSERT_TRUE(stream.Close());
    for (const std::string& name : spared)
        EXPECT_TRUE(std::filesystem::remove(folder.File(name))) << name;
    ExpectFiles("new", "old");
}

TEST_F(SavingOverAFile, ChangesNothingAfterAnError)
{
    {
        Stream stream;
        stream.Open(file, StreamMode::WriteBinary);
        stream.Write("new", 3);
        stream.SetError(StreamError::InvalidData);
    }
    ExpectFiles("old", "older");
}

TEST_F(SavingOverAFile, ChangesNothingWhenAnExceptionCutsItShort)
{
    try {
        Stream stream;
        stream.Open(file, StreamMode::WriteBinary);
        stream.Write("ne", 2);
        throw std::bad_alloc();
    } catch (const std::bad_alloc&) {
    }
    ExpectFiles("old", "older");
}

TEST_F(SavingOverAFile, FailsOnAFullDisk)
{
    for (const std::size_t size : {100, 100'000}) {
        const std::string bytes(size, 'x');
        Stream stream;
        bool closed = false;
        {
            const FullDisk disk(10);
            stream.Open(file, StreamMode::WriteBinary);
            stream.Write(bytes.data(), std::ssize(bytes));
            closed = stream.Close();
        }
        EXPECT_FALSE(closed);
        EXPECT_EQ(stream.GetError(), StreamError::EndOfData);
        ExpectFiles("old", "older");
    }
}

TEST_F(SavingOverAFile, FailsAlsoWhenTheDiskHasRoomAgainAfterAFailedWrite)
{
    const QByteArray block(100'000, 'x');
    {
        ReplacingFile replacing(ToQString(file));
        ASSERT_TRUE(replacing.Begin());
        {
            const FullDisk disk(10);
            replacing.write(block);
        }
        replacing.write(block);
        EXPECT_FALSE(replacing.Replace());
    }
    ExpectFiles("old", "older");
}

TEST_F(SavingOverAFile, FailsWhenNoBackupCanBeMade)
{
    std::filesystem::remove(backup);
    WriteFile(backup + "/inside", "");
    Stream stream;
    stream.Open(file, StreamMode::WriteBinary);
    EXPECT_FALSE(stream.Close());
    EXPECT_EQ(stream.GetError(), StreamError::CannotRename);
    ExpectFiles("old", "");
}

TEST(TextStream, LinesTokensAndSectionsWithEveryLineEnd)
{
    for (const std::string end : {"\n", "\r\n", "\r"}) {
        const std::string text =
            "[One]" + end + " ; note" + end + "Key 'Red; Metal' 12 2,5 ; it's a note" + end + " [no]" + end + "[Two] x";
        Stream stream;
        stream.OpenMemory(StreamMode::Read, text);
        ASSERT_TRUE(stream.FindSection("one"));
        ASSERT_TRUE(stream.ReadLine(true));
        EXPECT_EQ(stream.GetLineNumber(), 3);
        EXPECT_TRUE(stream.GetLine().ends_with("note" + end));
        EXPECT_EQ(stream.GetQuotedString(), "Red; Metal");

        std::string word;
        int number = 0;
        double real = 0;
        EXPECT_TRUE(stream.ReadUpperStr(word) && stream.ReadLong(number) && stream.ReadDouble(real));
        EXPECT_EQ(std::tuple(word, number, real), std::tuple("KEY", 12, 2.5));
        EXPECT_FALSE(stream.ReadStr(word));

        while (stream.ReadLine() && !stream.AtSection()) {
        }
        EXPECT_TRUE(stream.NextSection(word));
        EXPECT_EQ(word, "TWO");
        EXPECT_FALSE(stream.ReadLine());
        EXPECT_TRUE(stream.AtEnd() && stream.AtSection());
        EXPECT_TRUE(stream.Close() && stream.IsOK());
    }
}

TEST(TextStream, ReadsNumbersAsOtherProgramsWriteThem)
{
    Stream stream;
    stream.OpenMemory(StreamMode::Read, "1.5e-03 +2,5 -1E2 inf 1e999 x");
    stream.ReadLine();
    for (const double expected : {0.0015, 2.5, -100.0, 0.0, 0.0, 0.0}) {
        double number = 7;
        EXPECT_TRUE(stream.ReadDouble(number));
        EXPECT_EQ(number, expected);
    }
}

TEST(TextStream, NumbersAreWrittenWithAPoint)
{
    Stream stream;
    stream.OpenDefault(StreamMode::Write);
    stream.WriteStr("a"), stream.WriteByte(65), stream.WriteInt16(-1), stream.WriteDouble(1234.5);
    EXPECT_EQ(stream.GetBuffer(), "a 65 -1 1234.500000 ");
}

TEST(ConfigFile, KeepsWhatItDoesNotUnderstand)
{
    const TempFolder folder;
    const std::string path = folder.File("a.ini");
    const std::string text = "; gr\xfcn\r\n[One] ; first\r\nKey   a b\r\n\r\n12 13\r\nBare\r\n[Two]\r\nOther 1\r\n";
    WriteFile(path, text + "\r\n");

    ConfigFile config(path);
    ASSERT_TRUE(config.Load());
    ASSERT_TRUE(config.FindSection("ONE"));
    std::string found;
    for (std::string key, value; config.NextKeyValue(key, value);)
        found += key + "=" + value + ",";
    EXPECT_EQ(found, "Key=a b,Bare=,");

    config.GetEntries().emplace_back(ConfigEntry::Kind::Section, "Three");
    config.GetEntries().emplace_back("New", "2");
    ASSERT_TRUE(config.Save());
    EXPECT_EQ(ReadFile(path), text + "[Three]\r\nNew 2\r\n\r\n");
    EXPECT_FALSE(ConfigFile(folder.File("missing")).Load());
}

TEST(ConfigFile, LeavesEachLineInItsEncodingAndTheLastWithoutAnEnd)
{
    const TempFolder folder;
    const std::string text = "Library_Path=/home/jürgen\n; gr\xfcn\r[END]";
    WriteFile(folder.File("a.ini"), text);
    ConfigFile config(folder.File("a.ini"));
    ASSERT_TRUE(config.Load() && config.Save());
    EXPECT_EQ(config.GetEntries().at(1).GetLine(), "; grün");
    EXPECT_EQ(ReadFile(folder.File("a.ini")), text);
}

} // namespace
} // namespace zelto
