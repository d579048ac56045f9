/*
 * Quaternion arithmetic, conversions to and from matrices and Euler angles, and interpolation
 * between orientations. Slerp blends two quaternions, Squad is made of three Slerps, and
 * SquadControls derives its steering points through logarithm and exponential. Results are worked
 * out from copies or in full before they are stored, so that the receiver may be an operand.
 * EulerToAxisAngle stands apart and works on a rotation matrix.
 */
#include "renderer/spare/RtQuaternion.h"

#include "renderer/math/Constants.h"
#include "renderer/math/Transform.h"

#include <algorithm>

namespace vextral {
namespace {

RtQuaternion Blend(RtQuaternion a, double shareOfA, RtQuaternion b, double shareOfB)
{
    return (a *= shareOfA) += (b *= shareOfB);
}

/// The logarithm of the turn that leads from one unit quaternion to another.
RtVector LogOfStep(const RtQuaternion& from, const RtQuaternion& to)
{
    // For a unit quaternion the conjugate is the inverse, so `step` is what `from` must be
    // multiplied by on the right to give `to`.
    RtQuaternion step;
    step.AssignConjugate(from);
    step *= to;
    step.Log();
    return step.Vector();
}

RtQuaternion TimesExp(RtQuaternion q, const RtVector& v)
{
    RtQuaternion factor;
    factor.AssignExp(v);
    return q *= factor;
}

int LargestDiagonal(const RtMatrix& m)
{
    const int i = m[1][1] > m[0][0] ? 1 : 0;
    return m[2][2] > m[i][i] ? 2 : i;
}

} // namespace

RtQuaternion& RtQuaternion::operator*=(const RtQuaternion& q)
{
    // Both arguments are complete before the receiver is written, so squaring a quaternion by
    // itself works.
    SetVectorScalar(q.Vector() * w + Vector() * q.w + Vector().Cross(q.Vector()), w * q.w - Vector().Dot(q.Vector()));
    return *this;
}

void RtQuaternion::Invert()
{
    // The conjugate over the squared length: (0, 0, 0, 2) has 4 here and becomes (0, 0, 0, 0.5).
    const double norm = Dot(*this);
    *this = norm > 0 ? RtQuaternion{-x / norm, -y / norm, -z / norm, w / norm} : RtQuaternion{1, 0, 0, 0};
}

void RtQuaternion::AssignExp(const RtVector& v)
{
    const double angle = v.Length(), sine = std::sin(angle);
    // The test avoids 0 / 0 for a zero vector, which gives (0, 0, 0, 1).
    SetVectorScalar(std::fabs(sine) >= EPSILON ? v * (sine / angle) : v, std::cos(angle));
}

void RtQuaternion::AssignLog(const RtQuaternion& q)
{
    // Rounding can take the scalar of a unit quaternion slightly past 1, where acos has no result.
    // The angle is then 0 and the vector part is kept.
    const double angle = std::fabs(q.w) < 1 ? std::acos(q.w) : 0, sine = std::sin(angle);
    SetVectorScalar(std::fabs(sine) >= EPSILON ? q.Vector() * (angle / sine) : q.Vector(), 0);
}

void RtQuaternion::FromMatrix(const RtMatrix& m)
{
    const double trace = m[0][0] + m[1][1] + m[2][2];
    // For a rotation, the trace plus 1 is four times the square of `w`. A positive trace therefore
    // keeps the root above 1 and the division harmless.
    if (trace > 0) {
        const double root = std::sqrt(trace + 1);
        SetVectorScalar(RtVector{m[2][1] - m[1][2], m[0][2] - m[2][0], m[1][0] - m[0][1]} * (0.5 / root), root / 2);
        return;
    }
    // Here `w` may be 0, so the largest vector component is found first and divides the others.
    // Half a turn about z has the diagonal -1, -1, 1: `i` is 2, the root is 2, and z becomes 1
    // with `w` 0. The cyclic `j` and `k` give the last difference its right sign.
    const int i = LargestDiagonal(m), j = (i + 1) % 3, k = (i + 2) % 3;
    const double root = std::sqrt(m[i][i] - m[j][j] - m[k][k] + 1), factor = 0.5 / root;
    RtVector v;
    v[i] = root / 2;
    v[j] = (m[j][i] + m[i][j]) * factor;
    v[k] = (m[k][i] + m[i][k]) * factor;
    SetVectorScalar(v, (m[k][j] - m[j][k]) * factor);
}

void RtQuaternion::FromEulerDegrees(const RtVector& degrees)
{
    const RtVector half = degrees * (kRadiansPerDegree / 2);
    // The product is z times y times x, so in the matrix of ToMatrix, applied to column vectors,
    // the turn about x acts first.
    Set(0, 0, std::sin(half.z), std::cos(half.z));
    *this *= {0, std::sin(half.y), 0, std::cos(half.y)};
    *this *= {std::sin(half.x), 0, 0, std::cos(half.x)};
}

RtMatrix RtQuaternion::ToMatrix() const
{
    // Dividing by the squared length gives a pure rotation for a quaternion of any length but 0.
    // Zero gives the identity.
    const double norm = Dot(*this), s = norm > 0 ? 2 / norm : 0;
    const double xx = x * x * s, yy = y * y * s, zz = z * z * s, xy = x * y * s, xz = x * z * s, yz = y * z * s;
    const double wx = w * x * s, wy = w * y * s, wz = w * z * s;
    return {{{1 - (yy + zz), xy - wz, xz + wy, 0},
             {xy + wz, 1 - (xx + zz), yz - wx, 0},
             {xz - wy, yz + wx, 1 - (xx + yy), 0},
             {0, 0, 0, 1}}};
}

RtVector RtQuaternion::ToEulerDegrees() const
{
    const RtMatrix m = ToMatrix();
    // `cosine` belongs to the turn about y. Near 90 degrees either way it vanishes, and the turns
    // about x and z act on the same axis; x then takes the whole turn and z is 0.
    const double cosine = std::hypot(m[0][0], m[1][0]), aboutY = std::atan2(-m[2][0], cosine);
    const RtVector radians = cosine > EPSILON
                                 ? RtVector{std::atan2(m[2][1], m[2][2]), aboutY, std::atan2(m[1][0], m[0][0])}
                                 : RtVector{std::atan2(-m[1][2], m[1][1]), aboutY, 0};
    return radians * (180 / kPi);
}

void RtQuaternion::Slerp(const RtQuaternion& a, const RtQuaternion& b, double t)
{
    // The absolute value keeps the root real when rounding takes the cosine past 1.
    const double cosine = a.Dot(b), sine = std::sqrt(std::fabs(1 - cosine * cosine));
    // A quaternion and its negative are the same orientation, so a negative cosine flips the share
    // of `b`: at t = 1 the result is then -b. Where the sine is too small to divide by, the cosine
    // tells equal operands, for which `a` serves, from opposite ones.
    if (sine >= EPSILON) {
        const double angle = std::atan2(sine, std::fabs(cosine));
        *this = Blend(a, std::sin((1 - t) * angle) / sine, b, std::sin(t * angle) / (cosine < 0 ? -sine : sine));
    } else if (std::fabs(cosine - 1) >= 1e-7) {
        *this = Blend(a, std::sin((1 - t) * kPi / 2), {-b.y, b.x, -b.w, b.z}, std::sin(t * kPi / 2));
    } else {
        *this = a;
    }
}

void RtQuaternion::Squad(double t, const RtQuaternion& a, const RtQuaternion& b, const RtQuaternion& c,
                         const RtQuaternion& d)
{
    RtQuaternion outer, inner;
    outer.Slerp(a, d, t);
    inner.Slerp(b, c, t);
    // The weight is 0 at both ends, so the curve meets `a` and `d` there, and 0.5 in the middle,
    // where the steering is strongest.
    Slerp(outer, inner, 2 * t * (1 - t));
}

void SquadControls(const RtQuaternion& q0, const RtQuaternion& q1, const RtQuaternion& q2, RtQuaternion& a,
                   RtQuaternion& b)
{
    // A quarter of the change between the two steps. Equal steps give no bend, and both controls
    // equal `q1`.
    const RtVector bend = (LogOfStep(q0, q1) - LogOfStep(q1, q2)) * 0.25;
    // Copied because `a` may be the same object as `q1`, and the second line still needs the old
    // value.
    const RtQuaternion middle = q1;
    a = TimesExp(middle, bend);
    b = TimesExp(middle, -bend);
}

AxisAngle EulerToAxisAngle(const RtVector& radians)
{
    const auto turns = [&](int axis) { return std::fabs(radians[axis]) >= EPSILON; };
    // A turn about one axis keeps its angle as given: 4 radians about z stay 4, whereas the way
    // through the matrix gives 0 to half a turn.
    if (!turns(0) && !turns(1))
        return {{0, 0, 1}, radians.z};
    if (!turns(1) && !turns(2))
        return {{1, 0, 0}, radians.x};
    if (!turns(0) && !turns(2))
        return {{0, 1, 0}, radians.y};

    const RtMatrix r = Transform::MakeRotation(radians).Matrix();
    // The trace of a rotation is 1 plus twice the cosine. Rounding below -1 would leave acos
    // without a result.
    const double cosine = std::max((r[0][0] + r[1][1] + r[2][2] - 1) / 2, -1.0);
    // With hardly any turn the axis is undetermined, and `magnitude` would divide by almost 0.
    if (cosine > 1 - EPSILON)
        return {{1, 0, 0}, 0};
    const auto magnitude = [&](int i) { return std::sqrt(std::max((r[i][i] - cosine) / (1 - cosine), 0.0)); };

    // The skew part of the matrix vanishes at half a turn. So it gives only the sign of the largest component, which
    // does not matter there, and the symmetric part gives the others.
    const int i = LargestDiagonal(r), j = (i + 1) % 3, k = (i + 2) % 3;
    RtVector axis;
    axis[i] = r[j][k] - r[k][j] < -1e-12 ? -magnitude(i) : magnitude(i);
    // The symmetric sum has the sign of the product of the two components, so multiplying by the
    // known one leaves the sign of the other.
    for (const int other : {j, k})
        axis[other] = std::copysign(magnitude(other), axis[i] * (r[i][other] + r[other][i]));
    return {axis, std::acos(cosine)};
}

} // namespace vextral
