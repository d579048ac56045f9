#pragma once

// The root finding that the shapes share. Nothing here depends on the size of a shape or on its distance.

#include "renderer/math/Ray.h"
#include "renderer/vextral2.h"

#include <algorithm>
#include <array>

namespace vextral {

/// Up to four numbers in ascending order.
class RootSet {
public:
    void Add(double root)
    {
        int place = m_count++;
        for (; place > 0 && m_roots[place - 1] > root; --place)
            m_roots[place] = m_roots[place - 1];
        m_roots[place] = root;
    }

    bool IsFull() const { return m_count == 4; }
    const double* begin() const { return m_roots; }
    const double* end() const { return m_roots + m_count; }

private:
    double m_roots[4]{};
    int m_count = 0;
};

/// Of a t^2 + 2 halfB t + c, where `discriminant` is halfB^2 - a c. A double root comes twice.
inline RootSet QuadraticRoots(double a, double halfB, double c, double discriminant)
{
    RootSet roots;
    if (!(discriminant >= 0))
        return roots;
    const double q = -(halfB + std::copysign(std::sqrt(discriminant), halfB));
    if (a != 0)
        roots.Add(q / a);
    if (q != 0)
        roots.Add(c / q);
    return roots;
}

inline RootSet QuadraticRoots(double a, double halfB, double c)
{
    return QuadraticRoots(a, halfB, c, halfB * halfB - a * c);
}

/// Narrows [enter, leave] to the stretch of a unit ray within `radius` of the origin; false when there is none.
inline bool RaySphereClip(const Ray& ray, double radius, double& enter, double& leave)
{
    const double closest = -ray.origin.Dot(ray.direction);
    const RtVector middle = ray.PointAt(closest);
    const double halfChord2 = radius * radius - middle.Dot(middle);
    if (!(halfChord2 > 0))
        return false;
    enter = std::max(enter, closest - std::sqrt(halfChord2));
    leave = std::min(leave, closest + std::sqrt(halfChord2));
    return enter < leave;
}

/// Where a ray meets the double cone, cylinder or plane that a line sweeps about the z axis. The line goes through the
/// radius `r0` at height `z0`, in the direction (dr, dz).
inline RootSet RayConeRoots(const Ray& ray, double r0, double z0, double dr, double dz)
{
    // dz times the distance from the axis is m0 + m1 t. The discriminant is written so that nothing cancels when the
    // cone is nearly flat or the ray comes from afar.
    const auto& [o, d] = ray;
    const double m0 = r0 * dz + dr * (o.z - z0), m1 = dr * d.z, dz2 = dz * dz;
    const double ex = m0 * d.x - m1 * o.x, ey = m0 * d.y - m1 * o.y, moment = o.x * d.y - o.y * d.x;
    return QuadraticRoots(dz2 * (d.x * d.x + d.y * d.y) - m1 * m1, dz2 * (o.x * d.x + o.y * d.y) - m0 * m1,
                          dz2 * (o.x * o.x + o.y * o.y) - m0 * m0, dz2 * (ex * ex + ey * ey - dz2 * moment * moment));
}

struct ValueAndSlope {
    double value, slope;
};

/// The root of `f` between `lo` and `hi`, where it has the values `atLo` and `atHi` of different sign: Newton's steps
/// while they stay within the bracket, else halving.
template <class Function>
double RefineRoot(const Function& f, double lo, double atLo, double hi, double atHi, double tolerance)
{
    constexpr int kMaxSteps = 80;
    double x = lo + (hi - lo) * (atLo / (atLo - atHi));
    for (int i = 0; i < kMaxSteps && hi - lo > tolerance; ++i) {
        const auto [value, slope] = f(x);
        if (value == 0)
            break;
        ((value < 0) == (atLo < 0) ? lo : hi) = x;
        const double next = x - value / slope;
        if (std::fabs(next - x) <= tolerance && std::isfinite(slope))
            return next;
        x = next > lo && next < hi ? next : (lo + hi) / 2;
    }
    return x;
}

/// A quartic on an interval, as the five heights of its control polygon.
struct BernsteinForm {
    std::array<double, 5> b;

