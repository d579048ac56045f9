#pragma once

#include <cmath>

// The world is right-handed with z up. Points are row vectors: p' = p × M. Angles are degrees unless told otherwise.

namespace zelto {

inline constexpr double kPi = 3.1415926535898;
inline constexpr double DegToRad = kPi / 180.0;

constexpr bool NearlyEqual(double a, double b)
{
    return a - b < 1e-6 && b - a < 1e-6;
}

/// 1 for 0 and above, else -1.
constexpr double Sign(double x)
{
    return x >= 0 ? 1.0 : -1.0;
}

constexpr double Square(double x)
{
    return x * x;
}

struct Vector3 {
    double x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr explicit Vector3(double all) : x(all), y(all), z(all) {}
    constexpr Vector3(double x, double y, double z) : x(x), y(y), z(z) {}

    /// Axis 0, 1 or 2.
    constexpr double& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr double operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }

    constexpr Vector3 operator+(const Vector3& v) const { return {x + v.x, y + v.y, z + v.z}; }
    constexpr Vector3 operator-(const Vector3& v) const { return {x - v.x, y - v.y, z - v.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(double s) const { return {x * s, y * s, z * s}; }
    constexpr Vector3 operator/(double s) const { return {x / s, y / s, z / s}; }
    constexpr Vector3& operator+=(const Vector3& v) { return *this = *this + v; }
    constexpr Vector3& operator-=(const Vector3& v) { return *this = *this - v; }
    constexpr Vector3& operator*=(double s) { return *this = *this * s; }
    constexpr Vector3& operator/=(double s) { return *this = *this / s; }
    friend constexpr Vector3 operator*(double s, const Vector3& v) { return v * s; }
    constexpr bool operator==(const Vector3&) const = default;

    constexpr double LengthSquared() const { return x * x + y * y + z * z; }
    double Length() const { return std::sqrt(LengthSquared()); }
    /// Leaves a zero vector, and one whose length is nearly 1, as it is.
    void Normalize();
    [[nodiscard]] Vector3 Normalized() const;
    /// A zero vector stays zero; a negative length reverses the direction.
    void SetLength(double length);
    constexpr bool NearlyEquals(const Vector3& v) const
    {
        return NearlyEqual(x, v.x) && NearlyEqual(y, v.y) && NearlyEqual(z, v.z);
    }
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }
};
static_assert(sizeof(Vector3) == 24);

constexpr double DotProduct(const Vector3& a, const Vector3& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

constexpr Vector3 CrossProduct(const Vector3& a, const Vector3& b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// The smaller and the larger of each pair of components.
constexpr Vector3 ComponentMin(const Vector3& a, const Vector3& b)
{
    return {b.x < a.x ? b.x : a.x, b.y < a.y ? b.y : a.y, b.z < a.z ? b.z : a.z};
}

constexpr Vector3 ComponentMax(const Vector3& a, const Vector3& b)
{
    return {b.x > a.x ? b.x : a.x, b.y > a.y ? b.y : a.y, b.z > a.z ? b.z : a.z};
}

/// Only the component of largest magnitude; on a tie y wins over x, and z over both.
[[nodiscard]] Vector3 DominantAxis(const Vector3& v);
[[nodiscard]] Vector3 ProjectOntoPlane(const Vector3& p, const Vector3& planePoint, const Vector3& unitNormal);
/// A step of 0 leaves that coordinate unchanged.
[[nodiscard]] Vector3 SnapToGrid(const Vector3& point, double xStep, double yStep, double zStep);
/// In radians; 0 when either length is 0.
double AngleBetween(const Vector3& a, const Vector3& b);
/// The direction of (x, y), counter-clockwise from +x: 0 up to but not including 360.
double AngleOf(double x, double y);

/// Row by row, the translation in the fourth row. A new one is the identity.
struct Matrix4 {
    double m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    constexpr double* operator[](int row) { return m[row]; }
    constexpr const double* operator[](int row) const { return m[row]; }
    /// Rows 0 to 2 are where the axes go, row 3 is where the origin goes.
    constexpr Vector3 Row(int row) const { return {m[row][0], m[row][1], m[row][2]}; }
    constexpr bool operator==(const Matrix4&) const = default;
};

/// `a` acts first.
Matrix4 operator*(const Matrix4& a, const Matrix4& b);

constexpr Vector3 operator*(const Vector3& p, const Matrix4& m)
{
    return m.Row(0) * p.x + m.Row(1) * p.y + m.Row(2) * p.z + m.Row(3);
}

/// False for a singular matrix; `out` stays as it was then. It may be `m` itself.
bool MatInvert(const Matrix4& m, Matrix4& out);
/// The identity for a singular matrix.
[[nodiscard]] inline Matrix4 InverseOf(const Matrix4& m)
{
    Matrix4 inverse;
    MatInvert(m, inverse);
    return inverse;
}

// These apply their operation after m. A positive angle turns clockwise, seen from the positive end of the axis.
void MatTranslate(Matrix4& m, const Vector3& v);
void MatScale(Matrix4& m, double sx, double sy, double sz);
void MatRotateX(Matrix4& m, double degrees);
void MatRotateY(Matrix4& m, double degrees);
void MatRotateZ(Matrix4& m, double degrees);

/// Rotation about the direction from p to q, through the origin: counter-clockwise when it points at the viewer.
void MatAxisRotation(Matrix4& out, const Vector3& p, const Vector3& q, double degrees);

struct Decomposition {
    Vector3 scale;
    Vector3 shear; ///< xy, xz, yz
    Vector3 rotation;
    Vector3 translation;
};

/// Scales, rotates about x, y and z, then moves: the way an object is placed.
Matrix4 MatCompose(const Vector3& scale, const Vector3& rotation, const Vector3& translation);
/// The reverse of `MatCompose`; false when a scale factor is 0.
bool MatDecompose(const Matrix4& m, Decomposition& out);

constexpr void TransformPoint(Vector3& point, const Matrix4& m)
{
    point = point * m;
}

/// Without the translation.
constexpr void TransformDirection(Vector3& v, const Matrix4& m)
{
    v = m.Row(0) * v.x + m.Row(1) * v.y + m.Row(2) * v.z;
}

/// Replaces the box by the axis-aligned box of its transformed corners.
void TransformBounds(Vector3& min, Vector3& max, const Matrix4& m);

// ---- Called by no program so far.

constexpr bool VectorDiffers(const Vector3& a, const Vector3& b)
{
    return a != b;
}

// Source and target may be the same matrix.
void MatIdentity(Matrix4& m);
void MatCopy(const Matrix4& from, Matrix4& to);
void MatMultiply(const Matrix4& a, const Matrix4& b, Matrix4& out);

constexpr void TransformPointTo(const Vector3& point, const Matrix4& m, Vector3& out)
{
    out = point * m;
}

} // namespace zelto
