/*
 * Checks how the state of a stopped render is named, timed, kept and thrown away, so that a later
 * render can go on from it. A state carries its own render time, written by WriteStateTime, and
 * RemoveOutlastedStates weighs that time against the age of the file. RenderOutput takes a state
 * through Begin, NoteTime and KeepState, in that order, while KeepAbandonedState brings home what
 * a killed program left in its work folder.
 */
#include "enginehost/render/StoppedState.h"
#include "enginehost/render/RenderOutput.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "support/TestFiles.h"

#include <QDateTime>
#include <QDir>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

class StoppedState : public testing::Test {
protected:
    std::string Add(const std::string& name, qint64 seconds = 0, int age = 0, size_t size = 1000)
    {
        const std::string path = folder.File(name);
        WriteFile(path, std::string(size, ' '));
        QFile state(ToQString(path));
        EXPECT_TRUE(state.open(QIODevice::ReadWrite));
        WriteStateTime(state, seconds);
        EXPECT_EQ(ReadStateTime(state), seconds);
        // The age is set last, since a write after it would make the file look new again.
        state.setFileTime(QDateTime::currentDateTime().addDays(-age), QFile::FileModificationTime);
        return path;
    }

    std::vector<std::string> List() const
    {
        std::vector<std::string> names;
        for (const QString& name : QDir(ToQString(folder.Path())).entryList(QDir::Files))
            names.push_back(name.toStdString());
        return names;
    }

    const TempFolder folder;
};

TEST_F(StoppedState, IsNamedAfterTheSceneAndTheOptionsThatMakeThePicture)
{
    RenderRequest request;
    request.folder = QDir("/scenes");
    request.scene = "my.room.pov";
    const auto name = [&](const QStringList& options, const char* digest = "1") {
        return FindStatePlace(request, options, digest).toStdString();
    };
    const std::string plain = name({"Width = 64"});
    EXPECT_THAT(plain, testing::MatchesRegex("/scenes/my\\.room\\.[0-9a-f]{8}\\.pov-state"));
    // Notes, empty entries and options that do not change the picture are passed over, whatever
    // their case or leading blanks, so this list is worth the same as Width = 64 alone.
    EXPECT_EQ(name({"; draft", "Width = 64", "Output_File_Type=T", "verbose = on", " Pause_When_Done=On",
                    "Test_Abort=On", "Work_Threads = 2", ""}),
              plain);
    EXPECT_NE(name({"Width = 65"}), plain);
    EXPECT_NE(name({"Width = 64", "+Q5"}), plain);
    EXPECT_NE(name({"Width = 64"}, "2"), plain);
}

TEST_F(StoppedState, ThatTookLongerThanAllLaterOnesStays)
{
    // Of others, and of povray itself.
    std::vector<std::string> expected{"room.2.00000000.pov-state", "room.pov-state", "room.part.pov-state",
                                      "rooms.00000000.pov-state"};
    // Zero seconds and 99 days would make these the first to go if they were counted among the
    // states of the scene room.
    for (const std::string& name : expected)
        Add(name, 0, 99);
    // A state goes when a later one took at least as long. State 0 with 30000 seconds outlasts the
    // 29000 of state 2 and stays, state 1 with 20000 does not, and of the three with 10 seconds
    // the latest, 5, is left.
    const struct {
        char name;
        int age, seconds;
        bool stays;
    } states[] = {
        {'0', 20, 30'000, true}, {'1', 15, 20'000, false}, {'2', 10, 29'000, true},
        {'3', 9, 10, false},     {'4', 8, 10, false},      {'5', 7, 10, true},
        {'6', 6, 3, true},       {'7', 5, 2, true},        {'8', 4, 1, true},
    };
    for (const auto& [digit, age, seconds, stays] : states) {
        const std::string name = "room." + std::string(8, digit) + ".pov-state";
        Add(name, seconds, age);
        if (stays)
            expected.push_back(name);
    }
    // The clock was put back.
    expected.push_back("room.99999999.pov-state");
    // This state is older than the numbered ones and took no time, yet it stays, because it is the
    // one handed to the call.
    RemoveOutlastedStates(ToQString(Add(expected.back(), 0, 50)));
    EXPECT_THAT(List(), UnorderedElementsAreArray(expected));
}

TEST_F(StoppedState, TellsTheTimeOfAllItsContinuationsTogether)
{
    const QString place = ToQString(Add("room.00000000.pov-state", 3000, 0, 512));
    RenderRequest request;
    request.continues = true;
    WorkFolder work;
    QFile state;
    RenderOutput output(request, place, work, state);
    // A working file that took over these permissions would be closed to writing.
    QFile::setPermissions(place, QFile::ReadOwner);
    ASSERT_TRUE(output.Begin());
    EXPECT_TRUE(output.Continues());
    EXPECT_TRUE(state.permissions() & QFile::WriteOwner) << "povray could not go on";
    QFile::setPermissions(place, QFile::ReadOwner | QFile::WriteOwner);
    state.seek(state.size());
    state.write("what povray adds");
    output.NoteTime();
    EXPECT_TRUE(output.KeepState().isInPlace);

    QFile kept(place);
    ASSERT_TRUE(kept.open(QIODevice::ReadOnly));
    // The time lies within the first 512 bytes, so the 16 that were added make 528. This run took
    // less than a second, and the 3000 seconds of before must not be lost.
    EXPECT_EQ(kept.size(), 528);
    EXPECT_EQ(ReadStateTime(kept), 3000);
}

TEST_F(StoppedState, OfTwoKilledProgramsTheOneThatHadFinishedMoreIsSaved)
{
    // The 3000 bytes must win in both orders: when they come second they replace the 2000, and
    // when they come first they are not replaced.
    for (const auto& sizes : {std::pair(2000, 3000), {3000, 2000}}) {
        const TempFolder killed;
        const std::string place = folder.File("room.00000000.pov-state");
        for (const int size : {sizes.first, sizes.second}) {
            const std::string work = killed.File(std::to_string(size));
            WriteFile(work + "/held.pov-state", std::string(size_t(size), ' '));
            QFile::link(ToQString(place), ToQString(work + "/place"));
            EXPECT_TRUE(RenderOutput::KeepAbandonedState(QDir(ToQString(work))));
        }
        EXPECT_EQ(ReadFile(place).size(), 3000u);
        // Otherwise the 3000 bytes of the first round would hide a failure of the second.
        QFile::remove(ToQString(place));
    }
}

TEST_F(StoppedState, OfAKilledProgramWaitsForItsFolder)
{
    const TempFolder temporary;
    const std::string work = temporary.File("pvengine-render-killed"), scenes = folder.File("disk");
    WriteFile(work + "/held.pov-state", std::string(2000, ' '));
    WriteFile(work + "/locked", "");
    QFile::link(ToQString(scenes + "/room.00000000.pov-state"), ToQString(work + "/place"));
    const auto clean = [&] {
        setenv("TMPDIR", temporary.Path().c_str(), true);
        const WorkFolder next(RenderOutput::KeepAbandonedState);
        unsetenv("TMPDIR");
        return !FileExists(work);
    };
    // Without the folder of the scene the state has nowhere to go, so the work folder must outlive
    // this cleaning for a later one to try again.
    EXPECT_FALSE(clean());
    QDir().mkdir(ToQString(scenes));
    EXPECT_TRUE(clean());
    EXPECT_EQ(ReadFile(scenes + "/room.00000000.pov-state").size(), 2000u);
}

} // namespace
} // namespace zelto::test
