#include "renderer/nurbs/KnotVector.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace vextral {
namespace {

/// Adds to `sum` what one function of the next lower order contributes: it is multiplied by a ramp that has the
/// height `rise / width` here and climbs in the given `direction`.
void AddRamped(BasisValue& sum, const BasisValue& lower, double rise, double width, double direction)
{
    if (lower.value == 0)
        return;
    const double share = width == 0 ? 1 : lower.value / width;
    sum.value += width == 0 ? 1 : rise * share;
    sum.slope += direction * share;
}

} // namespace

bool KnotVector::IsValid(int order, int count, const double* knots)
{
    if (order < 2 || order > count)
        return false;
    const double* end = knots ? knots + size_t(order) + size_t(count) : nullptr;
    return std::all_of(knots, end, [](double knot) { return std::isfinite(knot); }) && std::is_sorted(knots, end);
}

KnotVector::KnotVector(int order, int count, const double* knots) : m_order(order), m_knots(size_t(order) + count)
{
    for (size_t i = 0; i < m_knots.size(); ++i)
        m_knots[i] = knots ? knots[i] : std::clamp(double(i) - order + 1, 0.0, count - order + 1.0);

    // A control point has its place at the mean of the knots within its reach.
    const auto placeOf = [&](auto knot) { return std::accumulate(knot + 1, knot + order, 0.0) / (order - 1); };
    for (auto knot = m_knots.begin(); knot != m_knots.end() - order - 1; ++knot)
        m_halfways.push_back((placeOf(knot) + placeOf(knot + 1)) / 2);
    for (size_t i = 1; i < m_halfways.size(); ++i)
        m_leastStep = std::min(m_leastStep, m_halfways[i] - m_halfways[i - 1]);
}

std::ranges::iota_view<int, int> KnotVector::HalfwaysBetween(double a, double b) const
{
    const auto [low, high] = std::minmax(a, b);
    if (high - low <= m_leastStep)
        return {};
    const auto first = std::ranges::upper_bound(m_halfways, low);
    const auto last = std::lower_bound(first, m_halfways.end(), high);
    if (last - first < 2)
        return {};
    return {int(first - m_halfways.begin()), int(last - m_halfways.begin())};
}

std::vector<BasisValue> KnotVector::Basis(double t) const
{
    if (!(t >= Start()))
        return {};
    const int count = Count();
    int span = int(std::ranges::upper_bound(m_knots, t) - m_knots.begin()) - 1;
    if (t >= End() - 1e-6)
        span = std::min(span, count - 1);

    // One place more than the order, for the function behind the span, which is 0 throughout.
    const int first = std::max(span - m_order + 1, 0);
    std::vector<BasisValue> basis(span - first + 2);
    basis[span - first].value = 1;
    for (int order = 2; order <= m_order; ++order) {
        for (int j = std::max(span - order + 1, 0); j <= std::min(span, count + m_order - order - 1); ++j) {
            const double* u = &m_knots[j];
            BasisValue raised{j, 0, 0};
            AddRamped(raised, basis[j - first], t - u[0], u[order - 1] - u[0], 1);
            AddRamped(raised, basis[j - first + 1], u[order] - t, u[order] - u[1], -1);
            raised.slope *= order - 1;
            basis[j - first] = raised;
        }
    }
    basis.resize(std::min(span, count - 1) - first + 1);
    return basis;
}

} // namespace vextral
