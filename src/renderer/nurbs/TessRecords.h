#pragma once

// What the Tesselator builds its mesh from. The records name each other by their places in its arrays.

#include "renderer/math/IndexTriple.h"
#include "renderer/nurbs/TessVertex.h"

#include <algorithm>
#include <array>
#include <tuple>

namespace vextral {

constexpr int kNoRecord = -1;

/// How urgently an edge or a triangle asks to be split.
struct TessMetric {
    double flatness = 1; ///< the cosine between the normals at the ends
    double length2 = 0;  ///< the squared length on the surface
    double du = 0;
    double dv = 0;
    double priority = 0; ///< below 0 for a retired triangle, above 0 for a forced one
    double harm = 0;     ///< above 0 for a triangle that is too bent

    /// Less urgent.
    bool operator<(const TessMetric& other) const { return Rank() < other.Rank(); }

private:
    std::tuple<double, double, double, double, double> Rank() const
    {
        return {priority, du + dv, harm, -flatness, length2};
    }
};

struct TessEdge {
    TessEdge(int a, int b, int parentEdge) : v0(std::min(a, b)), v1(std::max(a, b)), parent(parentEdge) {}

    /// A third triangle takes the place of the second.
    void AddTriangle(int triangle) { (t0 == kNoRecord ? t0 : t1) = triangle; }

    void ReplaceTriangle(int old, int triangle)
    {
        if (t0 == old)
            t0 = triangle;
        else if (t1 == old)
            t1 = triangle;
    }

    int OtherTriangle(int triangle) const { return t0 != triangle ? t0 : t1; }

    int v0; ///< the smaller vertex index
    int v1;
    TessMetric metric;
    TessVertex mid; ///< half way in the parameter plane
    int t0 = kNoRecord;
    int t1 = kNoRecord;
    int parent; ///< the edge that a quadrisection cut this one from
    int left_child = kNoRecord;
    int right_child = kNoRecord;
};

struct TessTriangle {
    IndexTriple edge;         ///< edge k runs from corner k to the next
    std::array<bool, 3> flip; ///< it does so from its v1 to its v0
    TessMetric key;
    int parent = kNoRecord; ///< these links are made by quadrisection only
    std::array<int, 4> child = {kNoRecord, kNoRecord, kNoRecord, kNoRecord};
};

} // namespace vextral
