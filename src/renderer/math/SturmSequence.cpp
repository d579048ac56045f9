#include "renderer/math/SturmSequence.h"

namespace vextral {
namespace {

constexpr int kMaxIterations = 50;
constexpr double kTolerance = 1e-10;
constexpr double kZero = 1e-20;

/// Whether `amount` is negligible beside `x`, or by itself where x is nearly 0.
bool IsNegligible(double amount, double x)
{
    return std::fabs(std::fabs(x) > kTolerance ? amount / x : amount) < kTolerance;
}

} // namespace

double SturmSequence::Polynomial::PolyEval(double x) const
{
    double value = coef[order];
    for (int k = order - 1; k >= 0; --k)
        value = value * x + coef[k];
    return value;
}

SturmSequence::SturmSequence(int degree, const double* c)
{
    Polynomial &polynomial = m_sequence[0], &derivative = m_sequence[1];
    polynomial.order = degree;
    for (int k = 0; k <= degree; ++k)
        polynomial.coef[k] = c[degree - k];
    derivative.order = degree - 1;
    for (int k = 1; k <= degree; ++k)
        derivative.coef[k - 1] = k * polynomial.coef[k] / std::fabs(degree * c[0]);

    while (m_sequence[m_last].order > 0) {
        Polynomial next = PolyRemainder(m_sequence[m_last - 1], m_sequence[m_last]);
        const double divisor = next.order > 0 ? -std::fabs(next.coef[next.order]) : -1;
        for (int k = 0; k <= next.order; ++k)
            next.coef[k] /= divisor;
        m_sequence[++m_last] = next;
    }
}

/// The leading coefficient of `v` is 1 or -1.
SturmSequence::Polynomial SturmSequence::PolyRemainder(const Polynomial& u, const Polynomial& v)
{
    Polynomial rest = u;
    for (int k = u.order - v.order; k >= 0; --k) {
        const double factor = rest.coef[v.order + k] * v.coef[v.order];
        for (int j = 0; j < v.order; ++j)
            rest.coef[j + k] -= factor * v.coef[j];
    }
    rest.order = v.order - 1;
    while (rest.order > 0 && std::fabs(rest.coef[rest.order]) < kZero)
        --rest.order;
    if (std::fabs(rest.coef[rest.order]) < kZero)
        rest.coef[rest.order] = 0;
    return rest;
}

SturmSequence::Bound SturmSequence::SignChanges(double x) const
{
    int changes = 0;
    double previous = m_sequence[0].PolyEval(x);
    for (int k = 1; k <= m_last; ++k) {
        const double value = m_sequence[k].PolyEval(x);
        changes += previous == 0 || previous * value < 0;
        previous = value;
    }
    return {x, changes};
}

int SturmSequence::FindRoots(double* roots, double lo, double hi) const
{
    int count = 0;
    SturmBisect(SignChanges(lo), SignChanges(hi), roots, count);
    return count;
}

void SturmSequence::SturmBisect(Bound lo, Bound hi, double* roots, int& count) const
{
    if (lo.changes <= hi.changes)
        return;
    if (lo.changes - hi.changes == 1) {
        roots[count++] = RefineRoot(lo, hi);
        return;
    }
    Bound middle{};
    for (int i = 0; i < kMaxIterations; ++i) {
        middle = SignChanges((lo.x + hi.x) / 2);
        // Rounding can put the count outside those of the ends; then the middle stands for the nearer end.
        if (middle.changes >= lo.changes) {
            lo.x = middle.x;
        } else if (middle.changes <= hi.changes) {
            hi.x = middle.x;
        } else {
            SturmBisect(lo, middle, roots, count);
            SturmBisect(middle, hi, roots, count);
            return;
        }
    }
    roots[count++] = middle.x; // roots too close to tell apart
}

double SturmSequence::RefineRoot(Bound lo, Bound hi) const
{
    if (const auto root = RegulaFalsi(lo.x, hi.x))
        return *root;
    double middle = 0;
    for (int i = 0; i < kMaxIterations; ++i) {
        middle = (lo.x + hi.x) / 2;
        if (IsNegligible(hi.x - lo.x, middle))
            break;
        (SignChanges(middle).changes == lo.changes ? lo : hi).x = middle;
    }
    return middle;
}

std::optional<double> SturmSequence::RegulaFalsi(double a, double b) const
{
    const Polynomial& polynomial = m_sequence[0];
    double fa = polynomial.PolyEval(a), fb = polynomial.PolyEval(b);
    // A root at the upper end counts for the interval above, so it is not the one sought here.
    if (fa * fb > 0 || std::fabs(fb) < kZero)
        return std::nullopt;
    if (std::fabs(fa) < kZero)
        return a;

    double previous = fa;
    for (int i = 0; i < kMaxIterations; ++i) {
        const double x = (fb * a - fa * b) / (fb - fa);
        const double fx = polynomial.PolyEval(x);
        if (IsNegligible(fx, x))
            return x;
        const bool replacesA = fa * fx > 0;
        (replacesA ? a : b) = x;
        (replacesA ? fa : fb) = fx;
        if (previous * fx > 0)
            (replacesA ? fb : fa) /= 2;
        if (std::fabs(b - a) < kTolerance)
            return x;
        previous = fx;
    }
    return std::nullopt;
}

} // namespace vextral
