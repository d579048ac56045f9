/*
 * Pins the numbers that the random generator, the noise and the shading functions give, so that a
 * change in them shows up here. Expected values are constants or small formulas built on Noise3. A
 * Random made without arguments starts the same sequence each time, which the skip test relies on.
 * Several outputs hold a marker before the call, to tell a written result from an untouched one.
 */
#include "renderer/Studio.h"

#include "renderer/math/Random.h"
#include "renderer/textures/Noise.h"

#include <cstring>

namespace vextral::test {
namespace {

TEST(Random, GivesItsSequenceAndSkipsWithinIt)
{
    Random random;
    for (const int expected : {41, 18467, 6334, 26500, 19169})
        EXPECT_EQ(random.Next(), expected);
    // Five numbers are gone before the loop, so Skip(5) must lead to the sixth; from there both
    // sides advance by one a round.
    for (int drawn = 5; drawn < 3000; ++drawn) {
        Random skipped;
        skipped.Skip(drawn);
        ASSERT_EQ(skipped.Next(), random.Next());
    }
}

TEST(Noise, KeepsItsLattice)
{
    const auto& permutation = NoiseTables::Get().permutation;
    EXPECT_EQ(std::ranges::count(permutation, 0), 2);
    EXPECT_EQ(std::ranges::count(permutation, 112), 0);
    EXPECT_NEAR(Noise3({0.3, 1.7, -2.2}), 0.6247002871, 1e-8);
    // Shifts by multiples of 512 leave the noise unchanged, here +512 in x and -1024 in z.
    EXPECT_NEAR(Noise3({0.3 + 512, 1.7, -2.2 - 1024}), 0.6247002871, 1e-7);
    EXPECT_NEAR(Noise3({383.5, 383.4, 383.3}), 0.2790407564, 1e-8);
    // 1e300 and NaN fit no integer, and converting them to one is undefined, yet the result must
    // stay finite.
    for (const double far : {1e300, -3e7, double(NAN)})
        EXPECT_TRUE(std::isfinite(Noise3({far, 0, 0})));
}

TEST(Noise, SumsOctaves)
{
    const RtVector p{0.3, 1.7, -2.2};
    const double point[3] = {p.x, p.y, p.z};
    double value = 9, vector[3] = {9, 9, 9};
    fnoise(point, 3, 0.25, 0, &value);
    dnoise(point, vector, 3, 0.25, 0);
    EXPECT_EQ(value, 0);
    EXPECT_THAT(vector, testing::Each(0));

    fnoise(point, 3, 0.25, 2, &value);
    // The divisor is half the sum of the weights, (1 + 0.25) / 2 = 0.625: the most that the
    // deviations from 0.5 can reach while the noise lies in 0 to 1.
    EXPECT_DOUBLE_EQ(value, (std::fabs(Noise3(p) - 0.5) + std::fabs(Noise3(p * 3) - 0.5) / 4) / 0.625);
    dnoise(point, vector, 3, 0.25, 2);
    const auto sum = [](const RtVector& q) { return Noise3(q) + Noise3(q * 3) / 4; };
    EXPECT_THAT(std::bit_cast<RtVector>(vector),
                Is(RtVector{sum(p), sum({p.y, p.z, p.x}), sum({p.z, p.x, p.y})}.Normalized()));

    // Octaves at equal weight do not fade, and 1.001 to the 1000th is only about 2.7, so equal
    // sums point to a limit on the octave count.
    double most;
    fnoise(point, 1.001, 1, INT32_MAX, &most);
    fnoise(point, 1.001, 1, 1000, &value);
    EXPECT_EQ(most, value);
}

TEST(Shapers, GiveTheirCurves)
{
    const auto rampOf = +[](double, double t, double* out) { ramp(t, out); };
    const auto sawtoothOf = +[](double, double t, double* out) { sawtooth(t, out); };
    // The sawtooth values are twice the distance to the nearest whole number: 1.9 is 0.1 away from
    // 2 and gives 0.2.
    const struct {
        decltype(&bias) shaper;
        double parameter, t, expected;
    } cases[] = {{bias, 0.25, 0.5, 0.25},   {bias, 0.5, 0.3, 0.3},       {bias, 0, 0.3, 0},     {bias, 1, 1e-9, 1},
                 {gain, 0.25, 0.25, 0.1},   {gain, 0.25, 0.75, 0.5},     {gain, 0.25, 0.5, 0},  {gain, 0.5, 0.8, 0.8},
                 {rampOf, 0, -0.25, 0.75},  {rampOf, 0, 3.75, 0.75},     {rampOf, 0, -1e-9, 0}, {sawtoothOf, 0, 0.5, 1},
                 {sawtoothOf, 0, 1.9, 0.2}, {sawtoothOf, 0, -0.25, 0.5}, {sawtoothOf, 0, -3, 0}};
    for (const auto& c : cases) {
        double value = -1;
        c.shaper(c.parameter, c.t, &value);
        EXPECT_NEAR(value, c.expected, 1e-12) << "case " << &c - cases;
    }
}

TEST(Emboss, ShadesTheInsideOnly)
{
    // Heights rising to the right face a light from -x, and heights rising down the rows face +y,
    // so +y points up the image. A light from behind gives 0, and depth 0 writes nothing.
    const struct {
        int stepRight, stepDown, depth;
        RtVector light;
        int expected;
    } cases[] = {{0, 0, 1, {0, 0, 1}, 255},      {0, 0, 1, {0.8, 0, 0.6}, 153}, {40, 0, 8, {-1, 0, 0}, 199},
                 {40, 0, 8, {1, 0, 0}, 0},       {0, 40, 8, {0, 1, 0}, 199},    {0, 40, 8, {0, 0, 1}, 158},
                 {16000, 0, 8, {-1, 0, 0}, 254}, {40, 0, 0, {0, 0, 1}, 7}};
    for (const auto& c : cases) {
        uint8_t narrow[5][5], out[2][5][5], *narrowRows[5], *outRows[2][5];
        uint16_t wide[5][5], *wideRows[5];
        std::memset(out, 7, sizeof out);
        for (int y = 0; y < 5; ++y) {
            for (int x = 0; x < 5; ++x)
                narrow[y][x] = uint8_t(wide[y][x] = uint16_t(x * c.stepRight + y * c.stepDown));
            narrowRows[y] = narrow[y];
            wideRows[y] = wide[y];
            outRows[0][y] = out[0][y];
            outRows[1][y] = out[1][y];
        }
        emboss16(5, 5, wideRows, c.depth, c.light.x, c.light.y, c.light.z, outRows[0]);
        emboss(5, 5, narrowRows, c.depth, c.light.x, c.light.y, c.light.z, outRows[1]);
        // Steps of 16000 do not fit the narrow bytes, so only emboss16 is compared there; steps of
        // 40 reach 160 at most.
        for (int form = 0; form < (c.stepRight < 64 ? 2 : 1); ++form)
            for (int y = 0; y < 5; ++y)
                for (int x = 0; x < 5; ++x)
                    ASSERT_EQ(out[form][y][x], x % 4 && y % 4 ? c.expected : 7) << "case " << &c - cases;
    }
}

} // namespace
} // namespace vextral::test
