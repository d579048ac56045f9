#include "renderer/curves/Outline.h"

#include "renderer/math/RayRoots.h"
#include "renderer/vextral2.h"

#include <algorithm>

namespace vextral {
namespace {

/// A segment's lower end counts as below the point's level, so that two segments never share a crossing.
bool CrossesOddly(const OutlineSegment& segment, const Point2& point)
{
    const auto& [start, control, end, curved] = segment;
    const bool startBelow = start.y < point.y, endBelow = end.y < point.y;
    if (startBelow == endBelow && startBelow == (control.y < point.y))
        return false;
    if (std::max({start.x, control.x, end.x}) <= point.x)
        return false;
    if (std::min({start.x, control.x, end.x}) > point.x)
        return startBelow != endBelow;
    if (!curved)
        return start.x + (end.x - start.x) * (point.y - start.y) / (end.y - start.y) >= point.x;

    const double square = segment.Square().y, linear = segment.Linear().y;
    const auto height = [&](double s) { return ValueAndSlope{segment.At(s).y - point.y, 2 * square * s + linear}; };
    bool odd = false;
    for (const double s : RootsBetweenExtremes(height, QuadraticRoots(0, square, linear)))
        odd ^= segment.At(s).x > point.x;
    return odd;
}

/// Whether the point lies no farther from the segment than about `tolerance`.
bool PassesBy(const OutlineSegment& segment, const Point2& point, double tolerance)
{
    const auto& [start, control, end, curved] = segment;
    const auto [left, right] = std::minmax({start.x, control.x, end.x});
    const auto [low, high] = std::minmax({start.y, control.y, end.y});
    if (point.x < left - tolerance || point.x > right + tolerance || point.y < low - tolerance ||
        point.y > high + tolerance)
        return false;
    if (!curved) {
        const Point2 along = end - start, offset = point - start;
        return std::fabs(along.Cross(offset)) <= tolerance * along.Length() || along == Point2{};
    }
    // Straight above or beside the point.
    const Point2 square = segment.Square(), halfLinear = segment.Linear() * 0.5, constant = start - point;
    const auto isNear = [&](double s) { return (segment.At(std::clamp(s, 0.0, 1.0)) - point).Length() <= tolerance; };
    return isNear(0) || isNear(1) || std::ranges::any_of(QuadraticRoots(square.x, halfLinear.x, constant.x), isNear) ||
           std::ranges::any_of(QuadraticRoots(square.y, halfLinear.y, constant.y), isNear);
}

} // namespace

std::vector<OutlineSegment> WalkOutline(int kind, std::span<const RtVector> points, OutlineEnd end)
{
    std::vector<OutlineSegment> segments;
    const size_t count = points.size();
    const auto at = [&](size_t i) { return Point2{points[i % count].x, points[i % count].y}; };
    for (size_t i = 1; i < count; ++i) {
        const Point2 from = segments.empty() ? at(0) : segments.back().end;
        if (kind == CURVE_STRAIGHT || (kind == CURVE_FLAGGED && points[i].z == 0)) {
            segments.push_back(OutlineSegment::Straight(from, at(i)));
            continue;
        }
        if (i + 1 == count && end == OutlineEnd::Sweep)
            break;
        const bool nextIsInner = i + 2 < count;
        const bool nextIsControl = kind == CURVE_FLAGGED
                                       ? points[(i + 1) % count].z != 0 && (nextIsInner || end != OutlineEnd::Lathe)
                                       : kind == CURVE_QUADRATIC && nextIsInner;
        segments.push_back({from, at(i), nextIsControl ? (at(i) + at(i + 1)) * 0.5 : at(i + 1), true});
        if (i + 2 == count && end == OutlineEnd::Lathe)
            break;
    }
    return segments;
}

bool Encloses(std::span<const OutlineSegment> segments, const Point2& point)
{
    bool inside = false;
    for (const OutlineSegment& segment : segments)
        inside ^= CrossesOddly(segment, point);
    return inside;
}

std::optional<bool> IsNested(std::span<const OutlineSegment> inner, std::span<const OutlineSegment> outer,
                             double touchDistance)
{
    const auto touchesOuter = [&](const Point2& point) {
        return std::ranges::any_of(
            outer, [&](const OutlineSegment& segment) { return PassesBy(segment, point, touchDistance); });
    };
    std::optional<bool> isNested;
    for (const OutlineSegment& segment : inner) {
        for (const double s : {0.0, 0.25, 0.5, 0.75}) {
            if (const Point2 point = segment.At(s); !touchesOuter(point)) {
                isNested = Encloses(outer, point);
                if (!*isNested)
                    return false;
            }
        }
    }
    return isNested;
}

} // namespace vextral
