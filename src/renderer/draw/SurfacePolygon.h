#pragma once

// What a shape needs to turn itself into polygons.

#include "renderer/math/RtMatrix.h"

#include <optional>

namespace vextral {

class Prim;

/// A corner of a polygon on a shape's surface.
struct SurfaceVertex {
    RtVector world_point;
    RtVector local_point; ///< in object space
    RtVector normal;      ///< in the world, of any length
    double u = 0, v = 0;

    // Only for ScanProjectedPolygon: see ViewProjection::Project.
    RtVector projected;
    double w = 1;

    /// When not negative: the corners that one Tesselate call gives this number are all the same, so that what is
    /// worked out for one holds for the others. The numbers are dense, from 0 on.
    int shared_index = -1;
    /// Whether only clipping made the edge from here to the next corner.
    bool starts_cut = false;
};

/// A triangle or a quadrilateral. In object space, (v[1] - v[0]) x (v[2] - v[0]) points to the side of the normal.
struct SurfacePolygon {
    static constexpr int kMaxVertices = 4;

    int n = 0;
    SurfaceVertex v[kMaxVertices];
    /// Part of what polygon CSG made: winding and normals point out of that solid, however its shape is mirrored or
    /// inverted.
    bool is_csg_result = false;
};

/// How a view maps the world to its picture.
struct ViewProjection {
    RtMatrix matrix; ///< to pixels, before the division by w
    int width = 0, height = 0;

    /// Fills `projected` and `w` from the world point.
    void Project(SurfaceVertex& vertex) const
    {
        vertex.projected = matrix.MapPoint(vertex.world_point);
        vertex.w = HomogeneousW(matrix, vertex.world_point);
    }
};

/// Where a shape's polygons go: a rasteriser, a device or a collector. The Scan functions answer true to stop.
class PolygonTarget {
public:
    /// `prim` is null for a polygon that belongs to no shape.
    virtual bool ScanPolygon(const Prim* prim, const SurfacePolygon& polygon) = 0;

    /// For a shape that has projected the vertices itself. Without `clip` it promises that all of them are in view.
    virtual bool ScanProjectedPolygon(const Prim* prim, const SurfacePolygon& polygon, bool /*clip*/)
    {
        return ScanPolygon(prim, polygon);
    }

    /// Of a height field, a target that draws gets what its picture shows. One that only collects tells here how many
    /// cells it takes at most, and gets them from the whole field, wherever a view looks.
    virtual std::optional<double> MostCells() const { return std::nullopt; }

    const ViewProjection& Projection() const { return m_projection; }
    /// Whether CSG nodes send the polygons of their result, in place of those of their operands.
    bool WantsPolygonCSG() const { return m_polygonCSG; }

protected:
    PolygonTarget(const ViewProjection& projection, bool polygonCSG)
        : m_projection(projection), m_polygonCSG(polygonCSG)
    {
    }

    ~PolygonTarget() = default;

private:
    ViewProjection m_projection;
    bool m_polygonCSG;
};

} // namespace vextral
