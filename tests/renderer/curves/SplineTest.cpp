/*
 * Checks how curves are evaluated, limited and refused: those through points run by chord length,
 * B-splines by their knots. The tests build each curve with the public create functions, take the
 * Spline behind the handle, and compare Evaluate with positions worked out by hand or with
 * differences of nearby points. The curves live in the fixture's scene, which is freed when the
 * test ends.
 */
#include "renderer/nurbs/Spline.h"
#include "renderer/Studio.h"
#include "renderer/api/Handles.h"

namespace vextral::test {
namespace {

class SplineTest : public Studio {
protected:
    // Passes four numbers per point; the 7 in fourth place shows up in no expected position. The
    // result is dereferenced without a check, so the kind must be from 0 to 6.
    const Spline& Through(int kind, const std::vector<RtVector>& points)
    {
        std::vector<double> numbers;
        for (const RtVector& p : points)
            numbers.insert(numbers.end(), {p.x, p.y, p.z, 7});
        return *As<Spline>(CreateSpline(scene, kind, int(points.size()), numbers.data()));
    }

    const std::vector<RtVector> hook{{0, 0, 0}, {1, 0, 0}, {1, 3, 0}};
    const std::vector<RtVector> square{{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
};

TEST_F(SplineTest, TheParameterFollowsTheChordsAndClampsOrWraps)
{
    // The chords of the hook are 1 and 3 long, so 0.25 of the total of 4 is its corner, whatever
    // the curve does in between.
    for (const int open : {0, 2, 3, 5, 6}) {
        EXPECT_THAT(Through(open, hook).Evaluate(0.25), Is(1, 0, 0));
        EXPECT_THAT(Through(open, hook).Evaluate(-0.5), Is(0, 0, 0));
        EXPECT_THAT(Through(open, hook).Evaluate(1.5), Is(1, 3, 0));
        EXPECT_THAT(Through(open, {{0, 0, 0}, {4, 0, 0}}).Evaluate(0.25), Is(1, 0, 0));
    }
    EXPECT_THAT(Through(SPLINE_POLYLINE, hook).Evaluate(0.5), Is(1, 1, 0));
    // Distance 0.5 is the middle of the first chord, where the four points weigh -1, 9, 9 and -1
    // sixteenths. The missing point before the start counts as (-1, 0, 0), which gives x = (1 + 0
    // + 9 - 1) / 16 = 0.5625 and y = -3 / 16.
    EXPECT_THAT(Through(SPLINE_CATMULL_ROM, hook).Evaluate(0.125), Is(0.5625, -0.1875, 0));
    // -0.125 wraps to 0.875, which is 3.5 along the perimeter of 4 and so halfway down the closing
    // side. 1.875 wraps to the same place.
    EXPECT_THAT(Through(SPLINE_CLOSED_POLYLINE, square).Evaluate(-0.125), Is(0, 0.5, 0));
    EXPECT_THAT(Through(SPLINE_CLOSED_CATMULL_ROM, square).Evaluate(1.875), Is(-0.125, 0.5, 0));
}

TEST_F(SplineTest, CurvesWithoutLengthAreTheirFirstPoint)
{
    for (int kind = 0; kind < 7; ++kind) {
        EXPECT_THAT(Through(kind, {}).Evaluate(0.5), Is(0, 0, 0));
        // Equal points have a total chord length of zero, which cannot serve as a divisor.
        for (const size_t count : {1, 2, 4})
            EXPECT_THAT(Through(kind, std::vector(count, RtVector{1, 2, 3})).Evaluate(0.5), Is(1, 2, 3));
    }
}

TEST_F(SplineTest, ACubicLeavesAlongItsChordAndBendsWithoutJumps)
{
    constexpr double kStep = 1e-5;
    for (const int kind : {2, 5, 6}) {
        const Spline& cubic = Through(kind, {{0, 0, 0}, {1, 0, 0}, {1, 3, 0}, {1, 3, 4}});
        EXPECT_THAT(cubic.Evaluate(kStep).Normalized(), Is(1, 0, 0, 1e-3));
        // The second difference approximates the second derivative. It samples t, t + h and t +
        // 2h, so a negative h looks only at the piece before a joint and a positive one only at
        // the piece after it.
        const auto bend = [&](double t, double h) {
            return (cubic.Evaluate(t) - cubic.Evaluate(t + h) * 2 + cubic.Evaluate(t + 2 * h)) * (1 / (h * h));
        };
        // The chords are 1, 3 and 4 long, which puts the inner joints at 1/8 and 4/8.
        for (const double joint : {0.125, 0.5})
            EXPECT_THAT(bend(joint, kStep), Is(bend(joint, -kStep), 0.1));
    }
}

TEST_F(SplineTest, BSplinesFollowTheirKnotsAndWeights)
{
    const double knots[] = {2, 2, 2, 4, 4, 4}, arc[] = {1, 0, 0, 1, 1, 1, 0, std::sqrt(0.5), 0, 1, 0, 1};
    // Order 3 with three points needs six knots. The middle weight, cos 45°, makes the curve an
    // exact quarter of the unit circle, with points given unmultiplied by their weights.
    const Spline& quarter = *As<Spline>(CreateNURBSpline(scene, 3, 3, knots, arc));
    for (double t = 2; t <= 4; t += 0.25) {
        RtVector tangent;
        const RtVector point = quarter.Evaluate(t, &tangent);
        EXPECT_NEAR(point.Length(), 1, 1e-12);
        EXPECT_THAT(tangent, Is((quarter.Evaluate(t + 1e-7) - point) * 1e7, 1e-5));
    }
    EXPECT_THAT(quarter.Evaluate(4), Is(0, 1, 0));
    EXPECT_THAT(quarter.Evaluate(1), Is(0, 0, 0));

    // Unclamped: towards the ends of the knots the shares no longer add up to 1.
    const double even[] = {0, 1, 2, 3, 4, 5, 6}, points[] = {8, 0, 0, 0, 8, 0, 0, 0, 8, 8, 8, 8};
    const Spline& uniform = *As<Spline>(CreateNURBSpline2(scene, 3, 4, even, points));
    // Halfway into the first knot span only the first point has a share, 0.5² / 2 = 0.125 of 8. At
    // 2.5 the shares are 0.125, 0.75 and 0.125.
    EXPECT_THAT(uniform.Evaluate(0.5), Is(1, 0, 0));
    EXPECT_THAT(uniform.Evaluate(2.5), Is(1, 6, 1));
    EXPECT_THAT(uniform.Evaluate(4.5), Is(6, 6, 7));
}

TEST_F(SplineTest, TheDomainCanBeLimitedAndBadCurvesAreRefused)
{
    const double rising[] = {1, 1, 3, 3}, falling[] = {0, 2, 1, 3}, endless[] = {0, 0, 1, HUGE_VAL}, points[8] = {};
    VxHandle spline = CreateNURBSpline(scene, 2, 2, rising, points);
    // The limit is cut to the knots' own range: 0 to 2 within 1 to 3 leaves 1 to 2.
    LimitSplineDomain(scene, spline, 0, 2);
    SetSplineMate(scene, spline, view);
    double start = 0, end = 0;
    GetSplineDomain(scene, spline, &start, &end);
    EXPECT_EQ(std::pair(start, end), std::pair(1.0, 2.0));
    EXPECT_FALSE(As<Spline>(spline)->Mate());
    EXPECT_EQ(DeleteSpline(scene, spline), 1);
    EXPECT_EQ(DeleteSpline(scene, spline), 0);

    // In turn: kinds on either side of 0 to 6, a negative count, no points, order 1, fewer points
    // than the order, knots that fall, an infinite knot, and no knots.
    for (VxHandle bad :
         {CreateSpline(scene, 7, 2, points), CreateSpline(scene, -1, 2, points), CreateSpline(scene, 0, -2, points),
          CreateSpline(scene, 0, 2, nullptr), CreateNURBSpline(scene, 1, 2, rising, points),
          CreateNURBSpline(scene, 3, 1, rising, points), CreateNURBSpline(scene, 2, 2, falling, points),
          CreateNURBSpline2(scene, 2, 2, endless, points), CreateNURBSpline2(scene, 2, 2, nullptr, points)})
        EXPECT_EQ(bad, nullptr);
}

} // namespace
} // namespace vextral::test
