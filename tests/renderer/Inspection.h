#pragma once

// Looks at a scene from the inside: single rays, and polygons.

#include "renderer/Studio.h"
#include "renderer/api/Handles.h"
#include "renderer/trace/BoundingTree.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/Shade.h"

#include <map>

namespace vextral::test {

/// Keeps the polygons that it gets, and asks to stop when it has `limit` of them.
class PolygonList final : public PolygonTarget {
public:
    PolygonList() : PolygonTarget({{}, 100, 100}, false) {}

    bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) override
    {
        polygons.push_back(polygon);
        prims.push_back(prim);
        return polygons.size() >= limit;
    }

    std::vector<SurfacePolygon> polygons;
    std::vector<const Prim*> prims;
    size_t limit = SIZE_MAX;
};

/// Twice the area, along the side from which the polygon runs counter-clockwise.
inline RtVector AreaVector(const SurfacePolygon& polygon)
{
    const auto at = [&](int i) { return polygon.v[i % polygon.n].world_point; };
    return (at(2) - at(0)).Cross(at(3) - at(1));
}

inline double SignedVolume(const std::vector<SurfacePolygon>& polygons)
{
    double volume = 0;
    for (const SurfacePolygon& polygon : polygons)
        volume += polygon.v[0].world_point.Dot(AreaVector(polygon)) / 6;
    return volume;
}

/// How many edges with a length do not occur exactly once in each direction.
inline int UnmatchedEdges(const std::vector<SurfacePolygon>& polygons)
{
    using Point = std::array<double, 3>;
    std::map<std::pair<Point, Point>, int> edges;
    for (const SurfacePolygon& polygon : polygons) {
        for (int i = 0; i < polygon.n; ++i) {
            const RtVector &a = polygon.v[i].world_point, &b = polygon.v[(i + 1) % polygon.n].world_point;
            if (a != b)
                ++edges[{{a.x, a.y, a.z}, {b.x, b.y, b.z}}];
        }
    }
    return int(std::ranges::count_if(edges, [&](const auto& edge) {
        return edge.second != 1 || !edges.contains({edge.first.second, edge.first.first});
    }));
}

class Inspection : public Studio {
protected:
    Scene& World() const { return *As<Scene>(scene); }

    /// The nearest hit from `tmin` to `tmax`, with the unit normal that shading would use.
    HitRecord Nearest(const Ray& ray, double tmin = 1e-9, double tmax = kFarAway)
    {
        const auto tree = World().PrepareTracing();
        RayContext context(World(), *As<Viewpoint>(view), *tree);
        HitRecord hit;
        if (tree->IntersectBoundingTree(RayQuery::Nearest, context, ray, tmin, tmax, hit)) {
            CompleteHit(ray, hit, true);
            hit.normal = hit.normal.Normalized() * (hit.prim->IsInverted() ? -1 : 1);
        }
        return hit;
    }

    std::vector<HitRecord> Crossings(const Ray& ray)
    {
        std::vector<HitRecord> hits;
        for (HitRecord hit = Nearest(ray); hit.prim; hit = Nearest(ray, hit.t + 1e-6))
            hits.push_back(hit);
        return hits;
    }

    bool IsInside(VxHandle prim, const RtVector& point)
    {
        World().PrepareTracing();
        return As<Prim>(prim)->Inside(point);
    }

    std::vector<SurfacePolygon> PolygonsOf(VxHandle prim)
    {
        World().PrepareShapes(Purpose::Polygons);
        PolygonList list;
        EXPECT_FALSE(As<Prim>(prim)->Tesselate(list, Prim::kCollectedExtent));
        return list.polygons;
    }

    BoundingBox BoundsOf(VxHandle prim) const { return As<Prim>(prim)->Bounds(); }
};

} // namespace vextral::test
