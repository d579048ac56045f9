#include "renderer/Studio.h"
#include "renderer/math/Constants.h"
#include "renderer/math/Random.h"
#include "renderer/math/Transform.h"
#include "renderer/spare/RtQuaternion.h"

namespace vextral::test {
namespace {

RtQuaternion Euler(const RtVector& degrees)
{
    RtQuaternion q;
    q.FromEulerDegrees(degrees);
    return q;
}

void ExpectNear(const RtQuaternion& a, const RtQuaternion& b)
{
    EXPECT_THAT(a.Vector(), Is(b.Vector(), 1e-9));
    EXPECT_NEAR(a.w, b.w, 1e-9);
}

void ExpectNear(const RtMatrix& a, const RtMatrix& b)
{
    for (int row = 0; row < 3; ++row)
        EXPECT_THAT(a.Row(row), Is(b.Row(row), 1e-6));
}

TEST(QuaternionTest, ConversionsAndInversesLeadBack)
{
    Random random(3);
    for (int i = 0; i < 200; ++i) {
        const RtVector degrees{random.NextSigned() * 179, random.NextSigned() * 89, random.NextSigned() * 179};
        const RtQuaternion q = Euler(degrees);
        EXPECT_THAT(q.ToEulerDegrees(), Is(degrees));
        ExpectNear(q.ToMatrix().Transposed(), Transform::MakeRotation(degrees * kRadiansPerDegree).Matrix());

        RtQuaternion other;
        other.FromMatrix(q.ToMatrix());
        ExpectNear(other *= other.Dot(q), q); // it may have come back as -q
        other.Log();
        other.Exp();
        ExpectNear(other, q);
        (other *= 3).Invert();
        ExpectNear(other *= q, {0, 0, 0, 1.0 / 3});
    }
    EXPECT_THAT(Euler({30, 90, 0}).ToEulerDegrees(), Is(30, 90, 0));
    RtQuaternion zero;
    zero.Invert();
    EXPECT_EQ(zero, (RtQuaternion{1, 0, 0, 0}));
}

TEST(QuaternionTest, InterpolatesTheShortWayAtAnEvenPace)
{
    const RtQuaternion a = Euler({20, 0, 0}), b = Euler({100, 0, 0});
    RtQuaternion q, opposite = b;
    opposite *= -1;
    for (const RtQuaternion& end : {b, opposite}) {
        q.Slerp(a, end, 0.25);
        ExpectNear(q, Euler({40, 0, 0}));
    }
    q.Slerp(b, b, 0.7);
    EXPECT_EQ(q, b);
    q.Slerp(b, opposite, 1);
    ExpectNear(q, {0, -b.x, b.w, 0});

    RtQuaternion first, second;
    SquadControls(Euler({0, 0, 0}), a, b, first, second);
    ExpectNear(first, Euler({5, 0, 0}));
    ExpectNear(second, Euler({35, 0, 0}));
    q.Squad(0.5, a, first, second, b);
    ExpectNear(q, Euler({40, 0, 0}));
}

TEST(QuaternionTest, AxisAndAngleGiveTheEulerRotationAlsoAtHalfATurn)
{
    for (int i = 0; i < 12 * 12 * 12; ++i) {
        const RtVector radians = RtVector{i % 12 - 6.0, i / 12 % 12 - 6.0, i / 144 - 6.0} * (kPi / 6);
        const auto [axis, angle] = EulerToAxisAngle(radians);
        ExpectNear(RtMatrix::AxisRotation(axis, angle), Transform::MakeRotation(radians).Matrix());
    }
    EXPECT_THAT(EulerToAxisAngle({}).axis, Is(0, 0, 1));
    EXPECT_EQ(EulerToAxisAngle({-0.5, 0, 0}).radians, -0.5);
}

} // namespace
} // namespace vextral::test
