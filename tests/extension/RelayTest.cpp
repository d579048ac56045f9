/*
 * Checks what the library passes on from a rendering host to the modeller's window. A FakeHost is
 * told to set pixels or raise events, and the Modeller's list shows which messages and bytes
 * arrived. A pixel in a new row is what sends off the row before it, so the tests end with one
 * extra row that is never announced itself. The last two tests cover a modeller that holds a line
 * back or dies.
 */
#include "extension/Modeller.h"
#include "support/FakeHost.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Received = Modeller::Received;
using Bytes = std::vector<std::uint8_t>;

TEST(Relay, ALineIsAnnouncedWhenTheNextRowBegins)
{
    Modeller modeller;
    FakeHost host;
    modeller.Command(ZLT_RESUME_RELAY);

    host.Do("assign 0 7 1 0.5 0");
    host.Do("assign 1 7 0 0 1");
    EXPECT_THAT(modeller.received, IsEmpty());
    // 1.1 * 255 is 280.5, and its whole part 280 wraps to 24 in a byte; -0.1 gives -25.5, rounded
    // down to -26, which is 230.
    host.Do("assign 10 8 1.1 -0.1 0.2"); // not clamped
    host.Do("assign 5000 9 1 1 1");
    // Columns 5000 and -1 leave no color behind: after the line announced as 9 comes one of 4096
    // zero pixels, announced as 11.
    host.Do("assign -1 10 1 1 1");
    host.Do("assign 0 11 1 1 1");

    Bytes fromColumn10(30);
    fromColumn10.insert(fromColumn10.end(), {24, 230, 51});
    EXPECT_THAT(modeller.received, ElementsAre(Received{1, 8, {0xFF, 0x7F, 0, 0, 0, 0xFF}},
                                               Received{1, 9, fromColumn10}, Received{1, 11, Bytes(3 * 4096)}));
}

TEST(Relay, TheHostsVersionPicksTheCallback)
{
    // Both callbacks are fed the same rows with different colors, so the bytes tell which one was
    // heard: plot for 100, assign for 101. The 259 arrives as 3, its low byte.
    for (const auto& [version, line] : {std::pair{"100", Bytes{1, 2, 3}}, {"101", Bytes{255, 255, 255}}}) {
        Modeller modeller;
        FakeHost host(version);
        modeller.Command(ZLT_RESUME_RELAY);
        for (const char* command : {"plot 0 0 1 2 259", "assign 0 0 1 1 1", "plot 0 1 0 0 0", "assign 0 1 0 0 0"})
            host.Do(command);
        EXPECT_THAT(modeller.received, ElementsAre(Received{1, 1, line})) << version;
    }
}

TEST(Relay, StartAndEndReachAWindowThatGetsNoLines)
{
    Modeller modeller;
    FakeHost host;
    const auto render = [&] {
        modeller.received.clear();
        // Host events 1 and 2 arrive as 2 and 3 with their argument unchanged. Row 1 stays
        // unannounced because no later row follows.
        for (const char* command : {"event 1 0", "assign 0 0 1 1 1", "assign 0 1 1 1 1", "event 2 5"})
            host.Do(command);
        return modeller.received;
    };

    EXPECT_THAT(render(), IsEmpty());
    modeller.Command(ZLT_RESUME_RELAY);
    for (int again = 0; again < 2; ++again) // the start drops the pixel that the last render left
        EXPECT_THAT(render(), ElementsAre(Received{2, 0}, Received{1, 1, {255, 255, 255}}, Received{3, 5}));
    modeller.Command(ZLT_SUSPEND_RELAY);
    EXPECT_THAT(render(), IsEmpty());

    // A window set through the state hears of start and end without having asked for lines.
    modeller.state.Window = modeller.window.GetToken();
    modeller.Set();
    EXPECT_THAT(render(), ElementsAre(Received{2, 0}, Received{3, 5}));

    modeller.Command(ZLT_RESUME_RELAY);
    host.Do("select 0");
    EXPECT_THAT(render(), IsEmpty());
}

TEST(Relay, TheWaitForALineThatIsNeverTakenEnds)
{
    using Way = std::function<void(Modeller&)>;
    for (const Way& giveUp : std::initializer_list<Way>{
             [](Modeller& m) { m.Command(ZLT_STOP_RENDER); },
             [](Modeller& m) { m.Command(ZLT_SUSPEND_RELAY); },
             [](Modeller& m) { m.table.ReleaseZeltoDLL(m.table.Instance); },
         }) {
        Modeller modeller;
        FakeHost host;
        // The first line is kept, so the host's next new row has to wait. Begin sends that command
        // without waiting for its answer.
        modeller.releasesLines = false;
        modeller.Command(ZLT_RESUME_RELAY);
        host.Do("assign 0 0 1 1 1");
        host.Begin("assign 0 1 1 1 1");
        ASSERT_TRUE(WaitUntil([&] { return !modeller.received.empty(); }));
        ASSERT_EQ(modeller.GetPatiently(), ZLT_DONE); // is answered meanwhile
        QCoreApplication::processEvents();
        EXPECT_FALSE(host.HasAnswered());

        giveUp(modeller);
        EXPECT_NO_THROW(host.Answer());
    }
}

TEST(Relay, AModellerKilledInMidLineLetsTheHostGoOn)
{
    FakeHost host;

    const pid_t child = fork();
    if (child == 0) {
        // Takes the connection of the first line, and never answers.
        LoadedLibrary library;
        library.GetPointers();
        // The child listens under the name made from its own process id, so the library can
        // connect to it although no window exists.
        const WindowToken token = WindowToken(getpid());
        const LocalSocket window = LocalSocket::Listen(WindowSocketName(token));
        library.table.CommandZelto(library.table.Instance, ZLT_RESUME_RELAY, &token);
        // Stopping tells the parent, through WUNTRACED, that the relay has been requested. SIGCONT
        // later lets the child go on to wait for the connection.
        raise(SIGSTOP);
        window.WaitForInput(std::chrono::seconds(60));
        // SIGKILL ends the child without destructors, so the library gets no chance to sign off.
        raise(SIGKILL);
    }
    waitpid(child, nullptr, WUNTRACED);
    EXPECT_EQ(host.Do("select 1"), "POV-Ray and Zelto are connected. (2)");
    kill(child, SIGCONT);

    for (const char* command : {"assign 0 1 1 1 1", "assign 0 2 1 1 1", "assign 0 3 1 1 1", "event 2 0"})
        host.Do(command);
    waitpid(child, nullptr, 0);
    EXPECT_EQ(host.Do("select 1"), "Zelto is not running. (1)");
}

} // namespace
} // namespace zelto::test
