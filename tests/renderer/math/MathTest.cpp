/*
 * Checks transforms, matrices, coordinates, sine tables and a priority queue against values worked
 * out by hand. Mappings are also taken there and back, but a round trip alone would miss an error
 * that both directions share, hence the fixed results beside it. The queue runs next to a multiset
 * that predicts its contents. Each test builds its own objects, so the tests do not depend on
 * their order.
 */
#include "renderer/Studio.h"

#include "renderer/math/PolarCoordinates.h"
#include "renderer/math/Random.h"
#include "renderer/math/RtBoundingBox.h"
#include "renderer/math/Transform.h"
#include "renderer/math/TrigTables.h"
#include "renderer/spare/FastInvSqrt.h"
#include "renderer/support/Pqueue.h"

namespace vextral::test {
namespace {

TEST(Transform, MapsAsItsKindSaysAndBack)
{
    const RtVector p{1, 2, 3};
    // In a product the left transform acts first: scaling (1, 2, 3) by (-1, 2, 1) gives (-1, 4,
    // 3), and moving that by 5 gives (4, 4, 3). One mirroring flips and two cancel. The second
    // shear flips as well, because its determinant is 1 - 2 * 2 = -3. The last axis is a hair
    // longer than 1, where acos of its z would be NaN.
    const struct {
        Transform transform;
        RtVector expected;
        bool flipped = false;
    } cases[] = {
        {Transform::MakeRotation({M_PI / 2, 0, 0}), {1, -3, 2}},
        {Transform::MakeRotation({0, M_PI / 2, 0}), {3, 2, -1}},
        {Transform::MakeRotation({M_PI / 2, 0, M_PI / 2}), {3, 1, 2}},
        {Transform::MakeAxisRotation({2, 2, 2}, 2 * M_PI / 3), {3, 1, 2}},
        {Transform::MakeScale({-1, 2, 1}) * Transform::MakeTranslation({5, 0, 0}), {4, 4, 3}, true},
        {Transform::MakeScale({-1, 1, 1}) * Transform::MakeScale({1, -1, 1}), {-1, -2, 3}},
        {Transform::MakeShear(0.1, 0.2, 0.3, 0.4, 0.5, 0.6), {3.1, 3.9, 4}},
        {Transform::MakeShear(2, 0, 2, 0, 0, 0), {5, 4, 3}, true},
        {Transform::MakeAngleShear(45, {0, 5, 0}, {3, 0, 0}), {3, 2, 3}},
        {Transform::Align({-1, 0, -3}, {0, 1, 0}, 7, 4), {0, 0, 0.5}},
        {Transform::Align({}, {0, 0, -1 - 2e-16}, 1, 3), {1, -2, -1}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const Transform& t = c.transform;
        EXPECT_THAT(t.TransformPoint(p), Is(c.expected));
        EXPECT_THAT(t.InverseTransformPoint(c.expected), Is(p));
        EXPECT_EQ(t.IsFlipped(), c.flipped);
        // (3, 0, -1) is perpendicular to p and must stay so under scales and shears, where a
        // normal needs the inverse transpose and not the matrix used for vectors.
        EXPECT_NEAR(t.TransformNormal(p).Dot(t.TransformVector({3, 0, -1})), 0, 1e-12) << "normals stay upright";
        EXPECT_THAT(t.InverseTransformNormal(t.TransformNormal(p)), Is(p));
    }
}

TEST(BoundingBox, FollowsATransformAndBack)
{
    const Transform turn = Transform::MakeRotation({0, 0, M_PI / 2});
    const BoundingBox turned = TransformBoundingBox({{}, {1, 2, 3}}, &turn);
    EXPECT_THAT(turned.corner, Is(-2, 0, 0));
    EXPECT_THAT(turned.size, Is(2, 1, 3));
    EXPECT_THAT(InverseTransformBoundingBox(turned, turn).Upper(), Is(1, 2, 3));
}

TEST(RtMatrix, InvertsAllButSingularOnes)
{
    Random random;
    RtMatrix matrix;
    for (auto& row : matrix.m)
        for (double& value : row)
            value = random.NextSigned();
    RtMatrix inverse = matrix;
    ASSERT_TRUE(inverse.Invert());
    EXPECT_THAT(TransformPointHomogeneous(TransformPointHomogeneous({1, 2, 3}, matrix), inverse), Is(1, 2, 3));

    // The limit itself counts as singular. After a failure the entry reads 1, not the 1e-30 put
    // in; after a success it is 1 / 2e-30 = 5e29.
    for (const double determinant : {1e-30, 2e-30}) {
        RtMatrix tiny;
        tiny[1][1] = determinant;
        EXPECT_EQ(tiny.Invert(), determinant > 1e-30);
        EXPECT_DOUBLE_EQ(tiny[1][1], determinant > 1e-30 ? 5e29 : 1);
    }

    std::array<RtVector, 3> rows{matrix.Row(0), matrix.Row(1), matrix.Row(2)}, dual;
    ASSERT_TRUE(Invert3x3(rows, dual));
    EXPECT_THAT((RtVector{dual[1].Dot(rows[0]), dual[1].Dot(rows[1]), dual[1].Dot(rows[2])}), Is(0, 1, 0));
    rows[2] = rows[0];
    EXPECT_FALSE(Invert3x3(rows, dual));
}

TEST(RtMatrix, MapsByRowsAndInPerspective)
{
    const double rows[3][4] = {{0, 1, 0, 10}, {0, 0, 2, 20}, {3, 0, 0, 30}};
    EXPECT_THAT(AffineRowsTransform(rows, {1, 2, 3}), Is(12, 26, 33));
    EXPECT_THAT(TransformPointHomogeneous({2, 4, -4}, PerspectiveMatrix(4)), Is(1, 2, -2));
}

TEST(RtMatrix, RotationBetweenTurnsOneVectorOntoTheOther)
{
    const RtVector from{1, 0, 0};
    for (const RtVector& to : {from, RtVector{0, 1, 0}, RtVector{0.6, 0, 0.8}, RtVector{-0.8, 0.6, 0}})
        EXPECT_THAT(RotationBetween(from, to).MapVector(from), Is(to));
}

TEST(Coordinates, ConvertBothWays)
{
    EXPECT_THAT(CartesianToSpherical({0, 1, 1}), Is(M_PI / 2, M_PI / 4, std::sqrt(2)));
    // Next to the pole the first angle is expected to be 0, where a plain atan2 would give pi for
    // this x.
    EXPECT_THAT(CartesianToSpherical({-1e-9, -2, 0}), Is(0, -M_PI / 2, 2));
    for (const RtVector& p : {RtVector{1, -2, 3}, RtVector{-1, 2, -3}, RtVector{}}) {
        EXPECT_THAT(SphericalToCartesian(CartesianToSpherical(p)), Is(p));
        EXPECT_THAT(CylindricalToCartesian(CartesianToCylindrical(p)), Is(p));
    }
}

TEST(FastInvSqrt, IsExactToSinglePrecision)
{
    // Covers many magnitudes in steps of 1 percent; ASSERT_FLOAT_EQ accepts up to 4 units in the
    // last place.
    for (float x = 1.0f / (1 << 30); x < 1e20f; x *= 1.01f)
        ASSERT_FLOAT_EQ(FastInvSqrt(x), 1 / std::sqrt(x)) << x;
    EXPECT_FLOAT_EQ(FastInvSqrt(4), 0.5);
}

TEST(TrigTables, CutFullAndHalfTurnsAndClampTheirArguments)
{
    EXPECT_THAT((RtVector{SinTable(4, 1), CosTable(4, 2), SinTable(12, 1)}), Is(1, -1, 0.5));
    EXPECT_THAT((RtVector{SinHalfTable(2, 0), SinHalfTable(2, 2), CosHalfTable(2, 1)}), Is(-1, 1, 1));
    // Arguments out of range are clamped. The cosine is 1 at both ends of a full turn, so it does
    // not matter at which end they land.
    EXPECT_THAT((RtVector{CosTable(0, 5), CosTable(99999, 99999), CosTable(-3, -1)}), Is(1, 1, 1));
}

TEST(Pqueue, GivesTheSmallestFirst)
{
    int item = 0;
    Pqueue<int> queue;
    EXPECT_FALSE(queue.Insert(nullptr, 1));
    Random random;
    std::multiset<int> expected;
    for (int i = 0; i < 2500; ++i)
        queue.Insert(&item, *expected.insert(random.Next() % 500));
    // The bound is inclusive: priority 100 goes too, hence upper_bound in the model.
    queue.DiscardUpTo(100);
    expected.erase(expected.begin(), expected.upper_bound(100));
    ASSERT_EQ(queue.Size(), expected.size());
    for (const int priority : expected)
        ASSERT_EQ(queue.Pop().priority, priority);
}

TEST(Pqueue, TiesGoToTheRightChild)
{
    int items[4];
    Pqueue<int> queue;
    for (const auto& [index, priority] : {std::pair{0, 1}, {1, 3}, {2, 3}, {3, 7}})
        queue.Insert(&items[index], priority);
    // Once item 0 is out, 7 takes the root above two children of priority 3. The right one, item
    // 2, moves up, so it leaves before item 1, which was inserted earlier.
    for (const int index : {0, 2, 1, 3})
        EXPECT_EQ(queue.Pop().data, &items[index]);
}

} // namespace
} // namespace vextral::test
