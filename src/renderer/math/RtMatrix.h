#pragma once

#include "renderer/math/RtVector.h"

#include <array>

namespace vextral {

/// A 4 x 4 matrix for row vectors: a point maps as p * M and the translation lies in row 3. Starts as the identity.
struct RtMatrix {
    double m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    /// From sixteen values, row by row.
    static RtMatrix FromArray(const double* values);
    /// Counter-clockwise about `axis`, seen from its tip.
    static RtMatrix AxisRotation(const RtVector& axis, double radians);

    double* operator[](int row) { return m[row]; }
    const double* operator[](int row) const { return m[row]; }
    RtVector Row(int row) const { return {m[row][0], m[row][1], m[row][2]}; }

    RtMatrix operator*(const RtMatrix& other) const;
    RtMatrix operator*(double s) const;
    RtMatrix Transposed() const;
    RtMatrix Adjoint() const;
    double Determinant() const;

    /// Inverts in place. A singular matrix becomes the identity and gives false.
    bool Invert();

    /// v * M without the translation.
    RtVector MapVector(const RtVector& v) const
    {
        return {v.x * m[0][0] + v.y * m[1][0] + v.z * m[2][0], v.x * m[0][1] + v.y * m[1][1] + v.z * m[2][1],
                v.x * m[0][2] + v.y * m[1][2] + v.z * m[2][2]};
    }

    /// p * M, not divided by w.
    RtVector MapPoint(const RtVector& p) const { return MapVector(p) + Row(3); }

    /// v times the transpose of the upper left 3 x 3.
    RtVector MapTransposed(const RtVector& v) const { return {Row(0).Dot(v), Row(1).Dot(v), Row(2).Dot(v)}; }
};

/// The determinant of the 3 x 3 matrix of three rows (or columns).
double Det3(const RtVector& a, const RtVector& b, const RtVector& c);

/// The fourth coordinate of (point, 1) * matrix.
double HomogeneousW(const RtMatrix& matrix, const RtVector& point);

/// Maps a point to its coordinates along the axes a, b and c, counted from `origin`.
RtMatrix BasisMatrix(const RtVector& a, const RtVector& b, const RtVector& c, const RtVector& origin);

// ---- Called by no program so far.

/// (point, 1) * matrix, divided by w.
RtVector TransformPointHomogeneous(const RtVector& point, const RtMatrix& matrix);
/// Maps a point by a 3 x 4 matrix in column-vector form.
RtVector AffineRowsTransform(const double (&rows)[3][4], const RtVector& point);
RtMatrix PerspectiveMatrix(double distance);
/// The shortest rotation that carries the unit vector `from` onto `to`; the identity when they are parallel.
RtMatrix RotationBetween(const RtVector& from, const RtVector& to);
/// The transposed inverse of three rows. When they are nearly dependent: false, and the bare cofactors.
bool Invert3x3(const std::array<RtVector, 3>& rows, std::array<RtVector, 3>& result);

} // namespace vextral
