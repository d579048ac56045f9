#include "geometry/outlines/OutlineRegion.h"

#include "geometry/outlines/PlaneGraph.h"
#include "geometry/outlines/SideCutter.h"
#include "geometry/seam/GroupedItems.h"

#include <algorithm>
#include <map>

namespace zelto {

namespace {

/// Follows which outlines enclose a point that moves across their sides.
class Enclosure {
public:
    Enclosure(std::span<const PlaneOutline> outlines, RegionRule rule)
        : m_outlines(outlines), m_rule(rule), m_encloses(outlines.size())
    {
    }

    void Cross(int outline)
    {
        m_encloses[outline] = !m_encloses[outline];
        m_count += m_encloses[outline] ? 1 : -1;
        m_sum += m_encloses[outline] ? m_outlines[outline].weight : -m_outlines[outline].weight;
    }

    bool IsInside() const { return m_rule == RegionRule::OddCount ? m_count % 2 != 0 : m_sum > 0; }

private:
    std::span<const PlaneOutline> m_outlines;
    RegionRule m_rule;
    std::vector<bool> m_encloses;
    int m_count = 0;
    int m_sum = 0;
};

/// An outline's number in the list, and that of its first side.
struct NumberedOutline {
    int outline;
    int firstSide;
};

constexpr double kTouchShare = 1e-6; // of the largest coordinate

double MeasureReach(const PlaneOutline& outline)
{
    double reach = 0.0;
    for (const PlanePoint& corner : outline.corners)
        reach = std::max({reach, std::abs(corner.x), std::abs(corner.y)});
    return reach;
}

/// What is no farther apart counts as touching, among outlines that may meet.
double MeasureTouch(std::span<const PlaneOutline> outlines, std::span<const NumberedOutline> chosen)
{
    constexpr double kShareOfSize = 1e-5, kLeastShare = 2e-8;
    double reach = 0.0;
    for (const NumberedOutline& outline : chosen)
        reach = std::max(reach, MeasureReach(outlines[outline.outline]));
    // Small outlines far from the origin keep their corners; mere specks don't.
    double touch = reach * kTouchShare;
    for (const NumberedOutline& outline : chosen) {
        const std::vector<PlanePoint>& corners = outlines[outline.outline].corners;
        double size = 0.0;
        for (const PlanePoint& corner : corners)
            size = std::max(size, (corner - corners[0]).Length());
        if (size > 10.0 * reach * kTouchShare)
            touch = std::min(touch, size * kShareOfSize);
    }
    return std::max(touch, reach * kLeastShare);
}

/// Sorted out so that those whose boxes meet are together: no others have to be compared.
std::vector<std::vector<NumberedOutline>> FindNeighbours(std::span<const PlaneOutline> outlines)
{
    double reach = 0.0;
    for (const PlaneOutline& outline : outlines)
        reach = std::max(reach, MeasureReach(outline));
    std::vector<StaticBoxTree::Entry> entries;
    for (const PlaneOutline& outline : outlines) {
        RangeBox box;
        for (const PlanePoint& corner : outline.corners)
            box.Widen(BoxAround(corner, corner, 2.0 * reach * kTouchShare));
        entries.push_back({box, static_cast<int>(entries.size())});
    }
    const StaticBoxTree tree(entries);
    DisjointSets sets(outlines.size());
    std::vector<int> near;
    for (const auto& [box, outline] : entries) {
        near.clear();
        tree.Query(box, near);
        for (const int other : near)
            sets.Join(outline, other);
    }

    std::vector<std::vector<NumberedOutline>> groups(outlines.size());
    int firstSide = 0;
    for (int outline = 0; outline < std::ssize(outlines); ++outline) {
        groups[sets.RootOf(outline)].push_back({outline, firstSide});
        firstSide += static_cast<int>(outlines[outline].corners.size());
    }
    std::erase_if(groups, [](const auto& group) { return group.empty(); });
    return groups;
}

/// The sides of outlines, cut into lines that meet in nodes only.
class CutOutlines {
public:
    CutOutlines(std::span<const PlaneOutline> outlines, std::span<const NumberedOutline> chosen, double touch)
        : m_nodes(2.0 * touch)
    {
        for (const NumberedOutline& outline : chosen)
            AddSides(outlines[outline.outline].corners, outline);
        SideCutter(m_nodes, m_pieces, touch).Cut();
        GatherLines();
    }

    /// Leaves only the lines between the region and the rest, and has it lie to their left.
    void KeepBorder(Enclosure& enclosure);
    std::vector<RegionPart> TraceParts() const;

private:
    /// Where pieces coincide.
    struct Line {
        int first; ///< Of the pieces, which follow each other.
        int count;
        bool isReversed = false; ///< Whether it runs from the end of the first one to its start.
    };

    void AddSides(std::span<const PlanePoint> corners, const NumberedOutline& number);
    void GatherLines();
    std::vector<PlaneGraph::Line> ListEnds() const;
    BorderPiece Describe(const Line& line) const;

