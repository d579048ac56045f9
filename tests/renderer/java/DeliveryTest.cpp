/*
 * Checks the conversion of float colours to ARGB, drawing into a canvas, and the throttling of
 * notifications. The canvas draws straight into a vector that the tests read, and a plain
 * reference walk tells which pixels a segment must set. Taking the dirty rectangle also clears it,
 * so the order of draws and takes matters. The throttle runs on a clock that the test sets by
 * hand, so nothing waits.
 */
#include "renderer/java/ArgbCanvas.h"
#include "renderer/java/NotificationThrottle.h"

#include <gmock/gmock.h>

#include <climits>
#include <cmath>
#include <limits>
#include <random>

using namespace vextral::java;
using namespace std::chrono_literals;

namespace {

TEST(JavaColors, AComponentBecomesAByte)
{
    constexpr float kInfinity = std::numeric_limits<float>::infinity(), kNan = std::numeric_limits<float>::quiet_NaN();
    // The bytes fit scaling by 256, dropping the fraction and stopping at 255: 0.99 gives 253.44
    // and so 253, where a factor of 255 would give 252. A NaN follows its sign bit, to 255 or 0.
    const std::pair<float, uint32_t> cases[] = {{0, 0},           {-0.0f, 0},
                                                {-1, 0},          {1e-40f, 0},
                                                {0.003f, 0},      {1 / 256.f, 1},
                                                {0.5f, 128},      {0.99f, 253},
                                                {1, 255},         {2, 255},
                                                {kInfinity, 255}, {-kInfinity, 0},
                                                {kNan, 255},      {std::copysign(kNan, -1.f), 0}};
    for (const auto& [value, byte] : cases)
        EXPECT_EQ(ToByte(value), byte) << value;
    const float orange[] = {1, 0.5f, 0};
    EXPECT_EQ(ToArgb(orange), 0xFFFF8000);
}

struct JavaCanvas : testing::Test {
    static constexpr int kWidth = 12, kHeight = 9;
    // Must stay before canvas: members are initialised in order, and canvas takes the address of
    // this buffer.
    std::vector<uint32_t> pixels = std::vector<uint32_t>(kWidth * kHeight);
    ArgbCanvas canvas{pixels.data(), kWidth, kHeight};

    /// Bresenham's walk, step by step from one end to the other.
    static std::vector<uint32_t> Walked(int x, int y, int x1, int y1)
    {
        std::vector<uint32_t> result(kWidth * kHeight);
        const auto plot = [&] {
            if (x >= 0 && x < kWidth && y >= 0 && y < kHeight)
                result[y * kWidth + x] = 1;
        };
        const auto walk = [&](int& along, int end, int& across, int acrossEnd) {
            const int a = 2 * std::abs(end - along), b = 2 * std::abs(acrossEnd - across);
            const int step = end < along ? -1 : 1, acrossStep = acrossEnd < across ? -1 : 1;
            // The condition plots before it tests, so the end pixel is drawn too and a single
            // point gives one pixel. From (0, 0) to (4, 2), a is 8, b is 4 and d starts at 0,
            // which gives (0, 0), (1, 1), (2, 1), (3, 2), (4, 2).
            for (int d = b - a / 2; plot(), along != end; along += step, d += b)
                if (d >= 0) {
                    across += acrossStep;
                    d -= a;
                }
        };
        std::abs(y1 - y) < std::abs(x1 - x) ? walk(x, x1, y, y1) : walk(y, y1, x, x1);
        return result;
    }
};

TEST_F(JavaCanvas, TellsOnceWhatHasChanged)
{
    canvas.SetPixel(-1, 0, 1);
    canvas.SetPixel(kWidth, 0, 1);
    canvas.SetPixel(0, kHeight, 1);
    canvas.DrawSegment(-5, -1, 20, -1, 1);
    EXPECT_EQ(canvas.TakeDirtyRectangle(), std::nullopt);

    canvas.DrawSegment(5, 7, 9, 7, 1);
    EXPECT_EQ(std::ranges::count(pixels, 1u), 5);
    // Right and bottom are exclusive: pixels 5 to 9 in row 7 end at 10 and 8.
    EXPECT_EQ(canvas.TakeDirtyRectangle(), (PixelRectangle{5, 7, 10, 8}));

    canvas.SetPixel(3, 1, 1);
    canvas.SetPixel(1, 4, 1);
    EXPECT_EQ(canvas.TakeDirtyRectangle(), (PixelRectangle{1, 1, 4, 5}));
    EXPECT_EQ(canvas.TakeDirtyRectangle(), std::nullopt);
}

TEST_F(JavaCanvas, ASegmentThatIsCutKeepsItsPixels)
{
    std::mt19937 random(1);
    std::uniform_int_distribution place(-15, 25);
    for (int round = 0; round < 5000; ++round) {
        const int x0 = place(random), y0 = place(random), x1 = place(random), y1 = place(random);
        std::ranges::fill(pixels, 0);
        canvas.DrawSegment(x0, y0, x1, y1, 1);
        ASSERT_EQ(pixels, Walked(x0, y0, x1, y1)) << x0 << ' ' << y0 << ' ' << x1 << ' ' << y1;
    }
}

TEST_F(JavaCanvas, TheLongestSegmentStaysWithinTheImage)
{
    // This span does not fit an int, so the reference walks a short diagonal with the same pixels
    // in the image. The dirty rectangle is the bounding box cut to the image, all 12 columns,
    // though the diagonal touches only columns 0 to 8.
    canvas.DrawSegment(INT_MIN, INT_MIN, INT_MAX, INT_MAX, 1);
    EXPECT_EQ(pixels, Walked(0, 0, 20, 20));
    EXPECT_EQ(canvas.TakeDirtyRectangle(), (PixelRectangle{0, 0, kWidth, kHeight}));
}

TEST(JavaThrottle, ReadsTheClockAtEveryTenthPollAndNotifiesOnceInASlot)
{
    auto now = 1000ms;
    int readings = 0;
    std::atomic<uint64_t> polls = 0;
    NotificationThrottle throttle([&] { return ++readings, now; }, polls);
    const auto notificationsIn = [&](int count) {
        int notifications = 0;
        while (count--)
            notifications += throttle.Poll();
        return notifications;
    };

    readings = 0;
    now = 1200ms;
    EXPECT_EQ(notificationsIn(9), 0);
    EXPECT_EQ(readings, 0);
    EXPECT_EQ(notificationsIn(1), 1);
    now = 1399ms;
    EXPECT_EQ(notificationsIn(20), 0);
    now = 1400ms;
    EXPECT_EQ(notificationsIn(20), 1);
    // One reading comes from the first ten polls and two from each later twenty. 1200 to 1399 ms
    // is one slot, and 1400 opens the next.
    EXPECT_EQ(readings, 5);
}

} // namespace
