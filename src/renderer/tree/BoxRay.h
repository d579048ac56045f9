#pragma once

#include "renderer/math/Ray.h"
#include "renderer/tree/BoundingNode.h"

namespace vextral {

/// A ray in single precision, for the test against four boxes. Every rounding errs towards a hit.
class BoxRay {
public:
    static constexpr float kSlack = 0x1p-20f;

    explicit BoxRay(const Ray& ray)
    {
        const Float4 origin{float(ray.origin.x), float(ray.origin.y), float(ray.origin.z), 0};
        const Float4 direction{float(ray.direction.x), float(ray.direction.y), float(ray.direction.z), 1};
        const Float4 inverse = Max(Splat(-1e30f), Min(1 / direction, Splat(1e30f)));
        const Float4 error = Max(origin, -origin) * 0x1p-22f + 1e-12f;
        const Float4 ahead = inverse < 0 ? -error : error;
        const unsigned backwards = LessOrEqualBits(inverse, Splat(0));
        for (int axis = 0; axis < 3; ++axis) {
            m_nearPlane[axis] = (2 * axis + (backwards >> axis & 1)) * sizeof(Float4);
            m_nearOrigin[axis] = Splat((origin + ahead)[axis]);
            m_farOrigin[axis] = Splat((origin - ahead)[axis]);
            m_inverse[axis] = Splat(inverse[axis]);
        }
    }

    /// One bit for each child whose box the ray enters before `limit`; `entry` receives where.
    unsigned Enters(const BoundingNode& node, float limit, Float4& entry) const
    {
        const auto plane = [&](size_t offset) {
            return *reinterpret_cast<const Float4*>(reinterpret_cast<const char*>(node.planes) + offset);
        };
        const auto enter = [&](int a) { return (plane(m_nearPlane[a]) - m_nearOrigin[a]) * m_inverse[a]; };
        const auto leave = [&](int a) {
            return (plane(m_nearPlane[a] ^ sizeof(Float4)) - m_farOrigin[a]) * m_inverse[a];
        };
        entry = Max(Max(enter(0), enter(1)), Max(enter(2), Splat(0)));
        const Float4 exit = Min(Min(leave(0), leave(1)), Min(leave(2), Splat(limit)));
        return LessOrEqualBits(entry, exit * (1 + kSlack));
    }

private:
    Float4 m_nearOrigin[3];
    Float4 m_farOrigin[3];
    Float4 m_inverse[3];
    size_t m_nearPlane[3]; ///< in bytes, which spares each test a shift
};

} // namespace vextral
