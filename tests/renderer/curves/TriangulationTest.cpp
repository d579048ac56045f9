/*
 * Checks the way from outlines to triangles: SplitPolygon cuts up a single polygon,
 * PrepareContours combines several contours into one region, and JoinContours first links open
 * pieces into closed ones. Regions follow the odd-even rule, so a contour inside another is a hole
 * and one inside that is an island. Most tests compare the summed triangle area with a known one,
 * while CoveredArea also checks that no triangle runs the wrong way. The random tests use fixed
 * seeds, so a failing round can be repeated.
 */
#include "renderer/curves/Contour.h"
#include "renderer/math/Random.h"
#include "renderer/support/DebugOutput.h"

#include <gmock/gmock.h>

namespace vextral::test {
namespace {

using testing::ElementsAre;
using Corners = std::vector<RtVector>;

Corners Square(double x, double y, double side)
{
    return {{x, y, 0}, {x + side, y, 0}, {x + side, y + side, 0}, {x, y + side, 0}};
}

/// The sum of the triangles' areas, none of which may run against `direction`.
double CoveredArea(const Corners& points, const std::vector<IndexTriple>& triangles, double direction = 1)
{
    double sum = 0;
    for (const auto& [a, b, c] : triangles) {
        // The cross product is positive for a counterclockwise triangle, and `direction` is -1
        // where the outline runs clockwise. The sum rises with an overlap and falls with a gap;
        // the small slack below admits flat triangles.
        const double area = (points[b] - points[a]).Cross(points[c] - points[a]).z / 2 * direction;
        EXPECT_GE(area, -1e-12);
        sum += area;
    }
    return sum;
}

// Always expects counterclockwise triangles, since a region's triangles run that way whichever way
// its contours were written.
double CoveredArea(const TriangulatedRegion& region)
{
    Corners points;
    for (const TessVertex& vertex : region.vertices)
        points.push_back(vertex.uvw);
    return CoveredArea(points, region.triangles);
}

TEST(SplitPolygon, CutsAtTheLeftmostCorner)
{
    EXPECT_THAT(SplitPolygon({{0, 0}, {0, 1}, {1, 0}}), ElementsAre(IndexTriple{0, 1, 2}));
    // Corner 0 is cut off by the diagonal from 1 to 3, and the rest follows.
    EXPECT_THAT(SplitPolygon({{0, 0}, {1, 0}, {1, 1}, {0, 1}}),
                ElementsAre(IndexTriple{0, 1, 3}, IndexTriple{1, 2, 3}));
    // Corner 2 at (1, 0) lies inside the triangle of corners 0, 1 and 3, so that triangle cannot
    // be cut off and the diagonal goes from 0 to 2 instead.
    EXPECT_THAT(SplitPolygon({{0, 0}, {3, -1}, {1, 0}, {3, 1}}),
                ElementsAre(IndexTriple{0, 2, 3}, IndexTriple{0, 1, 2}))
        << "towards the concave corner";
}

TEST(SplitPolygon, CoversAlignedOutlinesFromEveryStartInBothDirections)
{
    const struct {
        Corners outline;
        double area;
    } cases[] = {
        {{{0, 0}, {1, 0}, {1, 1}, {2, 1}, {2, 0}, {3, 0}, {3, 3}, {2, 3}, {2, 2}, {1, 2}, {1, 3}, {0, 3}}, 7},
        {{{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}}, 4},
        {{{0, 0}, {3, 0}, {3, 1}, {2, 1}, {2, 2}, {1, 2}, {1, 3}, {0, 3}}, 6},
    };
    for (const auto& [outline, area] : cases) {
        // At 0.3 rounding leaves corners that were in line only nearly so, which a test at right
        // angles would not show.
        for (const double angle : {0.0, 0.3, 1.5707963267948966}) {
            Corners points;
            for (const RtVector& p : outline)
                points.push_back(RtVector{p.x, p.y, 0} * std::cos(angle) + RtVector{-p.y, p.x, 0} * std::sin(angle));
            for (const double direction : {1, -1}) {
                // As many rotations as there are corners bring the list back to its first order,
                // so the reversal below starts from the same outline. The triangles index the
                // current order and have to be measured before the next rotation.
                for (size_t start = 0; start < points.size(); ++start) {
                    const auto triangles = SplitPolygon(points, {});
                    EXPECT_EQ(triangles.size(), points.size() - 2);
                    EXPECT_NEAR(CoveredArea(points, triangles, direction), area, 1e-9);
                    std::ranges::rotate(points, points.begin() + 1);
                }
                std::ranges::reverse(points);
            }
        }
    }
}

TEST(Contours, BridgesAHoleIntoItsOutline)
{
    Corners outer = Square(0, 0, 4);
    std::ranges::reverse(outer);
    const TriangulatedRegion region = PrepareContours({Contour(outer), Contour(Square(1, 1, 2))});
    // The bridge adds three vertices to the eight corners. A single outline of 11 corners then
    // splits into 11 - 2 = 9 triangles, with an area of 16 - 4 = 12.
    EXPECT_EQ(region.vertices.size(), 11u);
    EXPECT_EQ(region.triangles.size(), 9u);
    EXPECT_DOUBLE_EQ(CoveredArea(region), 12);
}

TEST(Contours, CoversRegionsWithRowsOfHolesAndIslands)
{
    Random random(3);
    for (int round = 0; round < 300; ++round) {
        std::vector<Contour> contours;
        double area = 0;
        // Gives the contour a random first corner, direction and place in the list, so that only
        // the geometry can tell an outline from a hole. `share` is what it adds to the expected
        // area, negative for a hole.
        const auto add = [&](Corners corners, double share) {
            std::ranges::rotate(corners, corners.begin() + random.Next() % int(corners.size()));
            if (random.Next() % 2)
                std::ranges::reverse(corners);
            contours.insert(contours.begin() + random.Next() % int(contours.size() + 1), Contour(corners));
            area += share;
        };
        // The corners at (10, 4) and (0, 3) lie in the middle of straight sides and leave the area
        // at 100.
        add({{0, 0}, {10, 0}, {10, 4}, {10, 10}, {0, 10}, {0, 3}}, 100);
        for (const double x : {1, 4, 7}) {
            for (const double y : {1, 4, 7}) {
                // Each cell is 2 wide with a gap of 1 to the next, so the holes stand in rows and
                // columns with many corners level. Case 0 adds an island and falls through to the
                // hole around it, a change of 1 - 4 = -3; a 4 leaves the cell empty.
                switch (random.Next() % 5) {
                case 0: add(Square(x + 0.5, y + 0.5, 1), 1); [[fallthrough]];
                case 1: add(Square(x, y, 2), -4); break;
                case 2: add({{x + 1, y}, {x + 2, y + 1}, {x + 1, y + 2}, {x, y + 1}}, -2); break;
                case 3: add({{x + 2, y}, {x + 1, y + 2}, {x, y + 1}}, -1.5); break;
                }
            }
        }
        ASSERT_NEAR(CoveredArea(PrepareContours(contours)), area, 1e-9) << "round " << round;
        // The checks inside CoveredArea do not end the test by themselves, so this stops at the
        // first round in which one failed.
        ASSERT_FALSE(HasFailure()) << "round " << round;
    }
}

TEST(Contours, HoleMayTouchItsOutline)
{
    // The holes touch the left, right and bottom side with one corner. Each has an area of 2,
    // which leaves 14.
    for (const Corners& hole : {Corners{{0, 2}, {2, 1}, {2, 3}}, {{4, 2}, {2, 1}, {2, 3}}, {{2, 0}, {1, 2}, {3, 2}}})
        EXPECT_DOUBLE_EQ(CoveredArea(PrepareContours({Contour(Square(0, 0, 4)), Contour(hole)})), 14);
}

TEST(Contours, HolesMayMeetInACornerWhereverTheyLieAroundIt)
{
    const Corners rim{{2, 0}, {2, 2}, {0, 2}, {-2, 2}, {-2, 0}, {-2, -2}, {0, -2}, {2, -2}};
    // Each bit of `chosen` stands for one of eight triangles around a middle, so all 256 choices
    // are tried, the same at both middles. Each triangle has an area of 2: for 3 there are four
    // holes and 72 - 8 = 64 remains. Triangles next to each other also share a whole side.
    for (int chosen = 0; chosen < 1 << 8; ++chosen) {
        std::vector<Contour> contours{Contour(Corners{{0, 0}, {12, 0}, {12, 6}, {0, 6}})};
        for (const RtVector& middle : Corners{{3, 3}, {9, 3}})
            for (size_t i = 0; i < 8; ++i)
                if (chosen >> i & 1)
                    contours.emplace_back(Corners{middle, middle + rim[i], middle + rim[(i + 1) % 8]});
        EXPECT_DOUBLE_EQ(CoveredArea(PrepareContours(contours)), 72 - 2 * double(contours.size() - 1)) << chosen;
    }
}

TEST(Contours, LeavesOutWhatTwoThatCrossHaveInCommon)
{
    for (const double by : {1.0, 3.0}) {
        const TriangulatedRegion region = PrepareContours({Contour(Square(0, 0, 4)), Contour(Square(by, by, 4))});
        // The common square counts in neither, so it is taken off twice: by 1 it is 3 × 3 and
        // leaves 32 - 18 = 14.
        EXPECT_DOUBLE_EQ(CoveredArea(region), 32 - 2 * (4 - by) * (4 - by));
    }
}

/// Rectangles in rectangles, which often touch. Returns the area inside an odd number of them.
double AddNested(Random& random, int left, int low, int right, int high, std::vector<Corners>& outlines)
{
    // Gives a value from `from` up to but not including `to`, and needs `to` above `from`, or the
    // remainder would be by zero.
    const auto between = [&](int from, int to) { return from + random.Next() % (to - from); };
    if (right - left > 2 && random.Next() % 2) {
        // Both parts are at least 1 wide. Rectangles on either side of this line may share a piece
        // of it.
        const int middle = between(left + 1, right);
        return AddNested(random, left, low, middle, high, outlines) +
               AddNested(random, middle, low, right, high, outlines);
    }
    if (right - left < 2 || high - low < 2)
        return 0;
    // The second side is at least 1 beyond the first and at most on the frame, so a rectangle is
    // never empty but may touch or fill the frame around it.
    const int x0 = between(left, right), x1 = between(x0, right) + 1, y0 = between(low, high),
              y1 = between(y0, high) + 1;
    const double x[] = {double(x0), double(x1)}, y[] = {double(y0), double(y1)};
    outlines.push_back({{x[0], y[0]}, {x[1], y[0]}, {x[1], y[1]}, {x[0], y[1]}});
    // What lies inside one more rectangle changes from odd to even, hence the minus: 9 × 9 around
    // 3 × 3 around 1 × 1 gives 81 - (9 - 1) = 73.
    return (x1 - x0) * (y1 - y0) - AddNested(random, x0, y0, x1, y1, outlines);
}

TEST(Contours, MayTouchAndShareSidesHoweverTheyAreWritten)
{
    Random random(7);
    for (int round = 0; round < 1000; ++round) {
        std::vector<Corners> outlines;
        const double area = AddNested(random, 0, 0, 9, 9, outlines), angle = round % 3 * 0.4;
        std::vector<Contour> contours;
        for (Corners& corners : outlines) {
            std::ranges::rotate(corners, corners.begin() + random.Next() % 4);
            if (random.Next() % 2)
                std::ranges::reverse(corners);
            // Rounding moves each corner by up to half a millionth, so sides that were shared at
            // an angle no longer match exactly. The tolerance of 1e-4 allows for that.
            for (RtVector& p : corners) // with six digits, as they are typed
                p = {std::round((p.x * std::cos(angle) - p.y * std::sin(angle)) * 1e6) / 1e6,
                     std::round((p.x * std::sin(angle) + p.y * std::cos(angle)) * 1e6) / 1e6, 0};
            contours.insert(contours.begin() + random.Next() % int(contours.size() + 1), Contour(corners));
        }
        double covered = 0;
        const TriangulatedRegion region = PrepareContours(contours);
        // Adds signed areas instead of calling CoveredArea, which would report a sliver that
        // rounding has turned over.
        for (const auto& [a, b, c] : region.triangles)
            covered += (region.vertices[b].uvw - region.vertices[a].uvw)
                           .Cross(region.vertices[c].uvw - region.vertices[a].uvw)
                           .z /
                       2;
        ASSERT_NEAR(covered, area, 1e-4) << "round " << round;
    }
}

TEST(Contours, DropsWhatCannotBeTriangulatedAndTellsOfDuplicates)
{
    std::string lines;
    SetDebugSink([&](std::string_view text) { lines += text; });
    // The first contour keeps four corners once its repeated and closing points are gone. The
    // others have too few corners, a coordinate that is not a number or is beyond the range of a
    // float, or no points at all.
    const TriangulatedRegion region = PrepareContours({
        Contour(Corners{{0, 0}, {1, 0}, {1, 0}, {1, 1}, {0, 1}, {0, 0}}),
        Contour(Corners{{5, 5}, {6, 6}, {5, 5}}),
        Contour(Corners{{5, 5}, {NAN, 6}, {7, 5}}),
        Contour(Corners{{5, 5}, {1e39, 6}, {7, 5}}),
        Contour(),
    });
    // The sink holds a reference to `lines`; taking it away here also keeps the next call from
    // adding to them.
    SetDebugSink(nullptr);
    EXPECT_EQ(region.vertices.size(), 4u);
    EXPECT_DOUBLE_EQ(CoveredArea(region), 1);
    EXPECT_EQ(lines, "Original: 5, Remaining: 3, Deleted: 1\n");

    // Two triangles are the bare outline, so the hole was left out.
    EXPECT_EQ(PrepareContours({Contour(Square(0, 0, 1e7)), Contour(Square(1, 1, 1))}).triangles.size(), 2u)
        << "a hole too far from its outline";
}

TEST(Contours, JoinsOpenEndsInEitherDirection)
{
    // Three pieces meet at (0, 0), and the gap of 0.00005 at (1, 0) is within the tolerance. The
    // last piece is left over as an open spur and adds no area.
    std::vector<Contour> contours{Contour(Corners{{0, 0}, {1, 0}}), Contour(Corners{{1, 1}, {1, 0.00005}}),
                                  Contour(Corners{{0, 0}, {0, 1}, {1, 1}}), Contour(Corners{{0, 0}, {-1, 0}})};
    JoinContours(contours, 1e-4);
    ASSERT_EQ(contours.size(), 2u);
    EXPECT_TRUE(contours[0].closed);
    // A joint that kept only (1, 0.00005) would lose 0.000025 of the area, far more than is
    // allowed here.
    EXPECT_NEAR(CoveredArea(PrepareContours(contours)), 1, 1e-9);
}

TEST(Contours, JoinsPiecesInEveryOrder)
{
    const Corners pieces[] = {
        {{0, 0}, {2, -1}, {4, 0}}, {{4, 0}, {5, 2}, {4, 4}}, {{4, 4}, {2, 5}, {0, 4}}, {{0, 4}, {-1, 2}, {0, 0}}};
    // Has to start in rising order, or next_permutation would end before it had gone through all
    // 24.
    std::array order{0, 1, 2, 3};
    do {
        std::vector<Contour> contours;
        for (const int piece : order) {
            contours.emplace_back(pieces[piece]);
            // Reverses two of the four pieces, and which two changes with the order.
            if (order[piece] % 2)
                std::ranges::reverse(contours.back().points);
        }
        JoinContours(contours, 1e-4);
        EXPECT_EQ(contours.size(), 1u);
        // A square of 16 with a triangle of base 4 and height 1 on each side: 16 + 4 × 2 = 24.
        EXPECT_DOUBLE_EQ(CoveredArea(PrepareContours(contours)), 24) << testing::PrintToString(order);
    } while (std::ranges::next_permutation(order).found);
}

TEST(Contours, ClosedOnesStayApartWhereTheyTouch)
{
    // Both repeat their first point at the end and so are closed already. Joining them at (0, 0)
    // would leave one contour instead of two.
    std::vector<Contour> contours{Contour(Corners{{0, 0}, {1, 0}, {1, 1}, {0, 0}}),
                                  Contour(Corners{{0, 0}, {-1, 0}, {-1, 1}, {0, 0}})};
    JoinContours(contours, 1e-4);
    EXPECT_EQ(contours.size(), 2u);
    EXPECT_DOUBLE_EQ(CoveredArea(PrepareContours(contours)), 1);
}

} // namespace
} // namespace vextral::test
