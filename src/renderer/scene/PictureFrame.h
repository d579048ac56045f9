#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/Transform.h"

namespace vextral {

/// How a view saw the world when it was last set up for a picture. Polygons go by this, whatever is set afterwards.
struct PictureFrame {
    ViewProjection projection; ///< of size 0 while there is no picture
    RtVector eye;
    RtVector direction; ///< of unit length
    bool is_perspective = true;
    /// The projection's handedness flag: pixel rows count downwards, unless a negative aspect mirrors once more.
    bool is_flipped = true;
    double hither = 0, yon = 0;
    /// Half the sides of the image plane, which lies one unit before the eye in a perspective view.
    double half_width = 0, half_height = 0;
    /// Whether the depth buffer tells how far a surface is from the eye, not how far along the view's direction. Never
    /// in a parallel view.
    bool keeps_distances = false;

    bool Exists() const { return projection.width > 0; }

    /// The unit direction in which the point is seen.
    RtVector SightTo(const RtVector& point) const { return is_perspective ? (point - eye).Normalized() : direction; }
    /// How far from the eye the point is; in a parallel view, how far along the direction.
    double DistanceTo(const RtVector& point) const
    {
        return is_perspective ? (point - eye).Length() : (point - eye).Dot(direction);
    }

    /// A depth in what runs evenly across the picture, and back. In perspective that is the inverse distance.
    double EvenDepth(double depth) const { return is_perspective ? 1 / (depth - Transform::kDepthOfEye) : depth; }
    double DepthOfEven(double even) const { return is_perspective ? 1 / even + Transform::kDepthOfEye : even; }

    /// What the depth buffer holds for a point that shows in this pixel, `depth` along the view's direction.
    double StoredDepth(int column, int row, double depth) const
    {
        if (!keeps_distances)
            return depth;
        // What is left is a thousandth nearer than the point, at any scale: so what lies on a surface shows.
        depth -= Transform::kDepthOfEye;
        return RtVector{(2 * (column + 0.5) / projection.width - 1) * half_width * depth,
                        (2 * (row + 0.5) / projection.height - 1) * half_height * depth, depth}
            .Length();
    }
};

} // namespace vextral
