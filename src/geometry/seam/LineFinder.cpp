/*
 * Puts the nodes that two faces share in order and links neighbours by lines, noted alike on both
 * faces. Nodes close to one line become a chain along it. Others become a closed ring, and each
 * face also notes the other as its flush partner. The caller's list is left in the new order.
 */
#include "geometry/seam/LineFinder.h"

namespace zelto {

void LineFinder::Run(int firstFace, int secondFace, std::vector<int>& common)
{
    const auto addLine = [&](int from, int to) {
        m_first.lines.push_back({firstFace, from, to});
        m_second.lines.push_back({secondFace, from, to});
    };
    if (common.size() == 2)
        return addLine(common[0], common[1]);

    const auto [start, way] = FindLongestWay(common);
    // The length of the cross product is the node's distance from the line times the length of
    // `way`. So nothing is divided, and a `way` of zero length passes.
    const bool areOnOneLine = std::ranges::all_of(common, [&, start = start, way = way](int node) {
        return LengthOf(Cross(way, PositionOf(node) - start)) <= 2 * m_tolerance * LengthOf(way);
    });
    if (areOnOneLine) {
        SortBy(common, [&, start = start, way = way](const DoublePoint& point) { return Dot(way, point - start); });
    } else {
        DoublePoint centre{};
        for (const int node : common)
            centre = centre + PositionOf(node) * (1.0 / static_cast<double>(common.size()));
        const DoublePoint across = Cross(m_first.faces[firstFace].normal, way);
        // Only the order of the angles counts, so `across` and `way` may differ in length.
        SortBy(common, [&, way = way](const DoublePoint& point) {
            return std::atan2(Dot(across, point - centre), Dot(way, point - centre));
        });
        // The loop below links neighbours only, so the ring is closed here.
        addLine(common.back(), common.front());
        m_first.flushPairs.push_back({firstFace, secondFace});
        m_second.flushPairs.push_back({secondFace, firstFace});
    }
    for (size_t next = 1; next < common.size(); ++next)
        addLine(common[next - 1], common[next]);
}

LineWay LineFinder::FindLongestWay(std::span<const int> common) const
{
    LineWay longest{};
    for (const int from : common) {
        for (const int to : common) {
            const DoublePoint way = PositionOf(to) - PositionOf(from);
            if (Dot(way, way) > Dot(longest.way, longest.way))
                longest = {PositionOf(from), way};
        }
    }
    return longest;
}

template <class Measure>
void LineFinder::SortBy(std::vector<int>& common, Measure measure) const
{
    std::vector<std::pair<double, int>> order;
    for (const int node : common)
        order.emplace_back(measure(PositionOf(node)), node);
    // Where measures are equal, the lower node index comes first.
    std::ranges::sort(order);
    std::ranges::transform(order, common.begin(), &std::pair<double, int>::second);
}

} // namespace zelto
