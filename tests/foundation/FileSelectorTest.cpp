/*
 * Checks how a file name from a scene becomes a path, and when the user has to be asked. The tests
 * work in a temporary home folder, with a mock in place of the user that scripts the answers.
 * Selectors made over the same GlobalState share its remembered folder, while answers to repeated
 * searches are checked within one selector.
 */
#include "foundation/files/FileSelector.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

using namespace test;
using testing::_;
using testing::Return;

class MockUser : public UserInterface {
public:
    MOCK_METHOD(std::optional<int>, ChoosePath, (std::string_view, const std::vector<std::string>&), (override));
    MOCK_METHOD(std::optional<std::string>, AskFile,
                (std::string_view, const FileSelectorType&, std::string_view, FileFlags), (override));
};

class FileSelectorTest : public testing::Test {
protected:
    // Declared first, so the folder exists before the state takes its path and is removed after
    // the state is gone.
    TempFolder home;
    GlobalState state{home.Path()};
    // Strict, so a question that no test expects is a failure; many checks below rely on that
    // silence.
    testing::StrictMock<MockUser> user;
};

TEST_F(FileSelectorTest, FindsBareNamesAlongTheSearchPath)
{
    FileSelector files(state, user);
    WriteFile(home.File("Maps/Hill.tga"), "");
    // Adds empty entries, a roundabout spelling of Maps and a folder More that does not exist yet.
    // None of them may disturb the search or list a file twice.
    files.GetType(FileKind::HeightField)->searchPath += ";;" + home.File("Maps/../Maps;") + home.File("More;");
    EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "HILL.TGA"), home.File("Maps/Hill.tga"));
    // A name that carries a folder comes back as given, even with a matching file on the search
    // path.
    EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "other\\hill.tga"), "other\\hill.tga");
    EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "missing.tga"), "missing.tga");

    for (const char* file : {"More/hill.tga", "Maps/dale.tga", "More/dale.tga"})
        WriteFile(home.File(file), "");
    // The first answer, index 1, picks the copy in More. The second question is declined, and
    // dale.tga falls back to the first match, in Maps.
    EXPECT_CALL(user, ChoosePath(_, testing::SizeIs(2))).WillOnce(Return(1)).WillOnce(Return(std::nullopt));
    for (int object = 0; object < 2; ++object) { // the user is asked once for a file
        EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "hill.tga"), home.File("More/hill.tga"));
        EXPECT_EQ(files.ResolveFile(FileKind::HeightField, "dale.tga"), home.File("Maps/dale.tga"));
    }
}

TEST_F(FileSelectorTest, CommonFontsHaveSubstitutes)
{
    const FileSelector files(state, user);
    const std::string bold = files.ResolveFile(FileKind::TrueTypeFont, "arialbd.ttf");
    EXPECT_TRUE(FileExists(bold));
    EXPECT_THAT(bold, testing::ContainsRegex("Bold|bd"));
    EXPECT_EQ(files.ResolveFile(FileKind::TrueTypeFont, "unheard.ttf"), "unheard.ttf");
}

TEST_F(FileSelectorTest, AFontIsAskedForOnceWhileItAndTheSearchPathStay)
{
    FileSelector files(state, user);
    const auto resolve = [&] { return files.ResolveFile(FileKind::TrueTypeFont, "mine.ttf"); };
    // A reference into the selector, so later assignments change the path that resolve searches.
    std::string& searchPath = files.GetType(FileKind::TrueTypeFont)->searchPath;
    searchPath = home.File("A;") + home.File("B");
    // Nothing is found, so nobody is asked, and the failure is not remembered: the files written
    // next are found.
    EXPECT_EQ(resolve(), "mine.ttf");
    for (const char* file : {"A/mine.ttf", "B/mine.ttf", "C/mine.ttf"})
        WriteFile(home.File(file), "");

    EXPECT_CALL(user, ChoosePath(_, testing::SizeIs(2))).WillOnce(Return(1));
    EXPECT_EQ(resolve(), home.File("B/mine.ttf"));
    EXPECT_EQ(resolve(), home.File("B/mine.ttf"));
    // The remembered choice is gone, and with A as the one match left no question is needed.
    std::remove(home.File("B/mine.ttf").c_str());
    EXPECT_EQ(resolve(), home.File("A/mine.ttf"));
    // A/mine.ttf still exists, but a changed search path voids the earlier result.
    searchPath = home.File("C");
    EXPECT_EQ(resolve(), home.File("C/mine.ttf"));
}

TEST_F(FileSelectorTest, RemembersTheLastFolderBeyondTheRun)
{
    std::string name = "room.mdl";
    // PromptForFilename adds SaveDialog to AskOverwrite by itself, and offers the bare name inside
    // the MDL folder.
    EXPECT_CALL(user, AskFile("Save the scene to disk.", _, home.File("MDL/room.mdl"), AskOverwrite | SaveDialog))
        .WillOnce(Return("/elsewhere/hall.mdl"));
    EXPECT_TRUE(FileSelector(state, user).PromptForFilename(name, prompts::kSaveScene, AskOverwrite));
    EXPECT_EQ(name, "/elsewhere/hall.mdl");

    name.clear();
    // A new selector starts in the folder chosen last; an empty name leaves just that folder.
    EXPECT_CALL(user, AskFile(_, _, "/elsewhere/", 0)).WillOnce(Return(std::nullopt));
    EXPECT_FALSE(FileSelector(state, user).PromptForFilename(name, prompts::kOpenScene));
}

} // namespace
} // namespace zelto
