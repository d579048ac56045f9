#pragma once

#include "renderer/math/Ray.h"

namespace vextral {

class Transform;

/// An axis-aligned box. With a negative size it is empty.
struct BoundingBox {
    RtVector corner;
    RtVector size;

    static BoundingBox Cube(const RtVector& center, double halfSide);

    RtVector Upper() const { return corner + size; }
    /// One of the eight corners: bits 1, 2 and 4 of the index choose the upper side in x, y and z.
    RtVector Corner(int index) const;
    bool Contains(const RtVector& point) const;
};

/// The bounds of the mapped corners; without a transform the box itself.
BoundingBox TransformBoundingBox(const BoundingBox& box, const Transform* transform);
BoundingBox InverseTransformBoundingBox(const BoundingBox& box, const Transform& transform);

/// Narrows [tNear, tFar] to the stretch of the ray between `lower` and `upper`; false when there is none.
bool RayBoxClip(const Ray& ray, const RtVector& lower, const RtVector& upper, double& tNear, double& tFar);

} // namespace vextral
