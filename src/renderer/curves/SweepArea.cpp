#include "renderer/curves/SweepArea.h"

#include "geometry/StaticBoxTree.h"

#include <algorithm>
#include <ranges>

namespace vextral {
namespace {

zelto::RangeBox ToRangeBox(const BoundingBox& box, const RtVector& origin)
{
    const RtVector lower = box.corner - origin, upper = box.Upper() - origin;
    return {{float(lower.x), float(lower.y), 0}, {float(upper.x), float(upper.y), 0}};
}

BoundingBox BoxAround(const OutlineSegment& segment, double margin)
{
    const auto& [start, control, end, curved] = segment;
    const RtVector points[] = {{start.x, start.y}, {control.x, control.y}, {end.x, end.y}};
    return BoundingBox::Around(points).Widened(margin);
}

bool IsPoint(const OutlineSegment& segment)
{
    return segment.start == segment.end && segment.start == segment.control;
}

double SignedArea(std::span<const OutlineSegment> loop)
{
    double area = 0;
    for (const auto& [start, control, end, curved] : loop)
        area += (start - loop[0].start).Cross(end - start) / 2 + (control - start).Cross(end - start) / 3;
    return area;
}

/// Whether a line passes between the control points of the two, farther from each than `margin`.
bool AreApart(const OutlineSegment& a, const OutlineSegment& b, double margin)
{
    for (const OutlineSegment* segment : {&a, &b}) {
        const Point2 sides[] = {segment->control - segment->start, segment->end - segment->control,
                                segment->end - segment->start};
        for (const Point2& side : sides) {
            const auto reach = [&](const OutlineSegment& s) {
                return std::minmax({side.Cross(s.start), side.Cross(s.control), side.Cross(s.end)});
            };
            const auto [lowA, highA] = reach(a);
            const auto [lowB, highB] = reach(b);
            if (std::max(lowA - highB, lowB - highA) > margin * side.Length())
                return true;
        }
    }
    return false;
}

} // namespace

void SweepArea::Add(int kind, std::span<const RtVector> points)
{
    if (points.size() > 2) {
        SweepOutline& added = m_outlines.emplace_back();
        added.segments = WalkOutline(kind, points, OutlineEnd::Sweep);
        added.segments.push_back(OutlineSegment::Straight(added.segments.back().end, added.segments[0].start));
        const SweepOutline* last = m_outlines.size() > 1 ? &m_outlines[m_outlines.size() - 2] : nullptr;
        added.first_wall = last ? last->first_wall + last->Walls().size() : 0;
    }
    for (const RtVector& point : points) {
        m_finite = m_finite && IsInReach(point.x) && IsInReach(point.y);
        m_extent = UniteBoxes(m_extent, {{point.x, point.y, 0}, {}});
    }
    m_prepared = false;
}

void SweepArea::Prepare()
{
    if (IsFinite()) {
        ChooseOrigin();
        FindMeetings();
        FindHoles();
        FindSolidSides();
    }
    m_prepared = true;
}

void SweepArea::ChooseOrigin()
{
    // Farther out than that, a share of the coordinates would be as wide as the stroke of a letter.
    const double distance = m_extent.corner.Length(), farthest = 512 * m_extent.size.Length();
    const RtVector beyond = m_extent.corner * (distance > farthest ? 1 - farthest / distance : 0);
    // It has so few digits that taking it from a point and adding it again changes nothing.
    m_origin = {float(beyond.x), float(beyond.y)};
}

void SweepArea::FindMeetings()
{
    struct Place {
        int outline;
        int segment;
        int number; ///< Among those of the outline that have a length.
    };
    std::vector<Place> places;
    std::vector<int> counts;
    std::vector<zelto::StaticBoxTree::Entry> boxes;
    for (int i = 0; i < int(m_outlines.size()); ++i) {
        const std::vector<OutlineSegment>& segments = m_outlines[size_t(i)].segments;
        int& count = counts.emplace_back(0);
        for (int k = 0; k < int(segments.size()); ++k) {
            const OutlineSegment& segment = segments[size_t(k)];
            if (IsPoint(segment))
                continue;
            boxes.push_back({ToRangeBox(BoxAround(segment, TouchDistance()), m_origin), int(places.size())});
            places.push_back({i, k, count++});
        }
    }

    for (SweepOutline& outline : m_outlines) {
        outline.touching.clear();
        outline.solid_sides.assign(outline.Walls().size(), 0);
    }
    const zelto::StaticBoxTree tree(boxes);
    std::vector<int> near;
    std::vector<int> known(m_outlines.size(), -1); // by outline: the last one that is known to meet it
    for (size_t i = 0; i < places.size(); ++i) {
        const auto& [number, segment, order] = places[i];
        SweepOutline& outline = m_outlines[size_t(number)];
        known[size_t(number)] = number;
        near.clear();
        tree.Query(boxes[i].box, near);
        bool meets = false;
        for (const int other : near) {
            const Place& place = places[size_t(other)];
            int& met = known[size_t(place.outline)];
            const int apart = std::abs(place.number - order);
            const bool isNeighbour = place.outline == number && (apart <= 1 || apart == counts[size_t(number)] - 1);
            if (isNeighbour || (meets && met == number) ||
                AreApart(outline.segments[size_t(segment)],
                         m_outlines[size_t(place.outline)].segments[size_t(place.segment)], 2 * TouchDistance()))
                continue;
            meets = true;
            if (std::exchange(met, number) != number)
                outline.touching.push_back(place.outline);
        }
        if (meets && size_t(segment) < outline.Walls().size())
            outline.solid_sides[size_t(segment)] = SweepOutline::kVaries;
    }
    for (SweepOutline& outline : m_outlines)
        std::ranges::sort(outline.touching);
}

void SweepArea::FindHoles()
{
    std::vector<zelto::StaticBoxTree::Entry> boxes;
    std::vector<int> largestFirst;
    std::vector<double> areas;
    for (SweepOutline& outline : m_outlines) {
        outline.box = BoundingBox::Nowhere();
        for (const OutlineSegment& segment : outline.segments)
            outline.box = UniteBoxes(outline.box, BoxAround(segment, TouchDistance()));
        largestFirst.push_back(int(boxes.size()));
        boxes.push_back({ToRangeBox(outline.box, m_origin), largestFirst.back()});
        areas.push_back(std::fabs(SignedArea(outline.segments)));
    }
    std::ranges::stable_sort(largestFirst, std::greater(), [&](int number) { return areas[size_t(number)]; });

    // Of outlines that cross, both may lie around a hole: what counts is how many lie within each other.
    const zelto::StaticBoxTree tree(boxes);
    std::vector<int> depths(m_outlines.size(), -1);
    for (const int number : largestFirst) {
        SweepOutline& outline = m_outlines[size_t(number)];
        outline.near.clear();
        tree.Query(boxes[size_t(number)].box, outline.near);
        const BoundingBox inner = outline.box.Widened(-2 * TouchDistance());
        int depth = 0;
        bool isRepeated = false;
        for (const int other : outline.near) {
            const SweepOutline& around = m_outlines[size_t(other)];
            if (depths[size_t(other)] < depth || !around.box.Contains(inner.corner) ||
                !around.box.Contains(inner.Upper()))
                continue;
            const std::optional<bool> isNested =
                std::ranges::binary_search(outline.touching, other)
                    ? IsNested(outline.segments, around.segments, TouchDistance(around.box))
                    : Encloses(around.segments, outline.segments[0].start);
            isRepeated |= !isNested;
            if (isNested.value_or(false))
                depth = depths[size_t(other)] + 1;
        }
        outline.weight = isRepeated ? 0 : depth % 2 ? -1 : 1;
        depths[size_t(number)] = isRepeated ? -1 : depth;
    }
}

void SweepArea::FindSolidSides()
{
    for (SweepOutline& outline : m_outlines) {
        // Between two meetings the solid stays on one side.
        int side = SweepOutline::kVaries;
        for (size_t wall = 0; wall < outline.Walls().size(); ++wall) {
            int8_t& solidSide = outline.solid_sides[wall];
            if (solidSide == SweepOutline::kVaries) {
                side = SweepOutline::kVaries;
            } else if (!IsPoint(outline.segments[wall])) {
                if (side == SweepOutline::kVaries)
                    side = ProbeSides(outline, wall, 0.5);
                solidSide = int8_t(side);
            }
        }
    }
}

template <class Numbers>
bool SweepArea::IsWithin(const Numbers& outlines, const Point2& point) const
{
    int sum = 0;
    for (const int number : outlines) {
        const SweepOutline& outline = m_outlines[size_t(number)];
        if (outline.box.Contains({point.x, point.y, 0}) && Encloses(outline.segments, point))
            sum += outline.weight;
    }
    return sum > 0;
}

bool SweepArea::Contains(const Point2& point) const
{
    return IsWithin(std::views::iota(0, int(m_outlines.size())), point);
}

int SweepArea::SolidSideOf(const SweepOutline& outline, size_t wall, double s) const
{
    const int side = outline.solid_sides[wall];
    return side == SweepOutline::kVaries ? ProbeSides(outline, wall, s) : side;
}

int SweepArea::ProbeSides(const SweepOutline& outline, size_t wall, double s) const
{
    const Point2 place = outline.segments[wall].At(s), tangent = outline.segments[wall].Tangent(s);
    const Point2 right = Point2{tangent.y, -tangent.x} * (4 * TouchDistance() / tangent.Length());
    return int(IsWithin(outline.near, place - right)) - int(IsWithin(outline.near, place + right));
}

} // namespace vextral
