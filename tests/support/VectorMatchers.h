/*
 * Lets googletest compare vectors and matrices within a tolerance and print vectors readably when
 * a check fails.
 */
#pragma once

#include "foundation/Maths.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <array>

namespace zelto {

// googletest finds this by the type of the argument, so it has to stay outside the `test`
// namespace.
inline void PrintTo(const Vector3& v, std::ostream* out)
{
    *out << fmt::format("({}, {}, {})", v.x, v.y, v.z);
}

} // namespace zelto

namespace zelto::test {

MATCHER_P(IsAt, point, "")
{
    return arg.NearlyEquals(point);
}

inline auto IsAt(double x, double y, double z)
{
    return IsAt(Vector3(x, y, z));
}

MATCHER_P2(IsNear, point, tolerance, "")
{
    // The comparison is strict, so a tolerance of 0 matches nothing.
    return (arg - point).Length() < tolerance;
}

inline bool NearlySame(const Matrix4& a, const Matrix4& b)
{
    return std::ranges::all_of(std::array{0, 1, 2, 3}, [&](int row) { return a.Row(row).NearlyEquals(b.Row(row)); });
}

} // namespace zelto::test
