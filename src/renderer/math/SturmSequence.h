#pragma once

#include "renderer/math/Roots.h"

#include <optional>

namespace vextral {

/// Counts and isolates the distinct real roots of one polynomial. Allocates nothing.
class SturmSequence {
public:
    /// `c` holds degree + 1 coefficients, highest power first; the first is not 0.
    SturmSequence(int degree, const double* c);

    /// Writes the roots between `lo` and `hi` in ascending order and returns their number.
    int FindRoots(double* roots, double lo, double hi) const;

private:
    struct Polynomial {
        int order;
        double coef[kMaxDegree + 1]; ///< lowest power first

        double PolyEval(double x) const;
    };

    /// One end of an interval.
    struct Bound {
        double x;
        int changes;
    };

    static Polynomial PolyRemainder(const Polynomial& u, const Polynomial& v);
    Bound SignChanges(double x) const;
    void SturmBisect(Bound lo, Bound hi, double* roots, int& count) const;
    double RefineRoot(Bound lo, Bound hi) const;
    std::optional<double> RegulaFalsi(double a, double b) const;

    Polynomial m_sequence[kMaxDegree + 1];
    int m_last = 1;
};

} // namespace vextral
