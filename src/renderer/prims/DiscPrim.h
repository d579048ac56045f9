#pragma once

#include "renderer/prims/Prim.h"

namespace vextral {

/// A flat disc or ring. Its normal is the same from both sides.
class DiscPrim final : public Prim {
public:
    DiscPrim() : DiscPrim({}, {0, 1, 0}, 1) {}
    DiscPrim(const RtVector& center, const RtVector& normal, double radius) : DiscPrim(center, normal, 0, radius) {}
    DiscPrim(const RtVector& center, const RtVector& normal, double innerRadius, double outerRadius);

    void SetRadii(double innerRadius, double outerRadius);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord&) const override { return ToWorldNormal(m_normal); }
    /// The whole half-space behind the disc counts as inside.
    bool Inside(const RtVector& point) const override { return ToLocalPoint(point).Dot(m_normal) <= m_planeOffset; }
    /// u runs once about the centre, v from the inner to the outer edge.
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    void UpdateBounds() override { SetLocalBounds(BoundingBox::Cube(m_center, m_outerRadius)); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<DiscPrim>(*this); }

private:
    double Reach(const RtVector& direction) const override;

    RtVector m_center;
    RtVector m_normal;
    double m_planeOffset;
    double m_innerRadius = 0;
    double m_outerRadius = 0;
};

} // namespace vextral
