/*
 * Exercises the text stream on memory and on files: splitting lines into tokens and quoted text,
 * writing sections and numbers and reading them back, and checking formats that callers supply.
 * Files are opened fresh, continued, or borrowed from a caller who goes on using them. Failures
 * show up in return values and in IsOk, and a full disk at the latest when the stream is closed.
 */
#include "materials/spare/CIOFileImpl.h"
#include "materials/text/CTextStream.h"
#include "support/FullDisk.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

TEST(TextStream, TakesLinesApart)
{
    // Tokens come back in upper case while quoted text keeps its case. A quote that is never
    // closed runs to the end of the line and takes the semicolon with it. In the last case the
    // comment and the blank line are skipped, and a lone \n does not end the line but stays in the
    // token.
    const std::tuple<const char*, std::vector<std::string>, const char*> cases[] = {
        {"KEY 'Red Metal' 12 ; note", {"KEY", "12"}, "Red Metal"},
        {"  key 'a;b", {"KEY"}, "a;b"},
        {"NAME ''", {"NAME"}, ""},
        {"; note\r\n\r\nx y\nz\rnext", {"X", "Y\nZ"}, ""},
    };
    for (const auto& [text, expectedTokens, expectedQuoted] : cases) {
        CTextStream in;
        in.OpenMemoryRead(text);
        std::string quoted;
        ASSERT_TRUE(in.ReadNextLine(true) && in.ReadQuoted(quoted));
        EXPECT_EQ(quoted, expectedQuoted);
        std::vector<std::string> tokens;
        for (std::string token; in.ReadToken(token);)
            tokens.push_back(token);
        EXPECT_EQ(tokens, expectedTokens);
    }
}

TEST(TextStream, ReadsWhatItWroteAlsoThroughAFilter)
{
    const TempFolder folder;
    CTextStream stream;
    stream.SetFilter("key");
    ASSERT_TRUE(stream.OpenFileWrite(folder.File("text"), false));
    stream.WriteSection("First");
    stream.WriteLine("skipped");
    stream.WriteSection("Second");
    stream.WriteDouble(-1.5);
    stream.WriteLong(50);
    stream.WriteEntry("3.1", "3.1.5");
    ASSERT_TRUE(stream.Close());
    EXPECT_THAT(ReadFile(folder.File("text")), testing::Not(testing::HasSubstr("First")));

    ASSERT_TRUE(stream.OpenFileRead(folder.File("text")));
    std::string section;
    double number = 0, fraction = 0;
    int major = 0, minor = 0, patch = 0;
    // Section names match regardless of case, and the search passes over the line "skipped".
    ASSERT_TRUE(stream.ReadSection(section, true) && stream.FindSection("SECOND") && stream.ReadNextLine(true));
    // ReadPercent divides by 100, so the 50 written above is read as 0.5.
    ASSERT_TRUE(stream.ReadDouble(number) && stream.ReadPercent(fraction) && stream.ReadVersion(major, minor, patch));
    EXPECT_EQ(std::tie(section, number, fraction, major, minor, patch), std::tuple("First", -1.5, 0.5, 3, 1, 5));
    EXPECT_FALSE(stream.ReadVersion(major, minor, patch));
    EXPECT_FALSE(stream.FindSection("Third"));
}

TEST(TextStream, ContinuesAFileAndLeavesOneThatIsLentToItOpen)
{
    const TempFolder folder;
    std::FILE* lent = std::fopen(folder.File("text").c_str(), "w");
    std::fputs("a ", lent);
    {
        auto file = std::make_unique<CIOFileImpl>();
        ASSERT_TRUE(file->AttachFile(lent, false));
        // The temporary stream is destroyed with its file object at the end of this statement, yet
        // the lent handle must stay open for the "c " below.
        CTextStream(std::move(file)).WriteLine("b");
    }
    std::fputs("c ", lent);
    std::fclose(lent);

    CTextStream stream;
    ASSERT_TRUE(stream.OpenFileWrite(folder.File("text"), true) && stream.WriteLine("d") && stream.Close());
    EXPECT_EQ(ReadFile(folder.File("text")), "a b\r\nc d\r\n");
}

TEST(TextStream, KeepsLongTextsWhole)
{
    CTextStream out;
    out.OpenMemoryWrite();
    // Percent signs would do damage if the text were ever taken for a format, and the length
    // exceeds a 64 KB buffer.
    const std::string text(70'000, '%');
    out.Printf("{}\n{}", text, text);
    EXPECT_EQ(out.GetBuffer(), text + "\r\n" + text);
}

TEST(TextStream, TakesACallersFormatOnlyWhenItFitsTheNumber)
{
    CTextStream out;
    out.OpenMemoryWrite();
    EXPECT_TRUE(out.WriteDouble(1.5, "{%6.2f%%}\n") && out.WriteLong(42, "%-4ld|"));
    EXPECT_EQ(out.GetBuffer(), "{  1.50%}\r\n42  |");

    for (const char* format : {"%s", "%n", "%d %f", "{}"}) {
        // Opening anew clears the error and the buffer, so a failure seen below belongs to the
        // call under test.
        out.OpenMemoryWrite();
        EXPECT_FALSE(out.WriteDouble(1, format) || out.IsOk()) << format;
        out.OpenMemoryWrite();
        EXPECT_FALSE(out.WriteLong(1, format) || out.IsOk()) << format;
        EXPECT_EQ(out.GetBuffer(), "");
    }
}

TEST(TextStream, GoesBackToTheDepthBeforeTheLatestPush)
{
    CTextStream stream;
    stream.SetDepth(1);
    stream.PushDepth(2);
    stream.PushDepth(3);
    EXPECT_EQ(stream.PopDepth(), 3);
    // One earlier depth is remembered, not a stack: the first pop returns 3 and goes back to 2,
    // the second returns 2 and stays there, and the 1 is lost.
    EXPECT_EQ(stream.PopDepth(), 2);
    EXPECT_EQ(stream.GetDepth(), 2);
}

TEST(TextStream, TellsOfFailures)
{
    const TempFolder folder;
    CTextStream stream;
    EXPECT_FALSE(stream.WriteLine("never opened"));
    EXPECT_FALSE(stream.OpenFileRead(folder.File("missing")) || stream.ReadNextLine(false));

    const FullDisk disk(4);
    ASSERT_TRUE(stream.OpenFileWrite(folder.File("text"), false));
    stream.WriteLine("more than fits");
    // Buffered text may not meet the full disk before it is flushed, so Close has to report the
    // loss.
    EXPECT_FALSE(stream.Close());
}

} // namespace
} // namespace zelto::test
