#include "renderer/curves/RegionBorder.h"

#include "renderer/curves/Outline.h"
#include "renderer/math/Constants.h"

#include <algorithm>
#include <deque>
#include <map>

namespace vextral {
namespace {

/// Has the contour turn where `corner` lies on it, or nearly so, and moves `corner` exactly there.
void MeetAt(Contour& contour, RtVector& corner, double tolerance)
{
    std::vector<TessVertex>& points = contour.points;
    const auto isNear = [&](const TessVertex& point) { return (point.uvw - corner).Length() <= tolerance; };
    if (const auto same = std::ranges::find_if(points, isNear); same != points.end()) {
        corner = same->uvw;
        return;
    }
    for (size_t i = 0; i < points.size(); ++i) {
        const RtVector from = points[i].uvw, side = points[(i + 1) % points.size()].uvw - from, offset = corner - from;
        const double along = side.Dot(offset), length2 = side.Dot(side);
        if (along > 0 && along < length2 && side.Cross(offset).Length() <= tolerance * std::sqrt(length2)) {
            points.insert(points.begin() + std::ptrdiff_t(i + 1), {.uvw = corner});
            return;
        }
    }
}

void ShareCorners(std::vector<Contour>& contours)
{
    double reach = 0;
    for (const Contour& contour : contours)
        for (const TessVertex& point : contour.points)
            reach = std::max(reach, point.uvw.Length());
    for (Contour& contour : contours)
        for (Contour& other : contours)
            for (size_t i = 0; &other != &contour && i < other.points.size(); ++i)
                MeetAt(contour, other.points[i].uvw, reach * kTouchTolerance);
}

std::vector<OutlineSegment> SidesOf(const Contour& contour, const ProjectionAxes& axes)
{
    std::vector<OutlineSegment> sides;
    Point2 from = axes.Project(contour.points.back().uvw);
    for (const TessVertex& point : contour.points) {
        const Point2 to = axes.Project(point.uvw);
        sides.push_back(OutlineSegment::Straight(from, to));
        from = to;
    }
    return sides;
}

/// Has the region lie to the left of all contours. Of two that coincide, one counts as a hole in the other.
void Orient(std::vector<Contour>& contours)
{
    for (Contour& contour : contours) {
        const std::vector<OutlineSegment> own = SidesOf(contour, contour.axes);
        bool isHole = false;
        for (const Contour& other : contours)
            if (&other != &contour)
                isHole ^= IsNested(own, SidesOf(other, contour.axes)).value_or(&contour < &other);
        if (isHole == (DoubleArea(contour.Projected()) > 0))
            std::ranges::reverse(contour.points);
    }
}

/// The sides of oriented contours, to be followed anew.
class BorderWalk {
public:
    explicit BorderWalk(const std::vector<Contour>& contours) : m_axes(contours[0].axes)
    {
        for (const Contour& contour : contours)
            for (size_t i = 0; i < contour.points.size(); ++i)
                Add(contour.points[i], contour.points[(i + 1) % contour.points.size()].uvw);
    }

    std::vector<Contour> Trace()
    {
        std::vector<Contour> border;
        for (Side& first : m_sides) {
            if (first.done)
                continue;
            Contour& contour = border.emplace_back();
            contour.axes = m_axes;
            for (Side* side = &first; side && !side->done; side = Next(*side, first)) {
                side->done = true;
                contour.points.push_back(side->from);
            }
            contour.inside = DoubleArea(contour.Projected()) < 0;
        }
        return border;
    }

private:
    struct Side {
        TessVertex from;
        RtVector to;
        bool done = false;
    };

    std::vector<Side*>& Leaving(const RtVector& corner) { return m_leaving[{corner.x, corner.y, corner.z}]; }

    /// Unless the same side is there in the other direction: then both go.
    void Add(const TessVertex& from, const RtVector& to)
    {
        if (from.uvw == to)
            return;
        std::vector<Side*>& back = Leaving(to);
        if (const auto opposite = std::ranges::find(back, from.uvw, &Side::to); opposite != back.end()) {
            (*opposite)->done = true;
            back.erase(opposite);
        } else {
            Leaving(from.uvw).push_back(&m_sides.emplace_back(Side{from, to}));
        }
    }

    /// Where contours meet in a corner, the way stays with the part of the region that it came along.
    Side* Next(const Side& side, const Side& first)
    {
        Side* next = nullptr;
        double least = HUGE_VAL;
        for (Side* candidate : Leaving(side.to)) {
            const double turn = Clockwise(side.from.uvw - side.to, candidate->to - side.to);
            if ((!candidate->done || candidate == &first) && turn < least) {
                next = candidate;
                least = turn;
            }
        }
        return next;
    }

    double Clockwise(const RtVector& from, const RtVector& to) const
    {
        const Point2 a = m_axes.Project(from), b = m_axes.Project(to);
        const double angle = std::atan2(b.Cross(a), a.Dot(b));
        return angle > 0 ? angle : angle + 2 * kPi;
    }

    ProjectionAxes m_axes;
    std::deque<Side> m_sides;
    std::map<std::array<double, 3>, std::vector<Side*>> m_leaving;
};

} // namespace

std::vector<Contour> TraceBorder(std::vector<Contour> contours)
{
    if (contours.empty())
        return {};
    ShareCorners(contours);
    Orient(contours);
    return BorderWalk(contours).Trace();
}

} // namespace vextral
