#pragma once

#include "renderer/prims/Prim.h"

namespace vextral {

/// A box along the axes of object space. Corners in the wrong order make it empty.
class BoxPrim final : public Prim {
public:
    BoxPrim() : BoxPrim({-1, -1, -1}, {1, 1, 1}) {}
    BoxPrim(const RtVector& lower, const RtVector& upper);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override { return ToWorldNormal(FaceNormal(hit.local_point)); }
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    /// The six faces lie unfolded as a cross: u from -1 to 3, v from -1 to 2.
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<BoxPrim>(*this); }

private:
    /// On an edge x wins over y and y over z.
    RtVector FaceNormal(const RtVector& point) const;

    RtVector m_lower;
    RtVector m_upper;
};

} // namespace vextral
