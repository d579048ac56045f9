/*
 * Checks that the logs write just what their switches allow, and that progress is shown sparingly
 * and can be cancelled. Scopes do the work in both: a TraceScope logs its time when it ends, and a
 * ProgressScope counts steps for a shared Progress.
 */
#include "foundation/Progress.h"
#include "foundation/log/TraceScope.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

TEST(Log, WritesOnlyWhatIsSwitchedOn)
{
    const test::TempFolder home;
    SetLogFolder(home.Path());
    ErrorLog("hidden");
    ErrorLogEnabled = true;
    // The closing backslash keeps the line open, so " two" lands on it. Braces in an argument are
    // printed as they are.
    ErrorLog("one {}\\", "{}");
    ErrorLog(" two");
    TraceLog("hidden");
    TraceLogEnabled = true;
    {
        const TraceScope outer(1, "outer");
        const TraceScope silent(0, "hidden");
        // A scope inside one that is being timed writes nothing, although its level is the same.
        const TraceScope inner(1, "hidden");
    }
    ErrorLogEnabled = TraceLogEnabled = false;

    EXPECT_THAT(test::ReadFile(home.File("Zelto.ERR")),
                testing::MatchesRegex(
                    "\n[*]{18}\nStart at ..:..:.. on [0-9.]{10}\n[*]{18}\none [{][}] two\nouter: [0-9.]+ ms\n"));
}

TEST(Progress, ShowsEachThousandthOnce)
{
    struct Counting : Progress {
        void Show() override { ++shown; }
        int shown = 0;
    } progress;
    {
        ProgressScope scope(progress, 5000, "Working");
        for (int step = 0; step < 6000; ++step)
            scope.Step();
    }
    // 5000 steps make 1000 thousandths of 5 steps, and two more shows come on top. The 1000 steps
    // beyond the total add none.
    EXPECT_EQ(progress.shown, 1002);
}

TEST(Progress, ACancelCountsForOneOperationWithItsParts)
{
    Progress progress;
    {
        const ProgressScope whole(progress, 2, "Whole", "Title");
        progress.Cancel();
        EXPECT_FALSE(ProgressScope(progress, 2, "Piece").Step());
    }
    // The cancelled outer scope has ended, so a new operation starts afresh.
    EXPECT_TRUE(ProgressScope(progress, 2, "Next").Step());
}

} // namespace
} // namespace zelto
