/*
 * Finds which way three points turn. Turn first tries plain doubles and falls back on an exact sum
 * when the difference is too small to trust; StartsToTheLeft is built on its signs.
 */
#include "renderer/math/Point2.h"

#include <array>

namespace vextral {
namespace {

/// A sum of products without rounding, as doubles of rising size that do not overlap.
class ExactSum {
public:
    void AddProduct(double a, double b)
    {
        const double rounded = a * b;
        // The fused operation yields the rounding error of the product, so both parts together
        // equal a * b.
        Add(std::fma(a, b, -rounded));
        Add(rounded);
    }

    int Sign() const
    {
        // The largest nonzero part outweighs all smaller ones together, so its sign decides.
        for (size_t i = m_count; i-- > 0;)
            if (m_parts[i] != 0)
                return m_parts[i] > 0 ? 1 : -1;
        return 0;
    }

private:
    void Add(double carry)
    {
        for (size_t i = 0; i < m_count; ++i) {
            const double sum = carry + m_parts[i], taken = sum - carry;
            // Keeps what rounding lost from `sum`, while the rounded sum moves on to the next
            // part.
            m_parts[i] = (carry - (sum - taken)) + (m_parts[i] - taken);
            carry = sum;
        }
        m_parts[m_count++] = carry;
    }

    // Turn adds six products of two parts each, which fills exactly twelve places.
    std::array<double, 12> m_parts{};
    size_t m_count = 0;
};

} // namespace

int Turn(const Point2& a, const Point2& b, const Point2& c)
{
    const double left = (b.x - a.x) * (c.y - a.y), right = (b.y - a.y) * (c.x - a.x);
    if (std::fabs(left - right) >= 1e-15 * (std::fabs(left) + std::fabs(right)))
        return (left > right) - (left < right);
    ExactSum sum;
    // Uses the raw coordinates, since differences such as b.x - a.x may already be rounded.
    for (const auto& [p, q] : {std::array{a, b}, {b, c}, {c, a}}) {
        sum.AddProduct(p.x, q.y);
        sum.AddProduct(-p.y, q.x);
    }
    return sum.Sign();
}

bool StartsToTheLeft(const Point2& before, const Point2& corner, const Point2& after, const Point2& point)
{
    const bool leftOfIncoming = Turn(before, corner, point) >= 0, leftOfOutgoing = Turn(corner, after, point) >= 0;
    // At a left turn the left side is narrower than a half plane, so both tests must hold;
    // otherwise one is enough.
    return Turn(before, corner, after) > 0 ? leftOfIncoming && leftOfOutgoing : leftOfIncoming || leftOfOutgoing;
}

} // namespace vextral
