/*
 * Provides 4 by 4 matrix arithmetic, inversion, and builders for rotations, frames and
 * perspective. Points count as row vectors: translation sits in the last row, w comes from the
 * last column, and a product applies its left factor first. Inversion rests on Cofactor, which
 * serves both Determinant and Adjoint. AffineRowsTransform is the exception, with rows that are
 * dotted with the point and end in the translation.
 */
#include "renderer/math/RtMatrix.h"

#include "renderer/math/Constants.h"

#include <cstring>

namespace vextral {
namespace {

constexpr double kSingularDeterminant = 1e-30;

double Cofactor(const RtMatrix& matrix, int row, int column)
{
    RtVector minor[3];
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            minor[i][j] = matrix[i + (i >= row)][j + (j >= column)];
    const double determinant = Det3(minor[0], minor[1], minor[2]);
    return (row + column) % 2 ? -determinant : determinant;
}

} // namespace

RtMatrix RtMatrix::FromArray(const double* values)
{
    // The values are read row by row, and there must be sixteen of them.
    RtMatrix matrix;
    std::memcpy(matrix.m, values, sizeof matrix.m);
    return matrix;
}

RtMatrix RtMatrix::AxisRotation(const RtVector& axis, double radians)
{
    const auto [x, y, z] = axis.Normalized();
    const double c = std::cos(radians), s = std::sin(radians), k = 1 - c;
    // With the z axis and a quarter turn the first row is (0, 1, 0), so x turns towards y.
    return {{{x * x + (1 - x * x) * c, x * y * k + z * s, x * z * k - y * s, 0},
             {x * y * k - z * s, y * y + (1 - y * y) * c, y * z * k + x * s, 0},
             {x * z * k + y * s, y * z * k - x * s, z * z + (1 - z * z) * c, 0},
             {0, 0, 0, 1}}};
}

RtMatrix RtMatrix::operator*(const RtMatrix& other) const
{
    RtMatrix product;
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j)
            product[i][j] =
                m[i][0] * other[0][j] + m[i][1] * other[1][j] + m[i][2] * other[2][j] + m[i][3] * other[3][j];
    return product;
}

RtMatrix RtMatrix::operator*(double s) const
{
    RtMatrix scaled = *this;
    for (auto& row : scaled.m)
        for (double& value : row)
            value *= s;
    return scaled;
}

RtMatrix RtMatrix::Transposed() const
{
    RtMatrix transposed;
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j)
            transposed[i][j] = m[j][i];
    return transposed;
}

RtMatrix RtMatrix::Adjoint() const
{
    RtMatrix adjoint;
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j)
            adjoint[i][j] = Cofactor(*this, j, i);
    return adjoint;
}

double RtMatrix::Determinant() const
{
    double sum = 0;
    for (int j = 0; j < 4; ++j)
        sum += m[0][j] * Cofactor(*this, 0, j);
    return sum;
}

bool RtMatrix::Invert()
{
    const double determinant = Determinant();
    // The limit is absolute. A uniform scale of 1e-8 has determinant 1e-24 and passes, while 1e-11
    // gives 1e-33 and counts as singular. The matrix is then replaced by a default one.
    const bool regular = std::fabs(determinant) > kSingularDeterminant;
    *this = regular ? Adjoint() * (1 / determinant) : RtMatrix{};
    return regular;
}

double Det3(const RtVector& a, const RtVector& b, const RtVector& c)
{
    return a.Dot(b.Cross(c));
}

double HomogeneousW(const RtMatrix& matrix, const RtVector& point)
{
    return point.x * matrix[0][3] + point.y * matrix[1][3] + point.z * matrix[2][3] + matrix[3][3];
}

RtVector TransformPointHomogeneous(const RtVector& point, const RtMatrix& matrix)
{
    // The point must not lie where w is 0, or the factor becomes infinite.
    return matrix.MapPoint(point) * (1 / HomogeneousW(matrix, point));
}

RtVector AffineRowsTransform(const double (&rows)[3][4], const RtVector& point)
{
    RtVector result;
    for (int i = 0; i < 3; ++i)
        result[i] = rows[i][0] * point.x + rows[i][1] * point.y + rows[i][2] * point.z + rows[i][3];
    return result;
}

RtMatrix PerspectiveMatrix(double distance)
{
    RtMatrix matrix;
    // HomogeneousW multiplies this entry by z, so w drops by z / distance. The distance must not
    // be 0.
    matrix[2][3] = -1 / distance;
    return matrix;
}

RtMatrix BasisMatrix(const RtVector& a, const RtVector& b, const RtVector& c, const RtVector& origin)
{
    // The axes stand in the columns, so a point p maps to the dot products of p - origin with a, b
    // and c. For perpendicular unit axes these are its coordinates in that frame.
    return {{{a.x, b.x, c.x, 0},
             {a.y, b.y, c.y, 0},
             {a.z, b.z, c.z, 0},
             {-origin.Dot(a), -origin.Dot(b), -origin.Dot(c), 1}}};
}

RtMatrix RotationBetween(const RtVector& from, const RtVector& to)
{
    const RtVector axis = from.Cross(to);
    const double sine = axis.Length();
    // Sine and cosine both carry the product of the two lengths, which cancels in atan2, so the
    // vectors need not have unit length.
    return sine < EPSILON ? RtMatrix{} : RtMatrix::AxisRotation(axis, std::atan2(sine, from.Dot(to)));
}

bool Invert3x3(const std::array<RtVector, 3>& rows, std::array<RtVector, 3>& result)
{
    const double determinant = Det3(rows[0], rows[1], rows[2]);
    // Once scaled, result[i] dotted with rows[j] is 1 for equal indices and 0 otherwise, which
    // makes the result the inverse with its rows and columns swapped. The determinant is taken
    // beforehand, so both arguments may be the same array.
    result = {rows[1].Cross(rows[2]), rows[2].Cross(rows[0]), rows[0].Cross(rows[1])};
    // On failure the result keeps the unscaled cross products.
    if (std::fabs(determinant) < EPSILON)
        return false;
    for (RtVector& row : result)
        row *= 1 / determinant;
    return true;
}

} // namespace vextral
