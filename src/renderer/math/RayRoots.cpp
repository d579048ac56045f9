#include "renderer/math/RayRoots.h"

#include "renderer/math/Roots.h"

#include <algorithm>
#include <span>

namespace vextral {

RootSet RayConeRoots(const Ray& ray, double r0, double z0, double dr, double dz)
{
    // dz times the distance from the axis is m0 + m1 t. The discriminant is written so that nothing cancels when the
    // cone is nearly flat or the ray comes from afar.
    const auto& [o, d] = ray;
    const double m0 = r0 * dz + dr * (o.z - z0), m1 = dr * d.z, dz2 = dz * dz;
    const double ex = m0 * d.x - m1 * o.x, ey = m0 * d.y - m1 * o.y, moment = o.x * d.y - o.y * d.x;
    return QuadraticRoots(dz2 * (d.x * d.x + d.y * d.y) - m1 * m1, dz2 * (o.x * d.x + o.y * d.y) - m0 * m1,
                          dz2 * (o.x * o.x + o.y * o.y) - m0 * m0, dz2 * (ex * ex + ey * ey - dz2 * moment * moment));
}

RootSet UnitQuartic::Extremes() const
{
    const UnitQuartic slope{{0, 4 * c[0], 3 * c[1], 2 * c[2], c[3]}};
    return RootsBetweenExtremes(slope, QuadraticRoots(6 * c[0], 1.5 * c[1], c[2]));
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
        roots.Add(std::fabs(value) < 1e-3 * std::fabs(slope) ? root - value / slope : root);
    }
    return roots;
}

} // namespace vextral
