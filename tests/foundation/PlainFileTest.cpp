#include "foundation/files/PlainFile.h"

#include "foundation/files/ReplacingFile.h"
#include "support/TestFiles.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

namespace zelto {
namespace {

using namespace test;

TEST(PlainFile, ReadsPlainFilesAndLinksToThemUpToTheirSize)
{
    const TempFolder folder;
    WriteFile(folder.File("text"), "1\n2\n");
    std::filesystem::create_symlink(folder.File("text"), folder.File("link"));
    ASSERT_EQ(mkfifo(folder.File("pipe").c_str(), 0600), 0);
    std::filesystem::create_symlink("/dev/zero", folder.File("zeros"));
    // States a size of 0, and goes on for as long as anybody reads.
    std::filesystem::create_symlink("/proc/self/pagemap", folder.File("endless"));

    const struct {
        const char* name;
        bool opens;
        const char* content;
    } cases[] = {
        {"text", true, "1\n2\n"}, {"link", true, "1\n2\n"}, {"pipe", false, ""}, {"zeros", false, ""},
        {"endless", true, ""},    {"", false, ""},          {"none", false, ""},
    };
    for (const auto& [name, opens, content] : cases) {
        SCOPED_TRACE(name);
        PlainFile file(folder.File(name));
        EXPECT_EQ(file.OpenToRead(), opens);
        EXPECT_EQ(ReadWholeFile(folder.File(name)), content);
        EXPECT_EQ(ReadWholeFile(folder.File(name)).isNull(), !opens);
        if (opens) {
            EXPECT_EQ(file.readLine(), QByteArray(content).left(2));
            EXPECT_TRUE(file.seek(0));
            EXPECT_EQ(file.readAll(), content);
        }
    }
    EXPECT_EQ(ReadWholeFile(folder.File("text"), 4), "1\n2\n");
    EXPECT_EQ(ReadWholeFile(folder.File("text"), 3), "") << "longer than allowed";
}

TEST(PlainFile, EndsWhereItDidWhenItWasOpened)
{
    const TempFolder folder;
    WriteFile(folder.File("log"), "ab");
    PlainFile file(folder.File("log"));
    ASSERT_TRUE(file.OpenToRead());
    WriteFile(folder.File("log"), "abcd");
    EXPECT_EQ(file.readAll(), "ab");
    EXPECT_TRUE(file.atEnd());
}

TEST(ReplacingFile, FollowsALinkOnlyWhenToldTo)
{
    using Links = ReplacingFile::Links;
    for (const Links links : {Links::Replace, Links::Follow}) {
        const TempFolder folder;
        WriteFile(folder.File("mine"), "old");
        std::filesystem::create_symlink("mine", folder.File("link"));
        EXPECT_TRUE(ReplaceFile(folder.File("link"), "new", links));
        EXPECT_EQ(ReadFile(folder.File("link")), "new");
        EXPECT_EQ(ReadFile(folder.File("mine")), links == Links::Follow ? "new" : "old");
    }
}

} // namespace
} // namespace zelto
