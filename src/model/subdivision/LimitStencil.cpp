/*
 * Works out the weights with which a vertex, the ends of its edges and the far corners of its
 * faces add up to two tangents of the Catmull-Clark limit surface, by sines and cosines around a
 * closed ring and by separate formulas for a sector between sharp edges.
 */
#include "model/subdivision/LimitStencil.h"

#include <cmath>
#include <numbers>

namespace zelto {

using std::numbers::pi;

InteriorLimitStencil::InteriorLimitStencil(int n)
{
    valence = n;
    const double step = 2 * pi / n;
    eigenvalue = (5 + std::cos(step) + std::cos(pi / n) * std::sqrt(2 * (9 + std::cos(step)))) / 16;
    // With n = 4 the root term comes to 3, so the eigenvalue is (5 + 0 + 3) / 16 = 0.5 and k is 1.
    const double k = 1 / (4 * eigenvalue - 1);
    for (int i = 0; i < n; ++i) {
        first.edges.push_back(4 * std::sin(step * i));
        first.faces.push_back(k * (std::sin(step * i) + std::sin(step * (i + 1))));
        second.edges.push_back(4 * std::cos(step * i));
        second.faces.push_back(k * (std::cos(step * i) + std::cos(step * (i + 1))));
    }
}

BoundaryLimitStencil::BoundaryLimitStencil(int n)
{
    valence = n;
    // One face makes theta pi, and b would divide by its vanishing sine, so the weights are fixed
    // here.
    if (n == 1) {
        first = {6, {-3, -3}, {0}};
        second = {0, {-1, 1}, {0}};
        return;
    }

    const double theta = pi / n, cosine = std::cos(theta);
    const double divisor = (3 + cosine) * n;
    const double b = (1 + cosine) / (divisor * std::sin(theta));
    first.centre = 4 * b * (cosine - 1);
    for (int i = 0; i <= n; ++i)
        first.edges.push_back(i == 0 || i == n ? -b * (1 + 2 * cosine) : 4 * std::sin(i * theta) / divisor);
    for (int i = 0; i < n; ++i)
        first.faces.push_back((std::sin(i * theta) + std::sin((i + 1) * theta)) / divisor);

    second = {0, std::vector<double>(n + 1), std::vector<double>(n)};
    second.edges.front() = 0.5;
    second.edges.back() = -0.5;
}

} // namespace zelto
