/*
 * Checks the lines and numbers of the grid and the label of the frame rate as plain values,
 * without painting anything.
 */
#include "views/overlay/FrameRate.h"
#include "views/overlay/GridOverlay.h"
#include "views/projection/PaneProjection.h"

#include <QStringList>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

TEST(Grid, NumbersAndWeightsFollowTheStep)
{
    const GridOverlay side({ViewType::Side, 400, 300, {{0, -1.2, -1}, {9, 2.4, 9}}}, GridSpacing{0.5, 1});
    QStringList numbers;
    // The weight picks a character from " m0", so "1.0m" is the number 1.0 on a line of weight 1.
    // The columns of the side view run from positive to negative.
    for (const GridOverlay::Line& line : side.GetColumns())
        numbers << side.GetNumber(line) + " m0"[(int(line.weight))];
    EXPECT_EQ(numbers.join('|').toStdString(), "1.0m|0.5 |0.00|-0.5 |-1.0m");

    const GridOverlay tiny({ViewType::Top, 400, 300, {{}, Vector3(1e-6)}}, std::nullopt);
    EXPECT_EQ(tiny.GetNumber(tiny.GetColumns().at(1)), "1.0E-07");
    EXPECT_EQ(tiny.GetColumns().at(1).weight, GridOverlay::Weight::Minor);
}

TEST(Grid, LockedGridLosesItsNumbersThenItsLines)
{
    EXPECT_TRUE(GridOverlay({}, GridSpacing{5, 0}).HasNumbers());
    EXPECT_FALSE(GridOverlay({}, GridSpacing{1, 0}).HasNumbers());
    // At spacing 1 the 51 lines remain without numbers; at 0.2 they go too.
    EXPECT_EQ(GridOverlay({}, GridSpacing{1, 0}).GetColumns().size(), 51U);
    EXPECT_TRUE(GridOverlay({}, GridSpacing{0.2, 1}).GetColumns().empty());
}

TEST(FrameRate, LabelAppearsLateAndSuitsTheSpeed)
{
    // 1000 / 15 is 66.67, shown as 66: the fraction is cut off, not rounded.
    for (const auto& [milliseconds, label] :
         {std::pair(15.0, "0009 (66fps)"), {40.0, "0009 (25.0fps)"}, {1000.0, "0009 (1.0 secs/f)"}}) {
        FrameRate rate;
        for (int frame = 0; frame < 9; ++frame) {
            EXPECT_TRUE(rate.GetLabel().isEmpty());
            rate.AddFrame(milliseconds);
        }
        EXPECT_EQ(rate.GetLabel().toStdString(), label);
    }
}

} // namespace
} // namespace zelto::test
