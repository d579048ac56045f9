/*
 * Builds, combines and maps axis-aligned boxes kept as corner and size, and clips rays against
 * such bounds. Mapping sends all eight corners through a matrix and bounds them anew, so a rotated
 * box can grow. Mapping, widening and combining deal with empty boxes first, since their corners
 * could otherwise produce a box that looks real.
 */
#include "renderer/math/RtBoundingBox.h"

#include "renderer/math/Constants.h"
#include "renderer/math/Transform.h"

#include <algorithm>

namespace vextral {
namespace {

BoundingBox MapBox(const BoundingBox& box, const RtMatrix& matrix)
{
    // Around sorts the corners, so a negative size would come out positive and the empty box would
    // gain a volume.
    if (box.IsEmpty())
        return box;
    RtVector corners[8];
    for (int index = 0; index < 8; ++index)
        corners[index] = matrix.MapPoint(box.Corner(index));
    return BoundingBox::Around(corners);
}

} // namespace

BoundingBox BoundingBox::Cube(const RtVector& center, double halfSide)
{
    const RtVector half = RtVector{1, 1, 1} * std::fabs(halfSide);
    return {center - half, half * 2};
}

RtVector BoundingBox::Corner(int index) const
{
    // Index 5, for instance, is the upper side in x and z and the lower one in y.
    return corner + RtVector{index & 1 ? size.x : 0, index & 2 ? size.y : 0, index & 4 ? size.z : 0};
}

BoundingBox BoundingBox::Around(std::span<const RtVector> points)
{
    if (points.empty() || !std::ranges::all_of(points, &RtVector::IsFinite))
        return Nowhere();
    RtVector lower = points[0], upper = lower;
    for (const RtVector& point : points) {
        lower = Min(lower, point);
        upper = Max(upper, point);
    }
    return Between(lower, upper);
}

BoundingBox BoundingBox::Widened(double margin) const
{
    const RtVector step{margin, margin, margin};
    // The corner moves out by one margin, so the size needs two to reach as far on the other side.
    return IsEmpty() ? *this : BoundingBox{corner - step, size + step * 2};
}

BoundingBox UniteBoxes(const BoundingBox& a, const BoundingBox& b)
{
    if (a.IsEmpty() || b.IsEmpty())
        return b.IsEmpty() ? a : b;
    return BoundingBox::Between(Min(a.corner, b.corner), Max(a.Upper(), b.Upper()));
}

BoundingBox IntersectBoxes(const BoundingBox& a, const BoundingBox& b)
{
    if (a.IsEmpty() || b.IsEmpty())
        return a.IsEmpty() ? a : b;
    return BoundingBox::Between(Max(a.corner, b.corner), Min(a.Upper(), b.Upper()));
}

BoundingBox TransformBoundingBox(const BoundingBox& box, const Transform* transform)
{
    return transform ? MapBox(box, transform->Matrix()) : box;
}

BoundingBox InverseTransformBoundingBox(const BoundingBox& box, const Transform& transform)
{
    return MapBox(box, transform.Inverse());
}

bool RayBoxClip(const Ray& ray, const RtVector& lower, const RtVector& upper, double& tNear, double& tFar)
{
    double enter = tNear, leave = tFar;
    const auto clip = [&](double origin, double step, double low, double high) {
        const double inverse = 1 / step;
        // A ray parallel to these sides never crosses them, so it only matters whether it starts
        // between them.
        if (!std::isfinite(inverse))
            return origin >= low && origin <= high;
        const double first = (low - origin) * inverse, second = (high - origin) * inverse;
        // A negative step meets the high side first. From 5 with step -1, the sides 0 and 2 give 5
        // and 3, so the stretch is 3 to 5.
        enter = std::max(enter, std::min(first, second));
        leave = std::min(leave, std::max(first, second));
        return low <= high;
    };
    const auto& [o, d] = ray;
    if (!clip(o.x, d.x, lower.x, upper.x) || !clip(o.y, d.y, lower.y, upper.y) || !clip(o.z, d.z, lower.z, upper.z) ||
        enter > leave)
        return false;
    // The caller's range is written only on success; a miss leaves it as it was.
    tNear = enter;
    tFar = leave;
    return true;
}

} // namespace vextral