    NodeTable m_nodes;
    std::vector<int> m_cornerOf; // by node; -1 where sides were cut
    std::vector<SidePiece> m_pieces;
    std::vector<Line> m_lines;
};

void CutOutlines::AddSides(std::span<const PlanePoint> corners, const NumberedOutline& number)
{
    std::vector<int> nodes;
    for (const PlanePoint& corner : corners) {
        nodes.push_back(m_nodes.Add(corner));
        if (m_nodes.GetCount() > m_cornerOf.size())
            m_cornerOf.push_back(number.firstSide + static_cast<int>(nodes.size()) - 1);
    }
    for (int i = 0; i < std::ssize(nodes); ++i) {
        const int next = nodes[(i + 1) % nodes.size()];
        if (nodes[i] != next)
            m_pieces.push_back({nodes[i], next, number.outline, number.firstSide + i});
    }
}

void CutOutlines::GatherLines()
{
    m_cornerOf.resize(m_nodes.GetCount(), -1);
    const auto endsOf = [](const SidePiece& piece) { return std::minmax({piece.from, piece.to}); };
    std::ranges::sort(m_pieces, {},
                      [&](const SidePiece& piece) { return std::tuple(endsOf(piece), piece.side, piece.start); });
    std::vector<int> outlines; // those that cross the line an odd number of times
    for (auto first = m_pieces.begin(); first != m_pieces.end();) {
        outlines.clear();
        auto piece = first;
        for (; piece != m_pieces.end() && endsOf(*piece) == endsOf(*first); ++piece) {
            // The pieces of an outline follow each other.
            const int outline = piece->outline;
            if (!outlines.empty() && outlines.back() == outline)
                outlines.pop_back();
            else
                outlines.push_back(outline);
        }
        if (!outlines.empty())
            m_lines.push_back({static_cast<int>(first - m_pieces.begin()), static_cast<int>(piece - first)});
        first = piece;
    }
}

std::vector<PlaneGraph::Line> CutOutlines::ListEnds() const
{
    std::vector<PlaneGraph::Line> ends;
    for (const Line& line : m_lines) {
        const SidePiece& piece = m_pieces[line.first];
        ends.emplace_back(piece.from, piece.to);
        if (line.isReversed)
            std::swap(ends.back().first, ends.back().second);
    }
    return ends;
}

void CutOutlines::KeepBorder(Enclosure& enclosure)
{
    const std::vector<PlaneGraph::Line> ends = ListEnds();
    PlaneGraph graph(m_nodes, ends);
    std::vector<int> ways(graph.GetWayCount());
    std::iota(ways.begin(), ways.end(), 0);
    GroupedItems<int> waysOf(std::span<const int>(ways), ways.size() + 1, [&](int way) { return graph.GetFace(way); });

    // From face to face across their lines, and back again.
    struct Visit {
        int face;
        int line; ///< Across which it was entered.
        size_t next = 0;
    };
    enum State : char { Unseen, Outside, Inside };
    std::vector<State> states(ways.size() + 1);
    std::vector<Visit> visits;
    const auto cross = [&](int line) {
        for (const SidePiece& piece : std::span(m_pieces).subspan(m_lines[line].first, m_lines[line].count))
            enclosure.Cross(piece.outline);
    };
    const auto enter = [&](int face, int line) {
        states[face] = enclosure.IsInside() ? Inside : Outside;
        visits.push_back({face, line});
    };
    for (enter(graph.GetOutside(), -1); !visits.empty();) {
        Visit& visit = visits.back();
        if (const std::span<int> around = waysOf[visit.face]; visit.next < around.size()) {
            const int way = around[visit.next++], beyond = graph.GetFace(way ^ 1);
            if (states[beyond] == Unseen) {
                cross(way / 2);
                enter(beyond, way / 2);
            }
        } else {
            if (visit.line >= 0)
                cross(visit.line);
            visits.pop_back();
        }
    }

    std::vector<Line> border;
    for (int line = 0; line < std::ssize(m_lines); ++line) {
        const bool isLeft = states[graph.GetFace(2 * line)] == Inside,
                   isRight = states[graph.GetFace(2 * line + 1)] == Inside;
        if (isLeft != isRight) {
            border.push_back(m_lines[line]);
            border.back().isReversed ^= isRight;
        }
    }
    m_lines = std::move(border);
}

BorderPiece CutOutlines::Describe(const Line& line) const
{
    const auto& [from, to, outline, side, start, end] = m_pieces[line.first];
    const int node = line.isReversed ? to : from;
    return {m_nodes[node], m_cornerOf[node], side, line.isReversed ? end : start, line.isReversed ? start : end};
}

std::vector<RegionPart> CutOutlines::TraceParts() const
{
    const std::vector<PlaneGraph::Line> ends = ListEnds();
    PlaneGraph graph(m_nodes, ends);
    std::vector<RegionPart> parts;
    std::map<int, size_t> partOf; // by face
    std::vector<bool> isTraced(m_lines.size());
    for (int first = 0; first < graph.GetWayCount(); first += 2) {
        if (isTraced[first / 2])
            continue;
        std::vector<BorderPiece> ring;
        for (int way = first; !isTraced[way / 2]; way = graph.GetNext(way)) {
            isTraced[way / 2] = true;
            ring.push_back(Describe(m_lines[way / 2]));
        }
        // An outline that nothing has cut starts with its first corner, or, turned round, with its last.
        std::ranges::rotate(ring, std::ranges::max_element(ring, {}, &BorderPiece::side) + 1);
        const auto [part, isNew] = partOf.try_emplace(graph.GetFace(first), parts.size());
        if (isNew)
            parts.emplace_back();
        RegionPart& rings = parts[part->second];
        rings.insert(graph.IsHole(first) ? rings.end() : rings.begin(), std::move(ring));
    }
    return parts;
}

} // namespace

std::vector<RegionPart> FindRegion(std::span<const PlaneOutline> outlines, RegionRule rule)
{
    Enclosure enclosure(outlines, rule);
    std::vector<RegionPart> region;
    for (const std::vector<NumberedOutline>& neighbours : FindNeighbours(outlines)) {
        CutOutlines cut(outlines, neighbours, MeasureTouch(outlines, neighbours));
        cut.KeepBorder(enclosure);
        std::ranges::move(cut.TraceParts(), std::back_inserter(region));
    }
    return region;
}

} // namespace zelto
