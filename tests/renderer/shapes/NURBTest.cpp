/*
 * Checks NURBS surfaces: evaluation, trimming by polylines and splines, adaptive refinement, and
 * splines mated so that two surfaces meet without a gap. A test creates a surface, adds trims in
 * its uv domain, and measures the polygons by area, count, normals or border points. Tessellation
 * happens when polygons are first asked for and is then kept, so later changes to trims or
 * settings need an explicit tessellation call before they show. The debug text is gathered along
 * the way, since some outcomes are reported only there.
 */
#include "renderer/Inspection.h"
#include "renderer/nurbs/Spline.h"
#include "renderer/support/DebugOutput.h"

#include <set>

namespace vextral::test {
namespace {

using testing::HasSubstr;

class NURBTest : public Inspection {
protected:
    NURBTest()
    {
        // The sink holds a pointer to this fixture, so the destructor has to remove it before the
        // string goes away.
        SetDebugSink([this](std::string_view text) { said += text; });
    }

    ~NURBTest() override { SetDebugSink({}); }

    /// x is u and y is v.
    VxHandle Plane() { return CreateNURB2(scene, 2, 2, 2, 2, nullptr, nullptr, plane); }

    /// u runs round from +x to +y, and v along z.
    VxHandle QuarterCylinder()
    {
        // The coordinates are not multiplied by their weights beforehand. At u = 0.5, x is (0.25 *
        // 1 + 0.5 * w * 1) / (0.5 + 0.5 * w) = 0.7071, which is on the unit circle.
        const double w = std::sqrt(0.5);
        const double points[] = {1, 0, 0, 1, 1, 0, 1, 1, 1, 1, 0, w, 1, 1, 1, w, 0, 1, 0, 1, 0, 1, 1, 1};
        return CreateNURB(scene, 3, 3, 2, 2, nullptr, nullptr, points);
    }

    VxHandle Trimmed(VxHandle surface, double low, double high)
    {
        // A closed square in uv, three numbers per corner, with the first corner repeated at the
        // end.
        const double corners[] = {low, low, 0, high, low, 0, high, high, 0, low, high, 0, low, low, 0};
        AddTrimCurve(scene, surface, 5, corners);
        return surface;
    }

    VxHandle AddTrimSpline(VxHandle surface, int kind, const std::vector<std::array<double, 4>>& points)
    {
        // The arrays lie one after another in the vector, so the spline can read them as a flat
        // run of four numbers per point. There must be at least one point.
        VxHandle spline = CreateSpline(scene, kind, int(points.size()), points[0].data());
        AddNURBTrimCurve(scene, surface, spline);
        return spline;
    }

    /// A straight cubic B-spline along u, with the domain from `start` on.
    VxHandle AddEdge(VxHandle surface, double fromU, double toU, double v, double start)
    {
        // Four knots at the start and four one higher make a single cubic span: start = -1 gives
        // -1 four times and then 0 four times. With evenly spaced points, u then runs linearly
        // with the parameter, which the tests of mates rely on.
        std::vector<double> knots(8, start), points;
        for (int i = 0; i < 4; ++i) {
            knots[4 + i] += 1;
            points.insert(points.end(), {std::lerp(fromU, toU, i / 3.0), v, 0});
        }
        VxHandle spline = CreateNURBSpline2(scene, 4, 4, knots.data(), points.data());
        AddNURBTrimCurve(scene, surface, spline);
        // Ties the spline to the surface it trims, so that a mate can find surface points through
        // it.
        SetSplineNURB(scene, spline, surface);
        return spline;
    }

    double AreaOf(VxHandle surface)
    {
        double area = 0;
        for (const SurfacePolygon& polygon : PolygonsOf(surface))
            area += AreaVector(polygon).Length() / 2;
        return area;
    }

    std::pair<RtVector, RtVector> Evaluate(VxHandle surface, double u, double v)
    {
        // The normal comes back with the length the derivatives give it, so callers normalize it
        // where only its direction counts.
        double p[3], n[3];
        EvaluateNURBPoint(scene, surface, u, v, p, n);
        return {{p[0], p[1], p[2]}, {n[0], n[1], n[2]}};
    }

