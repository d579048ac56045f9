/*
 * Prints vectors readably in gtest failures and matches them through NearlyEquals, so that
 * rounding differences do not fail a test.
 */
#pragma once

#include "foundation/Maths.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace zelto {

// Stays in the namespace of Vector3, where gtest finds it by argument-dependent lookup.
inline void PrintTo(const Vector3& v, std::ostream* out)
{
    *out << fmt::format("({}, {}, {})", v.x, v.y, v.z);
}

namespace test {

MATCHER_P3(IsAt, x, y, z, "")
{
    return arg.NearlyEquals(Vector3(x, y, z));
}

MATCHER_P(IsAt, point, "")
{
    return arg.NearlyEquals(point);
}

} // namespace test
} // namespace zelto
