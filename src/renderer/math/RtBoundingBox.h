#pragma once

#include "renderer/math/Ray.h"

#include <span>

namespace vextral {

class Transform;

/// An axis-aligned box. With a negative size it is empty.
struct BoundingBox {
    RtVector corner;
    RtVector size;

    static BoundingBox Cube(const RtVector& center, double halfSide);
    static BoundingBox Between(const RtVector& lower, const RtVector& upper) { return {lower, upper - lower}; }
    /// Empty when there are no points, or one of them is not finite.
    static BoundingBox Around(std::span<const RtVector> points);
    static BoundingBox Nowhere() { return {{}, {-1, -1, -1}}; }
    static BoundingBox Everywhere() { return Cube({}, 1e150); }

    /// Also when it is not made of ordinary numbers.
    bool IsEmpty() const { return !corner.IsFinite() || !size.IsFinite() || size.x < 0 || size.y < 0 || size.z < 0; }
    bool IsEverywhere() const { return size == Everywhere().size; }
    /// Larger by `margin` on every side. An empty box stays empty.
    BoundingBox Widened(double margin) const;
    RtVector Upper() const { return corner + size; }
    /// One of the eight corners: bits 1, 2 and 4 of the index choose the upper side in x, y and z.
    RtVector Corner(int index) const;

    bool Contains(const RtVector& point) const { return IsBetween(point, corner, Upper()); }
};

/// The box around both.
BoundingBox UniteBoxes(const BoundingBox& a, const BoundingBox& b);
/// What both have in common. Its size is negative along an axis on which they are apart.
BoundingBox IntersectBoxes(const BoundingBox& a, const BoundingBox& b);

/// The bounds of the mapped corners; without a transform, or when it is empty, the box itself.
BoundingBox TransformBoundingBox(const BoundingBox& box, const Transform* transform);
BoundingBox InverseTransformBoundingBox(const BoundingBox& box, const Transform& transform);

/// Narrows [tNear, tFar] to the stretch of the ray between `lower` and `upper`; false when there is none.
bool RayBoxClip(const Ray& ray, const RtVector& lower, const RtVector& upper, double& tNear, double& tFar);

} // namespace vextral
