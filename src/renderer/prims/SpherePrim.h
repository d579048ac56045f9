#pragma once

#include "renderer/prims/Prim.h"

namespace vextral {

class SpherePrim final : public Prim {
public:
    explicit SpherePrim(const RtVector& center = {}, double radius = 1);

    double Radius() const { return m_radius; }
    void SetRadius(double radius);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    /// v runs from the -y pole to the +y pole; u is 0.5 towards +x and falls towards +z.
    RtVector UvAt(const HitRecord& hit) const override;
    bool Inside(const RtVector& point) const override;
    bool LiesWithinBounds() const override { return true; }
    SurfaceVertex EvaluatePoint(double u, double v) const override;
    bool Tesselate(PolygonTarget& target, int extent) const override;
    bool IsCurved() const override { return true; }
    void UpdateBounds() override { SetLocalBounds(BoundingBox::Cube(m_center, m_radius)); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<SpherePrim>(*this); }

    // ---- Called by no program so far.

    void SetCenter(const RtVector& center);

private:
    double Reach(const RtVector& direction) const override;
    SurfaceVertex GridVertex(int columns, int i, int rows, int j) const;

    RtVector m_center;
    double m_radius;
};

} // namespace vextral
