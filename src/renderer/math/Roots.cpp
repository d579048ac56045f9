/*
 * Solves polynomials for their real roots in an interval, and reduces a ray's meeting with a plane
 * or quadric to such a polynomial. A solver whose leading coefficient is practically zero passes
 * the rest to the solver one degree lower. The two quartic forms first sort out special cases,
 * then take one root of a resolvent cubic and split the quartic into two quadratics. PolySolve
 * trims the polynomial and picks a solver by the degree that is left, with a Sturm sequence from
 * degree four up.
 */
#include "renderer/math/Roots.h"

#include "renderer/math/Constants.h"
#include "renderer/math/SturmSequence.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <optional>

namespace vextral {
namespace {

constexpr double kZeroCoefficient = 1e-20;
constexpr double kZeroDiscriminant = 1e-10;

bool IsZero(double coefficient)
{
    return std::fabs(coefficient) < kZeroCoefficient;
}

/// Collects the roots that lie in an interval.
struct RootList {
    double* roots;
    double lo, hi;
    int count = 0;

    // NaN fails both comparisons here and in AddClosed, so a broken computation adds no root.
    void AddOpen(double root)
    {
        if (root > lo && root < hi)
            roots[count++] = root;
    }

    void AddClosed(double root)
    {
        if (root >= lo && root <= hi)
            roots[count++] = root;
    }
};

/// The answer for the quartics that neither closed form takes.
std::optional<int> SolveSpecialQuartic(const double* c, double* roots, double lo, double hi)
{
    if (IsZero(c[4])) {
        RootList list{roots, lo, hi};
        list.AddOpen(0);
        // Without its constant term the quartic is x times the cubic of the first four
        // coefficients. That cubic's roots go behind the 0, if the interval let it in.
        return list.count + SolveCubic(c, roots + list.count, lo, hi);
    }
    if (IsZero(c[0]))
        return SolveCubic(c + 1, roots, lo, hi);
    double screened[5];
    std::copy_n(c, 5, screened);
    // PolySolve gets degree four to a Sturm sequence and never calls the quartic forms, so this
    // cannot recurse.
    if (ScreenCoefficients(4, screened))
        return PolySolve(4, screened, roots, lo, hi);
    return std::nullopt;
}

/// The largest real root of a resolvent cubic: the one that always splits the quartic into real factors.
std::optional<double> ResolventRoot(double c1, double c2, double c3)
{
    const double cubic[4] = {1, c1, c2, c3};
    double roots[3];
    // The open, unbounded interval lets every finite root through and drops infinite ones and NaN,
    // so the result can be empty.
    const int count = SolveCubic(cubic, roots, -HUGE_VAL, HUGE_VAL);
    return count ? std::optional(*std::max_element(roots, roots + count)) : std::nullopt;
}

} // namespace

int SolveLinear(const double* c, double* roots, double lo, double hi)
{
    RootList list{roots, lo, hi};
    // A constant gives no root, even if it is zero and every number would solve it.
    if (!IsZero(c[0]))
        list.AddClosed(-c[1] / c[0]);
    return list.count;
}

int SolveQuadratic(const double* c, double* roots, double lo, double hi)
{
    if (IsZero(c[0]))
        return SolveLinear(c + 1, roots, lo, hi);
    RootList list{roots, lo, hi};
    const double discriminant = c[1] * c[1] - 4 * c[0] * c[2];
    // A discriminant this close to zero of either sign counts as a double root, which is reported
    // once.
    if (std::fabs(discriminant) <= kZeroDiscriminant) {
        list.AddClosed(-c[1] / (2 * c[0]));
    } else if (discriminant > 0) {
        const double s = std::sqrt(discriminant);
        list.AddClosed((-c[1] + s) / (2 * c[0]));
        list.AddClosed((-c[1] - s) / (2 * c[0]));
    }
    return list.count;
}

int SolveCubic(const double* c, double* roots, double lo, double hi)
{
    if (IsZero(c[0]))
        return SolveQuadratic(c + 1, roots, lo, hi);
    const double a2 = c[1] / c[0], a1 = c[2] / c[0], a0 = c[3] / c[0];
    // With x = u - a2 / 3 the cubic becomes u^3 - 3 q u + 2 r, and the sign of q^3 - r^2 tells one
    // real root from three.
    const double q = (a2 * a2 - 3 * a1) / 9;
    const double r = (2 * a2 * a2 * a2 - 9 * a2 * a1 + 27 * a0) / 54;
    const double q3 = q * q * q, shift = a2 / 3;

    RootList list{roots, lo, hi};
    if (q3 - r * r < 0) {
        // Both summands are at least zero, so nothing cancels. The sign of r is put back below.
        double a = std::cbrt(std::fabs(r) + std::sqrt(r * r - q3));
        a += q / a;
        list.AddOpen((r >= 0 ? -a : a) - shift);
    } else if (q3 == 0) {
        list.AddOpen(-shift); // a triple root
    } else {
        // For x^3 - 6 x^2 + 11 x - 6, q is 1/3, r is 0 and the shift is -2. The angle is then 30
        // degrees, and the three turns give 1, 3 and 2, in that order.
        const double angle = std::acos(std::clamp(r / std::sqrt(q3), -1.0, 1.0)) / 3;
        for (int third = 0; third < 3; ++third)
            list.AddOpen(-2 * std::sqrt(q) * std::cos(angle + third * (2 * kPi / 3)) - shift);
    }
    return list.count;
}

int SolveQuarticFerrari(const double* c, double* roots, double lo, double hi)
{
    if (const auto count = SolveSpecialQuartic(c, roots, lo, hi))
        return *count;
    const double a3 = c[1] / c[0], a2 = c[2] / c[0], a1 = c[3] / c[0], a0 = c[4] / c[0];
    const auto y = ResolventRoot(-a2, a3 * a1 - 4 * a0, 4 * a2 * a0 - a3 * a3 * a0 - a1 * a1);
    if (!y)
        return 0;

    // The quartic equals (x^2 + a3 x / 2 + y / 2)^2 - (e x + f)^2, and this is e^2. Slightly
    // negative values are taken for rounding, while clearly negative ones leave no real factors.
    const double square = *y + a3 * a3 / 4 - a2;
    if (square <= -1e-5)
        return 0;
    double e = 0, f = 0;
    if (square >= 1e-7) {
        e = std::sqrt(square);
        f = (a3 / 2 * *y - a1) / (2 * e);
    } else {
        // With e near zero the division by 2 e would blow up, so f comes from the constant term
        // instead: f^2 = y^2 / 4 - a0.
        const double h = *y * *y / 4 - a0;
        if (h < 0)
            return 0;
        f = std::sqrt(h);
    }

    RootList list{roots, lo, hi};
    // Each sign gives one quadratic factor. For roots 1, 2, 3 and 4 the resolvent gives y = 14, so
    // e = 2 and f = -5. The first pass has g = 3 and discriminant 1, giving 2 and 1; the second
    // has g = 7 and gives 4 and 3.
    for (const double sign : {1.0, -1.0}) {
        const double g = -a3 / 2 - sign * e;
        const double discriminant = g * g - 4 * (*y / 2 + sign * f);
        if (discriminant >= 0) {
            list.AddOpen((g + std::sqrt(discriminant)) / 2);
            list.AddOpen((g - std::sqrt(discriminant)) / 2);
        }
    }
    return list.count;
}

int SolveQuarticDescartes(const double* c, double* roots, double lo, double hi)
{
    if (const auto count = SolveSpecialQuartic(c, roots, lo, hi))
        return *count;
    const double a3 = c[1] / c[0], a2 = c[2] / c[0], a1 = c[3] / c[0], a0 = c[4] / c[0];
    // Substituting x = u + shift removes the cubic term and leaves u^4 + p u^2 + q u + r. The
    // shift is added back to each root at the end.
    const double shift = -a3 / 4, a3Squared = a3 * a3;
    const double p = -0.375 * a3Squared + a2;
    const double q = 0.125 * a3Squared * a3 - 0.5 * a2 * a3 + a1;
    const double r = -0.01171875 * a3Squared * a3Squared + 0.0625 * a2 * a3Squared - 0.25 * a1 * a3 + a0;
    const auto z = ResolventRoot(-p / 2, -r, p * r / 2 - q * q / 8);
    if (!z)
        return 0;

    // This is d^2 in the split (u^2 + z)^2 - (d u - h)^2, where comparing coefficients gives 2 z -
    // d^2 = p, 2 d h = q and z^2 - h^2 = r.
    const double square = 2 * *z - p;
    if (square <= -kZeroDiscriminant)
        return 0;
    double d = std::max(square, 0.0), h = 0;
    if (square >= kZeroDiscriminant) {
        d = std::sqrt(square);
        h = q / (2 * d);
    } else {
        // Here q / (2 d) is unusable, so h follows from z^2 - h^2 = r, which needs z^2 to be no
        // less than r.
        if (*z * *z < r)
            return 0;
        h = std::sqrt(*z * *z - r);
    }

    RootList list{roots, lo, hi};
    for (const double sign : {-1.0, 1.0}) {
        const double discriminant = d * d - 4 * (*z + sign * h);
        if (discriminant == 0) {
            list.AddOpen(sign * d / 2 + shift);
        } else if (discriminant > 0) {
            list.AddOpen(sign * (d + std::sqrt(discriminant)) / 2 + shift);
            list.AddOpen(sign * (d - std::sqrt(discriminant)) / 2 + shift);
        }
    }
    return list.count;
}

bool ScreenCoefficients(int degree, double* c)
{
    double largest = 0, smallest = HUGE_VAL;
    for (int i = 0; i <= degree; ++i) {
        largest = std::max(largest, std::fabs(c[i]));
        smallest = std::min(smallest, std::fabs(c[i]));
    }
    // An exact zero among the coefficients makes the span unlimited. So x^4 - 5 x^2 + 4 also
    // answers true, although nothing in it gets changed.
    if (largest == 0 || largest <= 1e11 * smallest)
        return false;
    for (int i = 0; i <= degree; ++i)
        if (std::fabs(c[i]) < 1e-5 && std::fabs(c[i]) / largest < 1e-10)
            c[i] = 0;
    return true;
}

int PolySolve(int degree, const double* c, double* roots, double lo, double hi)
{
    if (degree < 1 || degree > kMaxDegree)
        return 0;
    double screened[kMaxDegree + 1];
    std::copy_n(c, degree + 1, screened);
    ScreenCoefficients(degree, screened);

    // Screening may have zeroed leading coefficients, so the true degree is known only now. If all
    // are zero, the degree falls to 0 and no root is reported.
    const double* leading = screened;
    for (; degree > 0 && *leading == 0; --degree)
        ++leading;
    RootList list{roots, lo, hi};
    // A zero constant term means a root at 0. Dropping that term divides the polynomial by x.
    if (degree > 0 && leading[degree] == 0) {
        list.AddClosed(0);
        --degree;
    }

    double* rest = roots + list.count;
    switch (degree) {
    case 0: return list.count;
    case 1: return list.count + SolveLinear(leading, rest, lo, hi);
    case 2: return list.count + SolveQuadratic(leading, rest, lo, hi);
    case 3: return list.count + SolveCubic(leading, rest, lo, hi);
    default: return list.count + SturmSequence(degree, leading).FindRoots(rest, lo, hi);
    }
}

int Binomial(int n, int k)
{
    if (k < 0 || k > n)
        return 0;
    k = std::min(k, n - k);
    int64_t result = 1;
    for (int i = 1; i <= k; ++i) {
        // The division is exact, because after step i the result is n - k + i over i. For 5 over
        // 3, k becomes 2 and the result goes 4, then 4 * 5 / 2 = 10.
        result = result * (n - k + i) / i;
        // The steps never shrink, so one that is too large already settles the answer. It also
        // keeps the next product within 64 bits.
        if (result > INT_MAX)
            return 0;
    }
    return int(result);
}

int RayQuadricRoots(const Ray& ray, const double (&quadric)[10], double* roots, double lo, double hi)
{
    const double* k = quadric;
    const auto bilinear = [k](const RtVector& p, const RtVector& q) {
        return k[0] * p.x * q.x + k[1] * p.x * q.y + k[2] * p.x * q.z + k[4] * p.y * q.y + k[5] * p.y * q.z +
               k[7] * p.z * q.z;
    };
    const RtVector linear{k[3], k[6], k[8]};
    const auto& [o, d] = ray;
    // The form holds each mixed term only once and is not symmetric, so the coefficient of t needs
    // both orders of o and d.
    const double c[3] = {bilinear(d, d), bilinear(o, d) + bilinear(d, o) + linear.Dot(d),
                         bilinear(o, o) + linear.Dot(o) + k[9]};
    return SolveQuadratic(c, roots, lo, hi);
}

int RayPlaneRoot(const Ray& ray, const double (&plane)[4], double* roots, double lo, double hi)
{
    const RtVector normal{plane[0], plane[1], plane[2]};
    // A ray parallel to the plane makes the first coefficient zero and so gets no root, even if it
    // lies in the plane.
    const double c[2] = {normal.Dot(ray.direction), normal.Dot(ray.origin) + plane[3]};
    return SolveLinear(c, roots, lo, hi);
}

} // namespace vextral
