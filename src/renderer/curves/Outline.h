#pragma once

#include "renderer/math/Point2.h"
#include "renderer/math/RtVector.h"

#include <optional>
#include <span>
#include <vector>

namespace vextral {

/// A straight or quadratic piece of an outline, for parameters from 0 to 1.
struct OutlineSegment {
    Point2 start, control, end; ///< the control point of a straight one is its middle
    bool curved;

    static OutlineSegment Straight(const Point2& from, const Point2& to)
    {
        return {from, (from + to) * 0.5, to, false};
    }

    /// Exact at both ends.
    Point2 At(double s) const { return start * ((1 - s) * (1 - s)) + control * (2 * s * (1 - s)) + end * (s * s); }
    /// Where a control point lies on an end, that of the chord.
    Point2 Tangent(double s) const
    {
        const Point2 tangent = ((control - start) * (1 - s) + (end - control) * s) * 2;
        return tangent == Point2{} ? end - start : tangent;
    }

    /// It is Square() s^2 + Linear() s + start.
    Point2 Square() const { return start - control * 2 + end; }
    Point2 Linear() const { return (control - start) * 2; }
};

/// What becomes of a control point at the end of a list.
enum class OutlineEnd {
    Sweep,  ///< its curve is left out
    Lathe,  ///< its curve leads back to the first point, unless it has ended a curve itself
    Region, ///< its curve always leads back to the first point
};

/// The segments of points (x, y, flag) of a CURVE_ kind. A point on the curve that ends a curve of kind CURVE_FLAGGED
/// adds a straight segment of no length.
std::vector<OutlineSegment> WalkOutline(int kind, std::span<const RtVector> points, OutlineEnd end);

/// Whether an odd number of crossings lie on the way from `point` towards +x.
bool Encloses(std::span<const OutlineSegment> segments, const Point2& point);

/// Farther out, boxes in single precision would have no end. Not a number counts as too far.
inline bool IsInReach(double coordinate)
{
    return std::fabs(coordinate) <= 1e30;
}

/// Whether `inner` lies within `outer`. They may touch, and share sides; nothing when they coincide. What is no farther
/// apart than `touchDistance` counts as touching.
std::optional<bool> IsNested(std::span<const OutlineSegment> inner, std::span<const OutlineSegment> outer,
                             double touchDistance);

// ---- Called by no program so far.

/// Encloses, for a list of points.
inline bool PointInContour(double u, double v, int kind, std::span<const RtVector> points)
{
    return Encloses(WalkOutline(kind, points, OutlineEnd::Region), {u, v});
}

} // namespace vextral