    /// The quartic has as many roots there, or fewer by an even number.
    int SignChanges() const
    {
        const bool below[] = {b[0] < 0, b[1] < 0, b[2] < 0, b[3] < 0, b[4] < 0};
        return (below[0] != below[1]) + (below[1] != below[2]) + (below[2] != below[3]) + (below[3] != below[4]);
    }

    std::array<BernsteinForm, 2> Halves() const
    {
        BernsteinForm first, second = *this;
        for (int i = 0; i < 5; ++i) {
            first.b[i] = second.b[0];
            for (int k = 0; k < 4 - i; ++k)
                second.b[k] = (second.b[k] + second.b[k + 1]) / 2;
        }
        return {first, second};
    }
};

/// A polynomial that is looked at between 0 and 1.
struct UnitQuartic {
    std::array<double, 5> c{}; ///< highest power first

    ValueAndSlope operator()(double x) const
    {
        return {(((c[0] * x + c[1]) * x + c[2]) * x + c[3]) * x + c[4],
                ((4 * c[0] * x + 3 * c[1]) * x + 2 * c[2]) * x + c[3]};
    }

    /// Adds `factor` times the square of a x^2 + b x + k.
    void AddSquare(double factor, double a, double b, double k)
    {
        c[0] += factor * a * a;
        c[1] += factor * 2 * a * b;
        c[2] += factor * (b * b + 2 * a * k);
        c[3] += factor * 2 * b * k;
        c[4] += factor * k * k;
    }

    BernsteinForm Bernstein() const
    {
        return {{c[4], c[4] + c[3] / 4, c[4] + c[3] / 2 + c[2] * (1.0 / 6), c[4] + c[3] * 0.75 + c[2] / 2 + c[1] / 4,
                 (*this)(1).value}};
    }

    /// Where its slope changes sign.
    RootSet Extremes() const;
    /// Points with no more than one root between each two; found with less work than the extremes.
    RootSet Separators() const;

    /// Calls `bool take(double root)` in ascending order until it answers true, and tells whether it did. `solver` is
    /// the SOLVER_ number that a caller has chosen.
    template <class Take>
    bool OfferRoots(int solver, Take take) const
    {
        // Sturm's sequence is costly to set up, and halving alone parts most roots.
        return OfferRoots(solver, Bernstein(), 0, 1, solver == SOLVER_STURM ? 4 : 0, take);
    }

private:
    template <class Take>
    bool OfferRoots(int solver, const BernsteinForm& form, double lo, double hi, int halvings, Take& take) const
    {
        const int changes = form.SignChanges();
        if (changes < 2)
            return changes == 1 && take(RefineRoot(*this, lo, form.b[0], hi, form.b[4], 1e-9));
        if (halvings == 0)
            return std::ranges::any_of(Solve(solver, lo, hi), take);
        const auto [first, second] = form.Halves();
        const double middle = (lo + hi) / 2;
        return OfferRoots(solver, first, lo, middle, halvings - 1, take) ||
               OfferRoots(solver, second, middle, hi, halvings - 1, take);
    }

    RootSet Solve(int solver, double lo, double hi) const;
};

/// The roots of `f` between 0 and 1, where it only rises or only falls between its `extremes`.
template <class Function>
RootSet RootsBetweenExtremes(const Function& f, const RootSet& extremes)
{
    RootSet roots;
    double lo = 0, atLo = f(0).value;
    const auto advance = [&](double hi) {
        const double atHi = f(hi).value;
        if ((atLo < 0) != (atHi < 0))
            roots.Add(RefineRoot(f, lo, atLo, hi, atHi, 1e-14));
        lo = hi;
        atLo = atHi;
    };
    for (const double extreme : extremes)
        if (extreme > 0 && extreme < 1)
            advance(extreme);
    advance(1);
    return roots;
}

} // namespace vextral
