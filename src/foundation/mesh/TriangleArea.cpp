#include "foundation/mesh/TriangleArea.h"

#include <algorithm>
#include <limits>

namespace zelto {

bool HasNoArea(const Vector3& a, const Vector3& b, const Vector3& c)
{
    const Vector3 toB = b - a, toC = c - a;
    const double farthest = std::max({a.Length(), b.Length(), c.Length()});
    const double longest = std::max({toB.Length(), toC.Length(), (c - b).Length()});
    const double area = CrossProduct(toB, toC).Length();
    return !std::isfinite(area) || area <= 4.0 * std::numeric_limits<double>::epsilon() * farthest * longest;
}

} // namespace zelto
