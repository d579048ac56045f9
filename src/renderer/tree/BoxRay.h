#pragma once

#include "renderer/math/Ray.h"
#include "renderer/tree/BoundingNode.h"

namespace vextral {

/// A ray in single precision, for the test against the boxes of a node. Every rounding errs towards a hit.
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
            m_nearPlane[axis] = (2 * axis + (backwards >> axis & 1)) * BoundingNode::kWidth;
            m_nearOrigin[axis] = Splat((origin + ahead)[axis]);
            m_farOrigin[axis] = Splat((origin - ahead)[axis]);
            m_inverse[axis] = Splat(inverse[axis]);
        }
    }

    /// One bit for each child whose box the ray enters before `limit`; `entry` receives where, for each child.
    unsigned Enters(const BoundingNode& node, float limit, float* entry) const
    {
        unsigned entered = 0;
        for (int first = 0; first < BoundingNode::kWidth; first += 4) {
            const auto plane = [&](size_t place) { return Load(node.planes[0] + place + first); };
            const auto enter = [&](int a) { return (plane(m_nearPlane[a]) - m_nearOrigin[a]) * m_inverse[a]; };
            const auto leave = [&](int a) {
                return (plane(m_nearPlane[a] ^ BoundingNode::kWidth) - m_farOrigin[a]) * m_inverse[a];
            };
            const Float4 near = Max(Max(enter(0), enter(1)), Max(enter(2), Splat(0)));
            const Float4 far = Min(Min(leave(0), leave(1)), Min(leave(2), Splat(limit)));
            std::memcpy(entry + first, &near, sizeof near);
            entered |= LessOrEqualBits(near, far * (1 + kSlack)) << first;
        }
        return entered;
    }

private:
    Float4 m_nearOrigin[3];
    Float4 m_farOrigin[3];
    Float4 m_inverse[3];
    size_t m_nearPlane[3]; ///< where its numbers start, counted from the first plane's
};

} // namespace vextral
