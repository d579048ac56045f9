// Short walks with fixed seeds. For another one:
//     ZELTO_WALK_SEED=77 ZELTO_WALK_STEPS=5000 journey_tests --gtest_filter='*Walk*/0'
// With ZELTO_WALK_RENDERS=1 it also starts POV-Ray. ZELTO_WALK_KEEP names a folder for scenes that fail their check.

#include "journey/walk/RandomWalk.h"

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

class RandomWalks : public testing::TestWithParam<int> {};

TEST_P(RandomWalks, BreakNothing)
{
    RandomWalk({.seed = static_cast<unsigned>(NumberFromEnvironment("ZELTO_WALK_SEED", 1) + GetParam()),
                .steps = NumberFromEnvironment("ZELTO_WALK_STEPS", 400),
                .renders = qEnvironmentVariableIsSet("ZELTO_WALK_RENDERS")})
        .Run();
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomWalks, testing::Range(0, 4));

} // namespace
} // namespace zelto::test
