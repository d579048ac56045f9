/*
 * Builds axis-aligned boxes, maps them through transforms and clips rays against them. Mapping
 * takes all eight corners and bounds them anew, so the result is aligned again but can be larger
 * than the mapped shape. Clipping works on two bare corner points instead of a box.
 */
#include "renderer/math/BoundingBox.h"

#include "renderer/math/Constants.h"
#include "renderer/math/Transform.h"

#include <algorithm>

namespace vextral {
namespace {

// A unit cube turned by 45 degrees about one axis gets bounds about 1.41 wide on the other two, so
// repeated mapping can make a box grow.
BoundingBox MapBox(const BoundingBox& box, const RtMatrix& matrix)
{
    RtVector lower = matrix.MapPoint(box.corner), upper = lower;
    for (int index = 1; index < 8; ++index) {
        const RtVector point = matrix.MapPoint(box.Corner(index));
        for (int axis = 0; axis < 3; ++axis) {
            lower[axis] = std::min(lower[axis], point[axis]);
            upper[axis] = std::max(upper[axis], point[axis]);
        }
    }
    return {lower, upper - lower};
}

} // namespace

BoundingBox BoundingBox::Cube(const RtVector& center, double halfSide)
{
    // The absolute value keeps a negative half side from producing an empty box.
    const RtVector half = RtVector{1, 1, 1} * std::fabs(halfSide);
    return {center - half, half * 2};
}

RtVector BoundingBox::Corner(int index) const
{
    // Index 5 is 4 + 1: upper side in x and z, lower in y.
    return corner + RtVector{index & 1 ? size.x : 0, index & 2 ? size.y : 0, index & 4 ? size.z : 0};
}

bool BoundingBox::Contains(const RtVector& point) const
{
    const RtVector upper = Upper();
    return point.x >= corner.x && point.x <= upper.x && point.y >= corner.y && point.y <= upper.y &&
           point.z >= corner.z && point.z <= upper.z;
}

BoundingBox TransformBoundingBox(const BoundingBox& box, const Transform* transform)
{
    return transform ? MapBox(box, transform->Matrix()) : box;
}

BoundingBox InverseTransformBoundingBox(const BoundingBox& box, const Transform& transform)
{
    return MapBox(box, transform.Inverse());
}

// The caller's interval changes only on success; after false it is as before.
bool RayBoxClip(const Ray& ray, const RtVector& lower, const RtVector& upper, double& tNear, double& tFar)
{
    double enter = tNear, leave = tFar;
    for (int axis = 0; axis < 3; ++axis) {
        const double origin = ray.origin[axis], step = ray.direction[axis];
        if (std::fabs(step) > EPSILON) {
            // The sign of the step tells which side is met first. From origin -1 with step 1, a
            // slab from 0 to 1 gives 1 and 2.
            enter = std::max(enter, ((step > 0 ? lower : upper)[axis] - origin) / step);
            leave = std::min(leave, ((step > 0 ? upper : lower)[axis] - origin) / step);
            if (enter > leave)
                return false;
        } else if (!(origin >= lower[axis] && origin <= upper[axis])) {
            // The ray is nearly parallel to this slab, so its origin alone decides; the negated
            // test also rejects NaN.
            return false;
        }
    }
    tNear = enter;
    tFar = leave;
    return true;
}

} // namespace vextral
