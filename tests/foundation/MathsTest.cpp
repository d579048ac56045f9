/*
 * Checks the matrix and vector helpers against known results and by undoing what was composed.
 * Vectors are rows, multiplied from the left, so in a product the left matrix acts first. A
 * default Matrix4 is the identity, which the inverse checks rely on.
 */
#include "foundation/Maths.h"
#include "support/VectorMatchers.h"

#include <gtest/gtest.h>
#include <random>

namespace zelto {
namespace {

Vector3 RandomVector(std::mt19937& random, double size)
{
    std::uniform_real_distribution<double> value(-size, size);
    return {value(random), value(random), value(random)};
}

TEST(Maths, RotationsTurnClockwise)
{
    const struct {
        void (*rotate)(Matrix4&, double);
        Vector3 from, to;
    } cases[] = {
        {MatRotateX, {0, 1, 0}, {0, 0, -1}},
        {MatRotateY, {0, 0, 1}, {-1, 0, 0}},
        {MatRotateZ, {1, 0, 0}, {0, -1, 0}},
    };
    for (const auto& [rotate, from, to] : cases) {
        Matrix4 whole, inSteps;
        rotate(whole, 90);
        // A rotation is added to what the matrix already holds, so 70 and then 20 degrees equal
        // 90.
        rotate(inSteps, 70);
        rotate(inSteps, 20);
        EXPECT_EQ(from * whole, to);
        EXPECT_TRUE(test::NearlySame(whole, inSteps));
    }
}

TEST(Maths, AxisRotationTurnsCounterClockwise)
{
    Matrix4 m;
    // The two points give just a direction, here +z; the axis acts as if it ran through the
    // origin, or the result would be shifted.
    MatAxisRotation(m, {5, 5, 1}, {5, 5, 4}, 90);
    EXPECT_TRUE((Vector3(1, 0, 0) * m).NearlyEquals({0, 1, 0}));
}

TEST(Maths, DecomposeAndInvertUndoCompose)
{
    std::mt19937 random(1);
    for (int round = 0; round < 300; ++round) {
        Vector3 rotation = RandomVector(random, 360);
        // At 90 degrees about y the other two angles are no longer unique, so the check compares
        // recomposed matrices, not angles.
        if (round % 5 == 0)
            rotation.y = round % 2 ? 90 : -90;
        const Matrix4 m = MatCompose(RandomVector(random, 10), rotation, RandomVector(random, 1000));

        Decomposition parts;
        ASSERT_TRUE(MatDecompose(m, parts));
        EXPECT_TRUE(test::NearlySame(MatCompose(parts.scale, parts.rotation, parts.translation), m)) << round;
        EXPECT_TRUE(parts.shear.NearlyEquals({}));

        Matrix4 inverse = m;
        // Input and output are the same object, which MatInvert must allow.
        ASSERT_TRUE(MatInvert(inverse, inverse));
        EXPECT_TRUE(test::NearlySame(m * inverse, {})) << round;
    }
}

TEST(Maths, OnlyFlatMatricesAreSingular)
{
    const Matrix4 flat = MatCompose({1, 1, 1}, {10, 20, 30}, {}) * MatCompose({1, 0, 1}, {33, 44, 55}, {1, 2, 3});
    Matrix4 out;
    Decomposition parts;
    EXPECT_FALSE(MatInvert(flat, out));
    // A failed inversion leaves the identity in out.
    EXPECT_EQ(out, Matrix4{});
    EXPECT_FALSE(MatDecompose(flat, parts));
    // The determinant is about 1e-27, yet the matrix is not flat: being singular may not be judged
    // by absolute size.
    EXPECT_TRUE(MatInvert(MatCompose(Vector3(1e-9), {10, 20, 30}, Vector3(1e9)), out));
}

TEST(Maths, BoundsHoldTheTransformedCorners)
{
    Vector3 min(-1, -2, 0), max(1, 4, 3);
    // Scaling comes first, then rotation, then the move. The turn maps (x, y) to (y, -x), so x
    // becomes -2..4 plus 10, or 8..14, y becomes -1..1, and z becomes 0..3 times -2, or -6..0.
    TransformBounds(min, max, MatCompose({1, 1, -2}, {0, 0, 90}, {10, 0, 0}));
    EXPECT_EQ(min, Vector3(8, -1, -6));
    EXPECT_EQ(max, Vector3(14, 1, 0));
}

TEST(Maths, EdgeCasesOfAnglesAndAxes)
{
    // Rounding can push the cosine slightly past -1, which must still give pi and not NaN.
    EXPECT_NEAR(AngleBetween({0.1, 0.1, 0.1}, {-0.3, -0.3, -0.3}), kPi, 1e-7);
    EXPECT_EQ(AngleBetween({}, {1, 0, 0}), 0);
    EXPECT_NEAR(AngleOf(0, -1), 270, 1e-9);
    // Adding 360 to so small a negative angle rounds to 360 itself, which lies outside the range.
    EXPECT_LT(AngleOf(1, -1e-300), 360);
    EXPECT_EQ(DominantAxis({2, -2, 1}), Vector3(0, -2, 0));
    // On a tie the later axis wins, and the component keeps its sign.
    EXPECT_EQ(DominantAxis({2, -2, 2}), Vector3(0, 0, 2));
    // 0.74 / 0.5 is 1.48, rounded to 1 step; -0.76 / 0.5 is -1.52, rounded to -2 steps. A step of
    // 0 leaves z alone.
    EXPECT_EQ(SnapToGrid({0.74, -0.76, 0.3}, 0.5, 0.5, 0), Vector3(0.5, -1, 0.3));
}

} // namespace
} // namespace zelto
