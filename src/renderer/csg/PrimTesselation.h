#pragma once

#include "geometry/TriangleList.h"
#include "renderer/draw/SurfacePolygon.h"

namespace vextral {

struct CSGVertex {
    zelto::CsgPoint point{}; ///< counted from the list's origin
    zelto::CsgPoint rest{};  ///< what single precision left of it
    zelto::CsgPoint local{}; ///< plays no part in welding
    zelto::CsgPoint normal{};
    zelto::CsgPoint uv{};

    const zelto::CsgPoint& Position() const { return point; }
    CSGVertex Towards(const CSGVertex& other, float t) const
    {
        using zelto::Lerp;
        return {Lerp(point, other.point, t), Lerp(rest, other.rest, t), Lerp(local, other.local, t),
                Lerp(normal, other.normal, t), Lerp(uv, other.uv, t)};
    }
    CSGVertex Reversed() const { return {point, rest, local, {-normal[0], -normal[1], -normal[2]}, uv}; }
    /// A hair's breadth, so that `rest` and `local` still hold.
    CSGVertex MovedTo(const zelto::CsgPoint& place) const { return {place, rest, local, normal, uv}; }
    uint64_t Hash() const { return zelto::HashOf(point, zelto::HashOf(normal)); }
    bool operator==(const CSGVertex& other) const
    {
        return point == other.point && uv == other.uv && normal == other.normal;
    }
};

/// Its tag is the shape that it came from.
using CSGTriangle = zelto::CsgTriangle<CSGVertex, const Prim*>;

/// The triangles of a shape or of a CSG result. They wind outwards in the world, also those of a mirrored shape.
class PrimTesselation : public zelto::TriangleList<CSGVertex, const Prim*> {
public:
    explicit PrimTesselation(const RtVector& origin = {}) : m_origin(origin) {}

    /// The place in the world from which the vertices' points are counted.
    const RtVector& Origin() const { return m_origin; }

    /// What `shape` sends when it is tesselated, each polygon as a fan; without those that are not finite.
    static PrimTesselation Collect(const Prim& shape, const RtVector& origin);

    void Append(const PrimTesselation& other);

    /// Sends the triangles of `node`'s result, but for those of hidden shapes. True when the target asked to stop.
    bool DrawTesselation(PolygonTarget& target, const Prim& node) const;

    /// Tells the debug output how many vertices the triangles share.
    void ReportWelding() const;

private:
    RtVector m_origin;
};

} // namespace vextral
