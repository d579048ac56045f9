/*
 * Finds the roots of a quartic on the interval from 0 to 1, its turning points, and cuts that keep
 * its roots apart. Separators tries repeated halving first and falls back on Extremes. Solve
 * divides by the leading coefficient only when that is large enough, and otherwise searches
 * between the turning points.
 */
#include "renderer/math/RayRoots.h"

#include "renderer/math/Roots.h"

#include <algorithm>
#include <span>

namespace vextral {
namespace {

/// Halves the stretch until no part has more than one root; false when that takes too many steps.
bool CutApart(const BernsteinForm& form, double lo, double hi, int halvings, RootSet& cuts)
{
    // Tested before the limits, so a part that is already simple passes even with no halvings or
    // room left.
    if (form.SignChanges() < 2)
        return true;
    if (halvings == 0 || cuts.IsFull())
        return false;
    const auto [first, second] = form.Halves();
    const double middle = (lo + hi) / 2;
    cuts.Add(middle);
    return CutApart(first, lo, middle, halvings - 1, cuts) && CutApart(second, middle, hi, halvings - 1, cuts);
}

} // namespace

RootSet UnitQuartic::Extremes() const
{
    const UnitQuartic slope{{0, 4 * c[0], 3 * c[1], 2 * c[2], c[3]}};
    // Half the derivative of the slope is 6 c0 x^2 + 3 c1 x + c2, and QuadraticRoots takes half
    // the middle coefficient, hence 1.5.
    return RootsBetweenExtremes(slope, QuadraticRoots(6 * c[0], 1.5 * c[1], c[2]));
}

RootSet UnitQuartic::Separators() const
{
    RootSet cuts;
    return CutApart(Bernstein(), 0, 1, 4, cuts) ? cuts : Extremes();
}

RootSet UnitQuartic::Solve(int solver, double lo, double hi) const
{
    RootSet roots;
    double largest = 0;
    for (const double coefficient : c)
        largest = std::max(largest, std::fabs(coefficient));
    // All three solvers divide by the first coefficient.
    if (!(std::fabs(c[0]) > 1e-3 * largest)) {
        for (const double root : RootsBetweenExtremes(*this, Extremes()))
            if (root >= lo && root <= hi)
                roots.Add(root);
        return roots;
    }

    double scaled[5], found[4];
    std::ranges::transform(c, scaled, [&](double coefficient) { return coefficient / c[0]; });
    const int count = solver == SOLVER_STURM       ? PolySolve(4, scaled, found, lo, hi)
                      : solver == SOLVER_DEPRESSED ? SolveQuarticDescartes(scaled, found, lo, hi)
                                                   : SolveQuarticFerrari(scaled, found, lo, hi);
    for (const double root : std::span(found, count)) {
        const auto [value, slope] = (*this)(root);
        // One Newton step sharpens the root, but only if it is shorter than 0.001. Near a double
        // root the slope vanishes and the quotient could throw the root far off.
        roots.Add(std::fabs(value) < 1e-3 * std::fabs(slope) ? root - value / slope : root);
    }
    return roots;
}

} // namespace vextral
