#pragma once

#include "geometry/DisjointSets.h"
#include "geometry/StaticBoxTree.h"
#include "geometry/outlines/NodeTable.h"

#include <optional>
#include <span>
#include <utility>

namespace zelto {

/// The faces into which straight lines divide the plane. The lines meet in nodes only, and no node has just one.
///
/// Each line has two ways: 2 * line from its first node to its second, and 2 * line + 1 back. A way belongs to the face
/// on its left, and with those that go on along that face it makes a ring.
class PlaneGraph {
public:
    using Line = std::pair<int, int>;

    PlaneGraph(const NodeTable& nodes, std::span<const Line> lines);

    int GetWayCount() const { return static_cast<int>(m_next.size()); }
    int GetNext(int way) const { return m_next[way]; }
    int GetFace(int way) { return m_faces.RootOf(m_rings[way]); }
    /// The face without end.
    int GetOutside() { return m_faces.RootOf(kOutside); }
    /// Whether the way's ring bounds a hole in its face, rather than the face from outside.
    bool IsHole(int way) const { return m_isHole[m_rings[way]]; }

private:
    static constexpr int kOutside = 0;

    /// What is connected.
    struct Part {
        int rightmost; ///< Its node, of those above each other the highest.
        int ring;      ///< The one around it.
        RangeBox box;
    };

    int FromOf(int way) const { return way % 2 ? m_lines[way / 2].second : m_lines[way / 2].first; }
    PlanePoint DirectionOf(int way) const { return m_nodes[FromOf(way ^ 1)] - m_nodes[FromOf(way)]; }
    void SortWays(std::span<int> leaving) const;
    std::vector<Part> FindParts(const std::vector<int>& lastLeaving);
    void JoinWithTheFacesAround(std::span<const Part> parts);
    /// The nearest way upwards to the right of a point, up to the x `end`.
    std::optional<int> FindWayToTheRight(const PlanePoint& point, double end, const StaticBoxTree& lines) const;

    const NodeTable& m_nodes;
    std::span<const Line> m_lines;
    std::vector<int> m_next;
    std::vector<int> m_rings; // by way
    std::vector<bool> m_isHole;
    DisjointSets m_faces{0};
};

} // namespace zelto
