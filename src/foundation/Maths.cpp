/*
 * Works out vectors, angles and 4 × 4 matrices, with no state kept between calls. `MatTranslate`,
 * `MatScale` and the `MatRotate` functions change the columns of a matrix in place, which equals
 * multiplying by their operation on the right, so operations act in the order of the calls.
 * `MatCompose` is such a chain, and `MatDecompose` undoes it by relying on the same order and
 * signs: a change to one needs the other changed too.
 */
#include "foundation/Maths.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

struct SineCosine {
    double s, c;
};

/// Exact at multiples of 90 degrees, so that quarter turns keep a box a box.
SineCosine SineAndCosine(double degrees)
{
    const double turn = std::fmod(degrees, 360.0);
    if (std::fmod(turn, 90.0) == 0) {
        constexpr SineCosine kQuarters[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
        // The remainder keeps its sign, hence the + 4: -90 gives -1, then index 3, which is sine
        // -1 and cosine 0.
        return kQuarters[(static_cast<int>(turn / 90) + 4) % 4];
    }
    return {std::sin(turn * DegToRad), std::cos(turn * DegToRad)};
}

/// Turns axis `b` towards axis `a`.
void RotateColumns(Matrix4& m, int a, int b, double degrees)
{
    if (degrees == 0)
        return;
    const auto [s, c] = SineAndCosine(degrees);
    for (auto& row : m.m) {
        // Saved because the next line overwrites it. At 90 degrees the pair (0, 1) becomes (1, 0).
        const double first = row[a];
        row[a] = c * first + s * row[b];
        row[b] = -s * first + c * row[b];
    }
}

double CleanDegrees(double radians)
{
    const double degrees = radians / DegToRad;
    return std::abs(degrees) < 1e-10 ? 0.0 : degrees;
}

} // namespace

void Vector3::Normalize()
{
    const double length = Length();
    if (length != 0 && !NearlyEqual(length, 1))
        *this /= length;
}

Vector3 Vector3::Normalized() const
{
    Vector3 result = *this;
    result.Normalize();
    return result;
}

void Vector3::SetLength(double length)
{
    if (const double old = Length(); old != 0)
        *this *= length / old;
}

Vector3 DominantAxis(const Vector3& v)
{
    int axis = std::abs(v.y) >= std::abs(v.x) ? 1 : 0;
    if (std::abs(v.z) >= std::abs(v[axis]))
        axis = 2;
    Vector3 result;
    // The sign is kept: (1, -3, 2) gives (0, -3, 0).
    result[axis] = v[axis];
    return result;
}

Vector3 ProjectOntoPlane(const Vector3& p, const Vector3& planePoint, const Vector3& unitNormal)
{
    // The normal counts twice in this product, so one of length 2 would move the point by four
    // times its distance.
    return p - unitNormal * DotProduct(p - planePoint, unitNormal);
}

Vector3 SnapToGrid(const Vector3& point, double xStep, double yStep, double zStep)
{
    // Adding 0 turns a -0 into a plain one.
    const auto snap = [](double value, double step) {
        // With step 5, 7 gives 1.4, rounds to 1 and ends at 5. Halves round away from 0.
        return step == 0 ? value : std::round(value / step) * step + 0.0;
    };
    return {snap(point.x, xStep), snap(point.y, yStep), snap(point.z, zStep)};
}

double AngleBetween(const Vector3& a, const Vector3& b)
{
    const double lengths = a.Length() * b.Length();
    // Rounding can push the cosine of parallel vectors just past 1, where `acos` gives no number.
    return lengths == 0 ? 0 : std::acos(std::clamp(DotProduct(a, b) / lengths, -1.0, 1.0));
}

double AngleOf(double x, double y)
{
    if (x == 0 && y == 0)
        return 0;
    double degrees = std::atan2(y, x) / DegToRad;
    if (degrees < 0)
        degrees += 360;
    // A tiny negative angle plus 360 can round to exactly 360, which must become 0. Adding 0
    // removes a minus sign from zero.
    return degrees >= 360 ? 0 : degrees + 0.0;
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b)
{
    // Built apart from the operands, so `MatMultiply` may write its result over one of them.
    Matrix4 product;
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            product.m[row][column] = a.m[row][0] * b.m[0][column] + a.m[row][1] * b.m[1][column] +
                                     a.m[row][2] * b.m[2][column] + a.m[row][3] * b.m[3][column];
        }
    }
    return product;
}

void MatIdentity(Matrix4& m)
{
    m = {};
}

void MatCopy(const Matrix4& from, Matrix4& to)
{
    to = from;
}

void MatMultiply(const Matrix4& a, const Matrix4& b, Matrix4& out)
{
    out = a * b;
}

bool MatInvert(const Matrix4& m, Matrix4& out)
{
    // Gauss-Jordan on columns, which leaves the translation of an affine matrix out of the pivots. A pivot counts as
    // zero when it is only what rounding left of its row.
    Matrix4 left = m;
    // Starts as the identity; the column steps that turn `left` into the identity turn this into
    // the inverse.
    Matrix4 right;
    for (int step = 0; step < 4; ++step) {
        int pivot = step;
        for (int column = step + 1; column < 4; ++column) {
            if (std::abs(left[step][column]) > std::abs(left[step][pivot]))
                pivot = column;
        }
        const double value = left[step][pivot];
        // Row 3 holds the translation, whose length says nothing about its pivot: a far-off object
        // would otherwise seem singular.
        const double noise = step < 3 ? 1e-14 * m.Row(step).Length() : 0;
        // Written as a negation so that a NaN is turned away too.
        if (!(std::abs(value) > noise) || !std::isfinite(value))
            return false;

        for (Matrix4* half : {&left, &right}) {
            for (auto& row : half->m) {
                std::swap(row[step], row[pivot]);
                row[step] /= value;
            }
        }
        for (int column = 0; column < 4; ++column) {
            // Kept in a variable because the loop below sets this very element to 0.
            const double factor = left[step][column];
            if (column == step || factor == 0)
                continue;
            for (int row = 0; row < 4; ++row) {
                left[row][column] -= factor * left[row][step];
                right[row][column] -= factor * right[row][step];
            }
        }
    }
    // Written only now, because `m` is read in every step and may be the same matrix.
    out = right;
    return true;
}

