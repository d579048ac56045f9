/*
 * Chains ways into rings, then joins the rings that bound the same face. The constructor does all
 * of it in a fixed order: the sorted ways around each node give m_next, following m_next numbers
 * the rings, and only then can the connected parts be found and placed. A part's outer ring is
 * read off at its rightmost node, and a ray from there to the right finds the ring around it. The
 * joins end up in m_faces, where all rings of one face share a root.
 */
#include "geometry/outlines/PlaneGraph.h"

#include "geometry/seam/GroupedItems.h"

#include <algorithm>

namespace zelto {

PlaneGraph::PlaneGraph(const NodeTable& nodes, std::span<const Line> lines)
    : m_nodes(nodes), m_lines(lines), m_next(2 * lines.size()), m_rings(2 * lines.size(), kOutside)
{
    std::vector<int> ways(m_next.size());
    std::iota(ways.begin(), ways.end(), 0);
    GroupedItems<int> leaving(std::span<const int>(ways), nodes.GetCount(), [&](int way) { return FromOf(way); });
    std::vector<int> lastLeaving(nodes.GetCount(), -1);
    for (int node = 0; node < std::ssize(lastLeaving); ++node) {
        const std::span<int> around = leaving[node];
        SortWays(around);
        // The way that arrives against around[i] goes on with the one clockwise before it, which
        // keeps the face on its left. With 0, 4 and 7 around a node, way 5 arrives against 4 and
        // goes on with 0.
        for (size_t i = 0; i < around.size(); ++i)
            m_next[around[i] ^ 1] = around[(i + around.size() - 1) % around.size()];
        if (!around.empty())
            lastLeaving[node] = around.back();
    }

    // kOutside also marks a way without a ring, so the rings count from 1.
    int rings = kOutside;
    for (const int first : ways) {
        if (m_rings[first] != kOutside)
            continue;
        ++rings;
        for (int way = first; m_rings[way] == kOutside; way = m_next[way])
            m_rings[way] = rings;
    }
    m_faces = DisjointSets(rings + 1);
    m_isHole.resize(rings + 1);
    JoinWithTheFacesAround(FindParts(lastLeaving));
}

/// Counter-clockwise, from the direction of x on.
void PlaneGraph::SortWays(std::span<int> leaving) const
{
    std::ranges::sort(leaving, [&](int a, int b) {
        const PlanePoint one = DirectionOf(a), other = DirectionOf(b);
        // Straight to the left counts as down. Each half then spans less than a half turn, and
        // within it the sign of Cross gives the order.
        const auto pointsDown = [](const PlanePoint& way) { return way.y < 0.0 || (way.y == 0.0 && way.x < 0.0); };
        return pointsDown(one) != pointsDown(other) ? pointsDown(other) : one.Cross(other) > 0.0;
    });
}

auto PlaneGraph::FindParts(const std::vector<int>& lastLeaving) -> std::vector<Part>
{
    DisjointSets sets(m_nodes.GetCount());
    for (const auto& [from, to] : m_lines)
        sets.Join(from, to);
    std::vector<Part> parts;
    std::vector<int> partOf(m_nodes.GetCount(), -1);
    for (int node = 0; node < std::ssize(partOf); ++node) {
        if (lastLeaving[node] < 0)
            continue;
        int& number = partOf[sets.RootOf(node)];
        if (number < 0) {
            number = static_cast<int>(parts.size());
            parts.push_back({node, kOutside, {}});
        }
        Part& part = parts[number];
        const PlanePoint &point = m_nodes[node], &best = m_nodes[part.rightmost];
        if (std::pair(point.x, point.y) > std::pair(best.x, best.y))
            part.rightmost = node;
        part.box.Widen(BoxAround(point, point));
    }
    for (Part& part : parts) {
        // No way leaves the rightmost, highest node to the right or straight up. The last one
        // counter-clockwise therefore has the outside of the part on its left.
        part.ring = m_rings[lastLeaving[part.rightmost]];
        m_isHole[part.ring] = true;
    }
    return parts;
}

void PlaneGraph::JoinWithTheFacesAround(std::span<const Part> parts)
{
    std::vector<StaticBoxTree::Entry> entries;
    for (const Part& part : parts)
        entries.push_back({part.box, static_cast<int>(entries.size())});
    const StaticBoxTree partTree(entries);
    entries.clear();
    for (const auto& [from, to] : m_lines)
        entries.push_back({BoxAround(m_nodes[from], m_nodes[to]), static_cast<int>(entries.size())});
    const StaticBoxTree lineTree(entries);

    std::vector<int> around;
    for (const Part& part : parts) {
        const PlanePoint& point = m_nodes[part.rightmost];
        around.clear();
        partTree.Query(BoxAround(point, point), around);
        double end = point.x;
        // Only a part whose box holds the point can lie around it, so the ray may end at the
        // farthest of these. If none reaches farther right, nothing is around.
        for (const int other : around)
            end = std::max(end, m_nodes[parts[other].rightmost].x);
        const std::optional<int> way = end > point.x ? FindWayToTheRight(point, end, lineTree) : std::nullopt;
        // The way found may belong to a neighbour's outer ring. The neighbour's own join then
        // leads on to the face around both.
        m_faces.Join(part.ring, way ? m_rings[*way] : kOutside);
    }
}

std::optional<int> PlaneGraph::FindWayToTheRight(const PlanePoint& point, double end, const StaticBoxTree& lines) const
{
    std::vector<int> near;
    lines.Query(BoxAround(point, {end, point.y}), near);
    std::optional<int> nearest;
    double nearestX = 0.0;
    const auto isNearer = [&](int way, double x) {
        // Rounding must not decide between two that meet in a node.
        const double turn = DirectionOf(*nearest).Cross(DirectionOf(way));
        // From a common lower node the way that turns left is nearer, below a common upper node
        // the one that turns right.
        if (FromOf(way) == FromOf(*nearest))
            return turn > 0.0;
        return FromOf(way ^ 1) == FromOf(*nearest ^ 1) ? turn < 0.0 : x < nearestX;
    };
    for (const int line : near) {
        // Taken upwards, the way has the point on its left, and so its ring is the one on the
        // point's side.
        const int way = 2 * line + (m_nodes[m_lines[line].first].y > m_nodes[m_lines[line].second].y);
        const PlanePoint &low = m_nodes[FromOf(way)], &high = m_nodes[FromOf(way ^ 1)];
        // The lower end counts and the upper doesn't, so where one line goes on upwards from
        // another the ray meets just one. Level lines drop out too, which keeps the division below
        // from dividing by 0.
        if (low.y > point.y || high.y <= point.y)
            continue;
        const double x = std::lerp(low.x, high.x, (point.y - low.y) / (high.y - low.y));
        // A line may reach beyond the end, where others are missing.
        if (x > point.x && x <= end && (!nearest || isNearer(way, x))) {
            nearest = way;
            nearestX = x;
        }
    }
    return nearest;
}

} // namespace zelto
