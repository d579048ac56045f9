/*
 * Checks the borders that FindRegion draws around weighted outlines, under a rule that either
 * counts the outlines around a point or sums their weights. BorderOf flattens the result into
 * plain corner lists and checks which way each line runs; AreaWithin and Encloses then measure
 * those lists by their own arithmetic. The tests go from fixed shapes with known areas to a
 * numerically awkward set and random scribbles, while NodeTable's merging of near points is tested
 * by itself.
 */
#include "geometry/outlines/OutlineRegion.h"
#include "geometry/outlines/NodeTable.h"

#include <gtest/gtest.h>
#include <random>

namespace zelto {
namespace {

using Corners = std::vector<PlanePoint>;
using enum RegionRule;

// Sums half the cross product of each side's ends, so the sign tells the direction: a 4 by 4
// square at the origin gives (0 + 16 + 16 + 0) / 2 = 16 counter-clockwise and -16 clockwise. Holes
// therefore subtract themselves when lines are added up.
double AreaWithin(const Corners& corners)
{
    double area = 0;
    for (size_t i = 0; i < corners.size(); ++i)
        area += corners[i].Cross(corners[(i + 1) % corners.size()]) / 2;
    return area;
}

// Follows a ray from the point towards greater x and flips the answer at each side it crosses, so
// the direction of the corners has no influence.
bool Encloses(const Corners& corners, const PlanePoint& point)
{
    bool isInside = false;
    for (size_t i = 0; i < corners.size(); ++i) {
        const PlanePoint &a = corners[i], &b = corners[(i + 1) % corners.size()];
        // Counting an end at the point's own height as below makes a corner shared by two sides
        // count properly, and skips level sides, which would divide by zero.
        if ((a.y <= point.y) != (b.y <= point.y))
            isInside ^= b.x + (a.x - b.x) * (point.y - b.y) / (a.y - b.y) > point.x;
    }
    return isInside;
}

/// The lines of a region's border. The first of each part must run counter-clockwise, the others clockwise.
std::vector<Corners> BorderOf(std::span<const PlaneOutline> outlines, RegionRule rule)
{
    std::vector<Corners> lines;
    for (const RegionPart& part : FindRegion(outlines, rule)) {
        for (const auto& line : part) {
            Corners& corners = lines.emplace_back();
            // The start of each piece is enough, since both helpers join the last corner to the
            // first.
            for (const BorderPiece& piece : line)
                corners.push_back(piece.from);
            EXPECT_EQ(AreaWithin(corners) > 0, &line == &part[0]);
        }
    }
    return lines;
}

Corners Oblong(double x, double y, double width, double height)
{
    return {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
}

TEST(NodeTable, TakesWhatLiesNearForTheSameWhereverItLies)
{
    NodeTable nodes(0.01);
    for (const double x : {0.05, 0.16, -0.16, 5.0}) {
        const int node = nodes.Add({x, 0.05});
        for (const double step : {-0.009, 0.0, 0.009})
            EXPECT_EQ(nodes.Add({x + step, 0.05}), node) << x;
        // 0.02 away is beyond the tolerance of 0.01, so this must be a new node.
        EXPECT_NE(nodes.Add({x, 0.07}), node);
    }
}

TEST(OutlineRegion, HoldsWhatItsRuleSaysWhereOutlinesMeet)
{
    const Corners square = Oblong(0, 0, 4, 4);
    const struct {
        const char* what;
        std::vector<PlaneOutline> outlines;
        size_t lines; // by the odd count
        // Areas under OddCount and PositiveSum. In "crossing", 16 and 8 overlap by 2: the odd
        // count drops the overlap from both, 16 + 8 - 4 = 20, while the sum keeps it once, 22.
        double odd, sum;
    } cases[] = {
        {"nothing", {}, 0, 0, 0},
        {"a hole", {{square}, {Oblong(1, 1, 2, 2), -1}}, 2, 12, 12},
        {"crossing", {{square}, {Oblong(3, 1, 4, 2)}}, 2, 20, 22},
        {"a shared side", {{square}, {Oblong(4, 0, 1, 4)}}, 1, 20, 20},
        {"a part of a side, a hair off", {{square}, {Oblong(4 + 1e-6, 1, 1, 2)}}, 1, 18, 18},
        {"a door", {{square}, {Oblong(1, 0, 1, 2), -1}}, 1, 14, 14},
        {"a common corner", {{square}, {Oblong(4, 4, 1, 1)}}, 2, 17, 17},
        {"a hole that touches its outline", {{square}, {{{0, 2}, {2, 1}, {2, 3}}, -1}}, 1, 14, 14},
        {"the same again", {{square}, {square}}, 0, 0, 16},
        {"a bow tie", {{{{0, 0}, {2, 2}, {2, 0}, {0, 2}}}}, 2, 2, 2},
        {"corners twice and in a row", {{{{0, 0}, {1, 0}, {1, 0}, {4, 0}, {4, 4}, {0, 4}, {0, 2}}}}, 1, 16, 16},
        {"there and back", {{{{0, 0}, {4, 0}, {4, 4}, {4, 0}}}}, 0, 0, 0},
        {"a mere point", {{{{1, 1}, {1, 1}, {1, 1}}}, {square}}, 1, 16, 16},
        {"a hair off, and a speck elsewhere",
         {{square}, {Oblong(4 + 1e-6, 1, 1, 2)}, {Oblong(2, 6, 0.01, 0.01)}},
         2,
         18,
         18},
        {"one that reaches between two others",
         {{{{1, 5}, {-1, 6}, {3, 3}}}, {{{2, 5}, {1, 6}, {1, 7}}}, {{{4, 5}, {3, 4}, {6, 6}}}},
         3,
         2,
         2},
        {"a hole that ends at the height where two others cross",
         {{Oblong(3.4, 0.9, 4, 4)},
          {{{5.4, 3.4}, {5.4, 2.4}, {5.9, 4.4}}, -1},
          {{{5.9, 3.4}, {5.9, 4.4}, {5.4, 4.4}}, -1},
          {{{4.9, 3.4}, {4.9, 3.9}, {3.9, 2.4}}, -1}},
         4,
         15.3333,
         15.2917},
        {"a thin wall far away", {{Oblong(1e5, 0, 4.996, 4)}, {Oblong(1e5 + 1, 1, 3.9905, 2), -1}}, 2, 12.003, 12.003},
    };
    // Taken by value, because the corners are moved in place below.
    for (auto [what, outlines, lines, odd, sum] : cases) {
        // The shifts add up on the same corners, so 0 has to come first for the second pass to lie
        // at exactly 1000.
        for (const double moved : {0.0, 1000.0}) {
            SCOPED_TRACE(testing::Message() << what << ", moved by " << moved);
            for (PlaneOutline& outline : outlines) {
                for (PlanePoint& corner : outline.corners)
                    corner = {corner.x + moved, corner.y - moved};
            }
            // The area alone would miss the speck: its 0.0001 is below the tolerance used further
            // down, so only the number of lines shows whether it survived.
            EXPECT_EQ(BorderOf(outlines, OddCount).size(), lines);
            for (const auto& [rule, area] : {std::pair(OddCount, odd), {PositiveSum, sum}}) {
                double covered = 0;
                for (const Corners& line : BorderOf(outlines, rule))
                    covered += AreaWithin(line);
                EXPECT_NEAR(covered, area, 1e-3);
            }
        }
    }
}

TEST(OutlineRegion, CutsASideOnceWhereItsPiecesAllButMeet)
{
    std::vector<PlaneOutline> outlines{
        {{{-331.25, 143.75}, {418.75, -137.5}, {200, 418.75}, {-206.25, -243.75}}},
        {{{187.5, 375}, {-375, -68.75}, {-400, -93.75}}},
        {{{381.25, -237.5}, {93.75, 450}, {375, 300}, {443.75, 37.5}, {112.5, 468.75}, {-468.75, 237.5}}},
        {{{312.5, 256.25}, {75, -343.75}}}};
    // Far from the origin, doubles have fewer digits left for the fraction, which makes the
    // computed crossings coarser.
    for (PlaneOutline& outline : outlines) {
        for (PlanePoint& corner : outline.corners)
            corner.x += 10000;
    }
    double area = 0;
    for (const Corners& line : BorderOf(outlines, OddCount))
        area += AreaWithin(line);
    EXPECT_NEAR(area, 268'990, 10);
}

TEST(OutlineRegion, HoldsTheRightPointsOfAnyScribble)
{
    // The fixed seed repeats the same sequence of numbers on each run, so a failing round can be
    // found again.
    std::mt19937 random(5);
    const auto below = [&](int end) { return static_cast<int>(random() % end); };
    for (int round = 0; round < 500; ++round) {
        // A grid of only 2 to 10 steps makes shared corners and overlapping sides frequent; the
        // multiples of 1e-8 added to x below make some of them miss by a hair.
        const int size = 2 + below(9);
        std::vector<PlaneOutline> outlines(1 + below(5));
        for (PlaneOutline& outline : outlines) {
            // -1, 0 or 1. An outline of weight 0 still matters to OddCount but not to PositiveSum.
            outline.weight = below(3) - 1;
            for (int corner = 3 + below(6); corner > 0; --corner)
                outline.corners.push_back({below(size) + below(3) * 1e-8, below(size) * 1.0});
        }
        for (const RegionRule rule : {OddCount, PositiveSum}) {
            const std::vector<Corners> border = BorderOf(outlines, rule);
            for (int i = 0; i < 20; ++i) {
                // Steps this fine seldom land on the coarse grid of corners, where inside and
                // outside would be a matter of rounding.
                const PlanePoint point{size * (below(9973) + 0.5) / 9973, size * (below(9967) + 0.5) / 9967};
                int count = 0, sum = 0;
                for (const auto& [corners, weight] : outlines) {
                    count += Encloses(corners, point);
                    sum += Encloses(corners, point) * weight;
                }
                const auto lines =
                    std::ranges::count_if(border, [&](const Corners& line) { return Encloses(line, point); });
                // An outer line turns the point inside and a hole in it turns it outside again, so
                // an odd number of lines around the point means that the region holds it.
                ASSERT_EQ(lines % 2 != 0, rule == OddCount ? count % 2 != 0 : sum > 0) << round;
            }
        }
    }
}

} // namespace
} // namespace zelto
