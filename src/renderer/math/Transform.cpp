#include "renderer/math/Transform.h"

#include "renderer/math/Constants.h"

#include <algorithm>

namespace vextral {

Transform::Transform(const RtMatrix& matrix) : m_matrix(matrix), m_inverse(matrix)
{
    m_inverse.Invert();
}

Transform Transform::MakeScale(const RtVector& factors)
{
    Transform scale;
    for (int i = 0; i < 3; ++i) {
        scale.m_matrix[i][i] = factors[i];
        scale.m_inverse[i][i] = 1 / factors[i];
    }
    return scale;
}

Transform Transform::MakeTranslation(const RtVector& offset)
{
    Transform translation;
    for (int i = 0; i < 3; ++i) {
        translation.m_matrix[3][i] = offset[i];
        translation.m_inverse[3][i] = -offset[i];
    }
    return translation;
}

Transform Transform::MakeRotation(const RtVector& radians)
{
    return MakeAxisRotation({1, 0, 0}, radians.x) * MakeAxisRotation({0, 1, 0}, radians.y) *
           MakeAxisRotation({0, 0, 1}, radians.z);
}

Transform Transform::MakeAxisRotation(const RtVector& axis, double radians)
{
    const RtMatrix rotation = RtMatrix::AxisRotation(axis, radians);
    return {rotation, rotation.Transposed()};
}

Transform Transform::MakeShear(double xy, double xz, double yx, double yz, double zx, double zy)
{
    return Transform(RtMatrix{{{1, xy, xz, 0}, {yx, 1, yz, 0}, {zx, zy, 1, 0}, {0, 0, 0, 1}}});
}

Transform Transform::MakeAngleShear(double degrees, const RtVector& p, const RtVector& q)
{
    const RtVector across = p.Normalized() * std::tan(degrees * kRadiansPerDegree);
    const RtVector along = q.Normalized();
    RtMatrix shear;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            shear[i][j] += across[i] * along[j];
    return Transform(shear);
}

Transform Transform::MakePerspective()
{
    Transform perspective;
    perspective.m_matrix[2][2] = 1 / (1 + kNear);
    perspective.m_matrix[2][3] = 1;
    perspective.m_matrix[3][2] = kDepthOfEye;
    perspective.m_matrix[3][3] = 0;
    perspective.m_inverse[2][3] = kNear;
    return perspective;
}

Transform Transform::Align(const RtVector& offset, const RtVector& axis, double radius, double length)
{
    const double cosine = std::clamp(axis.z, -1.0, 1.0);
    const RtVector hinge = std::fabs(cosine) == 1 ? RtVector{1, 0, 0} : RtVector{-axis.y, axis.x, 0};
    return MakeTranslation(offset) * MakeAxisRotation(hinge, -std::acos(cosine)) *
           MakeScale({1 / radius, 1 / radius, 1 / length});
}

bool Transform::HasInverse() const
{
    // For a map that flattens, the inverse is infinite or the identity.
    const auto determinant = [](const RtMatrix& m) { return Det3(m.Row(0), m.Row(1), m.Row(2)); };
    return std::fabs(determinant(m_matrix) * determinant(m_inverse) - 1) < 0.5;
}

bool Transform::IsFinite() const
{
    return std::ranges::all_of(m_matrix.m, [](const auto& row) {
        return std::ranges::all_of(row, [](double value) { return std::isfinite(value); });
    });
}

bool Transform::IsFlipped() const
{
    return Det3(m_matrix.Row(0), m_matrix.Row(1), m_matrix.Row(2)) < 0;
}

/// That of the plane into which the map flattens everything.
RtVector Transform::FlattenedNormal(const RtVector& n) const
{
    const RtVector x = m_matrix.Row(0), y = m_matrix.Row(1), z = m_matrix.Row(2);
    const RtVector normal = y.Cross(z) * n.x + z.Cross(x) * n.y + x.Cross(y) * n.z;
    return normal == RtVector{} ? y.Cross(z) + z.Cross(x) + x.Cross(y) : normal;
}

void Transform::Compose(const Transform& next)
{
    *this = *this * next;
}

Transform Transform::operator*(const Transform& next) const
{
    return {m_matrix * next.m_matrix, next.m_inverse * m_inverse};
}

} // namespace vextral
