#pragma once

#include "geometry/DoublePoint.h"
#include "geometry/TriangleList.h"

#include <map>
#include <set>

namespace zelto {

/// Whether a triangle is nowhere higher than `height`. It has no plane of its own then.
inline bool IsNeedle(const FacetPoints& points, double height)
{
    const DoublePoint a = ToDouble(points[0]), b = ToDouble(points[1]), c = ToDouble(points[2]);
    const DoublePoint normal = Cross(b - a, c - a);
    const double longest = std::max({Dot(b - a, b - a), Dot(c - b, c - b), Dot(a - c, a - c)});
    return Dot(normal, normal) <= height * height * longest;
}

/// Rids a surface of needles, which close the gap where a corner of one face lies on the side of another. Each is
/// joined with the neighbour at its longest side, and both are parted at the corner in the middle.
template <CsgVertexKind Vertex, class Tag>
class NeedleTurner {
public:
    using List = TriangleList<Vertex, Tag>;

    /// Leaves out triangles that are not finite.
    NeedleTurner(const List& list, double height) : m_height(height)
    {
        for (int index = 0; index < list.Count(); ++index) {
            if (const Triangle triangle = list.GetTriangle(index); std::ranges::all_of(triangle.GetPoints(), IsFinite))
                m_triangles.push_back(triangle);
        }
    }

    List Run()
    {
        std::set<CsgPoint> corners;
        for (int index = 0; index < std::ssize(m_triangles); ++index) {
            if (const FacetPoints points = m_triangles[index].GetPoints(); IsNeedle(points, m_height)) {
                m_needles.push_back(index);
                corners.insert(points.begin(), points.end());
            }
        }
        const auto isAtNeedle = [&](const CsgPoint& point) { return corners.contains(point); };
        for (int index = 0; index < std::ssize(m_triangles); ++index) {
            if (std::ranges::count_if(m_triangles[index].GetPoints(), isAtNeedle) >= 2)
                NoteSides(index);
        }
        // Turning one may make others, but not for ever.
        const size_t most = 10 * m_needles.size();
        for (size_t next = 0; next < m_needles.size() && next < most; ++next)
            Turn(m_needles[next]);

        List mended;
        for (const Triangle& triangle : m_triangles) {
            const auto [a, b, c] = triangle.GetPoints();
            if (a != b && b != c && c != a)
                mended.AddTriangle(triangle);
        }
        return mended;
    }

private:
    using Triangle = CsgTriangle<Vertex, Tag>;
    using Side = std::pair<CsgPoint, CsgPoint>;

    void NoteSides(int index)
    {
        const FacetPoints points = m_triangles[index].GetPoints();
        for (int corner = 0; corner < 3; ++corner)
            m_bySide.emplace(Side(points[corner], points[(corner + 1) % 3]), index);
    }

    void ForgetSides(int index)
    {
        const FacetPoints points = m_triangles[index].GetPoints();
        for (int corner = 0; corner < 3; ++corner) {
            auto [at, end] = m_bySide.equal_range(Side(points[corner], points[(corner + 1) % 3]));
            at = std::find_if(at, end, [&](const auto& entry) { return entry.second == index; });
            if (at != end)
                m_bySide.erase(at);
        }
    }

    void Turn(int needle)
    {
        const FacetPoints points = m_triangles[needle].GetPoints();
        if (!IsNeedle(points, m_height))
            return; // no longer
        std::array<double, 3> lengths;
        for (int corner = 0; corner < 3; ++corner)
            lengths[corner] = LengthOf(ToDouble(points[(corner + 1) % 3]) - ToDouble(points[corner]));
        const auto longest = std::ranges::max_element(lengths) - lengths.begin();
        const CsgPoint &start = points[longest], &end = points[(longest + 1) % 3], &middle = points[(longest + 2) % 3];
        const auto found = m_bySide.find(Side(end, start));
        if (found == m_bySide.end())
            return;

        const int neighbour = found->second;
        const Triangle beyond = m_triangles[neighbour];
        const FacetPoints others = beyond.GetPoints();
        int corner = 0;
        while (others[corner] != end || others[(corner + 1) % 3] != start)
            ++corner;
        const Vertex &first = beyond.vertices[corner], &second = beyond.vertices[(corner + 1) % 3];
        const Vertex& tip = beyond.vertices[(corner + 2) % 3];
        const DoublePoint way = ToDouble(start) - ToDouble(end);
        const double place = Dot(ToDouble(middle) - ToDouble(end), way) / Dot(way, way);
        const Vertex between = first.Towards(second, static_cast<float>(place)).MovedTo(middle);

        ForgetSides(needle);
        ForgetSides(neighbour);
        m_triangles[needle] = {{between, second, tip}, beyond.tag};
        m_triangles[neighbour] = {{first, between, tip}, beyond.tag};
        if (tip.Position() == middle)
            return; // two needles face to face, of which nothing is left
        for (const int index : {needle, neighbour}) {
            NoteSides(index);
            m_needles.push_back(index);
        }
    }

    double m_height;
    std::vector<Triangle> m_triangles;
    std::vector<int> m_needles;
    std::multimap<Side, int> m_bySide; // as it runs, for the triangles at needles
};

} // namespace zelto
