/*
 * Checks how paths are taken apart and shortened, and how the folder for the user's data is chosen
 * and kept up to date. The home folder tests build small installations in temporary folders and
 * compare the files that result. PrepareHomeFolder picks the folder and brings shipped files into
 * it; RefreshShippedFiles is also tested alone, over several starts.
 */
#include "foundation/files/Paths.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/ShippedFiles.h"
#include "foundation/files/WriteFailure.h"
#include "support/TestFiles.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace zelto {
namespace {

using namespace test;

TEST(Paths, PartsOfPathsOfBothKinds)
{
    // The stem ends at the first dot, but SetExtension replaces from the last. An extension of
    // four letters is reported as none, yet still replaced. A colon ends a folder after a drive
    // letter, not in "at 10:30".
    const struct {
        const char *path, *folder, *stem, *extension, *asBak;
    } cases[] = {
        {"/a.b/room.old.mdl", "/a.b/", "room", "mdl", "/a.b/room.old.bak"},
        {"C:\\x\\y.TGA", "C:\\x\\", "y", "TGA", "C:\\x\\y.bak"},
        {"C:y.jpeg", "C:", "y", "", "C:y.bak"},
        {"at 10:30", "", "at 10:30", "", "at 10:30.bak"},
        {"a.b/c", "a.b/", "c", "", "a.b/c.bak"},
    };
    for (const auto& [path, folder, stem, extension, asBak] : cases) {
        EXPECT_EQ(GetFolder(path), folder);
        EXPECT_EQ(FileNameOf(path, false), stem);
        EXPECT_EQ(GetExtension(path), extension);
        EXPECT_EQ(SetExtension(path, "bak"), asBak);
    }
    // Nothing is added to an empty path or after an existing separator of either kind.
    EXPECT_EQ(AddBackslash("a") + AddBackslash("") + AddBackslash("b\\"), "a/b\\");
    // Just the file name is lowered, non-ASCII letters included; the folder keeps its case.
    EXPECT_EQ(ToLowerDos("/Maps/ÄST.TGA"), "/Maps/äst.tga");
}

TEST(Paths, ShortenedPathsFit)
{
    // Leading folders give way first: with 20 characters "/.../scenes/room.mdl" just fits, with 19
    // "scenes" goes too. If even the name is too long, its end remains. Lengths count characters,
    // not bytes, as "röße" shows.
    const struct {
        const char* path;
        std::size_t length;
        const char* shortened;
    } cases[] = {
        {"/home/me/scenes/room.mdl", 24, "/home/me/scenes/room.mdl"},
        {"/home/me/scenes/room.mdl", 20, "/.../scenes/room.mdl"},
        {"/home/me/scenes/room.mdl", 19, "/.../room.mdl"},
        {"/home/me/scenes/room.mdl", 6, "om.mdl"},
        {"C:\\scenes\\old\\a.mdl", 16, "C:\\...\\old\\a.mdl"},
        {"scenes/größe", 4, "röße"},
    };
    for (const auto& [path, length, shortened] : cases)
        EXPECT_EQ(ShortenPath(path, length), shortened);
}

TEST(HomeFolder, IsTheProgramFolderWhenThatHoldsTheData)
{
    const TempFolder program;
    WriteFile(program.File(home::kCommandList), "");
    EXPECT_EQ(PrepareHomeFolder(program.Path()), program.Path());
    EXPECT_TRUE(FileExists(program.File(home::kExports)));
}

TEST(HomeFolder, IsTheUsersFolderForAnInstalledProgramAndForABuild)
{
    const TempFolder prefix;
    // With the program in lib/zelto, its data is looked for in share/zelto under the same prefix.
    WriteFile(prefix.File("lib/zelto/ZeltoWin"), "");
    WriteFile(prefix.File("share/zelto/MDL/a.mdl"), "scene");
    const std::string folder = PrepareHomeFolder(prefix.File("lib/zelto"));
    ASSERT_TRUE(folder.starts_with(getenv("XDG_DATA_HOME")));
    EXPECT_EQ(ReadFile(folder + "MDL/a.mdl"), "scene");

    // CMakeCache.txt marks a build folder, which is not used as home although it holds the command
    // list.
    for (const char* name : {"CMakeCache.txt", home::kCommandList, "share/zelto/b.txt"})
        WriteFile(prefix.File(name), "built");
    EXPECT_EQ(PrepareHomeFolder(prefix.Path()), folder);
    EXPECT_EQ(ReadFile(folder + "b.txt"), "built");
}

TEST(HomeFolder, AnUpdateArrivesAndCostsNoChange)
{
    const TempFolder shipped, home;
    for (const char* name : {"untouched", "edited", "deleted", "only edited"})
        WriteFile(shipped.File(name), "first");
    // A leftover partial copy, which the refresh has to clear away: the final comparison does not
    // list it.
    WriteFile(home.File(".edited.zelto-save-2000000000.a"), "fir"); // of a first start that was killed
    // The first start copies everything and records what was shipped, so later starts can tell an
    // edited file from an untouched one.
    RefreshShippedFiles(shipped.Path(), home.Path());

    for (const char* name : {"edited", "only edited", "sub/unknown"})
        WriteFile(home.File(name), "mine");
    WriteFile(home.File("same"), "second");
    std::filesystem::remove(home.File("deleted"));
    for (const char* name : {"untouched", "edited", "sub/unknown", "same"})
        WriteFile(shipped.File(name), "second");
    WriteFile(shipped.File("only edited"), "first");

    // The second round must change nothing, so no further .new or .old files may appear.
    for (int start = 0; start < 2; ++start) {
        RefreshShippedFiles(shipped.Path(), home.Path());
        std::map<std::string, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(home.Path())) {
            if (entry.is_regular_file() && entry.path().filename() != ".shipped")
                files[entry.path().string().substr(home.Path().size())] = ReadFile(entry.path());
        }
        // An untouched file is replaced. An edited one stays, with the update beside it as .new,
        // unless the shipped file did not change. A deleted file returns. A file of the user's
        // that was never shipped before moves to .old, unless its content is the same.
        const decltype(files) expected{{"untouched", "second"},   {"edited", "mine"},         {"edited.new", "second"},
                                       {"only edited", "mine"},   {"deleted", "first"},       {"same", "second"},
                                       {"sub/unknown", "second"}, {"sub/unknown.old", "mine"}};
        EXPECT_EQ(files, expected);
    }
}

TEST(WriteFailure, TellsWhatIsInTheWay)
{
    const TempFolder folder;
    // An empty text means that nothing was found in the way.
    EXPECT_EQ(ExplainWriteFailure(folder.File("a.mdl")), "");
    EXPECT_EQ(ExplainWriteFailure(folder.File("gone/a.mdl")), "\n\nThere is no folder " + folder.File("gone") + ".");
}

} // namespace
} // namespace zelto
