#pragma once

#include "geometry/seam/SeamSurface.h"

namespace zelto {

/// Finds the lines along which two faces cut each other, from the nodes that lie on both.
class LineFinder {
public:
    /// Nodes that are nearer than twice the tolerance to one line lie on it.
    LineFinder(SeamSurface& first, SeamSurface& second, const std::vector<SeamNode>& nodes, double tolerance)
        : m_first(first), m_second(second), m_nodes(nodes), m_tolerance(tolerance)
    {
    }

    /// Adds them to both faces. When these lie in one plane, the lines run around what they have in common.
    void Run(int firstFace, int secondFace, std::vector<int>& common);

private:
    const DoublePoint& PositionOf(int node) const { return m_nodes[node].position; }
    /// From one node to another, as far apart as there are.
    LineWay FindLongestWay(std::span<const int> common) const;
    template <class Measure>
    void SortBy(std::vector<int>& common, Measure measure) const;

    SeamSurface& m_first;
    SeamSurface& m_second;
    const std::vector<SeamNode>& m_nodes;
    double m_tolerance;
};

} // namespace zelto
