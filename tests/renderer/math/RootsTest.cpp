#include "renderer/math/Roots.h"
#include "renderer/math/Random.h"

#include <gmock/gmock.h>

namespace vextral {
namespace {

using Values = std::vector<double>;
using Solver = int (*)(const double*, double*, double, double);
using namespace testing;

template <int degree>
int Sturm(const double* c, double* roots, double lo, double hi)
{
    return PolySolve(degree, c, roots, lo, hi);
}

Values Solve(Solver solver, const Values& c, double lo, double hi)
{
    Values roots(c.size() - 1);
    roots.resize(solver(c.data(), roots.data(), lo, hi));
    return roots;
}

/// The polynomial `c` times (t - root) for each root.
Values WithRoots(Values c, const Values& roots)
{
    for (const double root : roots) {
        c.push_back(0);
        for (size_t i = c.size() - 1; i > 0; --i)
            c[i] -= root * c[i - 1];
    }
    return c;
}

TEST(Roots, ComeInTheOrderOfTheirFormulaWithinTheInterval)
{
    const struct {
        Solver solver;
        Values c;
        double lo, hi;
        Values roots;
    } cases[] = {
        {SolveLinear, {2, -4}, 0, 2, {2}},
        {SolveLinear, {0, -4}, -9, 9, {}},
        {SolveQuadratic, {1, -3, 2}, 0, 10, {2, 1}},
        {SolveQuadratic, {1, -3, 2}, 2, 10, {2}},
        {SolveQuadratic, {1, -2, 1}, 0, 10, {1}},
        {SolveQuadratic, {1, 0, 1}, -9, 9, {}},
        {SolveQuadratic, {0, 2, -4}, 0, 10, {2}},
        {SolveCubic, {1, -6, 11, -6}, 0, 10, {1, 3, 2}},
        {SolveCubic, {-2, 12, -22, 12}, 1.5, 2.5, {2}},
        {SolveCubic, {1, 0, 0, -8}, 0, 10, {2}},
        {SolveCubic, {1, -6, 12, -8}, 0, 10, {2}},
        {SolveQuarticFerrari, {1, -6, 11, -6, 0}, -1, 4, {0, 1, 3, 2}},
        {SolveQuarticDescartes, {0, 1, -6, 11, -6}, 0, 4, {1, 3, 2}},
        {SolveQuarticFerrari, {1, 0, 0, 0, -1}, -2, 2, {-1, 1}},
        {Sturm<4>, {1, 0, 0, 0, -1}, -2, 2, {-1, 1}},
        {Sturm<4>, {1, -6, 11, -6, 0}, -1, 4, {0, 1, 3, 2}},
        {Sturm<4>, WithRoots({1}, {1, 2, 3, 5}), 0, 4, {1, 2, 3}}, // the bisection lands on roots
        {Sturm<4>, {0, 0, 0, 0, 0}, -1, 1, {}},
        {Sturm<7>, WithRoots({-3}, {-3, -1, 0.5, 1, 2, 4, 7}), -2, 1e6, {-1, 0.5, 1, 2, 4, 7}},
        {Sturm<17>, Values(18, 1), -9, 9, {}},
    };
    for (const auto& c : cases)
        EXPECT_THAT(Solve(c.solver, c.c, c.lo, c.hi), Pointwise(DoubleNear(1e-8), c.roots)) << "case " << &c - cases;
}

TEST(Roots, CubicWithADoubleRootKeepsItsSingleOne)
{
    Random random;
    for (int i = 0; i < 20000; ++i) {
        const double twice = random.NextSigned() * 5.1, once = random.NextSigned() * 5.3;
        ASSERT_THAT(Solve(SolveCubic, WithRoots({1}, {twice, twice, once}), -9, 9), Contains(DoubleNear(once, 1e-4)));
    }
}

TEST(Roots, AllThreeQuarticSolversFindPlantedRoots)
{
    Random random;
    for (int i = 0; i < 3000; ++i) {
        const double scale = i % 3 ? 1 : 30;
        Values roots{random.NextSigned() * 3.1 * scale};
        while (roots.size() < (i % 2 ? 4u : 2u))
            roots.push_back(roots.back() + (1.1 + random.NextSigned()) * scale);
        const Values c = WithRoots(i % 2 ? Values{-2} : Values{1, random.NextSigned() * scale, scale * scale}, roots);
        for (const Solver solver : {SolveQuarticFerrari, SolveQuarticDescartes, Sturm<4>}) {
            Values found = Solve(solver, c, -1000, 1000);
            std::ranges::sort(found);
            ASSERT_THAT(found, Pointwise(DoubleNear(2e-3 * scale), roots)) << "polynomial " << i;
        }
    }
}

TEST(Roots, ScreeningZeroesOnlyWhatIsTiny)
{
    Values c{1, 0, -1};
    EXPECT_TRUE(ScreenCoefficients(2, c.data()));
    EXPECT_EQ(c, (Values{1, 0, -1}));
    c = {1e-9, 1e-3, 1e9};
    EXPECT_TRUE(ScreenCoefficients(2, c.data()));
    EXPECT_EQ(c, (Values{0, 1e-3, 1e9}));
    c = {1e-9, 1, 1};
    EXPECT_FALSE(ScreenCoefficients(2, c.data()));
}

TEST(Roots, OfRaysAndBinomials)
{
    const Ray ray{{1, 2, -5}, {0, 0, 2}};
    double roots[2];
    ASSERT_EQ(RayQuadricRoots(ray, {1, 1, 0, 0, 1, 0, 0, 1, 0, -16}, roots, 0, 9), 2);
    EXPECT_THAT(roots, ElementsAre(4, 1));
    ASSERT_EQ(RayPlaneRoot(ray, {1, 0, 1, -2}, roots, 0, 9), 1);
    EXPECT_EQ(roots[0], 3);
    EXPECT_THAT((std::vector{Binomial(14, 7), Binomial(16, 2), Binomial(5, 5), Binomial(3, 4), Binomial(-1, 0),
                             Binomial(99, 50)}),
                ElementsAre(3432, 120, 1, 0, 0, 0));
}

} // namespace
} // namespace vextral
