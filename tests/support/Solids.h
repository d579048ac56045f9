#pragma once

// Measuring what a set operation leaves.

#include "model/csg/WireTriangles.h"

namespace zelto {

struct SolidMeasures {
    double volume = 0; ///< Negative when it is inside out.
    double area = 0;
    Vector3 areaVector;

    bool IsClosed() const { return areaVector.Length() <= 1e-5 * area; }

    void Add(const Vector3& a, const Vector3& b, const Vector3& c)
    {
        const Vector3 normal = CrossProduct(b - a, c - a) / 2;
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

inline SolidTriangles TrianglesOf(const MeshData& mesh, const Matrix4& placement = {}, int32_t source = 0)
{
    SolidTriangles list;
    AppendTriangles(list, mesh, placement, source);
    return list;
}

} // namespace zelto
