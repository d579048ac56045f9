#include "foundation/WindowPlacement.h"

#include <gtest/gtest.h>

namespace zelto {
namespace {

TEST(WindowPlacement, CentresAndThenKeepsOnTheScreen)
{
    const QRect screen(10, 20, 800, 600);
    EXPECT_EQ(CenterWindowOver(QRect(100, 100, 50, 50), QRect(0, 0, 61, 21)), QRect(95, 114, 61, 21));
    EXPECT_EQ(ClampWindowToScreen(screen, QRect(790, -5, 100, 50)), QRect(710, 20, 100, 50));
    EXPECT_EQ(ClampWindowToScreen(screen, QRect(300, 300, 900, 700)), screen);
}

} // namespace
} // namespace zelto