    // Points are listed with v running fastest: index 1 is (0, 1) and index 2 is (1, 0). One test
    // scales the array in place, so it is not const.
    double plane[12] = {0, 0, 0, 0, 1, 0, 1, 0, 0, 1, 1, 0};
    std::string said;
};

TEST_F(NURBTest, EvaluatesWithinItsDomain)
{
    EXPECT_THAT(Evaluate(QuarterCylinder(), 0.5, 0.5),
                testing::Pair(Is(0.707107, 0.707107, 0.5), Is(-1.171573, -1.171573, 0)));
    // A u of -1 is outside the domain and is taken as 0. The normal is the v derivative crossed
    // with the u derivative, hence -z.
    EXPECT_THAT(Evaluate(Plane(), -1, 0.5), testing::Pair(Is(0, 0.5, 0), Is(0, 0, -1)));

    const double falling[] = {0, 1, 0.5, 2};
    // In turn: an order of 1, an order above the number of points, knots that fall, no points, and
    // counts whose product does not fit an int. The last must be refused before any point is read.
    for (VxHandle bad : {CreateNURB2(scene, 1, 2, 2, 2, nullptr, nullptr, plane),
                         CreateNURB2(scene, 2, 2, 3, 2, nullptr, nullptr, plane),
                         CreateNURB2(scene, 2, 2, 2, 2, nullptr, falling, plane),
                         CreateNURB(scene, 2, 2, 2, 2, nullptr, nullptr, nullptr),
                         CreateNURB2(scene, 2, INT32_MAX, 2, INT32_MAX, nullptr, nullptr, plane)})
        EXPECT_EQ(bad, nullptr);
}

TEST_F(NURBTest, AHintGivesAPoleTheNormalOfItsNeighbours)
{
    const double knots[] = {-7, -7, -6, -6};
    struct Case {
        int hint, moved, onto;
        double u, v;
    };
    // Moving one point onto another shrinks a whole side to a pole. Point 2 is (1, 0) and point 0
    // is (0, 0), so the first case collapses the side at v = -7, where the u derivative and with
    // it the normal become zero.
    for (const auto& [hint, moved, onto, u, v] : {Case{NURB_POLE_V_START, 2, 0, -6.5, -7},
                                                  {NURB_POLE_V_END, 3, 1, -6.5, -6},
                                                  {NURB_POLE_U_START, 1, 0, -7, -6.5},
                                                  {NURB_POLE_U_END, 3, 2, -6, -6.5}}) {
        std::vector<double> points(plane, plane + 12);
        std::copy_n(plane + 3 * onto, 3, &points[3 * moved]);
        VxHandle fan = CreateNURB2(scene, 2, 2, 2, 2, knots, knots, points.data());
        EXPECT_THAT(Evaluate(fan, u, v).second, Is(0, 0, 0));
        SetNURBHint(scene, fan, hint);
        // Hints add up, so passing 0 does not take back the one before.
        SetNURBHint(scene, fan, 0);
        EXPECT_THAT(Evaluate(fan, u, v).second.Normalized(), Is(0, 0, -1)) << hint;
    }
}

TEST_F(NURBTest, TrimsKeepWhatLiesInAnOddNumberOfThemAndLaterOnesWaitToBeAskedFor)
{
    VxHandle surface = Plane();
    TranslatePrim(scene, surface, 0, 0, 3);
    EXPECT_EQ(PolygonsOf(surface).size(), 8u);
    // The surface is already tessellated, so the new trim leaves the area at 1 until the next
    // call.
    EXPECT_DOUBLE_EQ(AreaOf(Trimmed(surface, 0.25, 0.75)), 1);
    TesselateNURB(scene, surface);
    EXPECT_DOUBLE_EQ(AreaOf(surface), 0.25);
    TesselateNURB(scene, Trimmed(surface, 0, 1));
    // The middle square now lies in two trims and drops out, leaving 1 - 0.25. A ray through the
    // middle must miss, and one through the rim must hit.
    EXPECT_DOUBLE_EQ(AreaOf(surface), 0.75);
    EXPECT_EQ(Probe({0.5, 0.5, 0}, {0, 0, 1}).distance, kMiss);
    const Pixel rim = Probe({0.1, 0.6, 0}, {0, 0, 1});
    EXPECT_EQ(rim.distance, 3);
    EXPECT_THAT(rim.Uv(), Is(0.1, 0.6, 0));
    EXPECT_THAT(rim.Normal(), Is(0, 0, -1));
    EXPECT_FALSE(IsInside(surface, {0.1, 0.6, 3}));
    // Uniform tessellation disregards the trims, so the full area is back.
    TesselateNURBUniform(scene, surface);
    EXPECT_DOUBLE_EQ(AreaOf(surface), 1);
    EXPECT_THAT(said,
                testing::ContainsRegex("Tris: [0-9]+, Stack time: [0-9]+, Split time: [0-9]+, Merge: 0\nTotal: "));
}

TEST_F(NURBTest, TheThirdNumbersOfATrimMeanNothing)
{
    VxHandle surface = Plane();
    const double corners[] = {0.25, 0.25, 0, 0.75, 0.25, 9, 0.75, 0.75, 0, 0.25, 0.75, 9, 0.25, 0.25, 0};
    AddTrimCurve(scene, surface, 5, corners);
    EXPECT_DOUBLE_EQ(AreaOf(surface), 0.25);
}

TEST_F(NURBTest, TrimsWithoutAreaAndWeightsOfZeroLeaveNothing)
{
    // Four points with a weight of zero, so no position can be divided out anywhere on the
    // surface.
    const double weightless[16] = {0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 1, 1, 0, 0};
    for (VxHandle empty : {Trimmed(Plane(), 0.5, 0.5), Trimmed(Plane(), 0, NAN),
                           CreateNURB(scene, 2, 2, 2, 2, nullptr, nullptr, weightless),
                           Trimmed(CreateNURB(scene, 2, 2, 2, 2, nullptr, nullptr, weightless), 0, 1)})
        EXPECT_TRUE(PolygonsOf(empty).empty());
    // The four surfaces are all still in the scene, so one ray checks that none of them can be
    // hit.
    EXPECT_FALSE(Nearest({{0.4, 0.5, -1}, {0, 0, 1}}).prim);
    EXPECT_THAT(said, HasSubstr("Trim list is empty?\n"));
}

TEST_F(NURBTest, RefinementFollowsTheAngleUntilTheEdgesAreShortOrTheBudgetIsSpent)
{
    for (const int strategy : {NURB_BISECTION, NURB_QUADRISECTION}) {
        // The trim goes round the whole domain. It cuts nothing away but puts the surface on the
        // adaptive path, where strategy, angle and budget take effect.
        VxHandle surface = Trimmed(QuarterCylinder(), 0, 1);
        SetNURBTesselationStrategy(scene, surface, strategy);
        SetNURBTesselationAngle(scene, surface, 10);
        const auto polygons = PolygonsOf(surface);
        for (const SurfacePolygon& p : polygons)
            for (int i = 0; i < 3; ++i)
                EXPECT_GT(p.v[i].normal.Dot(p.v[(i + 1) % 3].normal), std::cos(10 * kRadiansPerDegree));
        EXPECT_NEAR(AreaOf(surface), kPi / 2, 0.01);

        // Edges that are already short are no longer split, even where the angle would ask for it,
        // so fewer triangles result.
        SetNURBMinTesselationDist(scene, surface, 0.25);
        TesselateNURB(scene, surface);
        EXPECT_LT(PolygonsOf(surface).size(), polygons.size());
        SetNURBTesselationTris(scene, surface, 10);
        TesselateNURB(scene, surface);
        // The budget is not an exact count: with 10 asked for, the result may be 11 to 13.
        EXPECT_NEAR(PolygonsOf(surface).size(), 12, 1);
    }
}

TEST_F(NURBTest, ClonesShareThePointsAndTheSplinesButNotTheCurves)
{
    VxHandle source = Trimmed(Plane(), 0.4, 0.5);
    VxHandle spline =
        AddTrimSpline(source, SPLINE_CLOSED_POLYLINE, {{0.1, 0.1, 5}, {0.9, 0.1, 5}, {0.9, 0.8, 5}, {0.1, 0.8, 5}});
    // Deleted before the first tessellation, so the surface has to keep the spline alive by
    // itself.
    DeleteSpline(scene, spline);
    // The spline encloses 0.8 * 0.7 = 0.56, and the small square of 0.01 inside it counts as a
    // hole. The clone does not take over that square and so keeps the full 0.56.
    EXPECT_NEAR(AreaOf(source), 0.55, 1e-12); // no corner is cut
    VxHandle clone = CreateClone(scene, source);
    TranslatePrim(scene, clone, 5, 0, 0);
    EXPECT_NEAR(AreaOf(clone), 0.56, 1e-12);

    for (double& coordinate : plane)
        coordinate *= 2;
    // The clone sees the doubled points although the source was changed, and it must keep them
    // after the source is deleted. Twice the size in both directions makes four times the area.
    ModifyNURB2Vertices(scene, source, plane);
    DeletePrim(scene, source);
    EXPECT_NEAR(AreaOf(clone), 4 * 0.56, 1e-12);
    EXPECT_THAT(BoundsOf(clone).corner, Is(5.2, 0.2, 0));
}

TEST_F(NURBTest, TheSamplesOfAStraightTrimMakeNoSlivers)
{
    VxHandle surface = QuarterCylinder();
    // Seven points of order 4 need eleven knots. Their uneven spacing makes samples crowd at some
    // places along the straight line.
    const double knots[] = {0, 0, 0, 0, 0.1, 0.3, 0.7, 0.9, 0.9, 0.9, 0.9};
    for (const double u : {0.3, 0.7}) {
        std::vector<double> points;
        for (int i = 0; i < 7; ++i)
            points.insert(points.end(), {u, i / 6.0, 0});
        AddNURBTrimCurve(scene, surface, CreateNURBSpline2(scene, 4, 7, knots, points.data()));
        // The first pass adds the side at v = 0 and the second the one at v = 1. Together with the
        // two lines at u = 0.3 and 0.7 they close a rectangle.
        AddEdge(surface, 0.3, 0.7, u > 0.5, 0);
    }
    // Even with no budget for refinement, the samples along the trims call for more than 20
    // triangles.
    SetNURBTesselationTris(scene, surface, 0);
    const auto polygons = PolygonsOf(surface);
    EXPECT_GT(polygons.size(), 20u);
    for (const SurfacePolygon& p : polygons)
        EXPECT_GT(
            std::fabs((p.v[1].u - p.v[0].u) * (p.v[2].v - p.v[0].v) - (p.v[1].v - p.v[0].v) * (p.v[2].u - p.v[0].u)),
            1e-6);
}

TEST_F(NURBTest, TrimmedWavesNeedFewTrianglesAndHardlyMoreWhenTheyAreJoined)
{
    size_t total[2] = {};
    for (int wave = 2; wave < 14; ++wave) {
        std::vector<double> points;
        for (int i = 0; i < 4; ++i)
            for (int j = 0; j < 4; ++j)
                points.insert(points.end(), {i / 3.0, j / 3.0, std::sin(wave * i + (wave % 3 + 1) * j * j)});
        for (const bool isJoined : {false, true}) {
            DeleteAllPrims(scene);
            VxHandle surfaces[2], edges[2];
            for (const int i : {0, 1}) {
                surfaces[i] = CreateNURB2(scene, 4, 4, 4, 4, nullptr, nullptr, points.data());
                SetNURBTesselationAngle(scene, surfaces[i], 15);
                SetNURBTesselationTris(scene, surfaces[i], 10000);
                edges[i] = AddEdge(surfaces[i], 0, 1, 1, 0);
            }
            // The other three sides of the domain. They start where the edge ends and finish where
            // it begins, so both curves form one loop.
            const double rest[] = {1, 1, 0, 1, 0, 0, 0, 0, 0, 0, 1, 0};
            AddTrimCurve(scene, surfaces[0], 4, rest);
            if (isJoined)
                SetSplineMate(scene, edges[0], edges[1]);
            const size_t count = PolygonsOf(surfaces[0]).size();
            // Half the budget at most, so refinement must have stopped because the angle was met.
            EXPECT_LT(count, 5000u) << wave;
            total[isJoined] += count;
        }
    }
    // Compared as sums over the twelve waves, since a single shape may vary more.
    EXPECT_LT(double(total[1]), 1.3 * double(total[0]));
}

TEST_F(NURBTest, ASpikeInATrimEnclosesNothing)
{
    VxHandle surface = Plane();
    // The outline runs from (1, 0) to the middle and straight back. The last point does not repeat
    // the first, so the closing side is implied.
    const double outline[] = {0, 0, 0, 1, 0, 0, 0.5, 0.5, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0};
    AddTrimCurve(scene, surface, 6, outline);
    EXPECT_DOUBLE_EQ(AreaOf(surface), 1);
}

TEST_F(NURBTest, WithTrimsASurfaceIsAsSmoothAsWithoutThem)
{
    using Form = RtVector (*)(double u, double v);
    const Form waves = [](double u, double v) { return RtVector{u / 2, v / 2, 0.3 * std::sin(1.5 * u) * std::cos(v)}; };
    const Form pipe = [](double u, double v) { return RtVector{std::cos(0.6 * u), 10 * v, std::sin(0.6 * u)}; };
    const Form dome = [](double u, double v) {
        const double radius = std::sin(0.22 * v);
        return RtVector{radius * std::cos(0.7 * u), std::cos(0.22 * v), radius * std::sin(0.7 * u)};
    };
    const double knots[] = {0, 0, 0, 0, 0.2, 0.4, 0.6, 0.8, 1, 1, 1, 1};
    // The lambdas are turned into function pointers once, which is what makes the comparison with
    // dome further down work.
    for (const Form form : {waves, pipe, dome}) {
        std::vector<RtVector> points;
        for (int i = 0; i < 64; ++i)
            points.push_back(form(i / 8, i % 8));
        // Passes the vectors as a flat run of doubles, which needs x, y and z to be the only
        // contents and to lie in that order.
        const auto create = [&] { return CreateNURB2(scene, 4, 8, 4, 8, knots, knots, &points[0].x); };
        VxHandle whole = create(), trimmed = Trimmed(create(), 0, 1);
        // The untrimmed twin, in 100 by 100 even steps, serves as the reference for the true area.
        SetPrimUV(scene, whole, 100, 100);
        // At v = 0 the radius of the dome is zero and its side shrinks to a pole.
        SetNURBHint(scene, trimmed, form == dome ? NURB_POLE_V_START : 0);
        for (const int budget : {300, 5000}) {
            SetNURBTesselationTris(scene, trimmed, budget);
            TesselateNURB(scene, trimmed);
            EXPECT_NEAR(AreaOf(trimmed) / AreaOf(whole), 1, 0.015) << budget;
        }
    }
}

TEST_F(NURBTest, TrimmedSurfacesKeepTheirWavesCreasesAndPulledPoints)
{
    const struct {
        const char* what;
        int order, columns, rows;
        double (*height)(int column, int row);
    } cases[] = {
        {"waves", 4, 65, 4, [](int i, int) { return 1.6 * std::sin(2 * kPi * i / 8); }},
        {"a roof", 2, 5, 5,
         [](int i, int j) {
             return 2.0 * std::min({i, j, 4 - i, 4 - j});
         }},
        {"folds", 2, 5, 5, [](int i, int j) { return double((i + j) % 2); }},
        {"a pulled point", 4, 20, 20, [](int i, int j) { return i == 7 && j == 7 ? 20.0 : 0; }},
    };
    for (const auto& [what, order, columns, rows, height] : cases) {
        std::vector<RtVector> points;
        for (int i = 0; i < columns; ++i)
            for (int j = 0; j < rows; ++j)
                points.push_back({double(i), j * (columns - 1.0) / (rows - 1), height(i, j)});
        const auto create = [&] {
            return CreateNURB2(scene, order, columns, order, rows, nullptr, nullptr, &points[0].x);
        };
        VxHandle whole = create(), trimmed = create();
        // Four steps for each span between knots, so that creases at the knots fall on grid lines.
        SetPrimUV(scene, whole, 4 * (columns - order + 1), 4 * (rows - order + 1));
        // Without knots of its own, the domain runs from 0 to the number of points minus the order
        // plus one: 65 columns of order 4 end at 62.
        const double u = columns - order + 1, v = rows - order + 1;
        const double border[] = {0, 0, 0, u, 0, 0, u, v, 0, 0, v, 0};
        AddTrimCurve(scene, trimmed, 4, border);
        EXPECT_NEAR(AreaOf(trimmed) / AreaOf(whole), 1, 0.015) << what;
    }
}

TEST_F(NURBTest, MatedSplinesGiveBothSurfacesTheSameBorder)
{
    // With 0 both edges run alike. With -1 the lower side's mate runs backwards over [-1, 0], so u
    // = 0.3 is found at -0.3. With 0.5 the domain is shifted and the parameters no longer
    // correspond, so the mates must be reported as not fitting.
    for (const double mateStart : {0.0, -1.0, 0.5}) {
        SCOPED_TRACE(mateStart);
        DeleteAllPrims(scene);
        said.clear();
        VxHandle lower = QuarterCylinder(), upper = QuarterCylinder();
        TranslatePrim(scene, upper, 0.001, 0, 1); // a gap, which the mates close
        SetNURBTesselationAngle(scene, upper, 5); // the newer surface samples first
        VxHandle top = AddEdge(lower, 0, 1, 1, 0), bottom = AddEdge(upper, mateStart < 0, mateStart >= 0, 0, mateStart);
        // These polylines supply the three sides that the mated edges leave open.
        AddTrimSpline(lower, SPLINE_POLYLINE, {{0, 1}, {0, 0}, {1, 0}, {1, 1}});
        AddTrimSpline(upper, SPLINE_POLYLINE, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        SetSplineMate(scene, top, bottom);
        SetSplineMate(scene, bottom, top);

        const auto borderOf = [&](VxHandle surface, double v) {
            std::set<std::pair<long, long>> points;
            for (const SurfacePolygon& polygon : PolygonsOf(surface))
                for (const SurfaceVertex& p : std::span(polygon.v, 3))
                    if (std::fabs(p.v - v) < 1e-9 && p.u > 1e-9 && p.u < 1 - 1e-9)
                        points.emplace(std::lround(p.world_point.x * 1e9), std::lround(p.world_point.y * 1e9));
            return points;
        };
        EXPECT_GE(borderOf(lower, 1).size(), 6u);
        // Equal sets mean the gap of 0.001 has been closed, since unmated borders would differ by
        // that shift in x.
        EXPECT_EQ(borderOf(lower, 1) == borderOf(upper, 0), mateStart != 0.5);
        EXPECT_EQ(said.find("Trims out of tolerance\n") != said.npos, mateStart == 0.5);
        EXPECT_EQ(said.find("Mated splines have different # of points, ") != said.npos, mateStart == 0.5);

        // The mate's surface is gone when the spline is sampled again.
        DeletePrim(scene, upper);
        // Drops the kept samples, so that the next tessellation has to look for the mate's surface
        // again and manage without it.
        UntesselateAllSplines(scene);
        TesselateNURB(scene, lower);
        EXPECT_NEAR(AreaOf(lower), kPi / 2, 0.02);
        // The spline itself outlives its surface but is not sampled any more.
        EXPECT_TRUE(As<Spline>(bottom)->polyline.empty());
    }
}

TEST_F(NURBTest, JoinedSurfacesAreRefinedUpToTheirBorders)
{
    for (const int strategy : {NURB_BISECTION, NURB_QUADRISECTION}) {
        SCOPED_TRACE(strategy);
        DeleteAllPrims(scene);
        VxHandle surfaces[] = {QuarterCylinder(), QuarterCylinder()}, edges[2];
        TranslatePrim(scene, surfaces[1], 0, 0, 1);
        const double degrees[] = {9, 3};
        for (const int i : {0, 1}) {
            // Surface 0 is joined at its v = 1 and surface 1, one higher in z, at its v = 0.
            const double shared = 1 - i, other = i;
            const double rest[] = {1, shared, 0, 1, other, 0, 0, other, 0, 0, shared, 0};
            edges[i] = AddEdge(surfaces[i], 0, 1, shared, 0);
            AddTrimCurve(scene, surfaces[i], 4, rest);
            SetNURBTesselationStrategy(scene, surfaces[i], strategy);
            SetNURBTesselationAngle(scene, surfaces[i], degrees[i]);
        }
        // A separate loop, since both splines must exist before either can be mated.
        for (const int i : {0, 1})
            SetSplineMate(scene, edges[i], edges[1 - i]);
        for (const int i : {0, 1}) {
            const auto polygons = PolygonsOf(surfaces[i]);
            // Staying well below the budget shows that the angles ended the refinement.
            EXPECT_LT(polygons.size(), 1000u) << "the budget";
            for (const SurfacePolygon& p : polygons) {
                EXPECT_GT(AreaVector(p).Length(), 1e-6);
                for (int k = 0; k < 3; ++k)
                    EXPECT_GT(p.v[k].normal.Dot(p.v[(k + 1) % 3].normal), std::cos(degrees[i] * kRadiansPerDegree));
            }
        }
    }
}

} // namespace
} // namespace vextral::test
