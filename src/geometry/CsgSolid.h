#pragma once

#include "geometry/CsgWatch.h"
#include "geometry/RangeTree.h"
#include "geometry/TriangleList.h"

namespace zelto {

/// The triangles of an operand in a range tree, where they can be cut along those of another.
template <CsgVertexKind Vertex, class Tag>
class CsgSolid {
public:
    using List = TriangleList<Vertex, Tag>;
    using Triangle = CsgTriangle<Vertex, Tag>;

    /// Takes all triangles out of the list.
    void Build(List& list)
    {
        for (int index = 0; index < list.Count(); ++index)
            Insert(list.GetTriangle(index));
        list.Clear();
    }

    /// Leaves out a triangle with two equal corners, or one that is not finite.
    void Insert(const Triangle& triangle)
    {
        const FacetPoints points = triangle.GetPoints();
        if (triangle.HasEqualCorners() || !std::ranges::all_of(points, IsFinite))
            return;
        m_tree.Insert(TriangleBox(points), static_cast<int>(m_triangles.size()));
        m_triangles.push_back(triangle);
        m_facets.emplace_back(points);
    }

    CsgSolid Copy() const { return *this; }
    const RangeTree& GetTree() const { return m_tree; }

    /// Cuts every triangle by the planes of the other solid's triangles that cross it. False when that was given up
    /// half way, with more than `most` pieces.
    bool SplitBy(const CsgSolid& other, int most = std::numeric_limits<int>::max(), CsgWatch* watch = nullptr)
    {
        std::vector<int> crossing;
        CsgSteps steps(watch);
        other.m_tree.VisitAllLeaves([&](int item) {
            if (m_tree.GetCount() > most)
                return;
            const CsgFacet& knife = other.m_facets[item];
            crossing.clear();
            m_tree.Query(TriangleBox(knife.points), [&](int own) {
                steps.Step();
                if (TrianglesCross(knife, m_facets[own]))
                    crossing.push_back(own);
            });
            for (const int own : crossing)
                Split(own, knife);
        });
        return m_tree.GetCount() <= most;
    }

    /// Hands the triangles to `take`, leaf by leaf; the solid is empty afterwards.
    template <std::invocable<const Triangle&> Take>
    void Extract(Take&& take)
    {
        m_tree.VisitAllLeaves([&](int item) { take(m_triangles[item]); });
        *this = {};
    }

    void Extract(List& list)
    {
        Extract([&](const Triangle& triangle) { list.AddTriangle(triangle); });
    }

    /// A ray from the point upwards hits the surface an odd number of times.
    bool IsInside(const DoublePoint& point) const
    {
        UpwardRay ray;
        if (const auto column = ray.Start(point, m_tree.GetRoot() ? m_tree.GetRoot()->box : RangeBox()))
            m_tree.Query(*column, [&](int item) { ray.Meet(m_facets[item]); });
        return ray.StartsInside();
    }

private:
    void Split(int item, const CsgPlane& plane)
    {
        const Triangle whole = m_triangles[item];
        if (SplitTriangle(whole, plane, [this](const Triangle& piece) { Insert(piece); }) == PlaneSides::Both)
            m_tree.Remove(TriangleBox(whole.GetPoints()), item);
    }

    RangeTree m_tree;
    // By item. Those that were cut stay here, but leave the tree.
    std::vector<Triangle> m_triangles;
    std::vector<CsgFacet> m_facets;
};

} // namespace zelto
