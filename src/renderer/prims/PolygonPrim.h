#pragma once

#include "renderer/curves/SplitPolygon.h"
#include "renderer/prims/Prim.h"

namespace vextral {

/// A flat outline that does not cross itself. Its first three vertices that span a plane give the normal.
class PolygonPrim final : public Prim {
public:
    /// At least three.
    explicit PolygonPrim(std::vector<RtVector> vertices);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord&) const override { return ToWorldNormal(m_normal); }
    /// x and y in the world.
    RtVector UvAt(const HitRecord& hit) const override { return {hit.world_point.x, hit.world_point.y, 0}; }
    bool Tesselate(PolygonTarget& target, int extent) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<PolygonPrim>(*this); }

private:
    std::shared_ptr<const std::vector<RtVector>> m_vertices;
    BoundingBox m_localBounds;
    RtVector m_normal; ///< of unit length; 0 when the vertices span no plane
    ProjectionAxes m_axes;
};

} // namespace vextral
