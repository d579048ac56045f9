/*
 * Checks how the library ties a POV-Ray host and the modeller together, with the host played by a
 * FakeHost in a process of its own. Both meet in shared memory, where the modeller leaves its
 * requests and the host answers them. The host notes services as digits, 2 for a set, 3 for a
 * start and 4 for a stop, and the tests read these to see what was done and in what order.
 */
#include "extension/Modeller.h"
#include "extension/link/FixedText.h"
#include "extension/link/LinkName.h"
#include "foundation/files/Paths.h"
#include "support/FakeHost.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace zelto::test {
namespace {

bool SharedMemoryExists()
{
    return FileExists(SharedMemoryFolder() + LinkName("ctrl"));
}

TEST(Binding, AWrongSizeUsesUpTheOneCallThatALoadingAllows)
{
    {
        LoadedLibrary library;
        EXPECT_EQ(library.GetPointers(547), 0);
        EXPECT_EQ(library.GetPointers(548), 0);
    }
    // Loading the library anew brings back the one call, which the wrong size of 547 had used up
    // before.
    LoadedLibrary reloaded;
    EXPECT_EQ(reloaded.GetPointers(548), 1);
    EXPECT_EQ(+reloaded.table.Magic, 0x5A4C5421u);
    EXPECT_EQ(reloaded.GetPointers(548), 0);
}

TEST(Binding, InitTakesInterfaceVersionsFrom100To199)
{
    const Modeller modeller;
    // The bounds 100 and 199 both pass. A size of 47 is refused even with a good version, and a
    // refusal leaves LibraryVersion at 0.
    for (const auto& [size, version, accepted] :
         {std::tuple{48, 99u, 0}, {48, 100u, 1}, {48, 199u, 1}, {48, 200u, 0}, {47, 100u, 0}}) {
        ZltInitInfo info{};
        info.InterfaceVersion = version;
        EXPECT_EQ(modeller.table.InitZeltoDLL(modeller.table.Instance, size, &info), accepted) << version;
        EXPECT_EQ(info.LibraryVersion, accepted ? 100u : 0u);
    }
}

TEST(Binding, AHostOfAnotherMajorVersionIsRefusedAndCanStillLeave)
{
    FakeHost host("200");
    EXPECT_FALSE(host.IsReady());
    EXPECT_TRUE(host.Quit());
}

TEST(Binding, AProcessThatHasNotAskedBlocksOthersWhileItLives)
{
    FakeHost silent("unbound");
    EXPECT_EQ(LoadedLibrary().GetPointers(), 0);
    EXPECT_TRUE(SharedMemoryExists());

    silent.Kill();
    EXPECT_EQ(LoadedLibrary().GetPointers(), 1);
}

TEST(Binding, TheMemoryGoesWithTheLastProcess)
{
    FakeHost host;
    // The temporary Modeller is gone at the end of this line, but the memory has to stay for the
    // host.
    Modeller().Command(ZLT_RESUME_RELAY);
    EXPECT_TRUE(SharedMemoryExists());
    EXPECT_TRUE(host.Quit());
    EXPECT_FALSE(SharedMemoryExists());
}

TEST(Binding, NobodyElseCanTakeTheNameOfTheMemoryFirst)
{
    const std::string taken = "/dev/shm/" + LinkName("ctrl"); // where any user can make files
    ASSERT_TRUE(std::filesystem::create_directory(taken));
    EXPECT_EQ(LoadedLibrary().GetPointers(), 1);
    std::filesystem::remove(taken);
}

TEST(Binding, AKilledHostDoesNotHinderTheNext)
{
    Modeller modeller;
    FakeHost first;
    ASSERT_EQ(modeller.GetPatiently(), ZLT_DONE);
    first.Kill();
    EXPECT_EQ(modeller.Get(), ZLT_POVRAY_NOT_LOADED);

    FakeHost second;
    EXPECT_EQ(modeller.GetPatiently(), ZLT_DONE);
    modeller.Command(ZLT_START_RENDER);
    EXPECT_TRUE(WaitUntil([&] { return second.Do("services") == "3"; }));
}

TEST(State, RefusalsComeInOrderAndLeaveTheRecordAlone)
{
    Modeller modeller;
    modeller.state.Busy = 77;
    // The size is wrong throughout, so the answers show what is checked before it: a missing host,
    // and later a host that was disabled. The 77 shows that a refusal writes nothing into the
    // record.
    const auto expectBoth = [&](ZltResult result) {
        EXPECT_EQ(modeller.Get(8979), result);
        EXPECT_EQ(modeller.Set(8979), result);
        EXPECT_EQ(modeller.state.Busy, 77u);
    };
    expectBoth(ZLT_POVRAY_NOT_LOADED);
    FakeHost host;
    expectBoth(ZLT_WRONG_SIZE);
    host.Do("select 0");
    expectBoth(ZLT_DISABLED);
}

TEST(State, TextsThatDoNotFitArriveEmptyAndTheListIsCutAt32)
{
    Modeller modeller;
    FakeHost host;
    host.Do("busy " + std::string(256, 'x'));
    host.Do("message " + std::string(255, 'y'));
    host.Do("message " + std::string(256, 'y'));
    // Two messages are there before, and these 38 make 40. The count tells them all, but the list
    // ends at index 31, which holds the text 31.
    for (int i = 2; i < 40; ++i)
        host.Do("message " + std::to_string(i));

    ASSERT_EQ(modeller.GetPatiently(), ZLT_DONE);
    EXPECT_EQ(modeller.state.Busy, 1u);
    EXPECT_EQ(ReadField(modeller.state.Request), "");
    EXPECT_EQ(modeller.state.MessageCount, 40u);
    EXPECT_EQ(ReadField(modeller.state.Messages[0]).size(), 255u);
    EXPECT_EQ(ReadField(modeller.state.Messages[1]), "");
    EXPECT_EQ(ReadField(modeller.state.Messages[31]), "31");
}

TEST(State, ALateAnswerIsTakenUnlessItIsForgotten)
{
    Modeller modeller;
    FakeHost host;
    for (const bool forget : {false, true}) {
        host.Freeze();
        EXPECT_EQ(modeller.Get(), ZLT_NO_ANSWER);
        // The stop is served after the get, and so shows when that has been answered.
        modeller.Command(ZLT_STOP_RENDER);
        host.Thaw();
        ASSERT_TRUE(WaitUntil([&] { return host.Do("services") == (forget ? "44" : "4"); }));

        host.Freeze();
        if (forget)
            modeller.Command(ZLT_FORGET_GET);
        // The host is frozen again, so DONE can come only from the answer it gave after the thaw.
        // ZLT_FORGET_GET gives that answer up.
        EXPECT_EQ(modeller.Get(), forget ? ZLT_NO_ANSWER : ZLT_DONE);
        host.Thaw();
    }
}

TEST(State, AStopRaisedWhileAnotherIsServedIsNotLost)
{
    Modeller modeller;
    FakeHost host;
    host.Do("hold");
    modeller.Command(ZLT_STOP_RENDER);
    // The 4 shows that the first stop is being served and held there, so the second falls into the
    // middle of it.
    EXPECT_TRUE(WaitUntil([&] { return host.Do("services") == "4"; }));
    modeller.Command(ZLT_STOP_RENDER);
    host.Do("release");
    EXPECT_TRUE(WaitUntil([&] { return host.Do("services") == "44"; }));
}

TEST(State, PendingRequestsAreServedAsSetThenStopThenStart)
{
    Modeller modeller;
    FakeHost host;
    host.Freeze();
    modeller.Command(ZLT_START_RENDER);
    modeller.Command(ZLT_STOP_RENDER);
    WriteField(modeller.state.Request, "a.ini");
    EXPECT_EQ(modeller.Set(), ZLT_NO_ANSWER);
    host.Thaw();

    // Waiting for the number of services lets a wrong order show in the next line and not as a
    // timeout.
    ASSERT_TRUE(WaitUntil([&] { return host.Do("services").size() == 3; }));
    EXPECT_EQ(host.Do("services"), "243");
    ASSERT_EQ(modeller.GetPatiently(), ZLT_DONE);
    EXPECT_EQ(ReadField(modeller.state.Request), "a.ini");
}

} // namespace
} // namespace zelto::test
