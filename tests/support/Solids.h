/*
 * Sums up triangle surfaces as numbers, so that a result can be judged whatever triangles it is
 * cut into. Meshes and triangle lists both end in `SolidMeasures::Add`, which gathers signed
 * volume, area and area vector. The count of open sides and the winding number read the triangles
 * themselves, and tell more about where a surface fails to close or which way it faces.
 */
#pragma once

// Measuring what a set operation leaves.

#include "model/csg/WireTriangles.h"

#include <map>

namespace zelto {

struct SolidMeasures {
    double volume = 0; ///< Negative when it is inside out.
    double area = 0;
    Vector3 areaVector;

    // The area vectors of a closed surface cancel out. The limit grows with the area, so the size
    // of the solid does not matter. This is a necessary sign only: openings that face opposite
    // ways can cancel too, which `CountOpenSides` does notice. No triangles at all count as
    // closed.
    bool IsClosed() const { return areaVector.Length() <= 1e-5 * area; }

    void Add(const Vector3& a, const Vector3& b, const Vector3& c)
    {
        const Vector3 normal = CrossProduct(b - a, c - a) / 2;
        // The signed volume of the tetrahedron between the triangle and the origin. For (1,0,0),
        // (0,1,0), (0,0,1) the normal is (0.5, 0.5, 0.5), which gives 0.5 / 3 = 1/6. The sum is
        // free of where the origin lies only when the surface is closed.
        volume += DotProduct(a, normal) / 3;
        area += normal.Length();
        areaVector += normal;
    }
};

inline SolidMeasures Measure(const MeshData& mesh)
{
    SolidMeasures measures;
    for (const WireFace& face : mesh.faces) {
        const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
        // A fan around corner 0: a face with four corners gives 0-1-2 and 0-2-3.
        for (int last = 2; last < face.CornerCount(); ++last)
            measures.Add(at(0), at(last - 1), at(last));
    }
    return measures;
}

inline SolidMeasures Measure(const SolidTriangles& list)
{
    SolidMeasures measures;
    const auto widen = [](const CsgPoint& point) { return Vector3(point[0], point[1], point[2]); };
    for (int index = 0; index < list.Count(); ++index) {
        const auto [a, b, c] = list.GetTriangle(index).GetPoints();
        measures.Add(widen(a), widen(b), widen(c));
    }
    return measures;
}

/// The sides along which not as many triangles run one way as the other.
inline int CountOpenSides(const SolidTriangles& list)
{
    std::map<std::pair<CsgPoint, CsgPoint>, int> balances;
    for (int index = 0; index < list.Count(); ++index) {
        const FacetPoints points = list.GetTriangle(index).GetPoints();
        for (int corner = 0; corner < 3; ++corner) {
            const CsgPoint &from = points[corner], &to = points[(corner + 1) % 3];
            // Both directions of a side share one key, and a neighbor that runs the other way
            // brings the balance back to 0. Points must be exactly equal to meet here; there is no
            // tolerance.
            balances[std::minmax(from, to)] += from < to ? 1 : -1;
        }
    }
    return static_cast<int>(std::ranges::count_if(balances, [](const auto& side) { return side.second != 0; }));
}

/// How often the surface winds around a point, by the angle under which each triangle is seen from there.
inline double WindingAround(const SolidTriangles& list, const Vector3& point)
{
    double angle = 0;
    for (int index = 0; index < list.Count(); ++index) {
        Vector3 to[3];
        for (int corner = 0; corner < 3; ++corner) {
            const CsgPoint at = list.GetTriangle(index).vertices[corner].position;
            to[corner] = (Vector3(at[0], at[1], at[2]) - point).Normalized();
        }
        // Half the solid angle comes from its tangent. `atan2` keeps the sign of the facing, and
        // stays right for triangles so near that the second term turns negative.
        angle += 2 * std::atan2(DotProduct(to[0], CrossProduct(to[1], to[2])),
                                1 + DotProduct(to[0], to[1]) + DotProduct(to[1], to[2]) + DotProduct(to[2], to[0]));
    }
    // A full sphere is 4 pi, so a closed surface facing outwards gives about 1 for a point inside
    // and 0 for one outside. On the surface itself the value jumps.
    return angle / (4 * std::numbers::pi);
}

inline SolidTriangles TrianglesOf(const MeshData& mesh, const Matrix4& placement = {}, int32_t source = 0)
{
    SolidTriangles list;
    AppendTriangles(list, mesh, placement, source);
    return list;
}

} // namespace zelto
