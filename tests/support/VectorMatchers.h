#pragma once

#include "foundation/Maths.h"

#include <gmock/gmock.h>

namespace zelto::test {

MATCHER_P2(IsNear, expected, tolerance, "")
{
    *result_listener << "is " << arg.x << ", " << arg.y << ", " << arg.z;
    return (arg - expected).Length() < tolerance;
}

inline auto IsAt(double x, double y, double z)
{
    return IsNear(Vector3(x, y, z), 1e-6);
}

} // namespace zelto::test