void MatTranslate(Matrix4& m, const Vector3& v)
{
    for (auto& row : m.m) {
        // In an affine matrix `row[3]` is 0 for the three axes and 1 for the origin, so only the
        // origin moves.
        for (int axis = 0; axis < 3; ++axis)
            row[axis] += row[3] * v[axis];
    }
}

void MatScale(Matrix4& m, double sx, double sy, double sz)
{
    // Row 3 is scaled as well: an origin at x = 5 goes to 10 with `sx` 2.
    for (auto& row : m.m) {
        row[0] *= sx;
        row[1] *= sy;
        row[2] *= sz;
    }
}

void MatRotateX(Matrix4& m, double degrees)
{
    RotateColumns(m, 1, 2, degrees);
}

void MatRotateY(Matrix4& m, double degrees)
{
    // The order (2, 0) continues the cycle x, y, z, x; swapping it would reverse the sense of this
    // rotation alone.
    RotateColumns(m, 2, 0, degrees);
}

void MatRotateZ(Matrix4& m, double degrees)
{
    RotateColumns(m, 0, 1, degrees);
}

void MatAxisRotation(Matrix4& out, const Vector3& p, const Vector3& q, double degrees)
{
    Vector3 axis = q - p;
    out = {};
    if (axis.Length() == 0)
        return;
    axis.SetLength(1);
    const auto [s, c] = SineAndCosine(degrees);
    for (int row = 0; row < 3; ++row) {
        const Vector3 v = out.Row(row);
        // Rodrigues' formula, applied to each axis. About +z, 90 degrees takes x to y, whereas
        // `MatRotateZ` takes it to -y.
        const Vector3 turned = v * c + CrossProduct(axis, v) * s + axis * (DotProduct(axis, v) * (1 - c));
        for (int column = 0; column < 3; ++column)
            out[row][column] = turned[column];
    }
}

Matrix4 MatCompose(const Vector3& scale, const Vector3& rotation, const Vector3& translation)
{
    Matrix4 m;
    MatScale(m, scale.x, scale.y, scale.z);
    MatRotateX(m, rotation.x);
    MatRotateY(m, rotation.y);
    MatRotateZ(m, rotation.z);
    MatTranslate(m, translation);
    return m;
}

// Makes the rows perpendicular one after another: what is removed becomes shear, the length that
// remains is the scale, and the unit rows give the angles. On false, `out` may already be partly
// filled.
bool MatDecompose(const Matrix4& m, Decomposition& out)
{
    Vector3 r[3] = {m.Row(0), m.Row(1), m.Row(2)};
    for (int row = 0; row < 3; ++row) {
        const double lengthWithShear = r[row].Length();
        double along[2] = {};
        for (int earlier = 0; earlier < row; ++earlier) {
            along[earlier] = DotProduct(r[earlier], r[row]);
            r[row] -= r[earlier] * along[earlier];
        }
        const double scale = r[row].Length();
        // Compared with the length before the shear was removed, so nearly parallel rows count as
        // flat.
        if (!(scale > 1e-14 * lengthWithShear))
            return false;
        r[row] /= scale;
        out.scale[row] = scale;
        // Row 1 fills xy (0); row 2 fills xz (1) and yz (2).
        for (int earlier = 0; earlier < row; ++earlier)
            out.shear[row - 1 + earlier] = along[earlier] / scale;
    }
    // A mirrored matrix has no rotation of its own, so all three axes are flipped. A scale of (-1,
    // 1, 1) comes back as (-1, -1, -1) with 180 degrees about x.
    if (DotProduct(r[0], CrossProduct(r[1], r[2])) < 0) {
        out.scale = -out.scale;
        for (Vector3& row : r)
            row = -row;
    }

    const double cosY = std::hypot(r[0].x, r[0].y);
    out.rotation.y = CleanDegrees(std::atan2(r[0].z, cosY));
    if (cosY > 1e-8) {
        // Subtracting from 0.0 avoids a -0, which would turn 180 degrees into -180.
        out.rotation.x = CleanDegrees(std::atan2(0.0 - r[1].z, r[2].z));
        out.rotation.z = CleanDegrees(std::atan2(0.0 - r[0].y, r[0].x));
    } else {
        // With y at 90 or -90 degrees, x and z turn about the same line, so x takes the whole
        // angle.
        out.rotation.x = CleanDegrees(std::atan2(r[2].y, r[1].y));
        out.rotation.z = 0;
    }
    out.translation = m.Row(3);
    return true;
}

void TransformBounds(Vector3& min, Vector3& max, const Matrix4& m)
{
    Vector3 low = m.Row(3), high = low;
    for (int axis = 0; axis < 3; ++axis) {
        // Each axis adds its smaller and larger share separately, which spares going through eight
        // corners. If x is mirrored, 2 to 5 gives -2 and -5, so -5 goes to `low`.
        const Vector3 a = m.Row(axis) * min[axis], b = m.Row(axis) * max[axis];
        low += ComponentMin(a, b);
        high += ComponentMax(a, b);
    }
    min = low;
    max = high;
}

} // namespace zelto
