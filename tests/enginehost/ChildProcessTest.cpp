#include "enginehost/render/ChildProcess.h"

#include "support/Waiting.h"

#include <gtest/gtest.h>

#include <sys/resource.h>
#include <unistd.h>

namespace zelto {
namespace {

TEST(ChildProcess, LowersThePriorityOfTheProgramAndNotItsOwn)
{
    constexpr int kNicest = 19;
    const int own = getpriority(PRIO_PROCESS, 0);
    if (own == kNicest)
        GTEST_SKIP() << "There is no lower priority.";

    ChildProcess child;
    child.LowerPriority(1); // nothing runs yet
    const std::string script = "until [ $(nice) -gt " + std::to_string(own) + " ]; do sleep 0.01; done";
    ASSERT_TRUE(child.Start({"/bin/sh", "-c", script}, {"/", STDERR_FILENO}));
    child.LowerPriority(1);

    ASSERT_TRUE(test::WaitUntil([&] { return child.Poll().has_value(); }));
    EXPECT_EQ(child.Poll(), 0);
    EXPECT_EQ(getpriority(PRIO_PROCESS, 0), own);
}

} // namespace
} // namespace zelto
